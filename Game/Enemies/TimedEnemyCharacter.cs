using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>The base of ranged enemies that keep their distance from the player and attack whenever their cooldown allows.</summary>
public abstract class TimedEnemyCharacter : EnemyCharacter
{
    float _cooldown;
    bool _isReadyToAttack;

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        _cooldown = 0;
        _isReadyToAttack = false;
        return base.EnemyInitialize(configSO, playerCharacter, level);
    }

    public bool IsReadyToAttack() => _isReadyToAttack;

    public void ResetReadyToAttack()
    {
        _isReadyToAttack = false;
        _cooldown = GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
    }

    /// <summary>Advances the attack cooldown. Call it every frame while the enemy waits or walks.</summary>
    public void ProcessAttackDelay()
    {
        _cooldown -= Time.Delta;
        if (_cooldown >= 0) return;
        _isReadyToAttack = true;
        _cooldown = GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
    }
}

/// <summary>Faces the player until the cooldown ends, and changes to the moving state if the player is too close or too far.</summary>
public abstract class TimedIdleState : IdleState
{
    protected TimedEnemyCharacter enemy = null!;    // set by OnEnter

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

/// <summary>Moves towards or away from the player until the enemy is at its preferred distance.</summary>
public abstract class TimedMovingState : MovingState
{
    protected TimedEnemyCharacter enemy = null!;    // set by OnEnter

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
            case EnemyMovement.DistanceType.TOO_FAR:
                sc.MoveToTarget(-1);
                break;
            case EnemyMovement.DistanceType.TOO_CLOSE:
                enemy.KeepDistanceFromTarget();
                break;
        }
    }
}

/// <summary>An idle state that restarts the cooldown on entry, so the enemy must stand still for a while before it casts.</summary>
public abstract class CasterIdleState : TimedIdleState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_IDLE);
        enemy.ResetReadyToAttack();
    }
}

/// <summary>A moving state that restarts the attack cooldown on entry.</summary>
public abstract class CasterMovingState : TimedMovingState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_RUN);
        enemy.ResetReadyToAttack();
    }
}
