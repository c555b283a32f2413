/*
 * Implements a rooted enemy whose slam can be cancelled at any step. The idle state turns it to
 * the player and counts down, then the attack state starts the Slam routine and fills a ground
 * sign while the wind-up runs. Slam reports its progress through two events and a completion
 * callback, and the state returns to idle after the callback. StopAttack is the shared clean-up: a
 * new attack, leaving the attack state, death and disabling all go through it, so no routine, sign
 * or active strike is left behind.
 */
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

public sealed record ChiliTentacleConfigSO : EnemyCharacterConfigSO;

/// <summary>A stationary enemy that turns towards the player and slams the ground in front of it.</summary>
public sealed class ChiliTentacleCharacter : EnemyCharacter
{
    const string PoolKey = "POOL_HIT_EFFECT";
    /// <summary>
    /// Build uses Width and Length for both the damage box and the ground sign, so the marked area
    /// and the hit area change together.
    /// </summary>
    const float WindUp = 0.8f, SlamTime = 0.025f, Rest = 0.5f, Length = 5, Width = 2.2f;
    const int Impacts = 4;

    /// <summary>
    /// The latest slam, kept so that StopAttack can end it. Null until the first attack.
    /// </summary>
    Routine? slam;

    /// <summary>Raised at the start of the wind-up, with the seconds until the slam lands.</summary>
    public event Action<float, ChiliTentacleCharacter>? OnAttackPrepare;
    public event Action<ChiliTentacleCharacter>? OnAttackReady;

    public required DamageDealerAttack damageDealerAttack { get; init; }
    public required GroundIndicator hitIncicator { get; init; }
    public ObjectTemplate hitEffect { get; init; } = EffectTemplates.Burst("tentacle_slam");

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "chili_tentacle");
        enemy.Add(new ChiliTentacleState());
        enemy.Add(new ChiliTentacleCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            damageDealerAttack = EnemyTemplates.AddStrike(enemy, Shape.Box(new(Width, 2, Length)), new(0, 1, Length / 2)),
            hitIncicator = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Strip) { Width = Width, Length = Length }),
        });
        enemy.Add(new ChiliTentacleSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        // The damage stat is read only after the base set-up has completed, and once per
        // initialisation.
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        damageDealerAttack.SetDamage(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
    }

    public void SetIndicatorActive(bool isActive) => hitIncicator.Enabled = isActive;
    public void FillIndicator(float fill) => hitIncicator.Fill = fill;

    public void Attack(Action onComplete)
    {
        // Ends any earlier slam first, so two routines never switch the same strike on and off.
        StopAttack();
        slam = Run(Slam(onComplete));
    }

    /// <summary>
    /// Can be called at any time, even before the first slam or after one has finished. It doesn't
    /// run onComplete, so a caller that cancels must not wait for the callback.
    /// </summary>
    public void StopAttack()
    {
        slam?.Stop();
        SetIndicatorActive(false);
        damageDealerAttack.SetDamageDealerActive(false);
    }

    /// <summary>
    /// Takes 0.8 + 0.025 + 0.5 = 1.325 seconds from wind-up to onComplete. It has no check for
    /// death or disabling and relies on StopAttack to end it.
    /// </summary>
    IEnumerator<Wait> Slam(Action onComplete)
    {
        AnimPlayByHash(ANIM_ATK);
        OnAttackPrepare?.Invoke(WindUp, this);
        yield return Wait.Seconds(WindUp);

        OnAttackReady?.Invoke(this);
        for (int i = 0; i < Impacts; i++)
        {
            // Running out of effects ends only the visuals, and the strike below still goes ahead.
            if (TakeEffect(hitEffect, PoolKey) is not { } effect) break;
            // The offsets are 5 * i / 4, which gives 0, 1.25, 2.5 and 3.75 units ahead.
            effect.Position = Object.Position + Object.Forward * (Length * i / Impacts);
            effect.Active = true;
        }

        damageDealerAttack.SetDamageDealerActive(true);
        yield return Wait.Seconds(SlamTime);
        damageDealerAttack.SetDamageDealerActive(false);
        yield return Wait.Seconds(Rest);
        onComplete();
    }

    public override void ApplyKnockback(DamageInfo damageInfo) { }    // It is rooted and ignores knockback.

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        // Stops the slam before the base death logic, or a wind-up in progress would still turn
        // into a blow.
        StopAttack();
        base.Die(cause);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StopAttack();
    }
}

public sealed class ChiliTentacleState : StateController<ChiliTentacleIdleState, ChiliTentacleMovingState, ChiliTentacleAttackState, ChiliTentacleDieState>;

public sealed class ChiliTentacleIdleState : IdleState
{
    float attackRange;

    /// <summary>Seconds until it may slam again.</summary>
    public float Countdown { get; set; }

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
    }

    public override void OnUpdate()
    {
        sc.LookAtTarget();
        // Falls only while idle and may go below zero, which still counts as ready.
        Countdown -= sc.Time.Delta;
    }

    public override BaseState? GetNextState() =>
        Countdown <= 0 && character.PlayerDistance(attackRange, isLessThan: true) ? sc.GetState(StateController.Attack) : this;
}

/// <summary>
/// Neither the idle nor the attack state leads here, but StateController takes a moving state as
/// its second type.
/// </summary>
public sealed class ChiliTentacleMovingState : MovingState;

public sealed class ChiliTentacleAttackState : AttackState
{
    ChiliTentacleCharacter tentacle = null!;    // set by OnEnter
    float targetAttackTime, attackTime;
    bool isAttackComplete;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        tentacle = (ChiliTentacleCharacter)character;
        isAttackComplete = false;
        attackTime = 0;
        // Attached before Attack, since Slam raises OnAttackPrepare as its first event and Warn
        // sets the timer from it.
        tentacle.OnAttackPrepare += Warn;
        tentacle.OnAttackReady += EndWarning;
        tentacle.Attack(() => isAttackComplete = true);
    }

    public override void OnUpdate()
    {
        // Also guards the division below: with a target of zero the method returns before
        // dividing.
        if (attackTime >= targetAttackTime) return;
        attackTime += sc.Time.Delta;
        // The last step can pass 1 slightly. For example, 0.79 + 0.02 seconds of a 0.8 second
        // wind-up gives 1.0125.
        tentacle.FillIndicator(attackTime / targetAttackTime);
    }

    public override void OnExit()
    {
        tentacle.OnAttackPrepare -= Warn;
        tentacle.OnAttackReady -= EndWarning;
        tentacle.StopAttack();    // A stun or a freeze cancels the slam.
        // A cancelled slam would leave its attack animation running, so idle is played instead. A
        // finished slam needs no reset, and a dying tentacle is left to its death animation.
        if (!isAttackComplete && !tentacle.isDie) tentacle.AnimPlayByHash(EnemyCharacter.ANIM_IDLE);
        if (sc.GetState(StateController.Idle) is ChiliTentacleIdleState idle)
        {
            // Set on each exit, so a cancelled slam costs the same delay as a completed one.
            idle.Countdown = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
        }
    }

    public override BaseState? GetNextState() => isAttackComplete ? sc.GetState(StateController.Idle) : this;

    void Warn(float seconds, ChiliTentacleCharacter who)
    {
        // Restarts the timer and empties the sign before showing it, so that the fill of the
        // previous slam doesn't appear.
        attackTime = 0;
        targetAttackTime = seconds;
        who.FillIndicator(0);
        who.SetIndicatorActive(true);
    }

    void EndWarning(ChiliTentacleCharacter who) => who.SetIndicatorActive(false);
}

public sealed class ChiliTentacleDieState : DieState;
