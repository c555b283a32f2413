using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Gods;

/// <summary>The outcome of one attempt to use the god's skill.</summary>
public readonly struct GodSkillResult(bool unlock, bool ready)
{
    public readonly bool Unlock = unlock;
    public readonly bool IsReady = ready;
}

/// <summary>Identifies an enemy that a god skill is about to damage.</summary>
public readonly struct GodSkillDamageEnemy(BaseGodManager godManager, EnemyCharacter enemyCharacter)
{
    public BaseGodManager GodManager { get; } = godManager;
    public EnemyCharacter EnemyCharacter { get; } = enemyCharacter;
}

/// <summary>Manages the run's god: its level, the mana gain, the skill with its echoes, and the skill's delayed actions.</summary>
public abstract class BaseGodManager : Component
{
    const float SkillCost = 100, MaxManaOnUnlock = 100, Idle = -999;
    const int FatesPerLevel = 3, MaxLevel = 3;

    readonly List<Routine> pendingWaits = [];
    Dictionary<CharacterStatType, float> cacheMainStat = [];    // The stats that the skill has granted for the whole run. They are saved.
    Routine? echoCoroutines, manaPerfectionCoroutine;
    float manaPerfection = 1;
    bool unlock, isRunning, isManaLocking = true, canSkill;

    public GodType godType;
    public int level;

    /// <summary>The number of activations left in the current use of the skill, including echoes.</summary>
    public int echoTime;
    public float echoDelay = 1;

    /// <summary>The seconds for which the skill still receives a per-frame update.</summary>
    public float skillTime = Idle;

    /// <summary>The object of Frigg's slot machine, or null.</summary>
    public SceneObject? supVFX;

    /// <summary>The temporary stat modifiers that the skill has applied.</summary>
    public List<StatModifier> cacheStat = [];
    public readonly Dictionary<GodType, GodsTrailsSO> godPools = [];

    /// <summary>The mana gained per hit on an enemy, before scaling.</summary>
    public float manaRegen { get; init; } = 1;
    public float manaUseSkill { get; init; } = SkillCost;

    /// <summary>The seconds after each activation during which hits give only a tenth of the mana.</summary>
    public float manaPerfectionTime { get; init; } = 5;

    public IReadOnlyList<GodsTrailsSO> GodTrailsSO => field ??= GameDataCenter.GodsTrailsConfigDatabase.GetAll();
    public PlayerCharacter? playerCharacter => GameCore.Player;
    public bool IsSkillUnlocked => unlock;
    public bool IsRunning => isRunning;
    public bool IsManaLocking => isManaLocking;
    public bool IsAutoGod { get; set; }

    GodsTrailsSO? God => godPools.GetValueOrDefault(godType);
    static UIGameplay? Screen => UICanvasManager.hasInstance ? UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay) : null;

    // ---- engine callbacks ----

    protected override void OnEnable()
    {
        ActionManager.OnGodSelection += SelectGod;
        ActionManager.OnFateSelection += CountFates;
        ActionManager.OnEnemyAfterTakeDamage += GainMana;
        ActionManager.OnEndGameController += EndChamber;
        ActionManager.OnEndChamber += EndChamber;
        ActionManager.OnPlayerDie += EndChamber;
        ActionManager.OnAfterRevival += Reset;
        ActionManager.OnStartGameController += StartChamber;
        ActionManager.OnManaChange += CheckReady;
        ActionManager.OnExitGameplay += StopSkill;
    }

    protected override void OnFrame()
    {
        if (skillTime > 0)
        {
            skillTime -= Time.Delta;
            God?.Ability.UpdateOnSkill(this);
        }

        // A locked skill is not attempted, because each failed attempt plays the locked feedback.
        if (IsAutoGod && canSkill && level > 0) GodTrailsManager.PlayGodSkill();
    }

    protected override void OnDisable()
    {
        ActionManager.OnGodSelection -= SelectGod;
        ActionManager.OnFateSelection -= CountFates;
        ActionManager.OnEnemyAfterTakeDamage -= GainMana;
        ActionManager.OnEndGameController -= EndChamber;
        ActionManager.OnEndChamber -= EndChamber;
        ActionManager.OnPlayerDie -= EndChamber;
        ActionManager.OnAfterRevival -= Reset;
        ActionManager.OnStartGameController -= StartChamber;
        ActionManager.OnManaChange -= CheckReady;
        ActionManager.OnExitGameplay -= StopSkill;
    }

    // ---- a run ----

    public void Initialize()
    {
        ResetData();
        foreach (var god in GodTrailsSO) godPools.Add(god.GodType, god);
    }

    public void ResetData()
    {
        StopSkill();
        level = 0;
        echoDelay = 0.5f;
        godType = GodType.None;
        unlock = false;
        cacheStat = [];
        cacheMainStat = [];
        godPools.Clear();
    }

    /// <summary>Stops everything the skill still had pending, so that nothing carries over into the next run.</summary>
    void StopSkill()
    {
        StopRoutines();
        pendingWaits.Clear();
        echoTime = 0;
        skillTime = Idle;
        manaPerfection = 1;
        isRunning = false;
        canSkill = false;
    }

    void SelectGod(GodType god) => godType = god;

    void CountFates(string id)
    {
        Run(CountNextFrame());

        IEnumerator<Wait> CountNextFrame()
        {
            yield return Wait.Frame;    // The fate manager must apply the choice first.
            int count = FateManager.GetFateCount(godType);
            level = Math.Clamp(count / FatesPerLevel, 0, MaxLevel);
            if (count < FatesPerLevel || unlock) yield break;
            unlock = true;
            GameCore.PlayerData.AddStatModifier(new(CharacterStatType.MAX_MANA, StatModifierType.FLAT, MaxManaOnUnlock), calWithMod: true);
        }
    }

    // ---- a chamber ----

    void StartChamber()
    {
        Reset();
        God?.Ability.OnFloorStart();
    }

    void Reset()
    {
        Screen?.UIManaBar.ManaValueLocked(false);
        echoTime = 0;
        manaPerfection = 1;
        isRunning = false;
        isManaLocking = false;
        skillTime = Idle;
        HideSlotMachine();
    }

    void EndChamber(DamageCauseType cause) => EndChamber();

    /// <summary>Stops the skill's pending actions and locks the mana. It is called two or three times per chamber.</summary>
    void EndChamber()
    {
        God?.Ability.OnFloorEnd();
        isManaLocking = true;
        cacheStat = [];
        foreach (var wait in pendingWaits) wait.Stop();
        pendingWaits.Clear();
        echoCoroutines?.Stop();
        manaPerfectionCoroutine?.Stop();
        HideSlotMachine();
    }

    void HideSlotMachine()
    {
        if (supVFX.Alive() is { } machine) machine.Active = false;
    }

    // ---- mana ----

    void GainMana(DamageInfo info, EnemyCharacter enemy)
    {
        if (enemy.isDie)
        {
            if (info.isGodSkill) God?.Ability.GodKilled(this);
            else God?.Ability.Killed(this);
        }

        playerCharacter?.IncreaseCurrentMana(manaPerfection * manaRegen);
    }

    void CheckReady(float mana)
    {
        if (!isRunning) canSkill = mana >= SkillCost;
    }

    /// <summary>Reduces the mana gain to a tenth for a while after an activation, then unlocks the mana bar.</summary>
    IEnumerator<Wait> ManaProtection()
    {
        if (God is not { } god) yield break;
        float gain = 100 / god.ManaUsing;
        manaPerfection = 0.1f * gain;
        yield return Wait.Seconds(manaPerfectionTime + (godType == GodType.Frigg ? 1 : 0));
        isRunning = false;
        manaPerfection = gain;
        Screen?.UIManaBar.ManaValueLocked(false);
        if (playerCharacter is { } player) CheckReady(player.CurrentMana);
    }

    // ---- the skill ----

    /// <summary>Tries to use the god's skill and returns true if it fired.</summary>
    public bool UseGodTrail()
    {
        if (God is not { } god || playerCharacter is not { isDie: false } player) return false;
        if (!canSkill || level == 0 || player.CurrentMana < manaUseSkill)
        {
            GodTrailsManager.OnGodStatus?.Invoke(new(unlock, false));
            return false;
        }

        ShowOnPlayer(god.SkillVFX);
        if (godType == GodType.Frigg) supVFX = ShowOnPlayer(god.SupSkillVFX, supVFX.Alive());
        ShakeController.CameraShake(0.25f, 0.12f);
        player.DecreaseCurrentMana(SkillCost);
        echoTime = 1;
        god.Ability.UseAbility(this);
        isRunning = true;
        canSkill = false;
        GodTrailsManager.OnGodStatus?.Invoke(new(unlock, true));
        return true;
    }

    /// <summary>Runs the skill's activation and its echoes one after another.</summary>
    public void EchoSkill()
    {
        echoCoroutines = Run(Echo());

        IEnumerator<Wait> Echo()
        {
            var ability = God!.Ability;
            for (; echoTime > 0;)
            {
                echoTime--;
                ability.ActiveAbility(this);
                if (echoTime == 0) ability.EndActiveAbility(this);
                manaPerfectionCoroutine?.Stop();
                manaPerfectionCoroutine = Run(ManaProtection());
                ActionManager.OnEchoGodTrail?.Invoke();
                yield return Wait.Seconds(echoDelay);
            }

            yield return Wait.Seconds(echoDelay);
            if (godType != GodType.Frigg || supVFX.Alive() is not { } machine) yield break;
            machine.GetInChildren<ModelView>().FirstOrDefault()?.Animator.Trigger("Close");
            DelayAction(HideSlotMachine, 0.3f);
        }
    }

    /// <summary>Raises a player stat for the rest of the run. The gain is saved for a resumed run.</summary>
    public void IncreaseStat(CharacterStatType type, float val)
    {
        var gain = new StatModifier(type, StatModifierType.FLAT, val);
        var applied = GameCore.PlayerData.AddStatModifier(gain, calWithMod: true);
        playerCharacter?.AddStatValue(gain, calWithMod: true);
        cacheMainStat[type] = cacheMainStat.GetValueOrDefault(type) + applied.value;
    }

    public Dictionary<CharacterStatType, float> GetStatForSave() => cacheMainStat;

    public void SetStatForSave(Dictionary<CharacterStatType, float>? stats)
    {
        if (stats == null) return;
        foreach (var (type, value) in stats)
        {
            var gain = new StatModifier(type, StatModifierType.FLAT, value);
            GameCore.PlayerData.AddStatModifier(gain, calWithMod: false);
            playerCharacter?.AddStatValue(gain, calWithMod: false);
        }

        cacheMainStat = stats;
    }

    // ---- delayed actions ----

    /// <summary>Runs an action after a delay, unless the chamber ends first.</summary>
    public void DelayActionOff(Action action, float delay)
    {
        Routine? waiting = null;
        waiting = Run(Wait());
        pendingWaits.Add(waiting);

        IEnumerator<Wait> Wait()
        {
            yield return Engine.Wait.Seconds(delay);
            pendingWaits.Remove(waiting!);
            action();
        }
    }

    /// <summary>Runs an action after a delay, even if the chamber has ended by then.</summary>
    public void DelayAction(Action? action, float delay)
    {
        if (action != null) After(delay, action);
    }

    /// <summary>Plays the skill's damage effect at an enemy's position and damages the enemy after a delay.</summary>
    public void DamageVFX_FixedPos(EnemyCharacter enemy, DamageInfo damage, float startDelay, float damageDelay)
    {
        RunAndForget(Strike());

        IEnumerator<Wait> Strike()
        {
            yield return Wait.Seconds(startDelay);
            if (!IsLiving(enemy)) yield break;
            Show(God?.SkillDamageVFX, enemy.Object.Position)?.Get<God01DealVFX>()?.VFXActive();
            yield return Wait.Seconds(damageDelay);
            if (IsLiving(enemy)) enemy.TakeDamage(damage);
        }
    }

    /// <summary>Fires a missile from the player in an arc and damages the enemy when it arrives.</summary>
    public void DamageVFX_Parabolic(EnemyCharacter enemy, DamageInfo damage, float startDelay, float damageDelay, Vector3 parabolic)
    {
        RunAndForget(Strike());

        IEnumerator<Wait> Strike()
        {
            yield return Wait.Seconds(startDelay);
            if (!IsLiving(enemy)) yield break;
            var offset = new Vector3(Effects.Random.Range(-1, 1), Effects.Random.Range(2, 4), 1);
            if (playerCharacter is { } player) Fly(God?.SkillParabolicVFX, player.Object, enemy.Object, parabolic, offset, damageDelay);
            yield return Wait.Seconds(damageDelay);
            if (!IsLiving(enemy)) yield break;
            Show(God?.SkillDamageVFX, enemy.Object.Position);
            enemy.TakeDamage(damage);
        }
    }

    static bool IsLiving(EnemyCharacter enemy) => enemy.Alive() is { isDie: false, Object.Active: true };

    // ---- visual effects, which exist only during a run ----

    /// <summary>Activates a pooled effect at a position. Returns null outside a run.</summary>
    public static SceneObject? Show(ObjectTemplate? template, Vector3 at) =>
        RunEffects.Show(template, at);

    /// <summary>Returns an inactive pooled effect, or null outside a run.</summary>
    public static SceneObject? Take(ObjectTemplate? template) =>
        RunEffects.Take(template);

    /// <summary>Shows an effect that follows the player. If <paramref name="known"/> is given, that object is reused.</summary>
    public SceneObject? ShowOnPlayer(ObjectTemplate? template, SceneObject? known = null)
    {
        if (playerCharacter is not { } player || (known ?? Take(template)) is not { } effect) return null;
        effect.Position = player.Object.Position;
        effect.Get<SnapTarget>()?.SetUp(player.Object, default);
        effect.Active = true;
        return effect;
    }

    /// <summary>Moves a pooled effect from one object to another along an arc.</summary>
    public static SceneObject? Fly(ObjectTemplate? template, SceneObject from, SceneObject to, Vector3 parabolic, Vector3 offset, float seconds)
    {
        if (Take(template) is not { } missile) return null;
        missile.Active = true;
        var flight = missile.Require<ParabolicMovement>();
        flight.Init(from, to, parabolic, offset, seconds);
        flight.SetupTransform();
        flight.StartMovement();
        return missile;
    }
}
