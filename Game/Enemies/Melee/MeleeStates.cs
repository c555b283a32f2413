using Kelvara.Core;

namespace Kelvara.Enemies;

public abstract class MeleeIdleState : IdleState
{
    float attackRange;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
    }

    public override BaseState? GetNextState() =>
        sc.GetState(character.PlayerDistance(attackRange, isLessThan: true) ? StateController.Attack : StateController.Moving);
}

public abstract class MeleeMovingState : MovingState
{
    MeleeEnemyCharacter enemy = null!;    // set on entry
    float attackRange;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (MeleeEnemyCharacter)character;
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) + enemy.ExtraRange;
    }

    public override void OnUpdate()
    {
        sc.MoveToTarget(attackRange);
        enemy.Warn(Imminence());
    }

    public override void OnExit() => enemy.Warn(0);

    public override BaseState? GetNextState() => character.PlayerDistance(attackRange, isLessThan: true) ? sc.GetState(StateController.Attack) : this;

    /// <summary>The first bite follows on arrival: how near is it? Who is stuck behind others does not arrive.</summary>
    float Imminence()
    {
        float way = (sc.GetAgent()?.Velocity.Length() ?? 0) * MeleeAttackState.WarningTime, squared = sc.GetSqrMagnitude();
        return way > 0.5f && squared < (attackRange + way) * (attackRange + way) ? 1 - (MathF.Sqrt(squared) - attackRange) / way : 0;
    }
}

public abstract class MeleeAttackState : AttackState
{
    public const float WarningTime = 0.5f;

    MeleeEnemyCharacter enemy = null!;    // set on entry
    float attackTimer, attackDelay;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (MeleeEnemyCharacter)character;
        attackRange += enemy.ExtraRange;
        enemy.StopAttack();
        attackDelay = attackTimer = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
    }

    public override void OnUpdate()
    {
        sc.MoveToTarget(attackRange);    // turns after the player
        attackTimer += sc.Time.Delta;
        if (!enemy.isAttackCompleted) return;
        if (attackTimer < attackDelay)
        {
            enemy.Warn(1 - (attackDelay - attackTimer) / WarningTime);
            return;
        }

        // What a frame was too long counts for the next bite: else the frame rate would decide how many there are.
        attackTimer = Math.Min(attackTimer - attackDelay, sc.Time.Delta);
        enemy.Attack();
    }

    public override void OnExit() => enemy.StopAttack();

    public override BaseState? GetNextState() => character.PlayerDistance(attackRange, isLessThan: true) ? this : sc.GetState(StateController.Moving);
}
