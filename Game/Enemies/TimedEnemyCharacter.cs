using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>Keeps a certain distance to the player and attacks whenever its timer allows.</summary>
public abstract class TimedEnemyCharacter : EnemyCharacter
{
    float _cooldown;
    bool _isReadyToAttack;

    public bool IsReadyToAttack() => _isReadyToAttack;

    public void ResetReadyToAttack()
    {
        _isReadyToAttack = false;
        _cooldown = GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
    }

    /// <summary>Once in each frame of waiting.</summary>
    public void ProcessAttackDelay()
    {
        _cooldown -= Time.Delta;
        if (_cooldown >= 0) return;
        _isReadyToAttack = true;
        _cooldown = GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
    }
}

/// <summary>Watches the player until the timer is up, and follows or gives way when the distance is wrong.</summary>
public abstract class TimedIdleState : IdleState
{
    protected TimedEnemyCharacter enemy = null!;    // set on entry

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (TimedEnemyCharacter)character;
    }

    public override void OnUpdate()
    {
        sc.LookAtTarget();
        enemy.ProcessAttackDelay();
    }

    public override BaseState? GetNextState() =>
        enemy.GetDistanceType() != EnemyMovement.DistanceType.IN_RANGE ? sc.GetState(StateController.Moving)
        : enemy.IsReadyToAttack() ? sc.GetState(StateController.Attack)
        : this;
}

/// <summary>Restores the distance.</summary>
public abstract class TimedMovingState : MovingState
{
    protected TimedEnemyCharacter enemy = null!;    // set on entry

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (TimedEnemyCharacter)character;
    }

    public override void OnUpdate()
    {
        enemy.ProcessAttackDelay();
        switch (enemy.GetDistanceType())
        {
            case EnemyMovement.DistanceType.TOO_FAR: sc.MoveToTarget(-1); break;
            case EnemyMovement.DistanceType.TOO_CLOSE: enemy.KeepDistanceFromTarget(); break;
        }
    }
}

/// <summary>For enemies that must stand still a while before they cast.</summary>
public abstract class CasterIdleState : TimedIdleState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_IDLE);
        enemy.ResetReadyToAttack();
    }
}

/// <summary>Walking does not bring the next spell nearer.</summary>
public abstract class CasterMovingState : TimedMovingState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_RUN);
        enemy.ResetReadyToAttack();
    }
}
