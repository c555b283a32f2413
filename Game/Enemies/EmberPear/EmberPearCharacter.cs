using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

public sealed record EmberPearConfigSO : EnemyCharacterConfigSO
{
    /// <summary>If true, each dash after the first heads for the player instead of reflecting off the wall.</summary>
    public bool BounceToPlayer { get; init; }
    /// <summary>The model name of the projectiles that an elite fires when it dies.</summary>
    public string Bullet { get; init; } = "ember";
    [Between(1, 100)] public float BulletSpeed { get; init; } = 12;
    /// <summary>If true, the number of projectiles grows with the hits it took, up to <see cref="BulletAmount"/>.</summary>
    public bool EnableBulletAmountByHitCount { get; init; }
    public int BulletAmount { get; init; }
    public float BulletRange { get; init; }
    public int BounceTime { get; init; } = 3;
    [Between(0.5, 20)] public float BounceSpeedScale { get; init; } = 6;
}

/// <summary>An enemy that aims for a second, then dashes and bounces from wall to wall. An elite explodes into projectiles when it dies.</summary>
public sealed class EmberPearCharacter : EnemyCharacter
{
    public enum EmberPearAnimationType { RUN = 0, CHARGE = 1, ATTACK = 2, DEAD = 3 }

    const float ChargeTime = 1, EyeHeight = 0.5f, LongestRay = 1000, SlowestLeg = 0.5f, ContactRadius = 0.95f;

    /// <summary>Each leg lasts at least this long, because the sign of the next one is shown meanwhile.</summary>
    const float ShortestLeg = 0.3f;

    EmberPearConfigSO config = null!;    // set by EnemyInitialize
    Routine? routine;
    Tween? leg;
    DoDamageInstance? marker;
    Vector3 dashDirection;
    float attackRange;
    int hitByPlayerCount;

    /// <summary>Raised with "charg", "dash", "bounce" or "explode" for the sound listener.</summary>
    public event Action<string>? onAttackEvent;

    public required DamageDealerAttack damageDealer { get; init; }
    public required SceneObject chargeVfx { get; init; }
    public required SceneObject attackVFX { get; init; }
    public ObjectTemplate bounceVfx { get; init; } = EffectTemplates.Playing("pear_bounce");
    public ObjectTemplate explodeVfx { get; init; } = EffectTemplates.Playing("body_blast");
    public int obstacleLayerMask { get; init; } = LayerMasks.Obstruction;

    public bool IsMoving { get; private set; }
    public bool IsCharging { get; private set; }
    public bool IsDashing { get; private set; }

    bool IsHeld => stateController is { IsHeld: true };

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "ember_pear");
        enemy.Add(new EmberPearState());
        enemy.Add(new EmberPearCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            damageDealer = EnemyTemplates.AddStrike(enemy, Shape.Sphere(ContactRadius), new(0, 0.8f, 0)),
            chargeVfx = EnemyTemplates.AddGlow(enemy, "pear_charge"),
            attackVFX = EnemyTemplates.AddGlow(enemy, "dash_fire"),
        });
        enemy.Add(new EmberPearSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        config = (EmberPearConfigSO)configSO;
        hitByPlayerCount = 1;
        if (model != null) model.Visible = true;
        ResetAttack();
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        attackRange = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        damageDealer.SetDamage(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
        if (!isDie) routine = Run(Walk());
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (isDie || !IsHeld || !(IsCharging || IsDashing)) return;

        // A stun or a freeze cancels the attack.
        ResetAttack();
        routine = Run(Walk());
    }

    public override void TakeDamage(DamageInfo damageInfo)
    {
        hitByPlayerCount = Math.Clamp(hitByPlayerCount + 1, 0, config.BulletAmount);
        base.TakeDamage(damageInfo);
    }

    /// <summary>It ignores knockback while dashing.</summary>
    public override void ApplyKnockback(DamageInfo damageInfo)
    {
        if (!IsDashing) base.ApplyKnockback(damageInfo);
    }

    void SetAnimation(EmberPearAnimationType type) => AnimTrigger(type.ToString());

    // ---- attack cycle: walk, aim, dash ----

    IEnumerator<Wait> Walk()
    {
        SetAnimation(EmberPearAnimationType.RUN);
        IsMoving = true;
        yield return Wait.Until(() => !IsHeld && this.PlayerDistance(attackRange, isLessThan: true));
        IsMoving = false;
        yield return Wait.For(Charge());
        yield return Wait.For(Dash());
        routine = Run(Walk());
    }

    IEnumerator<Wait> Charge()
    {
        SetAnimation(EmberPearAnimationType.CHARGE);
        stateController?.ResetPath();
        dashDirection = Vector3.Zero;
        IsCharging = true;
        chargeVfx.Active = true;
        marker = this.DoArrowDamage(0.2f, 0, Object.Position, Vector3.One)
            .SetFollowTransform(Object)
            .ShowDamageIndicator(ChargeTime)
            .OnIndicatorUpdate(zone => ((DoAreaDamageInstance)zone).SetAreaSize(SignSize(Object.Position, LegEnd(0, Object.Position, Object.Forward))))
            .OnComplete(() => dashDirection = DirectionToPlayer());
        onAttackEvent?.Invoke("charg");
        yield return Wait.Seconds(ChargeTime);
        IsCharging = false;
        chargeVfx.Active = false;
    }

    IEnumerator<Wait> Dash()
    {
        EndKnockBack();
        onAttackEvent?.Invoke("dash");
        SetAnimation(EmberPearAnimationType.ATTACK);
        IsDashing = true;
        attackVFX.Active = true;
        damageDealer.SetDamageDealerActive(true);
        var direction = dashDirection;
        for (int i = 0; i < config.BounceTime; i++)
        {
            if (i > 0 && config.BounceToPlayer) direction = DirectionToPlayer();
            bool isLast = IsLast(i);
            var from = Object.Position;
            var to = LegEnd(i, from, direction);
            float speedScale = MathF.Max(SlowestLeg, config.BounceSpeedScale - (isLast ? 2 : 0));
            float seconds = MathF.Max(ShortestLeg, this.GetTravelTime(from, to, out _, speedScale));
            if (Maths.LookAlong(Maths.Flat(direction)) is { } ahead) Object.Rotation = ahead;
            if (i > 0)
            {
                this.DoSphereDamage(0.2f, 0, from + new Vector3(0, 0.3f, 0), 1).SetDamageRotation(Object.Rotation)
                    .SetParticle(bounceVfx, 3, ParticleMode.OnInit);
                onAttackEvent?.Invoke("bounce");
            }

            leg = Object.MoveTo(to, seconds).Ease(isLast ? Ease.OutQuad : Ease.Linear);
            if (!isLast && !config.BounceToPlayer)
            {
                direction = BounceDirection(to);
                marker = this.DoArrowDamage(0, 0, to, SignSize(to, LegEnd(i + 1, to, direction)))
                    .SetDamageRotation(Maths.LookAlong(direction) ?? Object.Rotation).ShowDamageIndicator(seconds);
            }

            yield return Wait.Seconds(seconds);
        }

        damageDealer.SetDamageDealerActive(false);
        attackVFX.Active = false;
        IsDashing = false;
    }

    bool IsLast(int leg) => leg == config.BounceTime - 1;

    Vector3 LegEnd(int leg, Vector3 from, Vector3 direction) =>
        Vector3.Lerp(from, Maths.Flat(this.GetEndMapPosition(EyeHeight, direction, from)), IsLast(leg) ? 0.7f : 0.95f);

    static Vector3 SignSize(Vector3 from, Vector3 to) => new(2 * ContactRadius, 1, Vector3.Distance(from, to) + ContactRadius);

    Vector3 DirectionToPlayer() => Maths.Normalize(Maths.Flat(stateController!.GetTargetPosition() - Object.Position));

    /// <summary>Returns where it bounces to when it arrives at a point.</summary>
    Vector3 BounceDirection(Vector3 at) =>
        World.Physics.Raycast(at with { Y = EyeHeight }, Object.Forward, LongestRay, out var hit, obstacleLayerMask)
            ? Maths.Flat(Vector3.Reflect(Object.Forward, hit.Normal))
            : DirectionToPlayer();

    // ---- stopping and death ----

    public void StopAttackCoroutine()
    {
        leg?.Stop();
        routine?.Stop();
        if (marker is { IsDone: false }) marker.Cancel();
        marker = null;
    }

    void ResetAttack()
    {
        StopAttackCoroutine();
        damageDealer.SetDamageDealerActive(false);
        chargeVfx.Active = attackVFX.Active = false;
        IsMoving = IsCharging = IsDashing = false;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ResetAttack();
    }

    public void OnDead()
    {
        ResetAttack();
        if (GetEnemyType() != EnemyType.ELITE)
        {
            SetAnimation(EmberPearAnimationType.DEAD);
            return;
        }

        if (model != null) model.Visible = false;
        this.DoSphereDamage(0.2f, 0, Object.Position, 1).SetParticle(explodeVfx, 4, ParticleMode.OnInit);
        Launch(config.EnableBulletAmountByHitCount ? hitByPlayerCount : config.BulletAmount);
        onAttackEvent?.Invoke("explode");
    }

    void Launch(int amount)
    {
        var hit = new DamageInfo(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
        var from = Object.Position with { Y = EyeHeight };
        for (int i = 0; i < amount; i++)
        {
            if (TakeEffect(EnemyBulletTemplates.Of(config.Bullet), config.Bullet) is not { } ember) return;
            float angle = amount == 1 ? 0 : 360f / (amount - 1) * i - 180;
            var bullet = ember.Require<BaseBullet>();
            bullet.Initialize(hit, from, from + Maths.Flat(Vector3.Transform(Object.Forward * config.BulletRange * 3, Maths.Turn(angle))), config.BulletSpeed);
            bullet.StartMove();
        }
    }
}

/// <summary>The pear's own routines control its attacks. It stays in the idle state, which only moves and turns it.</summary>
public sealed class EmberPearState : StateController<EmberPearIdleState, MovingState, AttackState, EmberPearDieState>;

public sealed class EmberPearIdleState : IdleState
{
    public override void OnUpdate()
    {
        var pear = (EmberPearCharacter)character;
        if (pear.IsMoving) sc.MoveToTarget(-1);
        else if (pear.IsCharging) sc.LookAtTarget();
    }
}

public sealed class EmberPearDieState : DieState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        ((EmberPearCharacter)character).OnDead();
    }
}
