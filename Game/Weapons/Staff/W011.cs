using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The rune staff weapon. It fires a homing star at each target, which explodes
/// on arrival. This class also holds the numbers of the first seven augments.</summary>
public sealed class W011 : BaseWeapon
{
    public const string FIRE_BREATH = "FIRE_BREATH";
    public const string ICE_GROUND = "ICE_GROUND";
    public const string ORB_SPAWN = "ORB_SPAWN";
    public const string A05_METEOR = "METEOR";
    public const string A06_POISON_SPIRIT = "POISON_SPIRIT";
    public const string FROZEN_TRAP = "FROZEN_TRAP";
    public const string MAGIC_CYCLONE = "MAGIC_CYCLONE";
    public const string MANA_BLADE = "MANA_BLADE";
    public const string DEMONIC = "DEMONIC";

    const float ExtraMissileShare = 0.75f, SpiritSeconds = 0.5f, BetweenSpirits = 0.1f;
    const int Meteors = 3;

    readonly List<SceneObject> bulletPools = [], iceGroundPools = [];
    RangeChecker? rangeChecker;
    bool isAmpNextBulletToExplode;
    int attackCount, poisonAttackCount;

    public required ObjectTemplate bulletPrefab { get; init; }
    public float bulletSpeed { get; init; } = 15;

    // Phoenix flame: once every toggleAmount attacks, the first missile leaves burning ground.
    public ObjectTemplate? fireGround { get; init; }
    public int toggleAmount { get; init; } = 10;

    // Ice ground: the player leaves one patch for every travelProcDistance walked.
    public ObjectTemplate? iceGroundPrefab { get; init; }
    public float travelProcDistance { get; init; } = 10;
    public float recheckInterval { get; init; } = 0.1f;
    public float lifetime { get; init; } = 5;

    // Ice bullets: a ring of bolts is fired periodically.
    public ObjectTemplate? autoFireIceBulletPrefabs { get; init; }
    public float reActiveIceInterval { get; init; } = 10;
    public int bulletAmount { get; init; } = 12;
    public float autoIcebulletDistance { get; init; } = 5;
    public CharacterStatType calFromStat { get; init; } = CharacterStatType.SPELL_DAMAGE;
    /// <summary>The percentage of <see cref="calFromStat"/> that is added to the damage.</summary>
    public float calculateAmount { get; init; } = 20;
    public float iceBulletSpeed { get; init; } = 20;

    // Bomb orbs.
    public ObjectTemplate? orbPrefab { get; init; }
    public int numberOfOrbs { get; init; } = 6;
    public float spawnRadius { get; init; } = 2;
    public float spawnDelay { get; init; } = 1;

    // Magic meteors.
    public ObjectTemplate? magicStarFallPrefab { get; init; }
    /// <summary>The chance per attack, from 0 to 1.</summary>
    public float magicMeteorChance { get; init; }

    // Poison spirits.
    public ObjectTemplate? a6VFX { get; init; }
    /// <summary>The number of attacks between two casts.</summary>
    public int poisonAttackProc { get; init; }
    public int poisonEnemyCount { get; init; }
    public float posionBaseDamage { get; init; } = 50;
    public StatModifier poisonMod { get; init; }
    public BaseStatusEffectSO? poisonEffect { get; init; }

    // Fire breath.
    public ObjectTemplate? breatheFireEffect { get; init; }
    public float breathRange { get; init; } = 15;
    /// <summary>The full width of the fire cone in degrees.</summary>
    public float angle { get; init; } = 45;
    public float flameBaseDamage { get; init; } = 100;
    public StatModifier flameMod { get; init; }
    public float fireBreathTimer { get; init; } = 5;
    public BaseStatusEffectSO? breatheFireburnEffect { get; init; }

    // The augments set these properties.
    public bool isPheonixFlameActive { get; set; }
    public bool isCountWhenMoving { get; set; }
    public bool autoFireIceBullet { get; set; }
    public bool enableMagicMeteor { get; set; }
    public bool enablePoisonSpirit { get; set; }
    public bool enableFireBreath { get; set; }
    public W011A6SkillVFX? activeA6VFX { get; set; }

    /// <summary>All orbs that circle the player, including those waiting to respawn.</summary>
    public List<SceneObject> orbs { get; } = [];

    /// <summary>The targets of the latest attack, highest priority first.</summary>
    public List<SceneObject> targetedEnemies { get; private set; } = [];

    // ---- set-up and end ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        BaseInit();
        rangeChecker = ability.NewRangeChecker();
    }

    protected override void OnDestroy()
    {
        foreach (var made in (List<SceneObject>[])[bulletPools, iceGroundPools, orbs])
        {
            foreach (var o in made) o.Destroy();
        }

        activeA6VFX.Alive()?.Object.Destroy();
    }

    // ---- missiles ----

    public override void Attack(AttackInfo atkInfo)
    {
        atkInfo.dmgInfo.damage += CalculateFateDamage() + baseDamagePerLevel * GameCore.PlayerData.CurrentLevel;
        base.Attack(atkInfo);
        int amount = Maths.WholePart(character.GetFinalStatValue(CharacterStatType.SPLIT_SHOT) + 1);
        var targets = targetedEnemies = rangeChecker.Alive()?.GetNearestEnemies(amount) ?? [];
        CastAugments();

        var extra = atkInfo;
        extra.dmgInfo.damage *= ExtraMissileShare;
        extra.dmgInfo.knockback = extra.dmgInfo.lifeStealChance = extra.dmgInfo.ignoreArmor = extra.dmgInfo.critChance = 0;
        for (int i = 0; i < targets.Count; i++)
        {
            if (!targets[i].IsAlive()) continue;
            atkInfo.target = extra.target = targets[i];
            ShootNormalBullet(i == 0 ? atkInfo : extra, bombBullet: i == 0 && isAmpNextBulletToExplode);
        }
    }

    /// <summary>Triggers the augments that count attacks. An attack without a target counts too.</summary>
    void CastAugments()
    {
        if (enablePoisonSpirit && ++poisonAttackCount > poisonAttackProc)
        {
            poisonAttackCount = 0;
            SpawnPoisonGhost();
        }

        if (enableMagicMeteor && World.Random.Value < magicMeteorChance) SpawnMagicMeteor();
        if (!isPheonixFlameActive || ++attackCount != toggleAmount) return;
        attackCount = 0;
        isAmpNextBulletToExplode = true;
    }

    public void ShootNormalBullet(AttackInfo info, bool bombBullet)
    {
        var missile = Take(bulletPools, bulletPrefab).Require<W011Bullet>();
        missile.Initialize(info.dmgInfo, character.Object.Position + Vector3.UnitY, info.target!, bulletSpeed);
        missile.SetBounce(Maths.WholePart(character.GetFinalStatValue(CharacterStatType.BOUNCE)));
        if (bombBullet)
        {
            missile.fireGround = fireGround;
            isAmpNextBulletToExplode = false;
        }

        missile.StartMove();
        ActionManager.OnAttackAugment?.Invoke(missile);
    }

    /// <summary>Returns an inactive object from the pool, or creates one. The pooled objects are destroyed with the weapon.</summary>
    SceneObject Take(List<SceneObject> pool, ObjectTemplate template)
    {
        if (Tools.GetPooledObjectSelf(pool) is { } idle) return idle;
        var made = template.Create();
        made.Active = false;
        pool.Add(World.Add(made));
        return made;
    }

    // ---- augments ----

    public void SpawnPoisonGhost()
    {
        if (GameCore.CurrentEnemySpawner is { } spawner)
        {
            Run(LobSpirits(RandomSelector.GetRandomValues(spawner.GetEnemyCharacterObjectsActive(), poisonEnemyCount)));
        }
    }

    IEnumerator<Wait> LobSpirits(EnemyCharacter[] enemies)
    {
        foreach (var enemy in enemies)
        {
            if (enemy.IsAlive())
            {
                activeA6VFX.Alive()?.ActiveBullet(character.Object, enemy.Object, SpiritSeconds);
                After(SpiritSeconds, () => Poison(enemy));
                ActionManager.OnAttackAugmentString?.Invoke(A06_POISON_SPIRIT, enemy.Object);
            }

            yield return Wait.Seconds(BetweenSpirits);
        }
    }

    void Poison(EnemyCharacter enemy)
    {
        if (!enemy.IsAlive() || enemy.isDie) return;
        enemy.TakeDamage(new(character, posionBaseDamage + DamageModifier.ShareOf(poisonMod), isWeapon: true));
        if (poisonEffect != null) enemy.ApplyStatusEffect(poisonEffect);
    }

    public void SpawnMagicMeteor()
    {
        if (EffectTemplates.RunPool is not { } pool || GameCore.CurrentEnemySpawner is not { } spawner) return;
        foreach (var enemy in RandomSelector.GetRandomValues(spawner.GetEnemyCharacterObjectsActive(), Meteors))
        {
            if (Tools.ShowPooled(pool, magicStarFallPrefab, enemy.Object.Position) is { } meteor)
            {
                ActionManager.OnAttackAugmentString?.Invoke(A05_METEOR, meteor);
            }
        }
    }

    public void LayIce()
    {
        if (iceGroundPrefab == null) return;
        var ice = Take(iceGroundPools, iceGroundPrefab);
        ice.Position = character.Object.Position + Vector3.UnitY * 0.5f;
        Run(ice.Require<IceGround>().DeActivate(lifetime));
        ActionManager.OnAttackAugmentString?.Invoke(ICE_GROUND, ice);
    }

    /// <summary>Returns a point on a circle around the player, at chest height.</summary>
    public Vector3 CalculatePosition(float angle, float distance) => PointAroundPlayer(angle, distance, height: 1.5f);

    public SceneObject? FindNearestEnemy() => rangeChecker.Alive()?.GetNearestEnemy();
}
