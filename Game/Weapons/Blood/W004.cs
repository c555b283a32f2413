/*
 * Runs the blood star's attacks and the effects that its augments switch on. Attack picks the
 * nearest target, takes an idle W004A from the pool, adds the bonuses to the hit and hands it to
 * the star, which deals the damage when it lands. Attacks that reach the spike threshold also
 * start a delayed Burst, the area damage routine that kill explosions and W004_AsunderBloodAugment
 * share. The augment components set the enabled flags and subscribe the public handlers to game
 * events. StartAbility must come first, since attacks find no target until SetAugment has stored
 * the range checker.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The blood star weapon. It lands on the nearest enemy and deals area damage. After every third attack, blood spikes erupt at the target.
/// Its augments add bleed, fear and torment effects.</summary>
public sealed class W004 : BaseWeapon
{
    public const string EVENT_ONE = "aug_one", EVENT_TWO_DRAIN = "aug_two", EVENT_THREE = "aug_three", EVENT_FOUR_FEAR = "aug_four",
        EVENT_FIVE = "aug_five", EVENT_SIX = "aug_six", EVENT_SEVEN = "aug_seven", EVENT_SPIKEBLOODE = "spikeblood";

    const float SetUpPause = 0.1f, ThornBleedSeconds = 3;

    /// <summary>
    /// Holds the stars created so far, busy or idle. It only grows, up to the largest number in use
    /// at once.
    /// </summary>
    readonly List<W004A> weaponPools = [];
    RangeChecker? rangeChecker;
    /// <summary>
    /// The counters are independent: baseAttackCount leads to the spikes, while attackCount moves
    /// only when augment one is enabled, so the two thresholds need not fall on the same attack.
    /// </summary>
    int baseAttackCount, attackCount, augmentFiveKillCount;
    /// <summary>
    /// Written by the callbacks handed to SetCooldown. While one is true, its handler returns
    /// before doing anything.
    /// </summary>
    bool augmentTwoInCooldown, augmentFiveInCooldown;

    public required ObjectTemplate weaponPrefab { get; init; }
    public ObjectTemplate? hitEffectPrefab { get; init; }
    public required BleedEffectSO bleedEffect { get; init; }

    public int baseAttackThreshold { get; init; } = 3;
    public float spikeRadius { get; init; } = 7;
    /// <summary>The spike damage per point of physical damage.</summary>
    public float spikeDamageRatio { get; init; } = 0.75f;
    public float spikeBleedDuration { get; init; } = 5;
    public float spikeDelay { get; init; } = 0.2f;
    public ObjectTemplate? spikeVfxPrefab { get; init; }

    public bool augmentOneEnabled { get; set; }
    public int augmentOneAttackThreshold { get; init; } = 6;
    public float augmentOneBonusDamage { get; init; } = 50;
    public float augmentOneKnockback { get; init; } = 10;
    public float augmentOneVfxDelay { get; init; } = 0.2f;
    public ObjectTemplate? augmentOneVfxPrefab { get; init; }

    public bool augmentTwoEnabled { get; set; }
    public float augmentTwoCooldown { get; init; } = 10;
    public float augmentTwoBuffDuration { get; init; } = 3;

    public bool augmentThreeEnabled { get; set; }

    public bool augmentFourEnabled { get; set; }
    public FearEffectSO? fearEffect { get; init; }
    public float augmentFourChance { get; init; } = 0.25f;
    public float augmentFourDuration { get; init; } = 3;

    public bool augmentFiveEnabled { get; set; }
    public int augmentFiveKillThreshold { get; init; } = 20;
    public float augmentFiveBuffDuration { get; init; } = 5;
    public float augmentFiveCooldown { get; init; } = 10;

    public bool augmentSixEnabled { get; set; }
    public float augmentSixChance { get; init; } = 0.3f;
    public float augmentSixRadius { get; init; } = 7;
    public float augmentSixBaseDamage { get; init; } = 100;
    public float augmentSixLifeStealDamageRatio { get; init; } = 2;
    public float augmentSixBleedDuration { get; init; } = 5;
    public ObjectTemplate? augmentSixVfxPrefab { get; init; }

    public bool augmentSevenEnabled { get; set; }
    public TormentTokenEffectSO? tormentTokenEffect { get; init; }
    public float tormentTokenDuration { get; init; } = 15;
    public int tormentMaxStacks { get; init; } = 10;
    /// <summary>The bonus spike damage per torment token. The next two ratios add to it per point of their stat.</summary>
    public float tormentBonusDamage { get; init; } = 50;
    public float tormentBonusPhysicalDamageRatio { get; init; } = 2;
    public float tormentBonusLifeStealDamageRatio { get; init; } = 3;

    /// <summary>The target of the latest attack.</summary>
    public SceneObject? CurrentTarget { get; private set; }

    /// <summary>The augment that adds bonus damage to every third attack, or null if the player does not have it.</summary>
    public W004_SpecterOfMadnessAugment? SpecterOfMadnessAugment { get; set; }

    // ---- set-up ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        BaseInit();
        Run(SetAugment());
    }

    /// <summary>
    /// Polls until the ability has finished setting up its augments, and only then creates the
    /// range checker.
    /// </summary>
    IEnumerator<Wait> SetAugment()
    {
        while (!ability.initAugmentDone) yield return Wait.Seconds(SetUpPause);
        rangeChecker = ability.NewRangeChecker();
        // The result is dropped on purpose: the call puts one idle star in the pool, ready for the
        // first attack.
        GetWeaponFromPool();
    }

    /// <summary>
    /// Returns an inactive star, creating one if none is idle. The caller must activate it, or the
    /// next call returns the same star again.
    /// </summary>
    public W004A GetWeaponFromPool()
    {
        foreach (var idle in weaponPools)
        {
            if (!idle.Object.ActiveInHierarchy) return idle;
        }
        var o = weaponPrefab.Create();
        // Deactivated before it joins the weapon, so a new star starts in the same idle state as a
        // reused one.
        o.Active = false;
        Object.Add(o);
        var star = o.Require<W004A>();
        weaponPools.Add(star);
        return star;
    }

    // ---- attacks ----

    public override void Attack(AttackInfo atkInfo)
    {
        if (!ability.IsAttacking) return;
        // Stored even when null, because W004_AsunderBloodAugment reads it when an attack is
        // announced.
        CurrentTarget = rangeChecker.Alive()?.GetNearest(ability.Range);
        // Leaves before any counter moves or any star is taken, so an attack without a target does
        // not count towards a threshold.
        if (CurrentTarget is not { ActiveInHierarchy: true } target) return;

        var star = TakeStar();
        atkInfo.target = target;
        // All damage changes must come before star.Attack, because the star keeps this info and
        // applies it only after its flight and swing.
        atkInfo.dmgInfo.damage += CalculateFateDamage() + baseDamagePerLevel * GameCore.PlayerData.CurrentLevel;
        if (augmentOneEnabled) CountBonusHit(ref atkInfo.dmgInfo, target.Position);
        // On its own threshold this call also charges the player HP, so it must run exactly once
        // per attack.
        if (SpecterOfMadnessAugment.Alive() is { } specter) atkInfo.dmgInfo = specter.ModifyDamageInfo(atkInfo.dmgInfo);
        base.Attack(atkInfo);
        star.Attack(atkInfo);

        // With a threshold of 3, attacks one and two announce the star and return. The third
        // resets the count and starts the spikes instead.
        if (++baseAttackCount < baseAttackThreshold)
        {
            ActionManager.OnAttackAugment?.Invoke(star);
            return;
        }

        baseAttackCount = 0;
        // The position is copied now, so the spikes erupt where the target stood at the attack,
        // even if it moves or dies during the delay.
        Run(ApplySpikeOfBlood(target.Position));
    }

    /// <summary>
    /// Fear and torment are set anew for each throw, because the star forgets them when it is
    /// disabled. A star taken while an augment is off therefore carries none of its effect.
    /// </summary>
    W004A TakeStar()
    {
        var star = GetWeaponFromPool();
        if (augmentFourEnabled)
        {
            star.SetFearData(fearEffect, augmentFourChance, augmentFourDuration);
            RaiseAugmentEvent(EVENT_FOUR_FEAR);
        }

        if (augmentSevenEnabled)
        {
            star.SetTormentData(tormentTokenEffect, tormentTokenDuration, tormentMaxStacks);
            RaiseAugmentEvent(EVENT_SEVEN);
        }

        star.SetHitEffect(hitEffectPrefab);
        // Activation marks the star as taken, so the pool skips it until it is inactive again.
        star.Object.Active = true;
        return star;
    }

    void RaiseAugmentEvent(string cue) => ActionManager.OnAttackAugmentString?.Invoke(cue, Object);

    static void Show(ObjectTemplate? effect, Vector3 position) { RunEffects.Show(effect, position); }

    float Stat(CharacterStatType type) => character.GetFinalStatValue(type);

    // ---- blood ----

    public IEnumerator<Wait> ApplySpikeOfBlood(Vector3 position)
    {
        yield return Wait.Seconds(spikeDelay);
        // Damage is worked out per enemy after the delay, from the stats and torment tokens at
        // that moment.
        Burst(spikeVfxPrefab, position, spikeRadius, spikeBleedDuration,
            enemy => Stat(CharacterStatType.PHYSICAL_DAMAGE) * spikeDamageRatio + CalculateTormentBonusDamage(enemy));
        RaiseAugmentEvent(EVENT_SPIKEBLOODE);
    }

    /// <summary>Damages all enemies within the radius. If <paramref name="bleedSeconds"/> is positive, it applies bleed first.</summary>
    public void Burst(ObjectTemplate? effect, Vector3 position, float radius, float bleedSeconds, Func<EnemyCharacter, float> getDamage)
    {
        Show(effect, position);
        using var enemies = GlobalBuffers.EnemyBuffer;
        GetNearestEnemyByObject.FindNearbyEnemies(position, radius, enemies.Value);
        foreach (var enemy in enemies.Value)
        {
            if (!enemy.IsAlive() || !enemy.Object.ActiveInHierarchy) continue;    // A chained explosion may already have killed it.
            // Bleed goes on before the damage, so an enemy killed by this very hit already counts
            // as bleeding for the kill handlers.
            if (bleedSeconds > 0) enemy.ApplyStatusEffect(bleedEffect, bleedSeconds);
            // A kill here can lead through OnBleedingEnemyKilled into another Burst while this
            // loop is still running.
            enemy.TakeDamage(new(character, getDamage(enemy), isWeapon: true));
        }
    }

    /// <summary>
    /// Returns 0 without the augment or a token. With 100 physical damage, 10 life steal and 3
    /// tokens it gives (50 + 200 + 30) * 3 = 840, on top of the spikes' own 75.
    /// </summary>
    public float CalculateTormentBonusDamage(EnemyCharacter enemy)
    {
        if (!augmentSevenEnabled || enemy.GetStatus<TormentTokenEffectSO>() is not { } torment) return 0;
        return (tormentBonusDamage + Stat(CharacterStatType.PHYSICAL_DAMAGE) * tormentBonusPhysicalDamageRatio
            + Stat(CharacterStatType.LIFE_STEAL) * tormentBonusLifeStealDamageRatio) * torment.GetCurrentStacks();
    }

    // ---- augments ----

    /// <summary>Counts an attack and adds bonus damage and knockback to every sixth.</summary>
    void CountBonusHit(ref DamageInfo hit, Vector3 position)
    {
        // With a threshold of 6, five attacks pass unchanged. The sixth resets the count and, at
        // 100 physical damage, gains 150 damage. The ref parameter writes this straight into the
        // caller's attack info.
        if (++attackCount < augmentOneAttackThreshold) return;
        attackCount = 0;
        hit.damage += augmentOneBonusDamage + Stat(CharacterStatType.PHYSICAL_DAMAGE);
        hit.knockback += augmentOneKnockback;
        After(augmentOneVfxDelay, () => Show(augmentOneVfxPrefab, position));
        RaiseAugmentEvent(EVENT_ONE);
    }

    /// <summary>Grants the life drain buff when the player takes damage, unless it is on cooldown.</summary>
    public void BuffWhenAttacked(DamageInfo hit, PlayerCharacter player)
    {
        if (!augmentTwoEnabled || augmentTwoInCooldown) return;
        // The cooldown starts together with the buff, so at 10 and 3 seconds the player spends
        // about 7 seconds without it.
        Run(SetCooldown(on => augmentTwoInCooldown = on, static _ => { }, augmentTwoCooldown));
        player.ActiveBuff(BuffType.LifeDrainI, augmentTwoBuffDuration);
        RaiseAugmentEvent(EVENT_TWO_DRAIN);
    }

    /// <summary>Applies bleed to the enemy that hit the player, if the player has any thorn stat.</summary>
    public void ApplyBleedOnThorn(DamageInfo hit, PlayerCharacter player)
    {
        // The pattern also rejects hits with no living source and hits from anything but an enemy,
        // such as the HP cost that W004_SpecterOfMadnessAugment charges in the player's own name.
        if (!augmentThreeEnabled || hit.character.Alive() is not EnemyCharacter enemy) return;
        if (player.GetFinalStatClampedValue(CharacterStatType.THORN) <= 0) return;
        enemy.ApplyStatusEffect(bleedEffect, ThornBleedSeconds);
        RaiseAugmentEvent(EVENT_THREE);
    }

    /// <summary>Counts a kill and grants the berserker and quick step buffs on every twentieth. Kills during the cooldown do not count.</summary>
    public void OnEnemyKilled(DamageInfo hit, EnemyCharacter enemy)
    {
        // The order matters: the increment comes after the cooldown test, so kills during the
        // cooldown leave the count at 0 and the next grant needs 20 fresh kills.
        if (!augmentFiveEnabled || augmentFiveInCooldown || ++augmentFiveKillCount < augmentFiveKillThreshold) return;
        augmentFiveKillCount = 0;
        Run(SetCooldown(on => augmentFiveInCooldown = on, static _ => { }, augmentFiveCooldown));
        character.ActiveBuff(BuffType.BerserkerII, augmentFiveBuffDuration);
        character.ActiveBuff(BuffType.QuickStepII, augmentFiveBuffDuration);
        RaiseAugmentEvent(EVENT_FIVE);
    }

    /// <summary>Rolls the chance that a bleeding enemy explodes when killed.</summary>
    public void OnBleedingEnemyKilled(DamageInfo hit, EnemyCharacter enemy)
    {
        // The enemy must be bleeding before the chance is rolled; a roll of 0.3 or more means no
        // explosion.
        if (!augmentSixEnabled || !enemy.IsStatusEffectActive(bleedEffect) || World.Random.Value >= augmentSixChance) return;
        float damage = augmentSixBaseDamage + Stat(CharacterStatType.LIFE_STEAL) * augmentSixLifeStealDamageRatio;
        // The damage is fixed before the burst and equal for all enemies hit: 10 life steal gives
        // 100 + 20 = 120. The bleed it spreads lets its own victims explode in turn, each on a new
        // roll.
        Burst(augmentSixVfxPrefab, enemy.Object.Position, augmentSixRadius, augmentSixBleedDuration, _ => damage);
        RaiseAugmentEvent(EVENT_SIX);
    }
}
