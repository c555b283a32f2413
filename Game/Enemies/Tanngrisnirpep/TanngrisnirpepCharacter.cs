using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

public sealed record TanngrisnirpepConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The distance it moves between two lava strips, which is also the length of each.</summary>
    [Between(0.5, 20)] public float SpawnLavaMoveDist { get; init; } = 2;
    public float LavaSize { get; init; } = 3;
    public float LavaDuration { get; init; } = 8;
    /// <summary>The name of the flame effect that follows it.</summary>
    public string VFXLava { get; init; } = "lava_track";
    public bool ShowLavaVisual { get; init; }
    /// <summary>The bonus movement speed after it is hit, as a fraction of its speed.</summary>
    public float SpeedBuffOnHitScale { get; init; } = 0.3f;
    public float SpeedBuffDuration { get; init; } = 2;
    public float SpeedBuffCooldown { get; init; } = 5;
    /// <summary>The model name of the projectile that an elite throws.</summary>
    public string BulletFur { get; init; } = "burning_fur";
    [Between(1, 100)] public float BulletSpeed { get; init; } = 20;
}

/// <summary>A goat that leaves a trail of lava wherever it runs. An elite keeps its distance and throws burning fur.</summary>
public sealed class TanngrisnirpepCharacter : TimedEnemyCharacter
{
    public enum MovePatternType { RANDOM = 0, KEEP_DISTANCT_FROM_PLAYER = 1 }
    public enum AnimationType { NONE = 0, IDLE = 1, WALK = 2, RUN = 3 }

    public const string EVENT_LAVA_SPAWN = "LavaSpawn";

    const float PauseTime = 1, ShotTime = 0.5f, ShotHeight = 0.5f;

    /// <summary>The visual of a lava strip, offset forward to the middle of the strip's damage zone.</summary>
    static readonly ObjectTemplate lavaStrip = new("LavaStrip", static () =>
    {
        var strip = new SceneObject("LavaStrip");
        strip.Add(new SceneObject("Lava") { LocalPosition = new(0, 0, 1) });
        strip.Children[0].Add(new ParticleEffect("lava_strip"));
        return strip;
    });

    readonly SimpleCooldown _stateCooldown = new();
    TanngrisnirpepConfigSO _config = null!;    // set by EnemyInitialize
    Routine? attack;
    SceneObject? _lavalObj;
    Vector3 _lastSpawnLavaPoint;
    AnimationType _currentAnimation;
    float _attackRange, _lavaDamage, _lavaDamageInterval, _modifiedState;
    bool _isStateModified, isSetUp;

    public event Action<string>? onAttackEvent;

    public MovePatternType MovePattern { get; private set; }
    public bool IsWandering => MovePattern == MovePatternType.RANDOM;

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "tanngrisnirpep");
        enemy.Add(new TanngrisnirpepState());
        enemy.Add(new TanngrisnirpepCharacter { model = model, enemyCollider = collider, animationFeedbacks = EnemyFeedbacks.Build(enemy, model) });
        enemy.Add(new TanngrisnirpepSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        _config = (TanngrisnirpepConfigSO)configSO;
        MovePattern = configSO.EnemyType == EnemyType.NORMAL ? MovePatternType.RANDOM : MovePatternType.KEEP_DISTANCT_FROM_PLAYER;
        _isStateModified = false;
        _currentAnimation = AnimationType.NONE;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        _attackRange = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        _modifiedState = GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED) * _config.SpeedBuffOnHitScale;
        _lavaDamage = GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE);
        _lavaDamageInterval = GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
        _lastSpawnLavaPoint = Object.Position;
        SetAnimation(AnimationType.WALK);
        InitLava();
        isSetUp = true;
    }

    public override float GetKeepDistance() => GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) * 0.8f;

    // ---- lava ----

    void InitLava()
    {
        _lavalObj = TakeEffect(EffectTemplates.Lasting(_config.VFXLava), _config.VFXLava);
        if (_lavalObj == null) return;
        _lavalObj.Position = Object.Position;
        _lavalObj.Active = true;
        _lavalObj.Require<ParticleEffect>().Play();
    }

    /// <summary>Stops the flame effect and returns it to its pool once it has had time to fade.</summary>
    void LeaveLava()
    {
        if (!_lavalObj.IsAlive()) return;
        var trail = _lavalObj;
        var particle = _lavalObj.Require<ParticleEffect>();
        particle.Stop();
        particle.After(_config.LavaDuration, () => trail.Active = false);
        _lavalObj = null;
    }

    protected override void OnPhysicsStep()
    {
        if (!isSetUp || isDie) return;
        if (Vector3.Distance(Object.Position, _lastSpawnLavaPoint) >= _config.SpawnLavaMoveDist)
        {
            _lastSpawnLavaPoint = Object.Position;
            SpawnLavaTrailDamage();
        }

        if (_lavalObj.IsAlive())
        {
            _lavalObj.Position = Object.Position;
            _lavalObj.Rotation = Object.Rotation;
        }
        ProcessAnimation();
    }

    void SpawnLavaTrailDamage()
    {
        this.DoAreaDamage(_config.LavaDuration, _lavaDamage, Object.Position, new(_config.LavaSize, _config.LavaSize, _config.SpawnLavaMoveDist))
            .ShowDamageVisual(_config.ShowLavaVisual)
            .SetStartDelay(0.3f)    // The lava is seen before it hurts.
            .SetDamageRotation(Object.Rotation)
            .SetDamageDelay(_lavaDamageInterval)
            .SetParticle(lavaStrip, _config.LavaDuration, ParticleMode.OnInit);
        onAttackEvent?.Invoke(EVENT_LAVA_SPAWN);
    }

    // ---- animation ----

    void ProcessAnimation()
    {
        bool stands = MovePattern == MovePatternType.KEEP_DISTANCT_FROM_PLAYER && this.GetDistanceType() == EnemyMovement.DistanceType.IN_RANGE;
        SetAnimation(stands ? AnimationType.IDLE : _isStateModified ? AnimationType.RUN : AnimationType.WALK);
    }

    public void SetAnimation(AnimationType animationType)
    {
        if (animationType == _currentAnimation) return;
        _currentAnimation = animationType;
        if (animationType != AnimationType.NONE) AnimTrigger(animationType.ToString());
    }

    // ---- speed boost when hit ----

    public override void TakeDamage(DamageInfo damageInfo)
    {
        base.TakeDamage(damageInfo);
        if (!isDie && Object.ActiveInHierarchy && !IsBuffStateCooldown()) AddStateModifier();
    }

    bool IsBuffStateCooldown()
    {
        if (_stateCooldown.IsCooldown()) return true;
        _stateCooldown.SetCooldown(_config.SpeedBuffCooldown);
        return false;
    }

    void AddStateModifier()
    {
        if (_isStateModified) return;
        AddFlatStatValue(CharacterStatType.MOVEMENT_SPEED, _modifiedState);
        _isStateModified = true;
        After(_config.SpeedBuffDuration, ClearCurrentStateModifier);
    }

    void ClearCurrentStateModifier()
    {
        if (!_isStateModified) return;
        RemoveFlatStatValue(CharacterStatType.MOVEMENT_SPEED, _modifiedState);
        _isStateModified = false;
    }

    // ---- the elite's ranged attack ----

    public void Attack(Action onComplete)
    {
        attack?.Stop();
        attack = Run(Pause(onComplete));
    }

    IEnumerator<Wait> Pause(Action onComplete)
    {
        AnimPlayByHash(ANIM_ATK);
        yield return Wait.Seconds(ShotTime);
        if (!isDie) FireProjectile();
        yield return Wait.Seconds(PauseTime - ShotTime);
        onComplete();
    }

    /// <summary>Throws burning fur at a point ahead of the moving player.</summary>
    public void FireProjectile()
    {
        if (TakeEffect(EnemyBulletTemplates.Of(_config.BulletFur), _config.BulletFur) is not { } fur) return;
        var ahead = player.Alive()?.PlayerController.CalculateMovementDirection() ?? Vector3.Zero;
        var way = Maths.Normalize(Maths.Flat(stateController!.GetTargetPosition() + World.Random.Range(1f, 5f) * ahead - Object.Position));
        var from = Object.Position with { Y = ShotHeight };
        var bullet = fur.Require<BaseBullet>();
        bullet.Initialize(
            new DamageInfo(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE)),
            from + 1.5f * way,
            from + _attackRange * way,
            _config.BulletSpeed);
        bullet.StartMove();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        isSetUp = false;
        LeaveLava();
        ClearCurrentStateModifier();
    }
}

public sealed class TanngrisnirpepState
    : StateController<TanngrisnirpepIdleState, TanngrisnirpepMovingState, TanngrisnirpepAttackState, TanngrisnirpepDieState>;

public sealed class TanngrisnirpepIdleState : TimedIdleState
{
    /// <summary>A common goat never attacks. It is only idle when it spawns or after it was held.</summary>
    public override BaseState? GetNextState() => ((TanngrisnirpepCharacter)enemy).IsWandering ? sc.GetState(StateController.Moving) : base.GetNextState();
}

public sealed class TanngrisnirpepMovingState : TimedMovingState
{
    const float Arrived = 5;

    Vector3 _moveTarget;

    bool IsWandering => ((TanngrisnirpepCharacter)enemy).IsWandering;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        _moveTarget = enemy.GetRandomPoint();
    }

    public override void OnUpdate()
    {
        if (!IsWandering)
        {
            base.OnUpdate();
            return;
        }

        enemy.ProcessAttackDelay();
        if (sc.GetSqrMagnitude(_moveTarget) < Arrived * Arrived) _moveTarget = enemy.GetRandomPoint();
        sc.MoveToTarget(_moveTarget, -1);
    }

    public override BaseState? GetNextState()
    {
        var distance = enemy.GetDistanceType();
        if (IsWandering || distance == EnemyMovement.DistanceType.TOO_FAR) return this;
        if (enemy.IsReadyToAttack()) return sc.GetState(StateController.Attack);
        return distance == EnemyMovement.DistanceType.IN_RANGE ? sc.GetState(StateController.Idle) : this;
    }
}

public sealed class TanngrisnirpepAttackState : AttackState
{
    bool _isAttackComplete;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        _isAttackComplete = false;
        sc.ResetPath();
        ((TanngrisnirpepCharacter)character).Attack(() => _isAttackComplete = true);
    }

    public override void OnUpdate() => sc.LookAtTarget();
    public override void OnExit() => ((TimedEnemyCharacter)character).ResetReadyToAttack();
    public override BaseState? GetNextState() => _isAttackComplete ? sc.GetState(StateController.Moving) : this;
}

public sealed class TanngrisnirpepDieState : DieState;
