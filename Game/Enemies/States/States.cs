using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The base class of enemy states. Each state decides when the next one takes over.</summary>
public class BaseState
{
    protected StateController sc = null!;    // set by OnEnter
    protected EnemyCharacter character = null!;    // set by OnEnter

    public virtual void OnEnter(StateController controller)
    {
        sc = controller;
        character = controller.enemyCharacter!;
    }

    public virtual void OnUpdate() { }
    public virtual void OnExit() { }

    /// <summary>Returns the state to change to, or this state to stay in it.</summary>
    public virtual BaseState? GetNextState() => this;
}

public class IdleState : BaseState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        sc.ResetPath();
        sc.SetVelocity(Vector3.Zero);
    }
}

/// <summary>An idle state that always changes to the moving state.</summary>
public abstract class RestlessIdleState : IdleState
{
    public override BaseState? GetNextState() => sc.GetState(StateController.Moving);
}

public class MovingState : BaseState
{
    /// <summary>Returns the fill of the warning for the attack that follows on arrival. It is 0 for an enemy that is stuck behind others.</summary>
    protected float GetArrivalWarningFill(float reach, StrikeTimer timer, float warningTime)
    {
        float warningDistance = (sc.GetAgent()?.Velocity.Length() ?? 0) * warningTime;
        float distanceLeft = MathF.Sqrt(sc.GetSqrMagnitude()) - reach;
        bool isArriving = warningDistance > 0.5f && distanceLeft < warningDistance;
        return isArriving ? MathF.Min(1 - distanceLeft / warningDistance, timer.GetWarningFill(warningTime)) : 0;
    }
}

/// <summary>Runs after the target until it is in range.</summary>
public abstract class ChasingState : MovingState
{
    float attackRange;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        character.AnimPlayByHash(EnemyCharacter.ANIM_RUN);
    }

    public override void OnUpdate() => sc.MoveToTarget(attackRange);
    public override BaseState? GetNextState() => character.PlayerDistance(attackRange, isLessThan: true) ? sc.GetState(StateController.Attack) : this;
}

public class AttackState : BaseState
{
    protected float attackRange;
    protected bool isAttacking;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
    }
}

public class DieState : BaseState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        sc.SetTarget(null);
        sc.ResetPath();
        sc.SetEnableAgent(false);
    }
}
