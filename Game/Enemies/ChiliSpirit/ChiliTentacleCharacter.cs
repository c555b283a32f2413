/*
 * Implements a rooted enemy that alternates between waiting and slamming the strip of ground ahead
 * of it. The idle state turns it to the player and counts down a rest, then hands over to the
 * attack state once the player is in range. That state calls Attack, whose routine raises one
 * event when the wind-up starts and another when the blow lands, and the state uses them to show
 * and hide the warning. The routine's callback then lets the state return to idle, and leaving it
 * sets the next rest.
 */
using Kelvara.Core;
using Kelvara.Engine.Drawing;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

public sealed record ChiliTentacleConfigSO : EnemyCharacterConfigSO;

/// <summary>Grows out of the ground where the chili spirit calls it, turns after the player and slams the ground before it.</summary>
public sealed class ChiliTentacleCharacter : EnemyCharacter
{
    const string POOL_HIT_EFFECT = "POOL_HIT_EFFECT";
    /// <summary>
    /// Width and Reach size both the damage box and the warning strip, so the two change together.
    /// A full slam takes 0.8 + 0.025 + 0.5 = 1.325 seconds.
    /// </summary>
    const float WindUp = 0.8f, Blow = 0.025f, Rest = 0.5f, Reach = 5, Width = 2;
    const int Impacts = 4;

    static readonly ObjectTemplate hitEffect = EffectTemplates.Burst("tentacle_slam");

    public event Action<float, ChiliTentacleCharacter>? OnAttackPrepare;
    public event Action<ChiliTentacleCharacter>? OnAttackReady;

    public required DamageDealerAttack damageDealerAttack { get; init; }
    public required AttackWarning hitIncicator { get; init; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "chili_tentacle");
        // The box is centred half its length ahead, so that it starts at the tentacle and ends 5
        // units in front. It begins inactive and deals damage only when Slam switches it on.
        var strike = new SceneObject("Slam") { Active = false, LocalPosition = new(0, 1, Reach / 2) };
        var box = strike.Add(new Collider(Shape.Box(new(Width, 2, Reach))) { IsTrigger = true });
        enemy.Add(strike);
        enemy.Add(new ChiliTentacleState());
        enemy.Add(new ChiliTentacleCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            damageDealerAttack = strike.Add(new DamageDealerAttack { sphereCollider = box }),
            hitIncicator = AttackWarning.AddTo(enemy),
        });
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        // Read after the base routine has finished, so that the damage comes from the stats of
        // this configuration and level.
        damageDealerAttack.SetDamage(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
    }

    /// <summary>It has roots.</summary>
    public override void ApplyKnockback(DamageInfo damageInfo) { }

    public void Attack(Action onComplete) => Run(Slam(onComplete));

    public void SetIndicatorActive(bool isActive)
    {
        if (isActive) hitIncicator.Strip(Width, Reach, WindUp);
        else hitIncicator.Hide();
    }

    /// <summary>
    /// Slam switches the strike off only in its later steps, so a tentacle disabled in the middle
    /// of a slam is cleared here.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        SetIndicatorActive(false);
        damageDealerAttack.SetDamageDealerActive(false);
    }

    /// <summary>
    /// Runs wind-up, blow and rest in turn. Dying during the wind-up ends the routine early, so
    /// neither the blow nor onComplete follows.
    /// </summary>
    IEnumerator<Wait> Slam(Action onComplete)
    {
        AnimPlayByHash(ANIM_ATK);
        OnAttackPrepare?.Invoke(WindUp, this);
        yield return Wait.Seconds(WindUp);
        if (isDie) yield break;
        OnAttackReady?.Invoke(this);
        ShowImpacts();
        // Switched off first, so that the blow starts from an inactive strike whatever state it
        // was left in.
        damageDealerAttack.SetDamageDealerActive(false);
        damageDealerAttack.SetDamageDealerActive(true);
        yield return Wait.Seconds(Blow);
        damageDealerAttack.SetDamageDealerActive(false);
        yield return Wait.Seconds(Rest);
        onComplete();
    }

    void ShowImpacts()
    {
        // Places the bursts at 0, 1.25, 2.5 and 3.75 units ahead, as the index is divided by the
        // count and the far end at 5 gets none.
        var ahead = Maths.Normalize(Object.Forward) * Reach;
        for (int i = 0; i < Impacts; i++)
        {
            // With no effect to take, the remaining bursts are skipped, but the slam still deals
            // its damage.
            if (TakeEffect(hitEffect, POOL_HIT_EFFECT) is not { } impact) return;
            impact.Position = Object.Position + ahead * i / Impacts;
            impact.Active = true;
        }
    }
}

public sealed class ChiliTentacleState : StateController<ChiliTentacleIdleState, ChiliTentacleMovingState, ChiliTentacleAttackState, ChiliTentacleDieState>;

public sealed class ChiliTentacleIdleState : IdleState
{
    /// <summary>
    /// The countdown starts at zero, so the first slam needs no rest. OnEnter leaves it alone,
    /// which keeps the value that the attack state passes to Rest.
    /// </summary>
    float attackRange, countdown;

    /// <summary>Rests before the next slam.</summary>
    public void Rest(float seconds) => countdown = seconds;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
    }

    public override void OnUpdate()
    {
        sc.LookAtTarget();
        if (countdown > 0) countdown -= sc.Time.Delta;
    }

    /// <summary>
    /// Compares squared distances, so a range of 5 means a squared distance below 25.
    /// </summary>
    public override BaseState? GetNextState() =>
        countdown <= 0 && sc.GetSqrMagnitude() < attackRange * attackRange ? sc.GetState(StateController.Attack) : this;
}

/// <summary>Nothing leads here: it cannot walk.</summary>
public sealed class ChiliTentacleMovingState : MovingState;

public sealed class ChiliTentacleAttackState : AttackState
{
    ChiliTentacleCharacter tentacle = null!;    // set on entry
    bool isAttackComplete;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        tentacle = (ChiliTentacleCharacter)character;
        isAttackComplete = false;
        // Both handlers are attached before Attack starts the routine, because the wind-up event
        // comes at its very beginning.
        tentacle.OnAttackPrepare += Warn;
        tentacle.OnAttackReady += StopWarning;
        tentacle.Attack(() => isAttackComplete = true);
    }

    /// <summary>
    /// Detaches the handlers so that repeated attacks don't stack them, then hands the attack delay
    /// to the idle state, whichever way this state ends.
    /// </summary>
    public override void OnExit()
    {
        tentacle.OnAttackPrepare -= Warn;
        tentacle.OnAttackReady -= StopWarning;
        ((ChiliTentacleIdleState)sc.GetState(StateController.Idle)!).Rest(character.GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY));
    }

    public override BaseState? GetNextState() => isAttackComplete ? sc.GetState(StateController.Idle) : this;

    static void Warn(float seconds, ChiliTentacleCharacter who) => who.SetIndicatorActive(true);
    static void StopWarning(ChiliTentacleCharacter who) => who.SetIndicatorActive(false);
}

public sealed class ChiliTentacleDieState : DieState
{
    public override void OnEnter(StateController controller)
    {
        // Dying in the wind-up stops Slam before it raises OnAttackReady, so the warning has to be
        // hidden here.
        base.OnEnter(controller);
        ((ChiliTentacleCharacter)character).SetIndicatorActive(false);
    }
}
