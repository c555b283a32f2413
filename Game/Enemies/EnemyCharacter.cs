using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>The base class of all enemies and bosses. It handles spawning, damage, knockback and death. Enemies are pooled, so <see
/// cref="EnemyInitialize"/> resets everything that can change.</summary>
public class EnemyCharacter : BaseCharacter
{
    const float KNOCK_BACK_DELAY = 0.25f, HitColorTime = 0.25f, KnockBackHop = 0.5f;

    public static readonly int ANIM_ATK = Animator.Hash("ATK"), ANIM_ATK_1 = Animator.Hash("ATK_1"), ANIM_ATK_2 = Animator.Hash("ATK_2"),
        ANIM_CHARGE_ATK = Animator.Hash("CHARGE_ATK"), ANIM_CHARGE = Animator.Hash("CHARGE"), ANIM_RUN = Animator.Hash("RUN"),
        ANIM_IDLE = Animator.Hash("IDLE"), ANIM_BLEND = Animator.Hash("Blend"), ANIM_DIE_0 = Animator.Hash("DEAD_0"), ANIM_DIE_1 = Animator.Hash("DEAD_1");

    static readonly int speedParameter = Animator.Hash("Speed");
    static readonly Color hitColor = new(1, 0.28f, 0.22f);

    readonly DamageHistory damageHistory = new();
    internal readonly EnemyMovement.Way way = new();
    internal EnemyFiniteStateMachine? _finiteStateMachine;
    internal bool _isEnableTestMoveMode;    // If true, the state machine starts no actions.
    NavAgent? agent;
    Action<CharacterStatType, float>? setStatHandler;    // PERF: made once for all lives
    Routine? knockback;
    double hitColorEnd = double.PositiveInfinity;
    EnemyCharacterConfigSO? enemyConfig;
    AuraEffectManager? auraEffectManager;
    SceneObject? auraEffectObj;

    // ---- parts of the template ----

    public Collider? enemyCollider { get; init; }
    public ModelView? model { get; init; }
    public EnemyFeedbacks? animationFeedbacks { get; init; }
    /// <summary>If true, it can move over lava.</summary>
    public bool flyableEnemy { get; init; }
    /// <summary>If false, the body stays visible after death, for the victory scene.</summary>
    public bool hideOnDie { get; init; } = true;

    /// <summary>A unique id that stays the same when the object is reused from the pool.</summary>
    protected string enemyGUID { get; private set; } = "";

    // ---- state of the current spawn ----

    /// <summary>The id of the enemy's kind, which is also its pool key.</summary>
    public string enemyId = "";
    public PlayerCharacter? player;
    public StateController? stateController;

    /// <summary>The last hit that the enemy took. For a dying enemy, this is the killing hit.</summary>
    public DamageInfo lastDamageInfoHit;

    /// <summary>Callbacks that other code attaches to modify each incoming hit.</summary>
    public List<ModifierDamageInfo> funcModifierDamageInfos = [];

    /// <summary>The multiplier for incoming damage, where 1 means no reduction.</summary>
    public float DamageReductionFactor { get; set; } = 1;

    public float ConsumableDropRate { get; set; }
    public float ItemDropRate { get; set; }
    public float RerollDropRate { get; set; }
    public float CoinDropAmount { get; set; }
    public float ExpDropAmount { get; set; }

    /// <summary>Whether it drops loot. False for an enemy that leaves without being killed.</summary>
    public bool isCanDrop { get; set; } = true;
    public bool isKnockBack { get; private set; }
    public EnemyPhase CurrentPhase { get; private set; } = EnemyPhase.PHASE_ONE;
    public EnemyPhase MaxPhaseReach { get; private set; } = EnemyPhase.PHASE_ONE;
    public event Action<EnemyPhase>? OnChangePhase;

    public LimitationAddOn LimitationAddOn { get; } = new();
    public CooldownAddOn CooldownAddOn => field ??= new(this);
    public bool IsAuraEnemy => auraEffectManager != null;
    public virtual EnemyType GetEnemyType() => enemyConfig?.EnemyType ?? EnemyType.NORMAL;
    public virtual EnemyCharacterConfigSO? GetEnemyConfig() => enemyConfig;
    public virtual Animator? GetAnimator() => model?.Animator;

    // ---- set-up ----

    /// <summary>Initialises the enemy for a new spawn. The base set-up runs at once and then waits a frame, so the code after it in an override runs
    /// one frame later.</summary>
    public virtual IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        enemyConfig = configSO;
        enemyId = configSO.CharacterId;
        player = playerCharacter;
        ConsumableDropRate = configSO.ConsumableDropRate;
        ItemDropRate = configSO.ItemDropRate;
        RerollDropRate = configSO.RerollDropRate;
        CoinDropAmount = configSO.CoinDropAmount;
        ExpDropAmount = configSO.ExpDropAmount;
        ResetLife();

        // ORDER: each step builds on the stats that the previous step produced.
        Initialize(configSO.CharacterName, configSO.CharacterStats);
        this.UpdateStatFloor(configSO);
        ApplyEnemyAura(level);
        this.ApplyDifficultyStat(level);
        this.ApplyEndlessStat();
        this.ModifyStatWithPlayerCharacterStat(playerCharacter);

        stateController?.Initialize(playerCharacter, this);
        stateController?.RestoreTarget();
        if (enemyGUID.Length == 0)
        {
            enemyGUID = Guid.NewGuid().ToString("D");
            Object.Name = $"{CharacterName} : {enemyGUID}";
        }

        currentHp = GetFinalStatClampedValue(CharacterStatType.MAX_HP);
        this.InitFiniteStateMachine();
        yield return Wait.Frame;
    }

    void ResetLife()
    {
        agent = Object.Get<NavAgent>();
        stateController ??= Object.Get<StateController>();
        baseStatusVFX ??= Object.Get<EnemyStatusVFX>();
        if (enemyCollider != null) enemyCollider.Enabled = true;
        characterHeight = enemyCollider?.Shape.Height ?? characterHeight;
        isKnockBack = false;
        isCanDrop = true;
        DamageReductionFactor = 1;
        funcModifierDamageInfos.Clear();
        lastDamageInfoHit = default;
        CurrentPhase = MaxPhaseReach = EnemyPhase.PHASE_ONE;
        way.Countdown = 0;
        StopKnockBack();
        damageHistory.Clear();
        EndHitColor();
        if (GetAnimator() is { } animator) animator.Speed = 1;
    }

    protected override void OnEnable()
    {
        OnSetStat += setStatHandler ??= OnSetStatHandler;
        animationFeedbacks?.Play(EnemyFeedbacks.E_AnimFeedbacks.Birth);
    }

    protected override void OnDisable()
    {
        OnSetStat -= setStatHandler;
        // An enemy that is removed alive must free its place in the aura limit.
        ClearAuraEnemy();
    }

    void OnSetStatHandler(CharacterStatType type, float value)
    {
        if (type == CharacterStatType.MOVEMENT_SPEED && agent != null) agent.Speed = value;
    }

    protected override void OnLateFrame()
    {
        if (Time.Now >= hitColorEnd) EndHitColor();
    }

    protected override void OnFrame()
    {
        if (agent == null || stateController == null || GameCore.PauseManager.IsPaused) return;
        if (!isDie && !isKnockBack && !agent.IsOnGround) ReturnToGround();
        damageHistory.Advance(Time.RealNow);
        if (isDie) return;
        auraEffectManager?.UpdateAura();
        if (statusEffects.Count > 0) ActiveStatus();
        GetAnimator()?.Set(speedParameter, stateController.IsStopState || agent.HasArrived ? 0 : agent.Velocity.Length());
    }

    void ReturnToGround()
    {
        int area = World.Navigation.Area(flyableEnemy ? "Fly" : "Walkable");
        if (World.Navigation.Nearest(Object.Position, 200, out var found, area)) Object.Position = found;
    }

    // ---- status effects, phases and animation ----

    public override void ApplyStatusEffect(BaseStatusEffectSO effect)
    {
        base.ApplyStatusEffect(effect);
        ActionManager.OnEnemyStatusEffectApplied?.Invoke(this, effect);
    }

    public T? GetStatusEffect<T>() where T : BaseStatusEffectSO => GetStatus<T>();

    public void ChangeState(EnemyPhase phase)
    {
        if (isDie || !Object.ActiveInHierarchy) return;
        CurrentPhase = phase;
        if (phase > MaxPhaseReach) MaxPhaseReach = phase;
        OnChangePhase?.Invoke(phase);
    }

    public void AnimPlayByHash(int hash, float fade = 0.06f, float from = 0) => GetAnimator()?.Play(hash, fade, from);
    protected void AnimTrigger(string trigger) => GetAnimator()?.Trigger(trigger);
    public void AnimBlend(float value) => GetAnimator()?.Set(ANIM_BLEND, value);

    /// <summary>Returns an inactive projectile or effect from the run's enemy pool, or null outside a run.</summary>
    protected static SceneObject? TakeEffect(ObjectTemplate template, string key)
    {
        if (GameCore.GameplaySceneManager is not { } run) return null;
        var effect = run.EnemyPooling.GetPoolingObject(template.Factory, key);
        if (run.EnemyEffectPoolingContainer is { } container && effect.Parent != container) effect.Parent = container;
        return effect;
    }

    /// <summary>Deals area damage around an enemy that has just spawned with its own spawn effect.</summary>
    public virtual void OnFinishSpawnWithSpawnVFX()
    {
        float damage = GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE) * (enemyConfig?.SpawnDamageScale ?? 1);
        this.DoSphereDamage(0.2f, damage, Object.Position, enemyConfig?.SpawnDamageRadius ?? 8);
    }

    public virtual float GetKeepDistance() => GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) * 0.5f;
    public virtual float GetTooFarDistance() => GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) - 2;
    /// <summary>Returns how close it walks up to the player between two moves.</summary>
    public virtual float GetNearestDistance() => 0;
    public virtual float GetWalkSpeedScale(EnemyMovement.RetreatType type) => 1;
    public virtual void RetreatAnimation(EnemyMovement.RetreatType type, Vector3 target) { }

    // ---- for enemies that choose their moves with a state machine ----

    /// <summary>Returns the transitions of the enemy's state machine, or null if it has none.</summary>
    public virtual BaseEnemyTransition[]? GetEnemyTransitions() => null;

    /// <summary>Cancels the running move.</summary>
    public virtual void StopStateTransition() { }

    /// <summary>Allows the state machine to start the next move.</summary>
    public virtual void RequestNextState() { if (this.HasStateTransition()) _finiteStateMachine!.SetAllowTransition(true); }

    public virtual void OnNextStateEnter(string key)
    {
        if (!this.HasStateTransition()) return;
        _finiteStateMachine!.SetAllowTransition(false);
        LimitationAddOn.DecreaseLimit(key);
    }

    public virtual void OnNextStateExit(string key) => CooldownAddOn.SetLastUse(key);

    // ---- hits ----

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (isDie || !Object.ActiveInHierarchy) return;
        var attacker = damageInfo.character as PlayerCharacter;
        ActionManager.OnEnemyBeforeTakeDamage?.Invoke(damageInfo, this);

        var hit = ModifierDamageInfo(damageInfo);
        if (Roll(hit.critChance)) hit = ApplyCriticalHit(hit);
        if (GetEnemyType() != EnemyType.BOSS) ApplyKnockback(hit);
        HandleHitColorCoroutine();
        if (Roll(hit.ignoreArmor)) hit.isIgnoreArmor = true;
        hit.damage = CalculateDamageReduction(hit);

        int damage = hit.isIgnoreArmor ? Maths.Round(hit.damage) : CalculateEffectiveDamage(hit);
        if (attacker.IsAlive())
        {
            damage = Maths.Round(FateManager.EnemyTakeDamage(this, damage));
            damage = Maths.Round(attacker.CalculateResultValueFromCurrentStat(CharacterStatType.EXTRA_DAMAGE, damage));
        }

        effectiveDamage = Math.Max(1, damage);
        ApplyDamage(effectiveDamage, hit);
        if (attacker.IsAlive() && Roll(hit.lifeStealChance)) StealLife(attacker, hit.lifeStealChance);
        characterShader?.HitShaderEffect();
        ActionManager.OnEnemyAfterTakeDamage?.Invoke(hit, this);
    }

    /// <summary>Returns the hit with all attached damage modifiers applied, and removes the one-time modifiers.</summary>
    public DamageInfo ModifierDamageInfo(DamageInfo damageInfo)
    {
        var result = new DamageInfo(damageInfo) { damageCauseType = damageInfo.damageCauseType };
        if (funcModifierDamageInfos.Count == 0) return result;
        foreach (var modifier in funcModifierDamageInfos.ToArray()) result.AddStat(modifier.func(damageInfo, this));
        funcModifierDamageInfos.RemoveAll(static modifier => modifier.isOnceTime);
        return result;
    }

    public DamageInfo ApplyCriticalHit(DamageInfo damageInfo)
    {
        damageInfo.isCriticalHit = true;
        damageInfo.damage += damageInfo.damage * damageInfo.critDamage / 100;
        ActionManager.OnEnemyCriticalHit?.Invoke(damageInfo, this);
        return damageInfo;
    }

    public int CalculateEffectiveDamage(DamageInfo damageInfo) =>
        Maths.Round(CalculateArmorDamageTaken(damageInfo.damage, GetFinalStatClampedValue(CharacterStatType.ARMOR)));

    public float CalculateDamageReduction(DamageInfo damageInfo)
    {
        if (DamageReductionFactor >= 1) return damageInfo.damage;
        DamageReductionFactor = Math.Max(0, DamageReductionFactor);
        return damageInfo.damage * DamageReductionFactor;
    }

    void StealLife(PlayerCharacter attacker, float chance)
    {
        attacker.ApplyLifeSteal();
        if (!isDie || chance <= 100 || !Roll((chance - 100) / 10 + 5)) return;
        attacker.HealCurrentHp(attacker.GetFinalStatValue(CharacterStatType.MAX_HP));
        attacker.PlayerPopText(Locales.Get("general.superLifeSteal"), new(0, 1, 0), 0.7f);
    }

    /// <summary>Subtracts the final damage from HP and kills the enemy at 0.</summary>
    public virtual void ApplyDamage(int effectiveDamage, DamageInfo damageInfo)
    {
        currentHp = Math.Clamp(currentHp - effectiveDamage, 0, float.MaxValue);
        EnemyPopupDamage(effectiveDamage, damageInfo);
        lastDamageInfoHit = damageInfo;
        damageHistory.Add(effectiveDamage);
        if (currentHp > 0 || isDie)
        {
            animationFeedbacks?.Play(EnemyFeedbacks.E_AnimFeedbacks.TakeDamage);
            return;
        }

        isDie = isCanDrop = true;
        try
        {
            Die(damageInfo.damageCauseType);
            animationFeedbacks?.Play(EnemyFeedbacks.E_AnimFeedbacks.Die);
        }
        catch (Exception e)
        {
            Log.Error($"Death sequence failed for {Object.Name}! Resetting isDie flag. Error: {e}");
            RecoverFromFailedDeath();
        }
    }

    public void EnemyPopupDamage(int effectiveDamage, DamageInfo damageInfo) =>
        TextPopUpManager.EnterEnemyDamage(HeadPosition, effectiveDamage, damageInfo, this);

    /// <summary>Returns the damage taken in the given number of recent seconds, up to ten.</summary>
    public float CalculateTotalDamageInTimeRange(float timeRange) => damageHistory.Sum(timeRange);

    public void ClearCachedDamageInfo() => damageHistory.Clear();

    /// <summary>Starts or restarts the red hit flash.</summary>
    public void HandleHitColorCoroutine()
    {
        SetColor(hitColor);
        hitColorEnd = Time.Now + HitColorTime;
    }

    void EndHitColor()
    {
        SetColor(Color.White);
        hitColorEnd = double.PositiveInfinity;
    }

    void SetColor(Color color) { if (model != null) model.Tint = color; }

    bool Roll(float chancePercent) => World.Random.Range(0f, 100f) <= chancePercent;

    // ---- knockback ----

    public virtual void ApplyKnockback(DamageInfo damageInfo)
    {
        if (damageInfo.knockback <= 0) return;
        var source = damageInfo.damagePosition.LengthSquared() >= 1e-10f ? damageInfo.damagePosition : stateController?.GetTargetPosition() ?? Object.Position;
        StopKnockBack();
        knockback = Run(KnockBack(Maths.Normalize(Object.Position - source) * damageInfo.knockback));
    }

    public void StopKnockBack()
    {
        if (knockback is { IsRunning: true }) knockback.Stop();
        knockback = null;
        Object.StopTweens();
    }

    /// <summary>Ends a knockback early and puts the enemy on the ground where it is.</summary>
    protected void EndKnockBack()
    {
        if (!isKnockBack) return;
        StopKnockBack();
        Object.Position = Maths.Flat(Object.Position);
        Hold(false);
        isKnockBack = false;
    }

    IEnumerator<Wait> KnockBack(Vector3 force)
    {
        isKnockBack = true;
        Hold(true);
        var from = Object.Position;
        var to = Maths.Flat(from + force);    // Flattened, because this knockback may start during the previous one's hop.
        bool isBlocked = World.Physics.Raycast(from + Vector3.UnitY * KnockBackHop, Maths.Flat(force),
            Maths.Flat(force).Length(), out var hit, LayerMasks.Obstruction);
        if (isBlocked && World.Navigation.Nearest(hit.Point, 10, out var free)) to = free;
        World.Tweens.Start(Object, KNOCK_BACK_DELAY, share =>
        {
            var position = Vector3.Lerp(from, to, share);
            float hop = 4 * KnockBackHop * share * (1 - share);
            Object.Position = position with { Y = MathF.Max(position.Y, hop) };
        }).Ease(Ease.OutCirc);
        yield return Wait.Seconds(KNOCK_BACK_DELAY);
        Object.Position = to;
        Hold(false);
        isKnockBack = false;
    }

    void Hold(bool isHeld)
    {
        if (stateController == null) return;
        stateController.IsPushed = isHeld;
        stateController.SetEnableAgent(!isHeld && !isDie);
    }

    // ---- death ----

    public virtual float GetDieDelayDuration() => 1;
    public virtual float GetDieVFXPlayDelay() => enemyConfig?.DieVFXDelay ?? 0;

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        isDie = true;
        ClearAuraEnemy();
        damageHistory.Clear();
        if (enemyCollider != null) enemyCollider.Enabled = false;
        (baseStatusVFX as EnemyStatusVFX)?.Die();
        BeginDeath(cause);
        RunAndForget(EndDeath(GetDieDelayDuration()));
    }

    void BeginDeath(DamageCauseType cause)
    {
        EndHitColor();
        for (int i = statusEffects.Count - 1; i >= 0; i--) statusEffects[i].OnPop(Object);
        stateController?.ChangeState(stateController.GetState(StateController.Die));
        if (GetAnimator() is { } animator)
        {
            animator.Reset();
            animator.Play(Effects.Random.Range(0, 2) == 1 ? ANIM_DIE_1 : ANIM_DIE_0);
        }

        // ORDER: EnemySpawner, which hears OnDie, reads ExpDropAmount for the drops.
        if (GetStatus<ExpDoubleEffectSO>() is { } doubled) ExpDropAmount *= doubled.MultiplyValue;
        SafeExecution.SafeInvoke(ActionManager.OnKillEnemy, lastDamageInfoHit, this);
        SafeExecution.SafeInvoke(OnDie, this, cause);
    }

    IEnumerator<Wait> EndDeath(float delay)
    {
        if (hideOnDie || GameCore.CurrentChamberController is not { IsInGameplay: true })
        {
            yield return Wait.Seconds(delay);
            Object.Active = false;
        }

        bool isEndless = GameCore.RunProgressionData is { IsEndless: true };    // No chest of an endless fight is ever opened.
        if (!isEndless && GetStatus<BoxDropEffectSO>() is { } box && World.Random.Range(0f, 1f) < box.DropRate / 100)
        {
            GameCore.CurrentItemSpawner?.SpawnItem(Object.Position);
        }
        DropStatusEffects();
    }

    /// <summary>Restores the enemy after its death code threw an exception, so that a later hit can kill it.</summary>
    void RecoverFromFailedDeath()
    {
        isDie = false;
        if (enemyCollider != null) enemyCollider.Enabled = true;
        stateController?.SetEnableAgent(true);
        stateController?.RestoreTarget();
        stateController?.ChangeState(stateController.GetState(StateController.Idle));
    }

    /// <summary>Raises the death events. Used by enemies that destroy themselves instead of being killed.</summary>
    public override void ActiveOnDead(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        base.ActiveOnDead(cause);
        ActionManager.OnEnemyDie?.Invoke();
    }

    // ---- drop chances, which fall with the number of drops in the chamber ----

    public bool IsCanDrop(float dropRate, float luck, int dropCount) => IsLucky(dropRate / 100 * (luck / 100 + 1) / (dropCount + 1));
    public bool IsCanDropConsumable(float dropRate, float luck, int dropCount) => IsLucky(dropRate / 100 * (luck / 100 + 1) / (dropCount / 10 + 1));

    /// <summary>Rolls an item drop in a contest chamber, where luck has no effect.</summary>
    public bool IsCanDropContest(float dropRate, float luck, int dropCount) =>
        IsLucky((dropRate + 20) / 100 / ((dropCount + 3 * GameCore.CurrentFloor) / 8 + 1));

    bool IsLucky(float chance) => World.Random.Range(0f, 1f) <= chance;

    // ---- aura ----

    public void ApplyEnemyAura(DifficultyLevel level)
    {
        ClearAuraEnemy();
        if (enemyConfig?.AuraEffectConfigSo?.Value is not { } config || !config.DifficultyMode.Contains(level)) return;
        if (IsFloorCurrentOrAfterMapType(config.AvailableSineFloor) && config.HasAura()) SetAuraEnemy(config);
    }

    public static bool IsFloorCurrentOrAfterMapType(MapType mapType) =>
        GameCore.CurrentFloor >= GameCore.GetMapTypeFloor(mapType);

    public void SetAuraEnemy(AuraEffectConfigSO config)
    {
        ClearAuraEnemy();
        var registry = GameCore.CurrentGameController?.GetAuraEnemyController();
        if (registry == null || !registry.GetAvailableAuraEffect(config, out var aura)) return;
        auraEffectManager = new(this, aura.AuraStatus.Value, config.BuffEnemyType, config.Radius, config.Interval, config.BuffOwner, config.BuffSameType);
        auraEffectObj = new SceneObject(aura.AuraEffect) { LocalPosition = config.AuraEffectOffset, LocalScale = new(config.Radius) };
        auraEffectObj.Add(new ParticleEffect(aura.AuraEffect));
        Object.Add(auraEffectObj);
        registry.AddAuraEnemy(auraEffectManager);
    }

    public void ClearAuraEnemy()
    {
        if (auraEffectManager == null) return;
        if (CoreGameManager.hasInstance) GameCore.CurrentGameController?.GetAuraEnemyController().RemoveAuraEnemy(auraEffectManager);
        auraEffectManager = null;
        auraEffectObj.Alive()?.Destroy();
        auraEffectObj = null;
    }
}
