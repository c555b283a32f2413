using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>One way for an enemy to behave. It says itself when another one takes over.</summary>
public class BaseState
{
    protected StateController sc = null!;           // set on entry
    protected EnemyCharacter character = null!;     // set on entry

    public virtual void OnEnter(StateController controller)
    {
        sc = controller;
        character = controller.enemyCharacter!;
    }

    public virtual void OnUpdate() { }
    public virtual void OnExit() { }

    /// <summary>Itself: stay.</summary>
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

/// <summary>Never stands for long.</summary>
public abstract class RestlessIdleState : IdleState
{
    public override BaseState? GetNextState() => sc.GetState(StateController.Moving);
}

public class MovingState : BaseState
{
    /// <summary>How full the warning is of a strike that follows on arrival. An enemy that is stuck behind others shows none.</summary>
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
