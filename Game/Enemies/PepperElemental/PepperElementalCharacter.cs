using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

public sealed record PepperElementalConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The model name of its projectile.</summary>
    public string FireBall { get; init; } = "fireball";
    public int AttackAmount { get; init; } = 1;
    /// <summary>The full width of the fan of fireballs, in degrees.</summary>
    public int AttackAngle { get; init; }
    [Between(1, 100)] public int AttackBulletSpeed { get; init; } = 12;
    public float KeepDistance { get; init; }
    /// <summary>If true, it aims ahead of the moving player. Otherwise it aims where the player stood when the wind-up began.</summary>
    public bool SmartAimTarget { get; init; } = true;
}

/// <summary>A ranged enemy that keeps its distance and throws a fireball after a wind-up. An elite throws a fan of them.</summary>
public sealed class PepperElementalCharacter : TimedEnemyCharacter
{
    public const string PEPPER_FIRE_BALL = "PEPPER_FIRE_BALL";

    PepperElementalConfigSO pepperElementalConfig = null!;    // set by EnemyInitialize
    float attackRange;

    /// <summary>Raised for each fireball that is thrown.</summary>
    public event Action<SceneObject>? OnFireBall;

    public required SceneObject muzzle { get; init; }
    public required GroundIndicator circleRegion { get; init; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config);
        var muzzle = new SceneObject("Muzzle") { LocalPosition = new(0, 1.1f, 0.6f) };
        enemy.Add(muzzle);
        enemy.Add(new PepperElementalState());
        enemy.Add(new PepperElementalCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            muzzle = muzzle,
            circleRegion = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Circle) { Radius = 1.3f }),
        });
        enemy.Add(new PepperElementalSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        pepperElementalConfig = (PepperElementalConfigSO)configSO;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        attackRange = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
    }

    public bool UseSmartAim() => pepperElementalConfig.SmartAimTarget;
    public override float GetKeepDistance() => pepperElementalConfig.KeepDistance;

    public void FillIndicator(float fill) => circleRegion.Fill = fill;

    public void SetActiveIndicator(bool isActive)
    {
        if (isActive) circleRegion.Fill = 0;
        circleRegion.Enabled = isActive;
    }

    public void Shoot()
    {
        var hit = new DamageInfo(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
        int amount = pepperElementalConfig.AttackAmount;
        for (int i = 0; i < amount; i++)
        {
            float angle = amount == 1 ? 0 : (float)i * pepperElementalConfig.AttackAngle / (amount - 1) - pepperElementalConfig.AttackAngle / 2f;
            var target = Object.Position + Vector3.Transform(Object.Forward, Maths.Turn(angle)) * attackRange;
            if (TakeEffect(EnemyBulletTemplates.Of(pepperElementalConfig.FireBall), PEPPER_FIRE_BALL) is not { } fireBall) return;
            var bullet = fireBall.Require<NormalBullet>();
            bullet.Initialize(hit, muzzle.Position, target with { Y = muzzle.Position.Y }, pepperElementalConfig.AttackBulletSpeed);
            bullet.StartMove();
            OnFireBall?.Invoke(fireBall);
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        SetActiveIndicator(false);
    }
}

public sealed class PepperElementalState
    : StateController<PepperElementalIdleState, PepperElementalMovingState, PepperElementalAttackState, PepperElementalDieState>;

public sealed class PepperElementalIdleState : CasterIdleState;

public sealed class PepperElementalMovingState : CasterMovingState
{
    public override BaseState? GetNextState() => enemy.GetDistanceType() == EnemyMovement.DistanceType.IN_RANGE ? sc.GetState(StateController.Idle) : this;
}

public sealed class PepperElementalAttackState : AttackState
{
    const float Rest = 0.25f, LookAhead = 10;

    PepperElementalCharacter enemy = null!;    // set by OnEnter
    Vector3 targetPos;
    float attackTimer, attackDelay, delayExit;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (PepperElementalCharacter)character;
        isAttacking = false;
        attackTimer = 0;
        delayExit = 0;
        attackDelay = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
        targetPos = sc.GetTargetPosition();
        sc.ResetPath();
        enemy.SetActiveIndicator(true);
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_CHARGE);
    }

    public override void OnUpdate()
    {
        if (isAttacking)
        {
            delayExit += sc.Time.Delta;
            return;
        }

        sc.LookAtTarget(AimPoint());
        sc.SetVelocity(Vector3.Zero);
        attackTimer += sc.Time.Delta;
        enemy.FillIndicator(attackTimer / attackDelay);
        if (attackTimer < attackDelay) return;
        isAttacking = true;
        enemy.Shoot();
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_ATK, from: 0.4f);
    }

    public override void OnExit() => enemy.SetActiveIndicator(false);
    public override BaseState? GetNextState() => delayExit >= Rest ? sc.GetState(StateController.Moving) : this;

    Vector3 AimPoint() =>
        enemy.UseSmartAim()
            ? sc.GetTargetPosition() + LookAhead * (sc.GetPlayerCharacter()?.PlayerController.CalculateMovementDirection() ?? Vector3.Zero)
            : targetPos;
}

public sealed class PepperElementalDieState : DieState;
