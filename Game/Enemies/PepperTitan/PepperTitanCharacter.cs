using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

public sealed record PepperTitanConfigSO : EnemyCharacterConfigSO
{
    // The wind-up before a dash takes a random number of seconds between these two.
    [Between(0, 10)] public float MinAttackSpeed { get; init; } = 0.8f;
    [Between(0, 10)] public float MaxAttackSpeed { get; init; } = 1.4f;
}

/// <summary>An enemy that stops in front of the player, shows a line on the ground and dashes along it.</summary>
public sealed class PepperTitanCharacter : EnemyCharacter
{
    PepperTitanConfigSO titanConfig = null!;    // set by EnemyInitialize

    public event Action? OnStartAttackDash;

    public required GroundIndicator lineRegion { get; init; }
    public required DamageDealerAttack damageDealerAttack { get; init; }
    public required SceneObject vfxAttack { get; init; }
    public required Body rb { get; init; }

    public float MinAttackSpeed => titanConfig.MinAttackSpeed;
    public float MaxAttackSpeed => titanConfig.MaxAttackSpeed;
    public bool IsDashing { get; private set; }

    /// <summary>True from the start of the wind-up to the end of the dash.</summary>
    public bool ignoreKnockback { get; set; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "pepper_titan");
        float radius = collider.Shape.Radius;
        var rb = enemy.Add(new Body
        {
            UseGravity = false,
            KeepsHeight = true,
            Bounce = 0,
            Friction = 1,    // Who slid along a pillar would leave the sign on the ground.
            Radius = radius,
            Offset = new(0, radius + 0.3f, 0),
            Solids = LayerMasks.Obstruction,
        });
        enemy.Add(new PepperTitanState());
        enemy.Add(new PepperTitanCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            lineRegion = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Dash) { Width = 2 * radius + 0.8f }),
            damageDealerAttack = EnemyTemplates.AddStrike(enemy, Shape.Sphere(radius + 0.4f), new(0, radius + 0.3f, 0.3f)),
            vfxAttack = EnemyTemplates.AddGlow(enemy, "dash_fire"),
            rb = rb,
        });
        enemy.Add(new PepperTitanSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        titanConfig = (PepperTitanConfigSO)configSO;
        ignoreKnockback = false;
        SetActiveIndicator(false);
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        StopDash();
    }

    public void StartDash()
    {
        float seconds = GetFinalStatClampedValue(CharacterStatType.DASH_DURATION);
        rb.Velocity = Maths.Normalize(Maths.Flat(Object.Forward)) * (seconds > 0 ? GetFinalStatClampedValue(CharacterStatType.DASH_RANGE) / seconds : 0);
        damageDealerAttack.SetDamage(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
        damageDealerAttack.SetDamageDealerActive(true);
        vfxAttack.Active = IsDashing = true;
        OnStartAttackDash?.Invoke();
    }

    /// <summary>Returns whether nothing stands between it and the target, and its body has room to get there in a straight dash. A path is
    /// narrower, so it can lead past a pillar that would stop the dash.</summary>
    public bool CanDashTo(Vector3 target)
    {
        const float Reach = 1;    // how far in front of its body the dash hurts
        var from = Object.Position + rb.Offset;
        var way = Maths.Flat(target - Object.Position);
        float length = way.Length();
        return !World.Physics.Raycast(from, way, length, out _, rb.Solids, hitTriggers: false)
            && !World.Physics.SphereCast(from, rb.Radius, way, length - rb.Radius - Reach, out _, rb.Solids, hitTriggers: false);
    }

    public void StopDash()
    {
        rb.Velocity = Vector3.Zero;
        stateController?.SetVelocity(Vector3.Zero);
        damageDealerAttack.SetDamageDealerActive(false);
        vfxAttack.Active = IsDashing = false;
    }

    public void FillIndicator(float fill) => lineRegion.Fill = fill;

    public void SetActiveIndicator(bool isActive)
    {
        if (isActive)
        {
            lineRegion.Fill = 0;
            lineRegion.Length = GetFinalStatClampedValue(CharacterStatType.DASH_RANGE) + damageDealerAttack.Object.LocalPosition.Z + lineRegion.Width / 2;
        }
        lineRegion.Enabled = isActive;
    }

    public override void ApplyKnockback(DamageInfo damageInfo)
    {
        if (!ignoreKnockback) base.ApplyKnockback(damageInfo);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        StopDash();
        base.Die(cause);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StopDash();
        SetActiveIndicator(false);
    }
}

public sealed class PepperTitanState : StateController<PepperTitanIdleState, PepperTitanMovingState, PepperTitanAttackState, PepperTitanDieState>;

public sealed class PepperTitanIdleState : IdleState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        character.AnimBlend(0);
    }

    public override BaseState? GetNextState() => sc.GetState(StateController.Moving);
}

/// <summary>Walks until the player is in front of it, in range and with no obstacle in between.</summary>
public sealed class PepperTitanMovingState : MovingState
{
    const float HalfView = 20;

    float attackRange;
    bool isSeePlayer, canAttack;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        isSeePlayer = canAttack = false;
        attackRange = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        character.AnimBlend(0.25f);
    }

    public override void OnUpdate()
    {
        var target = sc.GetTargetPosition();
        canAttack = ((PepperTitanCharacter)character).CanDashTo(target);
        isSeePlayer = sc.GetTarget().Alive() is { } seen
            && EnemyMovement.IsCharacterInFrontWithAngle(sc.Object, seen, HalfView)
            && sc.GetSqrMagnitude(target) < attackRange * attackRange;
        if (!isSeePlayer || !canAttack) sc.MoveToTarget(canAttack ? -1 : 0);    // It does not stop behind a pillar.
    }

    public override BaseState? GetNextState() => canAttack && isSeePlayer ? sc.GetState(StateController.Attack) : this;
}

public sealed class PepperTitanAttackState : AttackState
{
    PepperTitanCharacter titan = null!;    // set by OnEnter
    float attackTimer, stopDashTimer, attackDelay;
    bool isDashCompleted;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        titan = (PepperTitanCharacter)character;
        titan.StopDash();
        attackTimer = 0;
        stopDashTimer = 0;
        isAttacking = false;
        isDashCompleted = false;
        titan.ignoreKnockback = true;
        sc.LookAtTargetImmediate();    // Otherwise the aim would depend on the frame rate.
        titan.SetActiveIndicator(true);
        sc.ResetPath();
        attackDelay = sc.World.Random.Range(titan.MinAttackSpeed, titan.MaxAttackSpeed);
    }

    public override void OnUpdate()
    {
        if (isAttacking) Dash();
        else WindUp();
    }

    void WindUp()
    {
        attackTimer += sc.Time.Delta;
        float fill = attackDelay > 0 ? Math.Clamp(attackTimer / attackDelay, 0, 1) : 1;
        titan.FillIndicator(fill);
        titan.AnimBlend(0.5f + 0.5f * fill);
        if (fill < 1) return;
        isAttacking = true;
        titan.StartDash();
        titan.SetActiveIndicator(false);
    }

    void Dash()
    {
        stopDashTimer += sc.Time.Delta;
        float left = titan.GetFinalStatClampedValue(CharacterStatType.DASH_DURATION) - stopDashTimer;
        if (left > sc.Time.Delta / 2) return;    // It ends on the nearest frame, so that it stays on its sign.
        titan.StopDash();
        isDashCompleted = true;
    }

    public override void OnExit()
    {
        titan.ignoreKnockback = false;
        titan.SetActiveIndicator(false);
        titan.StopDash();
    }

    public override BaseState? GetNextState() => isDashCompleted ? sc.GetState(StateController.Moving) : this;
}

public sealed class PepperTitanDieState : DieState;
