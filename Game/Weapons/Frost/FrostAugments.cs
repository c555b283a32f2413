/*
 * Switches the frost weapon's augments on and off and runs the effects that are not part of a
 * normal shot. Some augments only set a flag on the W003 weapon, some pass a handler to an
 * ActionManager event, and others run a coroutine that waits, checks its conditions and then
 * strikes or spawns objects. Switch or Activate starts an effect, and Switch with false or
 * Deactivate ends it. Area effects strike through GetNearestEnemyByObject.StrikeNearbyEnemies with
 * slows made by FrostSlows, while the icicles and the snowstorm are spawned here and deal their
 * damage themselves.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Shards have a chance to deal bonus damage and freeze instead of slowing.</summary>
public sealed class W003_FreezeShardAugment : BaseAugmentComponent<W003>
{
    protected override void Switch(W003 frost, bool on) => frost.isUnlockAugmentOne = on;
}

/// <summary>Every few seconds, fires a ring of shards outwards from the player.</summary>
public sealed class W003_AutoFireAugment : BaseAugmentComponent<W003>
{
    const float BaseDamage = 30;

    /// <summary>
    /// The flag has to be set before the coroutine starts, because AutoFire tests it at the top of
    /// its loop and would otherwise end at once. Switching off only clears the flag, which the loop
    /// sees at its next test.
    /// </summary>
    protected override void Switch(W003 frost, bool on)
    {
        frost.isUnlockAugmentTwo = on;
        if (on) frost.Run(AutoFire(frost));
    }

    /// <summary>
    /// The cooldown is read again in each round, so a changed augmentTwoCD counts from the next
    /// wait. A round that ends while Ability.IsAttacking is false is dropped, not saved up.
    /// </summary>
    IEnumerator<Wait> AutoFire(W003 frost)
    {
        while (frost.isUnlockAugmentTwo)
        {
            yield return Wait.Seconds(frost.augmentTwoCD);
            if (Ability.IsAttacking) Volley(frost);
        }
    }

    void Volley(W003 frost)
    {
        if (EffectTemplates.RunPool is not { } pool || frost.augmentTwoPrefab == null) return;
        // One random turn for the whole ring keeps the shards evenly spaced but moves the gaps
        // from volley to volley. With an amount of 8 and a turn of 100, they leave at 100, 145,
        // 190 and so on up to 415 degrees, which is the same direction as 55.
        float turn = World.Random.Range(0f, 360f);
        float damage = BaseDamage + DamageModifier.ShareOf(frost.a2StatModifier);
        for (int i = 0; i < frost.augmentTwoBulletAmount; i++)
        {
            float angle = turn + 360f / frost.augmentTwoBulletAmount * i;
            var shard = Tools.UseObjectPooling(pool, frost.augmentTwoPrefab)!.Require<W003A2Bullet>();
            Vector3 start = frost.CalculatePosition(angle, 1), target = frost.CalculatePosition(angle, frost.a2Distance);
            shard.Initialize(new(Player, damage, isWeapon: true), start, target, frost.a2Speed, frost.a2Lifetime);
            // The shard comes from a pool and may have been used before, so its effect is set for
            // each shot, before it moves.
            shard.SetOnHitEffect(frost.a2Debuff);
            shard.StartMove();
            ActionManager.OnAttackAugment?.Invoke(shard);
        }
    }
}

/// <summary>Killing a slowed or frozen enemy heals.</summary>
public sealed class W003_HealOnKillAugment : BaseAugmentComponent<W003>
{
    protected override void Switch(W003 frost, bool on) => Listen(ref ActionManager.OnEnemyAfterTakeDamage, frost.HealOnkillWhileHasDebuff, on);
}

/// <summary>Freezes nearby enemies when the player takes damage.</summary>
public sealed class W003_FrozenBurstAugment : BaseAugmentComponent<W003>
{
    protected override void Switch(W003 frost, bool on) => Listen(ref ActionManager.OnPlayerAfterTakeDamage, frost.FrozenBurstOnTakeDamage, on);
}

/// <summary>Frozen enemies take a percentage of their max HP as damage over time. Works with any weapon.</summary>
public sealed class W003_ImproveFreezeAugment : BaseAugmentComponent
{
    ImproveFreeze? improved;    // Cached, because its manager may be destroyed first when the game quits.

    /// <summary>
    /// Improve and Release belong together and are both given this augment. Deactivate does nothing
    /// if Activate has not run, since the field is then null.
    /// </summary>
    public override void Activate()
    {
        improved = GameCore.AbilityManager.improveFreeze;
        improved.Improve(this);
    }

    public override void Deactivate() => improved?.Release(this);
}

/// <summary>Shards apply frost tokens, which explode at three stacks.</summary>
public sealed class W003_FrostTokenAugment : BaseAugmentComponent<W003>
{
    protected override void Switch(W003 frost, bool on) => frost.isUnlockAugmentSix = on;
}

/// <summary>Periodically damages and freezes all enemies in the chamber.</summary>
public sealed class W003_AutoCastFreezeAllMapAugment : BaseAugmentComponent<W003>
{
    const float CastDelay = 0.5f;

    protected override void Switch(W003 frost, bool on)
    {
        frost.isUnlockAugmentSeven = on;
        if (on) frost.Run(FreezeAll(frost));
    }

    /// <summary>
    /// The first round is tried at once, without waiting for the cooldown. A round that casts lasts
    /// CastDelay plus the cooldown, an idle one only the cooldown.
    /// </summary>
    IEnumerator<Wait> FreezeAll(W003 frost)
    {
        while (frost.isUnlockAugmentSeven)
        {
            if (Ability.IsAttacking && GameCore.CurrentEnemySpawner is { } spawner)
            {
                // The enemies and the damage are taken before the delay. A stat that changes
                // during it does not alter this cast, and Cast has to check again who is still
                // alive.
                var enemies = spawner.GetEnemyCharacterObjectsActive();
                var modifier = frost.augmentSevenStatModifier;
                // The modifier's value is a percentage of the stat: with a value of 200, a stat of
                // 40 adds 40 * 200 / 100 = 80 to the base damage.
                float damage = frost.augmentSevenBaseDamage + Player.GetStatValue(modifier.statType) * modifier.value / 100;
                yield return Wait.Seconds(CastDelay);
                Cast(frost, enemies, damage);
            }

            yield return Wait.Seconds(frost.augmentSevenCooldown);
        }
    }

    /// <summary>
    /// A missing freeze effect leaves out only the freeze. The pool is checked after the loop, so
    /// without one the enemies are still hit and only the visual and its event are left out.
    /// </summary>
    void Cast(W003 frost, EnemyCharacter[] enemies, float damage)
    {
        foreach (var enemy in enemies)
        {
            if (!enemy.IsAlive()) continue;
            enemy.TakeDamage(new(damage: damage, isWeapon: true));
            if (frost.augmentSevenFreezeEffectSO is { } freeze) enemy.ApplyStatusEffect(freeze);
        }

        if (EffectTemplates.RunPool is not { } pool) return;
        Tools.ShowPooled(pool, frost.augmentSevenEffect, Player.Object.Position);
        ActionManager.OnAttackAugmentString?.Invoke(W003.EVENT_AutoCastFreezeAllMap, frost.Object);
    }
}

/// <summary>Every fifth attack releases a gust that damages and slows the enemies near the player.</summary>
public sealed class W003_GaleFrostAugment : BaseAugmentComponent<W003>
{
    int attackCounter;

    public int attackCountThreshold { get; init; } = 5;
    public float effectRadius { get; init; } = 7;
    public float baseDamage { get; init; } = 50;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 1;
    public SlowEffectSO? slowEffect { get; init; }
    public float slowDuration { get; init; } = 2;
    public float slowPercentage { get; init; } = 20;
    public ObjectTemplate? galeFrostVfxPrefab { get; init; }

    protected override void Switch(W003 frost, bool on) => Listen(ref ActionManager.OnAttack, HandleAttack, on);

    /// <summary>
    /// The order of the tests matters: an attack by anything but the owning weapon stops at the
    /// first one and is not counted. With a threshold of 5, the counter returns at 1, 2, 3 and 4;
    /// the fifth own attack resets it to 0 and casts.
    /// </summary>
    public void HandleAttack(IAttackable attackable)
    {
        if (attackable != OwningWeapon || ++attackCounter < attackCountThreshold) return;
        attackCounter = 0;
        CastGaleFrost();
    }

    public void CastGaleFrost()
    {
        if (!Player.IsAlive()) return;
        var center = Player.Object.Position;
        if (RunEffects.Show(galeFrostVfxPrefab, center) is { } gale)
            ActionManager.OnAttackAugmentString?.Invoke(W003.EVENT_GaleFrost, gale);
        float damage = baseDamage + Player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * spellDamageRatio;
        GetNearestEnemyByObject.StrikeNearbyEnemies(
            center,
            effectRadius,
            new(Player, damage, isWeapon: true),
            FrostSlows.Slow(slowEffect, slowDuration, slowPercentage));
    }
}

/// <summary>Every few seconds icicles fall on enemies all over the chamber.</summary>
public sealed class W003_GlacialRainAugment : BaseAugmentComponent
{
    static readonly Vector3 height = new(0, 3, 0);

    Routine? castCoroutine;

    public float castInterval { get; init; } = 3;
    public int projectileCount { get; init; } = 10;
    public float delayBetweenProjectiles { get; init; } = 0.1f;
    public ObjectTemplate? glacialRainPrefab { get; init; }

    public override void Activate()
    {
        if (glacialRainPrefab == null) Log.Error("Glacial Rain Prefab is not assigned in W003_GlacialRainAugment.");
        else castCoroutine = Run(Cast());
    }

    public override void Deactivate() => castCoroutine?.Stop();

    /// <summary>
    /// Has no end condition and runs until Deactivate stops it. Waiting for FireProjectiles keeps
    /// one rain from overlapping the next and lengthens the period: with the defaults it is 3 + 10
    /// * 0.1 = 4 seconds.
    /// </summary>
    IEnumerator<Wait> Cast()
    {
        while (true)
        {
            yield return Wait.Seconds(castInterval);
            if (!Ability.IsAttacking || GameCore.CurrentEnemySpawner?.GetEnemyCharacterObjectsActive() is not { Length: > 0 } enemies) continue;
            // The picks are independent, so an enemy can be chosen several times, and a lone enemy
            // gets all the icicles. The check above guarantees at least one enemy to pick from.
            var targets = new List<EnemyCharacter>();
            while (targets.Count < projectileCount) targets.Add(World.Random.Pick(enemies));
            yield return Wait.For(FireProjectiles(targets));
        }
    }

    public IEnumerator<Wait> FireProjectiles(List<EnemyCharacter> targets)
    {
        foreach (var target in targets)
        {
            // A target can die while earlier icicles are falling. Its icicle is then left out but
            // its delay is kept, so the rhythm stays the same.
            if (target.IsAlive() && target.Object.ActiveInHierarchy) Drop(target);
            yield return Wait.Seconds(delayBetweenProjectiles);
        }
    }

    void Drop(EnemyCharacter target)
    {
        if (RunEffects.Take(glacialRainPrefab) is not { } o) return;
        if (o.Get<W003_GlacialRainProjectile>() is not { } icicle)
        {
            Log.Error("Prefab for Glacial Rain is missing the W003_GlacialRainProjectile script.");
            o.Active = false;
            return;
        }

        // The icicle starts above the player, not above its target, so it flies in at a slant.
        icicle.Initialize(Player.Object.Position + height, target);
        ActionManager.OnAttackAugmentString?.Invoke(W003.EVENT_GlacialRain, o);
    }
}

/// <summary>Every few seconds, grants the player a shield and slows nearby enemies.</summary>
public sealed class W003_ShieldAndSlowAuraAugment : BaseAugmentComponent
{
    Routine? effectCoroutine;

    public float interval { get; init; } = 10;
    /// <summary>The shield as a fraction of max HP (0.2 is 20 %).</summary>
    public float shieldPercentage { get; init; } = 0.2f;
    public float effectRadius { get; init; } = 9;
    public SlowEffectSO? slowEffect { get; init; }
    public float slowDuration { get; init; } = 5;
    public float slowPercentage { get; init; } = 30;
    public ObjectTemplate? shieldVfxPrefab { get; init; }

    public override void Activate() => effectCoroutine = Run(Protect());
    public override void Deactivate() => effectCoroutine?.Stop();

    /// <summary>
    /// Waits first, so the first shield comes one interval after activation. Ability.IsAttacking is
    /// not tested here, only that the player exists and is not dead; otherwise the round is
    /// skipped.
    /// </summary>
    IEnumerator<Wait> Protect()
    {
        while (true)
        {
            yield return Wait.Seconds(interval);
            if (Player.Alive() is not { isDie: false }) continue;
            var center = Player.Object.Position;
            Player.IncreaseShield(Player.GetFinalStatValue(CharacterStatType.MAX_HP) * shieldPercentage);
            if (RunEffects.Show(shieldVfxPrefab, center) is { } shield)
                ActionManager.OnAttackAugmentString?.Invoke(W003.EVENT_ShieldAndSlow, shield);
            // With no hit given, this strike carries only the slow.
            GetNearestEnemyByObject.StrikeNearbyEnemies(center, effectRadius, hit: null, FrostSlows.Slow(slowEffect, slowDuration, slowPercentage));
        }
    }
}

/// <summary>Every seventh attack creates a snowstorm at its first target.</summary>
public sealed class W003_SnowStormAugment : BaseAugmentComponent<W003>
{
    const float Height = 0.25f;

    int attackCounter;

    public int attackCountThreshold { get; init; } = 7;
    public ObjectTemplate? snowStormPrefab { get; init; }

    protected override void Switch(W003 frost, bool on) => Listen(ref ActionManager.OnAttack, HandleAttack, on);

    /// <summary>
    /// Counts own attacks as the gale does, but with a counter of its own. The type test gives
    /// access to targetedEnemies, whose first entry marks the place. The counter is reset before
    /// that entry is checked, so a seventh attack without a living first target makes no storm and
    /// the count starts over.
    /// </summary>
    public void HandleAttack(IAttackable attackable)
    {
        if (attackable != OwningWeapon || attackable is not W003 frost || ++attackCounter < attackCountThreshold) return;
        attackCounter = 0;
        if (frost.targetedEnemies is [var first, ..] && first.IsAlive()) CastSnowStorm(first.Position);
    }

    public void CastSnowStorm(Vector3 position)
    {
        if (RunEffects.Show(snowStormPrefab, position with { Y = Height }) is { } storm)
            ActionManager.OnAttackAugmentString?.Invoke(W003.EVENT_SnowStorm, storm);
    }
}

/// <summary>A temporary snowstorm that damages and slows the enemies inside it once a second.</summary>
public sealed class W003_SnowStormArea : Component
{
    const float FadeSeconds = 1;

    ParticleEffect[] particleSystems = [];
    float damageTimer;

    public float radius { get; init; } = 9;
    public float duration { get; init; } = 7;
    /// <summary>
    /// Dealt in full on each tick, so it is a rate per second only while damageInterval is 1.
    /// </summary>
    public float damagePerSecond { get; init; } = 100;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 1.5f;
    public SlowEffectSO? slowEffect { get; init; }
    public float slowDuration { get; init; } = 5;
    public float slowPercentage { get; init; } = 50;
    public float damageInterval { get; init; } = 1;

    protected override void OnCreate() => particleSystems = [.. Object.GetInChildren<ParticleEffect>()];

    protected override void OnEnable()
    {
        foreach (var particle in particleSystems) particle.Play();
        Run(Blow());
    }

    protected override void OnFrame()
    {
        // At most one tick is dealt per frame. After a frame of 2.5 seconds the timer falls from
        // 2.5 to 1.5, and the rest is worked off in the following frames.
        damageTimer += Time.Delta;
        if (damageTimer < damageInterval) return;
        damageTimer -= damageInterval;    // Keeps the overshoot, so that a low frame rate loses no damage ticks.
        ApplyDamageAndSlow();
    }

    public void ApplyDamageAndSlow()
    {
        var player = GameCore.Player;
        float damage = damagePerSecond + (player?.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0) * spellDamageRatio;
        GetNearestEnemyByObject.StrikeNearbyEnemies(
            Object.Position,
            radius,
            new(player, damage, isWeapon: true),
            FrostSlows.Slow(slowEffect, slowDuration, slowPercentage));
    }

    /// <summary>
    /// The particles stop first and get FadeSeconds to die down. OnFrame keeps running during the
    /// fade, so the storm still strikes then; with the defaults it lives 7 + 1 = 8 seconds.
    /// </summary>
    IEnumerator<Wait> Blow()
    {
        yield return Wait.Seconds(duration);
        foreach (var particle in particleSystems) particle.Stop();
        yield return Wait.Seconds(FadeSeconds);
        Object.Active = false;
    }
}

/// <summary>Creates the slow effects of the frost augments.</summary>
static class FrostSlows
{
    /// <summary>Returns a copy of the slow effect with this duration and strength, or null if there is no effect.</summary>
    public static SlowEffectSO? Slow(SlowEffectSO? effect, float duration, float percentage) =>
        effect == null ? null : effect with { Duration = duration, SlowPercentValue = percentage };
}
