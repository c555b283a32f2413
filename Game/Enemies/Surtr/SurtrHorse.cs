using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

public enum SurtrHorseAnimationType { IDLE = 0, RUN = 1, RETEAT = 2, P1TOP2 = 3, MOVE1 = 4, MOVE2 = 5 }

/// <summary>Animates the horse's model, both under Surtr and as an enemy of its own.</summary>
public sealed class SurtrHorseAnimation : Component
{
    SurtrHorseAnimationType _surtrHorseAnimationType;

    public event Action<SurtrHorseAnimationType>? OnHorseAnimationChanged;

    public required ModelView model { get; init; }

    public void SetAnimation(SurtrHorseAnimationType type, bool restart)
    {
        if (type == _surtrHorseAnimationType && !restart) return;
        SetHorseVisible(true);
        _surtrHorseAnimationType = type;
        OnHorseAnimationChanged?.Invoke(type);
        model.Animator.Play(type.ToString(), fade: 0.12f);
    }

    public void SetHorseVisible(bool isVisible) => Object.Active = isVisible;
    public void ResetHorsePosition()
    {
        Object.LocalPosition = Vector3.Zero;
        Object.LocalRotation = Quaternion.Identity;
    }
}

/// <summary>An enemy with its own reaction to being stunned by Surtr.</summary>
public interface ICustomStun
{
    void Stun();
}

public sealed record SurtrHorseConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The full width, in degrees, of the cone behind the horse from which a random charge direction is picked.</summary>
    public float RandomTargetMaxDegree { get; init; } = 90;
    [Between(0, 100)] public float TargetPlayerPercent { get; init; } = 10;
    public float TurnDuration { get; init; } = 1;
    public float MoveIndicatorDuration { get; init; } = 1;
}

/// <summary>Surtr's horse without its rider. It is invulnerable and keeps charging from wall to wall.</summary>
public sealed class SurtrHorseCharacter : EnemyCharacter, ICustomStun
{
    const float HitDistance = 2, HitRadius = 3, BeforeTheWall = 2;

    SurtrHorseConfigSO _config = null!;    // set by EnemyInitialize
    Routine? _coroutineHorseState;
    Tween? _tweenRotate, _tweenMove;
    DoDamageInstance? sign;

    public required SceneObject vfxHorseRun { get; init; }
    public required SurtrHorseAnimation surtrHorseAnimation { get; init; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "surtr_horse");
        enemy.Add(new SurtrHorseState());
        enemy.Add(new SurtrHorseCharacter
        {
            model = model,
            enemyCollider = collider,
            flyableEnemy = true,
            vfxHorseRun = EnemyTemplates.AddGlow(enemy, "horse_fire"),
            surtrHorseAnimation = model.Object.Add(new SurtrHorseAnimation { model = model }),
        });
        enemy.Add(new SurtrHorseSoundStateListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        _config = (SurtrHorseConfigSO)configSO;
        IsIgnoredTargetByPlayer = IsIgnoredAddToSpawner = true;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        StartAttack();
    }

    public override void TakeDamage(DamageInfo damageInfo) { }
    public override void ApplyStatusEffect(BaseStatusEffectSO effect) { if (effect is not SlowEffectSO) base.ApplyStatusEffect(effect); }
    public void Stun() => StartAttack();

    protected override void OnDisable()
    {
        base.OnDisable();
        StopAttack();
    }

    protected override void OnPhysicsStep() { if (stateController?.GetAgent() is { IsStopped: false } agent) agent.IsStopped = true; }

    public void StartAttack()
    {
        StopAttack();
        _coroutineHorseState = Run(Charge());
    }

    public void StopAttack()
    {
        vfxHorseRun.Active = false;
        if (_coroutineHorseState == null) return;
        _coroutineHorseState.Stop();
        _coroutineHorseState = null;
        if (sign is { IsDone: false }) sign.Cancel();
        _tweenMove?.Stop();
        _tweenRotate?.Stop();
    }

    public Vector3 GetDirToPlayer() => player.IsAlive() ? Maths.Flat(player.Object.Position - Object.Position) : GetRandomDir();

    public Vector3 GetRandomDir()
    {
        float half = _config.RandomTargetMaxDegree / 2;
        return Vector3.Transform(-Object.Forward, Maths.Turn(World.Random.Range(-half, half)));
    }

    IEnumerator<Wait> Charge()
    {
        while (true)
        {
            stateController?.RestoreTarget();
            surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.MOVE1, restart: true);
            var way = _config.TargetPlayerPercent > World.Random.Range(0, 100) ? GetDirToPlayer() : GetRandomDir();
            _tweenRotate = Object.TurnTo(Maths.LookAlong(way) ?? Object.Rotation, _config.TurnDuration);
            yield return Wait.Seconds(_config.TurnDuration);

            surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.MOVE1, restart: true);
            var end = this.GetEndMapPosition(0.5f, Object.Forward);
            sign = this.DoArrowDamage(0.2f, 0, Object.Position, new(4, 1, Vector3.Distance(Object.Position, end)))
                .ShowDamageIndicator(_config.MoveIndicatorDuration).SetDamageRotation(Object.Rotation)
                    .OnIndicatorUpdate(zone => zone.SetDamageRotation(Object.Rotation));
            yield return Wait.Seconds(_config.MoveIndicatorDuration);

            vfxHorseRun.Active = false;
            vfxHorseRun.Active = true;
            surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.MOVE2, restart: true);
            yield return Wait.Seconds(RunTo(Maths.MoveTowards(end, Object.Position, BeforeTheWall)));
        }
    }

    /// <summary>Starts a charge to the end point and returns its duration in seconds.</summary>
    float RunTo(Vector3 end)
    {
        var from = Object.Position;
        float seconds = this.GetTravelTime(from, end, out _, speedScale: 1), damage = GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE);
        bool hasHit = false;
        _tweenMove = Tween(seconds, share =>
        {
            Object.Position = Vector3.Lerp(from, end, share);
            if (hasHit || !this.PlayerDistance(HitDistance, isLessThan: true)) return;
            hasHit = true;
            this.DoSphereDamage(0.2f, damage, Object.Position, HitRadius);
        }, Ease.Linear).Then(() => vfxHorseRun.Active = false);
        return seconds;
    }
}

public sealed class SurtrHorseState : StateController<SurtrHorseIdleState, SurtrHorseMovingState, SurtrHorseAttackState, SurtrHorseDieState>;

public sealed class SurtrHorseIdleState : RestlessIdleState;

public sealed class SurtrHorseMovingState : MovingState;
public sealed class SurtrHorseAttackState : AttackState;
public sealed class SurtrHorseDieState : DieState;
