/*
 * Holds back, slows, frightens or confuses a character for a while. On a tick, each effect looks
 * for its target on the root object, starts once and remembers the target in a field; that field
 * marks it as started, except in freeze, which has its own flag. The base OnTick then counts the
 * time and finally calls OnPop, which undoes the change and stops the visual effect. OnPop relies
 * on the remembered target, so it does nothing if the effect never took hold. Freeze and stun
 * share the enemy's IsStopState, so both set it again on later ticks.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Freezes an enemy so that it cannot move or attack. Elites and bosses are immune.</summary>
public sealed record FreezeEffectSO : BaseStatusEffectSO
{
    EnemyCharacter? carrier;
    /// <summary>
    /// True once the freeze has taken hold. On an elite or boss it stays false, so the effect only
    /// runs out its time and OnPop has nothing to undo.
    /// </summary>
    bool isActive;
    float timer;

    public float BossDamagePercentValue { get; init; } = 0.1f;
    public float EnemyDamagePercentValue { get; init; } = 5;
    public float ElapseTime { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        if (!isActive && root.Get<EnemyCharacter>() is { } enemy && enemy.GetEnemyType() is not (EnemyType.ELITE or EnemyType.BOSS))
        {
            carrier = enemy;
            isActive = true;
            enemy.Play(EnemyStatusType.Freeze, Duration);
        }

        if (isActive && carrier.Alive() is { isDie: false } frozen)
        {
            // Repeated on each tick, because a stun that ends in the meantime clears the same
            // IsStopState.
            Hold(frozen, isHeld: true);
            // IsPulse comes first in the condition, so the timer runs even without the freeze
            // improvement; gaining it during a freeze brings damage at the next pulse.
            if (StatusTools.IsPulse(ref timer, ElapseTime, root) && CoreGameManager.hasInstance && GameCore.AbilityManager.improveFreeze.isImprove)
            {
                // With the default values and 200 max HP, a NORMAL enemy loses 5 * 200 / 100 = 10
                // per pulse, and another type that can be frozen loses 0.1 * 200 / 100 = 0.2.
                float percent = frozen.GetEnemyType() == EnemyType.NORMAL ? EnemyDamagePercentValue : BossDamagePercentValue;
                frozen.TakeDamage(new DamageInfo(StatusTools.Player, percent * frozen.GetFinalStatValue(CharacterStatType.MAX_HP) / 100));
            }
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (!isActive || carrier.Alive() is not { } enemy) return;
        isActive = false;
        Hold(enemy, isHeld: false);
        enemy.Stop(EnemyStatusType.Freeze);
    }

    static void Hold(EnemyCharacter enemy, bool isHeld)
    {
        if (enemy.stateController.IsAlive()) enemy.stateController.IsStopState = isHeld;
        if (enemy.GetAnimator() is { } animator) animator.Speed = isHeld ? 0 : 1;
    }
}

/// <summary>Slows an enemy by a percentage of its movement speed. Bosses and minibosses are immune.</summary>
public sealed record SlowEffectSO : BaseStatusEffectSO
{
    EnemyCharacter? carrier;
    /// <summary>
    /// The amount that AddFlatStatValue returned. OnPop hands it back as it is, since working it
    /// out again from a speed that has changed would give another number.
    /// </summary>
    float valueDecrease;

    public float SlowPercentValue { get; init; } = 1;

    public override void OnTick(SceneObject root)
    {
        if (carrier == null && root.Get<EnemyCharacter>() is { } enemy)
        {
            if (enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS)
            {
                // Set directly and not through Pop, so OnPop is not called; at this point nothing
                // has been changed that needs undoing.
                hasPopped = true;
                return;
            }

            carrier = enemy;
            // The value is a percentage: at speed 4, a SlowPercentValue of 25 takes off 4 * 25 /
            // 100 = 1.
            float slow = enemy.GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED) * SlowPercentValue / 100;
            valueDecrease = enemy.AddFlatStatValue(CharacterStatType.MOVEMENT_SPEED, -slow);
            enemy.Play(EnemyStatusType.Slow, Duration);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (carrier.Alive() is not { } enemy) return;
        carrier = null;
        enemy.RemoveFlatStatValue(CharacterStatType.MOVEMENT_SPEED, valueDecrease);
        enemy.Stop(EnemyStatusType.Slow);
    }
}

/// <summary>Stuns an enemy so that it cannot move or attack. Bosses and minibosses are immune.</summary>
public sealed record StunEffectSO : BaseStatusEffectSO
{
    EnemyCharacter? carrier;

    public override void OnTick(SceneObject root)
    {
        if (carrier.Alive() is { } stunned)
        {
            // The tick that starts the stun only records the carrier, so the enemy is held from
            // the next tick on. Setting the flag each time also restores it after a freeze has
            // ended and cleared it.
            if (stunned.stateController.IsAlive()) stunned.stateController.IsStopState = true;
        }
        else if (root.Get<EnemyCharacter>() is { } enemy)
        {
            if (enemy.GetEnemyType() is EnemyType.BOSS or EnemyType.MINIBOSS)
            {
                hasPopped = true;
                return;
            }

            carrier = enemy;
            enemy.Play(EnemyStatusType.Stun, Duration);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (carrier.Alive() is not { } enemy) return;
        carrier = null;
        if (enemy.stateController.IsAlive()) enemy.stateController.IsStopState = false;
        enemy.Stop(EnemyStatusType.Stun);
    }
}

/// <summary>Makes an enemy run away from the player, faster than it usually runs.</summary>
public sealed record FearEffectSO : BaseStatusEffectSO
{
    /// <summary>
    /// An enemy within 3 of its destination gets a new one, and one within 6 of the player turns
    /// away again, at most once every 0.5 seconds.
    /// </summary>
    const float StoppedDistance = 3, CloseToPlayerDistance = 6, UpdatePositionInterval = 0.5f;

    EnemyCharacter? carrier;
    PlayerCharacter? player;
    SimpleCooldown cooldown = new();
    Vector3 _runAwayPosition;
    float _modifiedSpeedValue;

    /// <summary>
    /// A fraction, unlike the percentage in SlowEffectSO: with 0.3, an enemy of speed 4 gains 4 *
    /// 0.3 = 1.2.
    /// </summary>
    public float IncreaseSpeedScale { get; init; } = 0.3f;
    public IReadOnlyList<EnemyType> EnemyTypes { get; init; } = [EnemyType.NORMAL, EnemyType.ELITE];
    /// <summary>The ids of the enemy kinds that are immune to fear.</summary>
    public IReadOnlyList<string> ExcludeEnemies { get; init; } = [];

    public override void OnTick(SceneObject root)
    {
        // OnPop clears the carrier, so without this check a tick after the end would start the
        // fear again.
        if (hasPopped) return;
        if (carrier.IsAlive()) Flee(carrier);
        else if (root.Get<EnemyCharacter>() is { } enemy && IsFearful(enemy)) Begin(enemy);
        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (carrier.Alive() is not { } enemy) return;
        carrier = null;
        enemy.Stop(EnemyStatusType.Fear);
        if (enemy.stateController.IsAlive()) enemy.stateController.RestoreTarget();
        enemy.RemoveStatValue(new(CharacterStatType.MOVEMENT_SPEED, StatModifierType.FLAT, _modifiedSpeedValue));
    }

    /// <summary>
    /// An enemy without a config cannot be on the exclusion list, so its type alone decides. An
    /// enemy that fails the test is tested again each tick until the duration runs out.
    /// </summary>
    bool IsFearful(EnemyCharacter enemy) =>
        EnemyTypes.Contains(enemy.GetEnemyType()) && (enemy.GetEnemyConfig() is not { } config || !ExcludeEnemies.Contains(config.Id));

    void Begin(EnemyCharacter enemy)
    {
        carrier = enemy;
        player = StatusTools.Player;
        cooldown = new();
        enemy.Play(EnemyStatusType.Fear, Duration);
        RunFromPlayer(enemy);
        _modifiedSpeedValue = enemy.GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED) * IncreaseSpeedScale;
        enemy.AddStatValue(new(CharacterStatType.MOVEMENT_SPEED, StatModifierType.FLAT, _modifiedSpeedValue));
    }

    void Flee(EnemyCharacter enemy)
    {
        var position = enemy.Object.Position;
        // On arrival the spawner supplies the next destination. The player check comes afterwards
        // and can replace it, so getting away from a nearby player takes priority.
        if (Vector3.Distance(position, _runAwayPosition) <= StoppedDistance && GameCore.CurrentEnemySpawner is { } spawner)
        {
            _runAwayPosition = spawner.GetPositionSpawnFullArea();
        }

        if (player.IsAlive() && Vector3.Distance(position, player.Object.Position) <= CloseToPlayerDistance) RunFromPlayer(enemy);
        if (enemy.stateController.IsAlive()) enemy.stateController.SetTargetPosition(_runAwayPosition);
    }

    void RunFromPlayer(EnemyCharacter enemy)
    {
        if (cooldown.IsCooldown()) return;
        cooldown.SetCooldown(UpdatePositionInterval);
        // The direction points from the player to the enemy: with the enemy at x = 5 and the
        // player at x = 2 it is +1 along x. Without a living player it is zero.
        var away = player.IsAlive() ? Maths.Normalize(enemy.Object.Position - player.Object.Position) : Vector3.Zero;
        _runAwayPosition = enemy.GetEndMapPosition(0, away);
        enemy.stateController.Alive()?.ResetPath();
    }
}

/// <summary>Roots the player to the spot.</summary>
public sealed record ImprisonEffectSO : BaseStatusEffectSO
{
    PlayerController? controller;

    public override void OnTick(SceneObject root)
    {
        // Once the controller is set, later ticks only count time, also after the duration has
        // been restarted.
        if (controller == null && root.Get<PlayerController>() is { } found)
        {
            controller = found;
            found.SetStopMovement(true);
            root.Get<PlayerCharacter>()?.Play(PlayerStatusType.Imprison, Duration);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (controller.Alive() is not { } held) return;
        controller = null;
        held.SetStopMovement(false);
        root.Get<PlayerCharacter>()?.Stop(PlayerStatusType.Imprison);
    }
}

/// <summary>Inverts the player's movement controls.</summary>
public sealed record HallucinationEffectSO : BaseStatusEffectSO
{
    PlayerController? controller;

    public override void OnTick(SceneObject root)
    {
        if (controller == null && root.Get<PlayerController>() is { } found)
        {
            controller = found;
            found.SetInverseDirection(true);
            root.Get<PlayerCharacter>()?.Play(PlayerStatusType.Hallucination, Duration);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        // Without a controller the controls were never inverted, so there is nothing to undo.
        if (controller.Alive() is not { } confused) return;
        controller = null;
        confused.SetInverseDirection(false);
        root.Get<PlayerCharacter>()?.Stop(PlayerStatusType.Hallucination);
    }
}
