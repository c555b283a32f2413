using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

public sealed record FiremelonSpecterConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The fraction of incoming damage that it ignores while in the air.</summary>
    [Between(0, 1)] public float AirDamageFactor { get; init; } = 1;
    /// <summary>The maximum offset of its landing point from the player, which is also the radius of its smash.</summary>
    [Between(0.5, 20)] public float JumpRandomTargetRange { get; init; } = 4;
}

/// <summary>An enemy that leaps to a point near the player and deals area damage there, announced by a ground indicator.</summary>
public sealed class FiremelonSpecterCharacter : EnemyCharacter
{
    const string HitEffectKey = "HIT_EFFECT_KEY";
    const float WarningTime = 1.75f, JumpPower = 6;

    Routine? attack;
    Tween? jumpTween;
    DoDamageInstance? _currentAttackInstance;
    FiremelonSpecterConfigSO _firemelonSpecterConfigSo = null!;    // set by EnemyInitialize
    Vector3 landing;
    bool _isAttacking;

    public event Action<FiremelonSpecterCharacter>? OnJumpAttack;

    public Action? OnActiveDone { get; set; }
    public bool IsGrounded { get; set; } = true;
    public ObjectTemplate hitEffect { get; init; } = EffectTemplates.Burst("specter_smash");
    public Ease jumpEase { get; init; } = Ease.InOutCubic;

    /// <summary>The particle effects of the wind-up, the flight, the fall and the landing, in that order.</summary>
    public required ParticleEffect[] attackParticle { get; init; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "firemelon_specter");
        enemy.Add(new FiremelonSpecterState());
        enemy.Add(new FiremelonSpecterCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            attackParticle = [.. ((string[])["specter_glow", "fire_trail", "specter_fall", "specter_smash"]).Select(effect =>
                EnemyTemplates.AddEffect(enemy, effect))],
        });
        enemy.Add(new FiremelonSpecterSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        _firemelonSpecterConfigSo = (FiremelonSpecterConfigSO)configSO;
        _isAttacking = false;
        IsGrounded = true;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
    }

    public void Attack(Action? onDone)
    {
        if (_isAttacking) return;
        _isAttacking = true;
        attack = Run(JumpAndSmash(onDone));
        OnJumpAttack?.Invoke(this);
    }

    IEnumerator<Wait> JumpAndSmash(Action? onDone)
    {
        yield return Wait.Frame;
        if (!FindLanding())
        {
            Land(onDone);
            yield break;
        }

        IsGrounded = false;
        AnimPlayByHash(ANIM_CHARGE);
        attackParticle[0].Play();
        attackParticle[1].Play();
        float radius = _firemelonSpecterConfigSo.JumpRandomTargetRange;
        _currentAttackInstance = this.DoSphereDamage(0.2f, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE), landing, radius)
            .ShowDamageIndicator(WarningTime);
        yield return Wait.Seconds(1.05f);

        attackParticle[0].Stop();
        if (Maths.LookAlong(Maths.Flat(landing - Object.Position)) is { } ahead) Object.Rotation = ahead;
        AnimPlayByHash(ANIM_ATK);
        yield return Wait.Seconds(0.3f);
        attackParticle[2].Play();
        attackParticle[1].Stop();
        yield return Wait.Seconds(0.1f);
        yield return Object.MoveTo(landing, 0.2f);
        attackParticle[3].Play();
        Land(onDone);
    }

    bool FindLanding()
    {
        float range = _firemelonSpecterConfigSo.JumpRandomTargetRange;
        var off = new Vector3(World.Random.Range(-range, range), 0, World.Random.Range(-range, range));
        return World.Navigation.Nearest(stateController!.GetTargetPosition() + off, 100, out landing, World.Navigation.Area("Walkable"));
    }

    void Land(Action? onDone)
    {
        IsGrounded = true;
        _isAttacking = false;
        onDone?.Invoke();
    }

    /// <summary>Jumps to the landing point of the last attack, without a warning or damage.</summary>
    public void JumpAttack()
    {
        AnimPlayByHash(ANIM_ATK);
        IsGrounded = false;
        jumpTween = Object.JumpTo(landing, JumpPower, GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY)).Ease(jumpEase).Then(() =>
        {
            if (!isDie && TakeEffect(hitEffect, HitEffectKey) is { } effect)
            {
                effect.LocalScale = new(_firemelonSpecterConfigSo.JumpRandomTargetRange);
                effect.Position = landing;
                effect.Rotation = Maths.Turn(Effects.Random.Range(0f, 180f));
                effect.Active = true;
            }

            IsGrounded = true;
            OnActiveDone?.Invoke();
        });
    }

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (!IsGrounded) damageInfo.damage -= damageInfo.damage * _firemelonSpecterConfigSo.AirDamageFactor;
        base.TakeDamage(damageInfo);
    }

    /// <summary>It ignores knockback while in the air.</summary>
    public override void ApplyKnockback(DamageInfo damageInfo)
    {
        if (IsGrounded) base.ApplyKnockback(damageInfo);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        StopAttackRoutines();
        base.Die(cause);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StopAttackRoutines();
    }

    /// <summary>Cancels a running attack, for example when the enemy is stunned or frozen.</summary>
    public void CancelAttack()
    {
        if (!_isAttacking) return;
        StopAttackRoutines();
        IsGrounded = true;
        if (!isDie) AnimPlayByHash(ANIM_IDLE);
    }

    void StopAttackRoutines()
    {
        attack?.Stop();
        if (_currentAttackInstance is { IsDone: false }) _currentAttackInstance.Cancel();
        _currentAttackInstance = null;
        jumpTween?.Stop();
        Object.StopTweens();
        foreach (var particle in attackParticle) particle.Stop();
        OnActiveDone = null;
        _isAttacking = false;
    }
}

public sealed class FiremelonSpecterState
    : StateController<FiremelonSpecterIdleState, FiremelonSpecterMovingState, FiremelonSpecterAttackState, FiremelonSpecterDieState>;

public sealed class FiremelonSpecterIdleState : IdleState
{
    public override BaseState? GetNextState() => sc.GetState(character.IsInAttackRange() ? StateController.Attack : StateController.Moving);
}

public sealed class FiremelonSpecterMovingState : ChasingState;

public sealed class FiremelonSpecterAttackState : AttackState
{
    const float Rest = 0.5f;

    float delayTimer;
    bool isDelay;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        isDelay = false;
        delayTimer = 0;
        sc.LookAtTargetImmediate();
        sc.ResetPath();
        ((FiremelonSpecterCharacter)character).Attack(() => isDelay = true);
    }

    public override void OnUpdate() { if (isDelay) delayTimer += sc.Time.Delta; }
    public override void OnExit() => ((FiremelonSpecterCharacter)character).CancelAttack();
    public override BaseState? GetNextState() => delayTimer >= Rest ? sc.GetState(StateController.Moving) : this;
}

public sealed class FiremelonSpecterDieState : DieState;
