/*
 * Turns each attack into shards thrown at the nearest enemies, and answers damage events with
 * small heals and a freezing burst. Attack raises the damage, picks the targets and sends each
 * living one through ShootIceShard or ShootFreezeShard; both end in Shoot, which launches the
 * shard and announces it. The two damage handlers keep their own pauses in healStamp and
 * augmentFourInCooldown. StartAbility has to run before Attack can find targets.
 * IceShardProgression works apart from the weapon and turns player levels into extra shards.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The frost shards weapon. It fires one shard at each target. A shard shatters on the first enemy it touches, damaging and slowing the
/// enemies around its target. The augments add further cold effects.</summary>
public sealed class W003 : BaseWeapon
{
    public const string EVENT_AutoCastFreezeAllMap = "AutoCastFreezeAllMap";
    public const string EVENT_FrozenBurstOnTakeDamage = "FrozenBurstOnTakeDamage";
    public const string EVENT_HealOnkillWhileHasDebuff = "HealOnkillWhileHasDebuff";
    public const string EVENT_GaleFrost = "GaleFrost";
    public const string EVENT_ShieldAndSlow = "ShieldAndSlow";
    public const string EVENT_SnowStorm = "SnowStorm";
    public const string EVENT_GlacialRain = "GlacialRain";

    const float BurstRadius = 7, BurstDamage = 100, BurstDamageRatio = 2, HealPause = 0.1f;

    RangeChecker? rangeChecker;
    /// <summary>
    /// The time up to which further kills heal nothing. A heal at 12.0 sets it to 12.1, so a kill
    /// at 12.05 is ignored and one at 12.2 counts.
    /// </summary>
    double healStamp;
    bool augmentFourInCooldown;

    public required ObjectTemplate shardPrefab { get; init; }
    public required ObjectTemplate freezeShardPrefab { get; init; }
    public required SlowEffectSO slowDebuff { get; init; }
    public required FreezeEffectSO freezeDebuff { get; init; }
    public float bulletSpeed { get; init; }
    public float shatterRadius { get; init; } = 5;
    public float coneAngle { get; init; } = 60;
    public int enemyLayer { get; init; } = LayerMasks.Enemy;

    /// <summary>The chance in percent that a shard is a freeze shard.</summary>
    public float augmentOneChance { get; init; }
    public float augmentOneBaseDamage { get; init; }
    /// <summary>
    /// Read as a percentage: a freeze shard gains this value, in percent, of the player's statType.
    /// </summary>
    public StatModifier augmentOnStatModifier { get; init; }

    public ObjectTemplate? augmentTwoPrefab { get; init; }
    public SlowEffectSO? a2Debuff { get; init; }
    public float augmentTwoCD { get; init; } = 7;
    public float a2Distance { get; init; } = 20;
    public float a2Speed { get; init; } = 20;
    public float a2Lifetime { get; init; } = 15;
    public StatModifier a2StatModifier { get; init; }
    public int augmentTwoBulletAmount { get; init; } = 4;

    public FreezeEffectSO? augmentFourFreezeDebuff { get; init; }
    public ObjectTemplate? augmentFourEffect { get; init; }
    public float augmentFourCooldown { get; init; } = 7;

    public FrostTokenStatusEffectSO? FrostTokenStatusEffectSO { get; init; }

    public FreezeEffectSO? augmentSevenFreezeEffectSO { get; init; }
    public ObjectTemplate? augmentSevenEffect { get; init; }
    public float augmentSevenCooldown { get; init; } = 15;
    public float augmentSevenBaseDamage { get; init; } = 200;
    public StatModifier augmentSevenStatModifier { get; init; }

    // The augments set these properties.
    public bool isUnlockAugmentOne { get; set; }
    public bool isUnlockAugmentTwo { get; set; }
    public bool isUnlockAugmentSix { get; set; }
    public bool isUnlockAugmentSeven { get; set; }

    /// <summary>
    /// How many targets the latest attack asked for. The list of targets can be shorter, and is
    /// empty when there is no range checker.
    /// </summary>
    public int targetAmount { get; private set; }

    /// <summary>The targets of the latest attack, highest priority first.</summary>
    public List<SceneObject> targetedEnemies { get; private set; } = [];

    // ---- set-up ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        BaseInit();
        rangeChecker = ability.NewRangeChecker();
    }

    /// <summary>
    /// Detaches both handlers whichever augments are active, because removing a handler that was
    /// never added does nothing. Without this the static events would keep calling a disabled
    /// weapon.
    /// </summary>
    protected override void OnDisable()
    {
        ActionManager.OnEnemyAfterTakeDamage -= HealOnkillWhileHasDebuff;
        ActionManager.OnPlayerAfterTakeDamage -= FrozenBurstOnTakeDamage;
    }

    // ---- shards ----

    public override void Attack(AttackInfo atkInfo)
    {
        // One shard comes on top of the stat: a split shot of 0 gives one target, and 2 gives
        // three.
        targetAmount = Maths.WholePart(character.GetFinalStatValue(CharacterStatType.SPLIT_SHOT) + 1);
        // Added before base.Attack and before the loop, so both work with the raised damage.
        atkInfo.dmgInfo.damage += CalculateFateDamage() + character.GetStatValue(CharacterStatType.SPELL_DAMAGE);
        targetedEnemies = rangeChecker.Alive()?.GetNearestEnemies(targetAmount) ?? [];
        base.Attack(atkInfo);    // ORDER: the snowstorm augment reads the targets of this attack.
        foreach (var target in targetedEnemies)
        {
            // The targets were chosen before base.Attack and the earlier shards ran, so one may
            // have died since.
            if (!target.IsAlive()) continue;
            atkInfo.target = target;
            // Each target gets its own roll, so one attack can mix both kinds of shard. The roll
            // starts at 0 and the comparison is strict, so a chance of 0 never gives a freeze
            // shard.
            if (isUnlockAugmentOne && augmentOneChance > World.Random.Range(0, 100)) ShootFreezeShard(atkInfo);
            else ShootIceShard(atkInfo);
        }
    }

    void ShootIceShard(AttackInfo info)
    {
        if (Take<W003Bullet>(shardPrefab) is not { } shard) return;
        // The shard is given the place where the target stands now, not the target itself.
        shard.Initialize(info.dmgInfo, character.Object.Position + Vector3.UnitY, info.target!.Position, bulletSpeed);
        shard.SetBrokenShard(shatterRadius, coneAngle, info.dmgInfo, enemyLayer, slowDebuff);
        Shoot(shard);
    }

    void ShootFreezeShard(AttackInfo info)
    {
        if (Take<W003A1Bullet>(freezeShardPrefab) is not { } shard) return;
        // With a base of 20, a stat of 80 and a modifier value of 50, the bonus is 20 + 80 * 50 /
        // 100 = 60. It must be added before the next two calls, which hand the same damage to the
        // flight and to the shatter.
        info.dmgInfo.damage += augmentOneBaseDamage + character.GetStatValue(augmentOnStatModifier.statType) * augmentOnStatModifier.value / 100;
        shard.Initialize(info.dmgInfo, character.Object.Position, info.target!.Position, bulletSpeed);
        shard.SetBrokenShard(shatterRadius, coneAngle, info.dmgInfo, enemyLayer, freezeDebuff);
        Shoot(shard);
    }

    void Shoot(FrostShard shard)
    {
        // Passes null on purpose when the augment is locked, so that a shard object used again
        // cannot keep the token of an earlier shot. The token has to be set before the shard
        // moves, and listeners hear of the shard last, when it is fully set up.
        shard.SetFrostToken(isUnlockAugmentSix ? FrostTokenStatusEffectSO : null);
        shard.StartMove();
        ActionManager.OnAttackAugment?.Invoke(shard);
    }

    /// <summary>
    /// Returns null when no object could be taken; the callers then skip that shot and the attack
    /// goes on with the next target.
    /// </summary>
    static T? Take<T>(ObjectTemplate template) where T : class =>
        RunEffects.Take(template)?.Require<T>();

    // ---- augments ----

    /// <summary>Returns a point on a circle around the player, at hand height.</summary>
    public Vector3 CalculatePosition(float angle, float distance) => PointAroundPlayer(angle, distance, height: 1);

    /// <summary>Heals the player by 1 HP when a slowed or frozen enemy dies.</summary>
    public void HealOnkillWhileHasDebuff(DamageInfo hit, EnemyCharacter enemy)
    {
        // The event follows any damage to an enemy, so hits that do not kill are dropped here.
        if (!enemy.isDie || Time.Now <= healStamp) return;
        if (!enemy.IsStatusEffectActive(slowDebuff) && !enemy.IsStatusEffectActive(freezeDebuff)) return;
        // Set only once a heal is certain, so a kill without a cold effect does not use up the
        // pause.
        healStamp = Time.Now + HealPause;
        character.HealCurrentHp(1);
        ActionManager.OnAttackAugmentString?.Invoke(EVENT_HealOnkillWhileHasDebuff, Object);
    }

    /// <summary>Damages and freezes nearby enemies when the player takes damage, unless it is on cooldown.</summary>
    public void FrozenBurstOnTakeDamage(DamageInfo hit, PlayerCharacter player)
    {
        if (augmentFourInCooldown) return;
        // ORDER: the cooldown starts first, because a dying enemy may damage the player again.
        Run(SetCooldown(isOn => augmentFourInCooldown = isOn, static left => { }, augmentFourCooldown));
        // Borrowed only until the method returns, so the list must not be stored.
        // FindNearbyEnemies empties it before filling it.
        using var enemies = GlobalBuffers.EnemyBuffer;
        GetNearestEnemyByObject.FindNearbyEnemies(player.Object.Position, BurstRadius, enemies.Value);
        // A spell damage of 30 gives 100 + 30 * 2 = 160 for each enemy.
        float damage = BurstDamage + player.GetStatValue(CharacterStatType.SPELL_DAMAGE) * BurstDamageRatio;
        foreach (var enemy in enemies.Value)
        {
            // The freeze goes on before the damage, so an enemy that the burst kills has already
            // received it.
            if (augmentFourFreezeDebuff != null) enemy.ApplyStatusEffect(augmentFourFreezeDebuff);
            enemy.TakeDamage(new(damage: damage, isWeapon: true));
        }

        // Without a pool only the visual effect and the event are left out; the enemies have been
        // hit by now.
        if (EffectTemplates.RunPool is not { } pool) return;
        Tools.ShowPooled(pool, augmentFourEffect, player.Object.Position);
        ActionManager.OnAttackAugmentString?.Invoke(EVENT_FrozenBurstOnTakeDamage, Object);
    }
}

/// <summary>Grants one more shard for every ten player levels.</summary>
public sealed class IceShardProgression : SplitShotProgression
{
    const int everyVal = 10;

    /// <summary>
    /// The event holds on to this object, so it keeps reacting to level-ups until Dispose is
    /// called.
    /// </summary>
    public IceShardProgression() => GameCore.PlayerData.OnLevelUp += StatCheckFunction;

    /// <summary>
    /// Integer division drops the rest: level 9 earns 0, level 10 earns 1 and level 29 earns 2.
    /// </summary>
    public override int Earned => GameCore.PlayerData.CurrentLevel / everyVal;

    /// <summary>
    /// The player data is touched only while a game manager exists, so disposing after it is gone
    /// does not reach for it.
    /// </summary>
    public override void Dispose() { if (CoreGameManager.hasInstance) GameCore.PlayerData.OnLevelUp -= StatCheckFunction; }

    void StatCheckFunction(int level) => Give();
}
