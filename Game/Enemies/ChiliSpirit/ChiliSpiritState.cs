/*
 * Drives the chili spirit through a loop of approaching and attacking. Entering the moving state
 * picks an attack and works out the distance it needs. Once the spirit is that close, the attack
 * state starts the attack with a completion callback, and finishing it leads back to the moving
 * state, where a new attack is picked.
 */
using Kelvara.Core;

namespace Kelvara.Enemies;

public sealed class ChiliSpiritState : StateController<ChiliSpiritIdleState, ChiliSpiritMovingState, ChiliSpiritAttackState, ChiliSpiritDieState>;

public sealed class ChiliSpiritIdleState : RestlessIdleState;

/// <summary>Chooses the next attack and moves within its range.</summary>
public sealed class ChiliSpiritMovingState : MovingState
{
    ChiliSpiritCharacter spirit = null!;    // set by OnEnter
    float attackRange;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        spirit = (ChiliSpiritCharacter)character;
        spirit.RandomAndUpdateSelectAttackType();
        // The switch binds tighter than the multiplication, so the stat is scaled by the chosen
        // attack's factor. With a stat of 1.5, a swing gives 1.5 * 4 = 6, and GetNextState attacks
        // below a squared distance of 36.
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) * spirit.SelectedAttackType switch
        {
            ChiliSpiritCharacter.AttackType.FireBall => 2,
            ChiliSpiritCharacter.AttackType.Tentacles => 7,
            ChiliSpiritCharacter.AttackType.SwingLims => 4,
            _ => 1,
        };
    }

    public override void OnUpdate() { if (!spirit.IsAttacking) sc.MoveToTarget(attackRange); }

    public override BaseState? GetNextState() =>
        !spirit.IsAttacking && sc.GetSqrMagnitude() < attackRange * attackRange ? sc.GetState(StateController.Attack) : this;
}

/// <summary>Runs the chosen attack. The spirit follows the player during a wind-up and stands still otherwise.</summary>
public sealed class ChiliSpiritAttackState : AttackState
{
    ChiliSpiritCharacter spirit = null!;    // set by OnEnter
    float targetAttackTime, attackTime;
    bool isAttackComplete, lookAtTarget, shouldMoveToTarget;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        spirit = (ChiliSpiritCharacter)character;
        isAttackComplete = false;
        lookAtTarget = shouldMoveToTarget = spirit.SelectedAttackType != ChiliSpiritCharacter.AttackType.Tentacles;
        // Subscribed before Attack, so that a wind-up raised during that call still sets the
        // timer.
        spirit.OnAttackPrepare += WindUp;
        spirit.Attack(spirit.SelectedAttackType, () => isAttackComplete = true);
        if (!shouldMoveToTarget) spirit.StopMoving();
    }

    public override void OnUpdate()
    {
        // Turning and following end once the wind-up time is used up, until WindUp sets the timer
        // again.
        if (attackTime >= targetAttackTime) return;
        if (lookAtTarget) sc.LookAtTarget();
        if (shouldMoveToTarget) sc.MoveToTarget(ChiliSpiritCharacter.Nearest);
        attackTime += sc.Time.Delta;
    }

    public override void OnExit() => spirit.OnAttackPrepare -= WindUp;
    /// <summary>
    /// Waits for both the callback and the end of IsAttacking, since the moving state does nothing
    /// while the spirit is still attacking.
    /// </summary>
    public override BaseState? GetNextState() => isAttackComplete && !spirit.IsAttacking ? sc.GetState(StateController.Moving) : this;

    void WindUp(float seconds, ChiliSpiritCharacter who)
    {
        attackTime = 0;
        targetAttackTime = seconds;
    }
}

public sealed class ChiliSpiritDieState : DieState;
