using Kelvara.Core;

namespace Kelvara.Enemies;

public abstract class MeleeIdleState : IdleState
{
    float attackRange;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        ((MeleeEnemyCharacter)character).BiteTimer.HideWarning();
    }

    public override BaseState? GetNextState() =>
        sc.GetState(character.PlayerDistance(attackRange, isLessThan: true) ? StateController.Attack : StateController.Moving);
}

public abstract class MeleeMovingState : MovingState
{
    /// <summary>The destination lags a little behind a walking player, so an enemy that stopped right at its range would never get into it.</summary>
    const float ChaseMargin = 0.4f;

    MeleeEnemyCharacter enemy = null!;    // set by OnEnter
    float attackRange;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (MeleeEnemyCharacter)character;
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) + enemy.ExtraRange;
    }

    public override void OnUpdate()
    {
        sc.MoveToTarget(MathF.Max(0, attackRange - ChaseMargin));
        enemy.BiteTimer.Warn(GetArrivalWarningFill(attackRange, enemy.BiteTimer, MeleeAttackState.WarningTime));
    }

    public override BaseState? GetNextState() => character.PlayerDistance(attackRange, isLessThan: true) ? sc.GetState(StateController.Attack) : this;
}

public abstract class MeleeAttackState : AttackState
{
    public const float WarningTime = 0.5f;

    MeleeEnemyCharacter enemy = null!;    // set by OnEnter

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (MeleeEnemyCharacter)character;
        attackRange += enemy.ExtraRange;
        enemy.StopAttack();
    }

    public override void OnUpdate()
    {
        sc.MoveToTarget(attackRange);    // Keeps it facing the player.
        if (!enemy.isAttackCompleted) return;
        if (enemy.BiteTimer.SecondsUntilStrike > 0) enemy.BiteTimer.Warn(enemy.BiteTimer.GetWarningFill(WarningTime));
        else enemy.Attack();
    }

    public override void OnExit() => enemy.StopAttack();

    public override BaseState? GetNextState() => character.PlayerDistance(attackRange, isLessThan: true) ? this : sc.GetState(StateController.Moving);
}
