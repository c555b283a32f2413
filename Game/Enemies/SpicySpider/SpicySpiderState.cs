using Kelvara.Core;

namespace Kelvara.Enemies;

public sealed class SpicySpiderState : StateController<SpicySpiderIdleState, SpicySpiderMovingState, SpicySpiderAttackState, SpicySpiderDieState>;

public sealed class SpicySpiderIdleState : RestlessIdleState;

/// <summary>Chooses the next attack and moves within its range.</summary>
public sealed class SpicySpiderMovingState : MovingState
{
    SpicySpiderCharacter spider = null!;    // set by OnEnter
    float _attackRange;
    bool _isRunning;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        spider = (SpicySpiderCharacter)character;
        spider.RandomAndUpdateSelectAttackType();
        _attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) * spider.SelectedAttackType switch
        {
            SpicySpiderCharacter.AttackType.DashStunt => 3,
            SpicySpiderCharacter.AttackType.SpiderWeb => 6,
            SpicySpiderCharacter.AttackType.GroundSmash => 4,
            _ => 1,
        };
        _isRunning = false;
    }

    public override void OnUpdate()
    {
        if (spider.IsAttacking) return;
        if (!_isRunning) character.AnimPlayByHash(EnemyCharacter.ANIM_RUN, fade: 0.15f);
        _isRunning = true;
        sc.MoveToTarget(SpicySpiderCharacter.Nearest);
    }

    public override BaseState? GetNextState() =>
        !spider.IsAttacking && sc.GetSqrMagnitude() < _attackRange * _attackRange ? sc.GetState(StateController.Attack) : this;
}

/// <summary>Runs the chosen attack and turns towards the player during its wind-up.</summary>
public sealed class SpicySpiderAttackState : AttackState
{
    SpicySpiderCharacter spider = null!;    // set by OnEnter
    float _targetAttackTime, _attackTime;
    bool _isAttackComplete;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        spider = (SpicySpiderCharacter)character;
        _isAttackComplete = false;
        spider.OnAttackPrepare += WindUp;
        spider.StopMoving();
        spider.Attack(spider.SelectedAttackType, () => _isAttackComplete = true);
    }

    public override void OnUpdate()
    {
        if (_attackTime >= _targetAttackTime) return;
        if (ShouldLookAtTarget()) sc.LookAtTarget();
        _attackTime += sc.Time.Delta;
    }

    public override void OnExit() => spider.OnAttackPrepare -= WindUp;
    public override BaseState? GetNextState() => _isAttackComplete && !spider.IsAttacking ? sc.GetState(StateController.Moving) : this;

    bool ShouldLookAtTarget() => spider.SelectedAttackType != SpicySpiderCharacter.AttackType.SpiderWeb;
    void WindUp(float seconds, SpicySpiderCharacter who)
    {
        _attackTime = 0;
        _targetAttackTime = seconds;
    }
}

public sealed class SpicySpiderDieState : DieState;
