using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

/// <summary>The numbers of the spirit's four attacks. Effects are named as in Content/effects.</summary>
public sealed record ChiliSpiritConfigSO : EnemyCharacterConfigSO
{
    // The melee swings.
    public int Move1AttackCount { get; init; } = 2;
    public float Move1AttackDelay { get; init; } = 0.5f;

    // The fireball.
    public float Move2ChargeDuration { get; init; } = 1.5f;
    /// <summary>The model name of the fireball.</summary>
    public string FireBall { get; init; } = "fireball";
    [Between(1, 100)] public float FireBallSpeed { get; init; } = 40;

    // The tentacles.
    public float Move3TentacleSummonDelay { get; init; } = 0.5f;
    public required Ref<EnemyCharacterConfigSO> MinionConfigSO { get; init; }
    public int Move3TentacleAmount { get; init; } = 4;
    public float Move3SpawnRange { get; init; } = 8;
    public float Move3TentacleDuration { get; init; } = 1.5f;

    // The sprint, which ends in wide swings and leaves it exhausted.
    public float Move4ChargeDuration { get; init; } = 1;
    /// <summary>The bonus movement speed during the sprint, as a fraction: 2 means three times as fast.</summary>
    public float Move4TempSpeedFactor { get; init; } = 2;
    public int Move4SwingCount { get; init; } = 3;
    public float Move4SwingDelay { get; init; } = 0.82f;
    public float Move4OverloadDuration { get; init; } = 2;

    public string NormalSwingVFX { get; init; } = "spirit_swing";
    public string ComboSwingVFX { get; init; } = "spirit_combo";
}

/// <summary>A miniboss with four attacks: melee swings, a fireball, summoned tentacles, and a sprinting combo that exhausts it.</summary>
public sealed class ChiliSpiritCharacter : MiniBossCharacter<ChiliSpiritCharacter.AttackType>
{
    public enum AttackType { Basic = 0, FireBall = 1, Tentacles = 2, SwingLims = 3 }

    /// <summary>The closest distance to which it approaches, so that its model does not hide the player.</summary>
    public const float Nearest = 3;

    const string CHILLI_SPIRIT_FIRE_BALL = "CHILLI_SPIRIT_FIRE_BALL";
    const float SwingRadius = 6, ComboRadius = 8, CallWindUp = 1.5f, FireBallSize = 2;

    static readonly int Idle = Animator.Hash("Idle"), RunTrigger = Animator.Hash("Run"), MOVE001_CS = Animator.Hash("MOVE001_CS"),
        MOVE002_CS = Animator.Hash("MOVE002_CS"), MOVE003_CS = Animator.Hash("MOVE003_CS"), MOVE004_CS_CHARGE = Animator.Hash("MOVE004_CS_CHARGE"),
        OVERLOADED = Animator.Hash("OVERLOADED");

    readonly List<EnemyCharacter> tentacles = [];
    ChiliSpiritConfigSO config = null!;    // set by EnemyInitialize
    float attackRange, storedMoveSpeed;

    public event Action<SceneObject>? OnFireBall;
    public event Action<EnemyCharacter>? OnChiliTentacleSpawn;
    /// <summary>Raised at the start of a wind-up, with the seconds until the attack lands.</summary>
    public event Action<float, ChiliSpiritCharacter>? OnAttackPrepare;
    public event Action<ChiliSpiritCharacter>? OnAttackReady;
    public event Action<string>? OnAttackEventString;

    public required SceneObject muzzle { get; init; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "chili_spirit");
        var muzzle = new SceneObject("Muzzle") { LocalPosition = new(0, 1.6f, 1.6f) };
        enemy.Add(muzzle);
        enemy.Add(new ChiliSpiritState());
        enemy.Add(new ChiliSpiritCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = AddFeedbacks(enemy, model),
            muzzle = muzzle,
            warning = AttackWarning.AddTo(enemy),
            dieVFX = [EnemyTemplates.AddEffect(enemy, "boss_burst")],
        });
        enemy.Add(new ChiliSpiritSoundListener());
        return enemy;
    }

    // ---- spawn and death ----

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        config = (ChiliSpiritConfigSO)configSO;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        attackRange = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        storedMoveSpeed = GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        attack?.Stop();
        warning.Hide();
        base.Die(cause);
        KillTentacles();
    }

    // ---- starting an attack ----

    public void Attack(AttackType attackType, Action onComplete)
    {
        attack?.Stop();
        CurrentAttackType = attackType;
        attack = Run(attackType switch
        {
            AttackType.FireBall => ThrowFireBall(onComplete),
            AttackType.Tentacles => CallTentacles(onComplete),
            AttackType.SwingLims => SwingLims(onComplete),
            _ => Basic(onComplete),
        });
    }

    // ---- swings ----

    IEnumerator<Wait> Basic(Action onComplete)
    {
        IsAttacking = true;
        AnimPlayByHash(MOVE001_CS);
        OnAttackEventString?.Invoke("EVENT_ATTACK_BASIC");
        for (int i = 0; i < config.Move1AttackCount; i++)
        {
            OnAttackPrepare?.Invoke(config.Move1AttackDelay, this);
            warning.Circle(SwingRadius, config.Move1AttackDelay);
            yield return Wait.For(this.PausableWait(config.Move1AttackDelay));
            if (isDie) yield break;
            Swing(SwingRadius, config.NormalSwingVFX);
            OnAttackReady?.Invoke(this);
        }

        yield return Wait.For(this.PausableWait(0.5f));
        Finish(onComplete);
    }

    void Swing(float radius, string effect)
    {
        this.DoSphereDamage(0.2f, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE), Object.Position, radius)
            .SetDamageCount(1).SetFollowTransform(Object).SetParticle(EffectTemplates.Playing(effect), 2, ParticleMode.OnIndicatorStart);
        OnAttackEventString?.Invoke("EVENT_ATTACK_SWING");
    }

    // ---- fireball ----

    IEnumerator<Wait> ThrowFireBall(Action onComplete)
    {
        IsAttacking = true;
        AnimPlayByHash(MOVE002_CS);
        OnAttackPrepare?.Invoke(config.Move2ChargeDuration, this);
        warning.Dash(1.6f, attackRange + 10, config.Move2ChargeDuration);
        yield return Wait.For(this.PausableWait(config.Move2ChargeDuration));
        if (isDie) yield break;
        OnAttackReady?.Invoke(this);
        CastFireBall();
        yield return Wait.For(this.PausableWait(1));
        Finish(onComplete);
    }

    void CastFireBall()
    {
        if (TakeEffect(EnemyBulletTemplates.Of(config.FireBall), CHILLI_SPIRIT_FIRE_BALL) is not { } fireBall) return;
        fireBall.LocalScale = new(FireBallSize);
        var target = Object.Position + Maths.Normalize(Object.Forward) * (attackRange + 10);
        var bullet = fireBall.Require<NormalBullet>();
        bullet.Initialize(
            DamageDealerAttack.HitOf(this, GetFinalStatClampedValue(CharacterStatType.SPELL_DAMAGE)),
            muzzle.Position,
            target,
            config.FireBallSpeed);
        bullet.StartMove();
        OnFireBall?.Invoke(fireBall);
    }

    // ---- tentacles ----

    IEnumerator<Wait> CallTentacles(Action onComplete)
    {
        IsAttacking = true;
        OnAttackPrepare?.Invoke(CallWindUp, this);
        if (KillTentacles())
        {
            GetAnimator()?.Trigger(Idle);
            yield return Wait.For(this.PausableWait(CallWindUp));
        }

        if (isDie) yield break;
        AnimPlayByHash(MOVE003_CS);
        yield return Wait.For(this.PausableWait(config.Move3TentacleSummonDelay));
        if (isDie) yield break;
        SpawnTentacles();
        OnAttackReady?.Invoke(this);
        yield return Wait.For(this.PausableWait(config.Move3TentacleDuration));
        Finish(onComplete);
    }

    void SpawnTentacles()
    {
        if (GameCore.CurrentEnemySpawner is not { } spawner || player.Alive()?.Object is not { } victim) return;
        for (int i = 0; i < config.Move3TentacleAmount; i++)
        {
            var point = NavMeshUtility.GetRandomNavPositionWithRange(victim, config.Move3SpawnRange);
            if (spawner.SpawnObject(config.MinionConfigSO.Value, point == Vector3.Zero ? victim.Position : point) is not { } tentacle) return;
            tentacles.Add(tentacle);
            OnChiliTentacleSpawn?.Invoke(tentacle);
        }
    }

    /// <summary>Kills the summoned tentacles. Returns false if none had been summoned.</summary>
    bool KillTentacles()
    {
        EnemyCharacter[] called = [.. tentacles];
        tentacles.Clear();
        foreach (var tentacle in called)
        {
            if (tentacle is { isDie: false } && tentacle.IsAlive() && tentacle.Object.ActiveInHierarchy) tentacle.Die();
        }

        return called.Length > 0;
    }

    // ---- combo ----

    IEnumerator<Wait> SwingLims(Action onComplete)
    {
        IsAttacking = true;
        AnimPlayByHash(MOVE004_CS_CHARGE);
        SetStatValue(CharacterStatType.MOVEMENT_SPEED, storedMoveSpeed * (1 + config.Move4TempSpeedFactor));
        OnAttackPrepare?.Invoke(config.Move4ChargeDuration, this);
        warning.Circle(ComboRadius, config.Move4ChargeDuration);
        yield return Wait.For(this.PausableWait(config.Move4ChargeDuration));
        if (isDie) yield break;
        OnAttackReady?.Invoke(this);
        for (int i = 1; i <= config.Move4SwingCount; i++)
        {
            Swing(ComboRadius, config.ComboSwingVFX);
            if (i < config.Move4SwingCount) warning.Circle(ComboRadius, config.Move4SwingDelay);
            yield return Wait.For(this.PausableWait(config.Move4SwingDelay));
        }

        SetStatValue(CharacterStatType.MOVEMENT_SPEED, storedMoveSpeed);
        StopMoving();
        AnimPlayByHash(OVERLOADED, fade: 0.2f);
        OnAttackEventString?.Invoke("EVENT_ATTACK_OVERLOAD");
        yield return Wait.For(this.PausableWait(config.Move4OverloadDuration));
        GetAnimator()?.Trigger(RunTrigger);
        yield return Wait.For(this.PausableWait(1));
        Finish(onComplete);
    }
}
