using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>A miniboss with four attacks: a bite, a dash that grabs the player, webs, and a stomping chase.</summary>
public sealed class SpicySpiderCharacter : MiniBossCharacter<SpicySpiderCharacter.AttackType>
{
    public enum AttackType { Basic = 0, DashStunt = 1, SpiderWeb = 2, GroundSmash = 3 }
    public enum WebPositionMode { AroundPlayer = 0, RandomInMapArea = 1 }

    /// <summary>The closest distance to which it approaches, so that its legs do not hide the player.</summary>
    public const float Nearest = 2.8f;

    public const string SPIDER_WEB_POOL_KEY = "SPIDER_WEB_POOL_KEY";

    const string FAKE_SPIDER_WEB_POOL_KEY = "FAKE_SPIDER_WEB_POOL_KEY", NORMAL_ATTACK_KEY = "NORMAL_ATTACK_KEY", GROUND_SMASH_KEY = "GROUND_SMASH_KEY";
    const float BiteWindUp = 0.5f, BiteRadius = 3, SmashRadius = 4.5f, WebFlight = 1, WebSlowPercent = 50, WebDistance = 10;
    const float JawsAhead = 1.2f, JawsRadius = 1.7f;

    static readonly int ANIME_TRIGGER_IDLE = Animator.Hash("Idle"), ANIME_MOVE001_SS = Animator.Hash("MOVE001_SS"),
        ANIME_MOVE002_SS_CHRGE = Animator.Hash("MOVE002_SS_CHRGE"), ANIME_MOVE002_SS_DASH = Animator.Hash("MOVE002_SS_DASH"),
        ANIME_MOVE002_SS_STAGE = Animator.Hash("MOVE002_SS_STAGE"), ANIME_MOVE002_SS_FAILED = Animator.Hash("MOVE002_SS_FAILED"),
        ANIME_MOVE003_SS = Animator.Hash("MOVE003_SS"), TRIGGER_ANIMATION_OVERLOADER = Animator.Hash("Overloaded"),
        ANIME_MOVE004_SS_GHARGE = Animator.Hash("MOVE004_SS_GHARGE"), ANIME_MOVE004_SS_STAGE = Animator.Hash("MOVE004_SS_STAGE");

    SpicySpiderConfigSO _spicySpiderConfig = null!;    // set by EnemyInitialize
    float _storedMoveSpeed;
    bool _isGrabPlayerSuccess, _isGrabAttacking, isSqueezing;

    /// <summary>Raised at the start of a wind-up, with the seconds until the attack lands.</summary>
    public event Action<float, SpicySpiderCharacter>? OnAttackPrepare;
    public event Action<SpicySpiderCharacter>? OnAttackReady;
    public event Action<string>? OnAttackEventString;
    public event Action? OnStartAttackDash;

    public required DamageDealerAttack damageDealerAttack { get; init; }
    public required Body body { get; init; }
    public required SceneObject webSpawnPoint { get; init; }
    public required ImprisonEffectSO imprisonEffectSo { get; init; }

    float Damage => GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE);

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "spicy_spider");
        var strike = new SceneObject("Jaws") { Active = false, LocalPosition = new(0, 1, JawsAhead) };
        var jaws = strike.Add(new Collider(Shape.Sphere(JawsRadius)) { IsTrigger = true });
        var spinneret = new SceneObject("Spinneret") { LocalPosition = new(0, 2.6f, -0.6f) };
        enemy.Add(strike);
        enemy.Add(spinneret);
        enemy.Add(new SpicySpiderState());
        enemy.Add(new SpicySpiderCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = AddFeedbacks(enemy, model),
            damageDealerAttack = strike.Add(new DamageDealerAttack { sphereCollider = jaws }),
            body = enemy.Add(new Body { UseGravity = false, KeepsHeight = true, Bounce = 0, Friction = 1, Radius = 1, Offset = new(0, 1.2f, 0) }),
            warning = AttackWarning.AddTo(enemy),
            webSpawnPoint = spinneret,
            imprisonEffectSo = (ImprisonEffectSO)GameDataCenter.Assets.Get<BaseStatusEffectSO>("imprison"),
            dieVFX = [EnemyTemplates.AddEffect(enemy, "boss_burst")],
        });
        enemy.Add(new SpicySpiderSoundListener());
        return enemy;
    }

    // ---- spawn and death ----

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        _spicySpiderConfig = (SpicySpiderConfigSO)configSO;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        _isGrabAttacking = isSqueezing = false;
        damageDealerAttack.SetDamage(this, Damage);
        damageDealerAttack.SetDamageDealerActive(false);
        _storedMoveSpeed = GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        ClearSpiderEntities();
        base.Die(cause);
    }

    protected override void OnCreate() => damageDealerAttack.OnHitPlayer += OnHitPlayer;

    protected override void OnFrame()
    {
        base.OnFrame();
        body.IsKinematic = stateController is { IsHeld: true };    // A freeze or a stun also stops a dash.
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ClearSpiderEntities();
    }

    // ---- starting an attack ----

    public void Attack(AttackType attackType, Action onComplete)
    {
        attack?.Stop();
        isSqueezing = false;
        StopDash();
        CurrentAttackType = attackType;
        attack = Run(attackType switch
        {
            AttackType.DashStunt => DashStunt(onComplete),
            AttackType.SpiderWeb => SpiderWeb(onComplete),
            AttackType.GroundSmash => GroundSmash(onComplete),
            _ => Basic(onComplete),
        });
    }

    // ---- moving ----

    public float GetDashLength() => _spicySpiderConfig.Move2AttackDuration * GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED);

    public void StartDash()
    {
        body.Velocity = Maths.Normalize(Maths.Flat(Object.Forward)) * MathF.Max(0, 2 * GetDashLength());
        damageDealerAttack.SetDamageDealerActive(true);
        OnStartAttackDash?.Invoke();
    }

    public void StopDash()
    {
        body.Velocity = Vector3.Zero;
        stateController?.SetVelocity(Vector3.Zero);
        damageDealerAttack.SetDamageDealerActive(false);
    }

    public override void StopMoving()
    {
        base.StopMoving();
        body.Velocity = Vector3.Zero;
    }

    public bool IsTooFarFromPlayer() => player.IsAlive()
        && Vector3.Distance(player.Object.Position, Object.Position) > GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);

    void Play(int state, float fade = 0.1f) { if (!isDie) AnimPlayByHash(state, fade); }

    // ---- bite ----

    IEnumerator<Wait> Basic(Action onComplete)
    {
        IsAttacking = true;
        yield return Wait.EndOfFrame;
        OnAttackPrepare?.Invoke(BiteWindUp, this);
        Play(ANIME_MOVE001_SS);
        warning.Circle(BiteRadius, BiteWindUp);
        if (IsTooFarFromPlayer()) StartDash();
        yield return Wait.For(this.PausableWait(BiteWindUp));

        StopDash();
        if (isDie) yield break;
        OnAttackReady?.Invoke(this);
        this.DoSphereDamage(0.2f, Damage, Object.Position, BiteRadius).SetFollowTransform(Object);
        PlayNormalAttackVFX(Object.Position);
        yield return Wait.For(this.PausableWait(0.25f));
        Finish(onComplete);
    }

    public void PlayNormalAttackVFX(Vector3 position) => PlayEffect(_spicySpiderConfig.NormalAttackVFX, NORMAL_ATTACK_KEY, position, Object.Rotation);

    // ---- dash and grab ----

    IEnumerator<Wait> DashStunt(Action onComplete)
    {
        IsAttacking = true;
        yield return Wait.EndOfFrame;
        _isGrabPlayerSuccess = _isGrabAttacking = false;
        Play(ANIME_MOVE002_SS_CHRGE);
        float charge = _spicySpiderConfig.Move2ChargeDuration;
        OnAttackPrepare?.Invoke(charge, this);
        warning.Dash(2 * JawsRadius, 2 * GetDashLength() * _spicySpiderConfig.Move2AttackDuration + JawsAhead + JawsRadius, charge);
        yield return Wait.Seconds(charge);

        OnAttackReady?.Invoke(this);
        Play(ANIME_MOVE002_SS_DASH);
        StartDash();
        yield return Wait.Seconds(_spicySpiderConfig.Move2AttackDuration);
        if (!_isGrabPlayerSuccess)
        {
            attack = Run(MissGrab(onComplete));
            yield break;
        }

        // The attack does not end while the spider is still holding the player.
        yield return Wait.Until(() => !isSqueezing);
        if (!isDie) Finish(onComplete);
    }

    void OnHitPlayer(PlayerCharacter playerCharacter)
    {
        if (CurrentAttackType == AttackType.DashStunt && !_isGrabAttacking && Object.ActiveInHierarchy) attack = Run(Grab(playerCharacter));
    }

    IEnumerator<Wait> Grab(PlayerCharacter caught)
    {
        OnAttackEventString?.Invoke("GRAP_PLAYER_SUCCESS");
        _isGrabPlayerSuccess = _isGrabAttacking = isSqueezing = true;
        StopDash();
        Play(ANIME_MOVE002_SS_STAGE);
        float duration = _spicySpiderConfig.Move2AttackSuccessDuration;
        caught.ApplyStatusEffect(imprisonEffectSo with { Duration = duration });
        var jaws = damageDealerAttack.Object.Position;
        caught.Object.Position = new(jaws.X, caught.Object.Position.Y, jaws.Z);
        for (int squeezes = 0; squeezes < duration; squeezes++)
        {
            if (isDie) yield break;
            damageDealerAttack.SetDamageDealerActive(true);
            yield return Wait.For(this.PausableWait(1));
            damageDealerAttack.SetDamageDealerActive(false);
        }

        GetAnimator()?.Trigger(ANIME_TRIGGER_IDLE);
        isSqueezing = false;
    }

    IEnumerator<Wait> MissGrab(Action onComplete)
    {
        OnAttackEventString?.Invoke("GRAP_PLAYER_FAILED");
        StopDash();
        Play(ANIME_MOVE002_SS_FAILED);
        yield return Wait.For(this.PausableWait(_spicySpiderConfig.Move2AttackFailedDuration));
        Finish(onComplete);
    }

    // ---- webs ----

    IEnumerator<Wait> SpiderWeb(Action onComplete)
    {
        IsAttacking = true;
        yield return Wait.EndOfFrame;
        Play(ANIME_MOVE003_SS);
        ClearSpiderWeb();
        OnAttackEventString?.Invoke("ATTACK_WEB");
        for (int volley = 0; volley < _spicySpiderConfig.WebCount; volley++)
        {
            for (int i = 0; i < _spicySpiderConfig.WebCountPerShoot; i++)
            {
                attack = Run(ThrowWeb(i == 0 ? WebPositionMode.AroundPlayer : WebPositionMode.RandomInMapArea));
            }

            yield return Wait.For(this.PausableWait(_spicySpiderConfig.Move3AttackDuration / _spicySpiderConfig.WebCount));
            if (isDie) yield break;
        }

        Finish(onComplete);
    }

    IEnumerator<Wait> ThrowWeb(WebPositionMode mode)
    {
        var target = this.GetNavPosition(GetPosition(mode));
        var size = new Vector3(_spicySpiderConfig.WebSize);
        this.DoSphereDamage(1, 0, target, _spicySpiderConfig.WebSize)
            .SetParticle(EffectTemplates.Playing(_spicySpiderConfig.WebIndicatorPrefab), 1.5f, ParticleMode.OnInit).SetParticleSize(size);
        SpawnFakeSpiderWeb(target, WebFlight);
        OnAttackPrepare?.Invoke(WebFlight, this);
        yield return Wait.For(this.PausableWait(WebFlight));
        if (!isDie) SpawnSpiderWeb(target, size);
    }

    public Vector3 GetPosition(WebPositionMode mode) => mode switch
    {
        WebPositionMode.AroundPlayer => GetPositionAroundPlayer(WebDistance),
        WebPositionMode.RandomInMapArea => GameCore.CurrentEnemySpawner?.GetPositionSpawnFullArea() ?? Object.Position,
        _ => Vector3.Zero,
    };

    Vector3 GetPositionAroundPlayer(float range)
    {
        var off = World.Random.InUnitCircle() * range;
        return (player.Alive()?.Object.Position ?? Object.Position) + new Vector3(off.X, 0, off.Y);
    }

    public void SpawnFakeSpiderWeb(Vector3 target, float delay)
    {
        if (TakeEffect(SpiderWebGround.InTheAir, FAKE_SPIDER_WEB_POOL_KEY) is not { } web) return;
        web.Position = webSpawnPoint.Position;
        web.Active = true;
        web.JumpTo(target, hop: 5, delay).Then(() => web.Active = false);
    }

    public void SpawnSpiderWeb(Vector3 position, Vector3 webSize)
    {
        if (TakeEffect(SpiderWebGround.Template, SPIDER_WEB_POOL_KEY) is not { } web) return;
        web.Position = position;
        web.LocalScale = webSize;
        web.Rotation = Maths.Turn(World.Random.Range(0f, 360f));
        web.Require<SpiderWebGround>().Initialize(_spicySpiderConfig.Move3SlowDownDuration, WebSlowPercent);
    }

    public static void ClearSpiderWeb()
    {
        if (GameCore.GameplaySceneManager is not { } run) return;
        foreach (var web in run.EnemyPooling.GetPoolingObjects(SPIDER_WEB_POOL_KEY))
        {
            if (web.IsAlive()) web.Active = false;
        }
    }

    public void ClearSpiderEntities()
    {
        warning.Hide();
        if (attack != null)
        {
            StopDash();
            attack.Stop();
            attack = null;
        }

        if (CoreGameManager.hasInstance) ClearSpiderWeb();
    }

    // ---- the stomping run ----

    IEnumerator<Wait> GroundSmash(Action onComplete)
    {
        IsAttacking = true;
        GetAnimator()?.ResetTrigger("Overloaded");
        yield return Wait.EndOfFrame;
        Play(ANIME_MOVE004_SS_GHARGE);
        stateController?.MoveToTarget(Nearest);
        warning.Circle(SmashRadius, _spicySpiderConfig.Move4ChargeDuration + _spicySpiderConfig.Move4TempAttackSpeed);
        yield return Wait.For(this.PausableWait(_spicySpiderConfig.Move4ChargeDuration));
        if (isDie) yield break;

        Play(ANIME_MOVE004_SS_STAGE);
        SetStatValue(CharacterStatType.MOVEMENT_SPEED, _storedMoveSpeed * (1 + _spicySpiderConfig.Move4TempSpeedFactor));
        OnAttackEventString?.Invoke("GROUND_SMASH");
        float period = _spicySpiderConfig.Move4TempAttackSpeed, count = _spicySpiderConfig.Move4AttackDuration / period;
        for (int smashes = 0; smashes < count; smashes++)
        {
            stateController?.MoveToTarget(Nearest);
            OnAttackPrepare?.Invoke(period, this);
            if (smashes > 0) warning.Circle(SmashRadius, period);
            yield return Wait.For(this.PausableWait(period));
            if (isDie) yield break;
            this.DoSphereDamage(0.2f, Damage, Object.Position, SmashRadius).SetFollowTransform(Object);
            PlayGroundSmashVFX(Object.Position);
            OnAttackReady?.Invoke(this);
        }

        StopMoving();
        SetStatValue(CharacterStatType.MOVEMENT_SPEED, _storedMoveSpeed);
        GetAnimator()?.Trigger(TRIGGER_ANIMATION_OVERLOADER);
        yield return Wait.For(this.PausableWait(_spicySpiderConfig.Move4OverloadDuration));
        Finish(onComplete);
    }

    public void PlayGroundSmashVFX(Vector3 position) => PlayEffect(_spicySpiderConfig.GroundSmashVFX, GROUND_SMASH_KEY, position, Object.Rotation);
}
