/*
 * Damages the carrier of an effect over time, by distance moved or in a single hit, and holds the
 * helpers that status effects use to reach the player, time their pulses and switch visual
 * effects. Every effect finds its target on the root object during OnTick and sends a DamageInfo
 * naming the current player as the source. The place of base.OnTick matters: called first, it can
 * end the effect before that tick's damage is considered; called last, the final tick can still do
 * damage. Timers and counters live in the effect, so each character needs its own copy.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Helper methods for status effects.</summary>
static class StatusTools
{
    /// <summary>
    /// Null while there is no game manager. PlayerStat then returns 0, so damage formulas fall back
    /// to the parts that do not depend on the player.
    /// </summary>
    public static PlayerCharacter? Player => CoreGameManager.hasInstance ? GameCore.Player : null;

    public static float PlayerStat(CharacterStatType type) => Player?.GetFinalStatValue(type) ?? 0;

    /// <summary>Advances the timer and returns true once every <paramref name="elapseTime"/> seconds. Leftover time is discarded.</summary>
    public static bool IsPulse(ref float timer, float elapseTime, SceneObject root)
    {
        // With an interval of 1 and ticks of 0.4 seconds, the timer reads 0.4, 0.8 and 1.2; the
        // third tick pulses and the count restarts from 0, not 0.2. One call gives at most one
        // pulse, however long the tick was.
        timer += root.World.Time.Delta;
        if (timer < elapseTime) return false;
        timer = 0;
        return true;
    }

    /// <summary>
    /// The cast yields null when the character has no visual effects component of the expected
    /// type, and the call then does nothing. The same holds for the three methods below.
    /// </summary>
    public static void Play(this EnemyCharacter enemy, EnemyStatusType type, float seconds) =>
        (enemy.BaseStatusVFX as EnemyStatusVFX)?.PlayEffect(type, seconds);
    public static void Stop(this EnemyCharacter enemy, EnemyStatusType type) => (enemy.BaseStatusVFX as EnemyStatusVFX)?.StopDeBuff(type);
    public static void Play(this PlayerCharacter player, PlayerStatusType type, float seconds) =>
        (player.BaseStatusVFX as PlayerStatusVFX)?.PlayEffect(type, seconds);
    public static void Stop(this PlayerCharacter player, PlayerStatusType type) => (player.BaseStatusVFX as PlayerStatusVFX)?.StopDeBuff(type);
}

/// <summary>Deals damage over time to an enemy, scaled by the player's spell damage.</summary>
public sealed record BurnEffectSO : BaseStatusEffectSO
{
    float timer;

    public float ElapseTime { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        base.OnTick(root);
        // The base tick has already run, so the tick that ends the burn deals no damage: with a
        // duration of 3, an interval of 1 and ticks of 0.5 seconds there are two hits, not three.
        if (hasPopped || root.Get<EnemyCharacter>() is not { } enemy) return;
        if (!IsPlayVFX) enemy.Play(EnemyStatusType.Burn, Duration);
        IsPlayVFX = true;
        if (!StatusTools.IsPulse(ref timer, ElapseTime, root)) return;
        // A spell damage of 20 gives 20 * 1.5 + 30 = 60; without a player the hit is 30.
        enemy.TakeDamage(new DamageInfo(StatusTools.Player, StatusTools.PlayerStat(CharacterStatType.SPELL_DAMAGE) * 1.5f + 30));
    }

    public override void OnPop(SceneObject root) => root.Get<EnemyCharacter>()?.Stop(EnemyStatusType.Burn);
}

/// <summary>Damages an enemy each time it has moved a set distance.</summary>
public sealed record BleedEffectSO : BaseStatusEffectSO
{
    const float ENEMYHPDAMAGE = 2.5f, BOSSHPDAMAGE = 0.1f;

    float distanceCount;
    Vector3 lastPosition;    // Starts at the world origin, so a bleed usually deals damage on its first tick.

    public float DistanceTraveled { get; init; } = 2;

    public override void OnTick(SceneObject root)
    {
        if (!hasPopped && root.Get<EnemyCharacter>() is { } enemy) Bleed(enemy);
        base.OnTick(root);
    }

    public override void OnPop(SceneObject root) => root.Get<EnemyCharacter>()?.Stop(EnemyStatusType.Bleed);

    void Bleed(EnemyCharacter enemy)
    {
        if (!IsPlayVFX) enemy.Play(EnemyStatusType.Bleed, Duration);
        IsPlayVFX = true;
        distanceCount += Vector3.Distance(enemy.Object.Position, lastPosition);
        lastPosition = enemy.Object.Position;
        if (distanceCount < DistanceTraveled) return;
        // Distance beyond the threshold is dropped, so one step of 5 with a threshold of 2 causes
        // one hit, not two.
        distanceCount = 0;
        enemy.TakeDamage(new DamageInfo(StatusTools.Player, Damage(enemy)));
    }

    static float Damage(EnemyCharacter enemy)
    {
        // Elites take the higher rate here, while HpPercentDamageSO gives them the boss rate.
        float percent = enemy.GetEnemyType() is EnemyType.NORMAL or EnemyType.ELITE ? ENEMYHPDAMAGE : BOSSHPDAMAGE;
        // A NORMAL enemy with 400 max HP, hit by a player with 20 physical damage and 2 life
        // steal, takes 10 + 10 + 12 = 32. Negative player stats count as 0, so they cannot reduce
        // the damage.
        return enemy.GetFinalStatValue(CharacterStatType.MAX_HP) * percent / 100
            + MathF.Max(0, StatusTools.PlayerStat(CharacterStatType.PHYSICAL_DAMAGE)) * 0.5f
            + MathF.Max(0, StatusTools.PlayerStat(CharacterStatType.LIFE_STEAL)) * 6;
    }
}

/// <summary>Deals damage over time to an enemy and permanently lowers its armour.</summary>
public sealed record PoisonEffectSO : BaseStatusEffectSO
{
    const float ArmorLoss = 5;

    float timer;
    /// <summary>
    /// True once this run of the poison has lowered the armour, which happens at its first pulse
    /// and not at its start. OnPop does not give the armour back.
    /// </summary>
    bool isDecreaseArmor;

    public float ElapseTime { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        if (!hasPopped && root.Get<EnemyCharacter>() is { } enemy) Poison(enemy);
        base.OnTick(root);
    }

    /// <summary>Restarts the poison, which lowers the enemy's armour once more.</summary>
    public override void ResetStatus(SceneObject? root = null)
    {
        base.ResetStatus(root);
        isDecreaseArmor = false;
    }

    public override void OnPop(SceneObject root) => root.Get<EnemyCharacter>()?.Stop(EnemyStatusType.Poison);

    void Poison(EnemyCharacter enemy)
    {
        if (!IsPlayVFX) enemy.Play(EnemyStatusType.Poison, Duration);
        IsPlayVFX = true;
        if (!StatusTools.IsPulse(ref timer, ElapseTime, enemy.Object)) return;
        enemy.TakeDamage(new DamageInfo(StatusTools.Player, Damage()));
        if (!isDecreaseArmor) enemy.AddFlatStatValue(CharacterStatType.ARMOR, -ArmorLoss);
        isDecreaseArmor = true;
    }

    static float Damage()
    {
        float physicDamage = StatusTools.PlayerStat(CharacterStatType.PHYSICAL_DAMAGE), spellDamage = StatusTools.PlayerStat(CharacterStatType.SPELL_DAMAGE);
        // Physical damage counts only if spell damage is present too. With 40 physical and 20
        // spell the result is 20 + 10 + 10 = 40, but with 40 physical and no spell damage it is
        // just 10.
        bool areBoth = physicDamage != 0 && spellDamage != 0 && !float.IsNaN(physicDamage) && !float.IsNaN(spellDamage);
        return 0.5f * (areBoth ? physicDamage : 0) + 0.5f * spellDamage + 10;
    }
}

/// <summary>Damages an enemy once by a percentage of its HP.</summary>
public sealed record HpPercentDamageSO : BaseStatusEffectSO
{
    public float BossDamagePercentValue { get; init; } = 1;
    public float EnemyDamagePercentValue { get; init; } = 6;
    /// <summary>If true, the percentage is taken of current HP, otherwise of max HP.</summary>
    public bool CalculateFromCurrentHP { get; init; } = true;

    public override void OnTick(SceneObject root)
    {
        if (!hasPopped && root.Get<EnemyCharacter>() is { } enemy)
        {
            float hp = CalculateFromCurrentHP ? enemy.CurrentHp : enemy.GetFinalStatValue(CharacterStatType.MAX_HP);
            float percent = enemy.GetEnemyType() == EnemyType.NORMAL ? EnemyDamagePercentValue : BossDamagePercentValue;
            // Marks the effect as ended before the hit, so it already counts as over while
            // TakeDamage runs. The base tick below then returns at once, without calling OnPop.
            hasPopped = true;
            enemy.TakeDamage(new DamageInfo(StatusTools.Player, hp * percent / 100));
        }

        base.OnTick(root);
    }
}

/// <summary>Deals fixed damage over time that ignores evasion, blocking, invulnerability and damage nullifiers.</summary>
public sealed record TakeDamageEffectSO : BaseStatusEffectSO
{
    float timer;

    public float DamageValue { get; init; } = 1;
    public float ElapseTime { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        base.OnTick(root);
        // There is no check of hasPopped here, so a pulse that falls on the ending tick still
        // hits: a duration of 3 with an interval of 1 and ticks of 0.5 seconds gives three hits.
        if (!StatusTools.IsPulse(ref timer, ElapseTime, root)) return;
        // Looks for IDamageable and not for an enemy, so the effect works on any carrier that has
        // such a component.
        root.Get<IDamageable>()?.TakeDamage(new DamageInfo(StatusTools.Player, DamageValue, isEvadable: false, isBlockable: false,
            isIgnoreInvulnerability: true, isGiveInvulnerability: false, isFixedDamageValue: true, isIgnoreNulltifier: true));
    }
}
