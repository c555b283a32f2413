using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The yew bow weapon. It fires one homing arrow at each of the nearest enemies. The first arrow of an attack is the lead arrow: only it
/// deals full damage, bounces and carries augment effects.</summary>
public sealed class W008 : BaseWeapon
{
    public const string EVENT_galeShot = "EVENT_galeShot";
    public const string EVENT_chainLightning = "EVENT_chainLightning";
    public const string EVENT_toxicCloud = "EVENT_toxicCloud";
    public const string STUNT_SPAWN = "STUNT SPAWN";
    public const string STAR_FALL = "STAR FALL";

    const int AttacksPerExplosion = 7, AttacksPerLightning = 7, AttacksPerGale = 5, ToxicClouds = 10;
    const float ExtraArrowShare = 0.75f, RelicChance = 0.05f, BladeChance = 0.1f, BlessingChance = 5, ShadowSeconds = 2;

    RangeChecker? rangeChecker;
    bool nextIsExplosiveArrow;
    int attackCount, windBreakerAttackCount, chainLightningAttackCount;

    public required ObjectTemplate arrowPrefab { get; init; }
    public float arrowProjectileSpeed { get; init; }
    public ObjectTemplate? augmentOneArrowPrefab { get; init; }
    public float tripleArrowAttackInterval { get; init; } = 12;
    public float tripleArrowAttackDuration { get; init; } = 5;
    public ObjectTemplate? grandStarFallPrefab { get; init; }
    public ObjectTemplate? toxicCloudPrefab { get; init; }
    public PoisonEffectSO? jormungandrPoisonEffect { get; init; }

    public ShadowStep shadowStep { get; init; } = new();
    public GrandStarFall grandStarFall { get; init; } = new();
    public FriggBlessing friggBlessing { get; init; } = new();

    // The augments set these properties.
    public bool isUnlockTripleSlowArrow { get; set; }
    public bool isUnlockSlowArrow { get; set; }
    public bool isUnlockFullArrowPotential { get; set; }
    public bool windBreakerEnabled { get; set; }
    public ObjectTemplate? galeShotPrefab { get; set; }
    public bool aegirsBladeEnabled { get; set; }
    public bool chainLightningEnabled { get; set; }
    public bool jormungandrsToxicRelicEnabled { get; set; }
    public bool enableExplosiveArrow
    {
        get;
        set
        {
            field = value;
            attackCount = 0;
        }
    }

    /// <summary>The targets of the latest attack. The first one gets the lead arrow.</summary>
    public List<SceneObject> targetedEnemies { get; private set; } = [];

    public BowProgression? bowProgression { get; private set; }

    // ---- set-up ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        BaseInit();
        rangeChecker = ability.NewRangeChecker();
        bowProgression = GameCore.AbilityManager.weaponProgressionStorage as BowProgression;
    }

    protected override void OnDisable() => ActionManager.OnPlayerBeforeTakeDamage -= BuffWhenAttacked;

    // ---- arrows ----

    public override void Attack(AttackInfo atkInfo)
    {
        atkInfo.dmgInfo.damage += CalculateFateDamage() + baseDamagePerLevel * GameCore.PlayerData.CurrentLevel;
        if (windBreakerEnabled) windBreakerAttackCount++;
        if (chainLightningEnabled) chainLightningAttackCount++;
        int amount = Maths.WholePart(character.GetFinalStatValue(CharacterStatType.SPLIT_SHOT) + 1);
        targetedEnemies = rangeChecker.Alive()?.GetNearestEnemies(amount) ?? [];
        nextIsExplosiveArrow = enableExplosiveArrow && ++attackCount >= AttacksPerExplosion;
        if (nextIsExplosiveArrow) attackCount = 0;

        var extra = atkInfo;
        extra.dmgInfo.damage *= ExtraArrowShare;
        extra.dmgInfo.knockback = extra.dmgInfo.lifeStealChance = extra.dmgInfo.ignoreArmor = extra.dmgInfo.critChance = 0;
        var targets = targetedEnemies;    // An arrow may trigger another attack, which replaces the list.
        foreach (var target in targets)
        {
            if (!target.IsAlive()) continue;
            atkInfo.target = extra.target = target;
            if (isUnlockFullArrowPotential || target == targets[0]) ShootLeadArrow(atkInfo);
            else ShootNormalArrow(extra, isSlow: false, isExplosiveArrow: false, bounceAmount: 0);
        }

        // Without a target, the chain lightning and the gale are kept for the next attack.
        if (targets.Count == 0) return;
        if (chainLightningAttackCount >= AttacksPerLightning) chainLightningAttackCount = 0;
        if (windBreakerAttackCount >= AttacksPerGale) windBreakerAttackCount = 0;
    }

    void ShootLeadArrow(AttackInfo info)
    {
        if (jormungandrsToxicRelicEnabled && World.Random.Value <= RelicChance) Run(CastJormungandrsToxicRelic());
        if (friggBlessing.isUnlocked) FriggBlessing();
        if (aegirsBladeEnabled && World.Random.Value <= BladeChance)
        {
            info.dmgInfo.damage += 50 + character.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE) * 0.5f;
            character.HealCurrentHp(1);
        }

        int bounces = Maths.WholePart(character.GetFinalStatValue(CharacterStatType.BOUNCE));
        ShootNormalArrow(info, isUnlockSlowArrow, nextIsExplosiveArrow, bounces, isLead: true);
    }

    public void ShootNormalArrow(AttackInfo info, bool isSlow, bool isExplosiveArrow, int bounceAmount, bool isLead = false)
    {
        if (EffectTemplates.RunPool is not { } pool) return;
        var o = Tools.UseObjectPooling(pool, arrowPrefab)!;
        var arrow = o.Require<W008Bullet>();
        o.Require<ApplySlowDebuff>().Enabled = isSlow;
        if (o.Get<ApplyAoeOnHit>() is { } explosion) explosion.Enabled = isExplosiveArrow;
        arrow.Initialize(info.dmgInfo, character.Object.Position + Vector3.UnitY, info.target!, arrowProjectileSpeed);
        arrow.SetBounce(bounceAmount);
        if (isLead && chainLightningAttackCount >= AttacksPerLightning) Charge(arrow);
        if (isLead && windBreakerAttackCount >= AttacksPerGale && Tools.ShowPooled(pool, galeShotPrefab, o.Position, o.Rotation) is { } gale)
        {
            arrow.galeShotProjectile = gale.Require<GaleShotProjectile>();
            ActionManager.OnAttackAugmentString?.Invoke(EVENT_galeShot, gale);
        }

        arrow.StartMove();
        ActionManager.OnAttack?.Invoke(this);
        ActionManager.OnAttackAugment?.Invoke(arrow);
    }

    void Charge(W008Bullet arrow)
    {
        float spellDamage = character.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE);
        arrow.hasChainLightning = true;
        arrow.chainLightningDamage = new(damage: spellDamage * 1.5f + 200, isWeapon: true);
        arrow.chainLightningBounceCount = Maths.WholePart(spellDamage / 200) + 5;
    }

    // ---- augments ----

    /// <summary>Grants the shadow step buff just before the player takes a hit, unless it is on cooldown.</summary>
    public void BuffWhenAttacked(DamageInfo hit, PlayerCharacter player)
    {
        if (!shadowStep.isUnlocked || !shadowStep.canActivate) return;
        shadowStep.canActivate = false;
        player.ActiveBuff(BuffType.ShadowStep, ShadowSeconds);
        After(shadowStep.cooldown, () => shadowStep.canActivate = true);
    }

    /// <summary>Rolls the chance to grant one of five blessing buffs. Only one can be active at a time.</summary>
    public void FriggBlessing()
    {
        if (World.Random.Range(0f, 100f) > BlessingChance || friggBlessing.isActivating) return;
        var buff = (BuffType)World.Random.Range((int)BuffType.BlessingOfRisingSun, (int)BuffType.BlessingOfValhalla + 1);
        Log.Info($"[W008] {buff}");
        character.ActiveBuff(buff, friggBlessing.buffDuration);
        friggBlessing.isActivating = true;
        After(friggBlessing.buffDuration, () => friggBlessing.isActivating = false);
    }

    /// <summary>Spawns poison clouds around the player, then sends each to a random enemy.</summary>
    IEnumerator<Wait> CastJormungandrsToxicRelic()
    {
        if (EffectTemplates.RunPool is not { } pool || toxicCloudPrefab == null) yield break;
        float damage = character.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * 2 + 100;
        var clouds = new List<ToxicCloudProjectile>();
        while (clouds.Count < ToxicClouds)
        {
            clouds.Add(Tools.UseObjectPooling(pool, toxicCloudPrefab)!.Require<ToxicCloudProjectile>());
            clouds[^1].Initialize(character.Object, damage, jormungandrPoisonEffect);
        }

        yield return Wait.Seconds(0.5f);
        var enemies = FindVictims();
        if (enemies.Length == 0)
        {
            yield return Wait.Seconds(1);
            enemies = FindVictims();
        }

        foreach (var cloud in clouds)
        {
            if (!cloud.Object.Active) continue;    // The end of the fight has removed it.
            if (enemies.Length == 0)
            {
                cloud.Object.Active = false;
                continue;
            }

            cloud.SetTarget(World.Random.Pick(enemies));
            ActionManager.OnAttackAugmentString?.Invoke(EVENT_toxicCloud, cloud.Object);
            yield return Wait.Seconds(0.05f);
        }
    }

    static EnemyCharacter[] FindVictims() => GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() ?? [];
}

/// <summary>The state and cooldown of the shadow step augment.</summary>
public sealed class ShadowStep
{
    public bool isUnlocked { get; set; }
    public bool canActivate { get; set; } = true;
    public float cooldown { get; init => field = MathF.Max(0, value); } = 15;
}

/// <summary>The state and interval of the star fall augment.</summary>
public sealed class GrandStarFall
{
    public bool isUnlocked { get; set; }
    public float starFallInterval { get; init => field = MathF.Max(0, value); } = 5;
}

/// <summary>The state and buff duration of the blessing augment.</summary>
public sealed class FriggBlessing
{
    public bool isUnlocked { get; set; }
    public bool isActivating { get; set; }
    public float buffDuration { get; init => field = MathF.Max(0, value); }
}

/// <summary>Grants the bow one more arrow with the second, fourth, sixth and seventh augment of the run.</summary>
public sealed class BowProgression : SplitShotProgression
{
    static readonly int[] unlocks = [2, 4, 6, 7];

    public override int Earned => unlocks.Count(static count => GameCore.AbilityManager.ActiveAugment.Count >= count);

    /// <summary>Called by each augment that is attached to the bow.</summary>
    public void UnlockAugment(int index) => Give();
}
