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

/// <summary>An enemy that a god's blow is meant for.</summary>
public readonly struct GodSkillDamageEnemy(BaseGodManager godManager, EnemyCharacter enemyCharacter)
{
    public BaseGodManager GodManager { get; } = godManager;
    public EnemyCharacter EnemyCharacter { get; } = enemyCharacter;
}

/// <summary>Runs the god of the run: its level, the mana, the skill with its echoes, and all that the skill does later.</summary>
public abstract class BaseGodManager : Component
{
    const float SkillCost = 100, MaxManaOnUnlock = 100, Idle = -999;
    const int FatesPerLevel = 3, MaxLevel = 3;

    readonly List<Routine> pendingWaits = [];
    Dictionary<CharacterStatType, float> cacheMainStat = [];    // run-long gains by the skill: saved
    Routine? echoCoroutines, manaPerfectionCoroutine;
    float manaPerfection = 1;
    bool unlock, isRunning, isManaLocking = true, canSkill;

    public GodType godType;
    public int level;

    /// <summary>Activations still to come in this use.</summary>
    public int echoTime;
    public float echoDelay = 1;

    /// <summary>Seconds left of what the skill does frame by frame.</summary>
    public float skillTime = Idle;

    /// <summary>Frigg's slot machine.</summary>
    public SceneObject? supVFX;

    /// <summary>What the skill lends for a time.</summary>
    public List<StatModifier> cacheStat = [];
    public readonly Dictionary<GodType, GodsTrailsSO> godPools = [];

    /// <summary>Mana for each hit on an enemy, before scaling.</summary>
    public float manaRegen { get; init; } = 1;
    public float manaUseSkill { get; init; } = SkillCost;

    /// <summary>Seconds after an echo in which hits give hardly any mana.</summary>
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

        // A locked skill is not tried: each refusal rattles its chains.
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

    /// <summary>The run is left: what its skill still had to do must not reach the next one.</summary>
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
            yield return Wait.Frame;    // the store applies the choice first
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

    /// <summary>Comes two or three times for one chamber.</summary>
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

    /// <summary>For a while after each activation hits give a tenth.</summary>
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

    /// <summary>True when the skill fired.</summary>
    public bool UseGodTrail()
    {
        if (God is not { } god || playerCharacter is not { } player) return false;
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

    /// <summary>Runs the activations that are due, one after another.</summary>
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

    /// <summary>A stat for the rest of the run. A resumed run has it, too.</summary>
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

    // ---- what skills do later ----

    /// <summary>Not when the chamber ends first.</summary>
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

    /// <summary>Also when the chamber has ended meanwhile.</summary>
    public void DelayAction(Action? action, float delay)
    {
        if (action != null) After(delay, action);
    }

    /// <summary>The god's blow falls on the enemy where it stands.</summary>
    public void DamageVFX_FixedPos(EnemyCharacter enemy, DamageInfo damage, float startDelay, float damageDelay)
    {
        Run(Strike());

        IEnumerator<Wait> Strike()
        {
            yield return Wait.Seconds(startDelay);
            if (!IsLiving(enemy)) yield break;
            Show(God?.SkillDamageVFX, enemy.Object.Position)?.Get<God01DealVFX>()?.VFXActive();
            yield return Wait.Seconds(damageDelay);
            if (IsLiving(enemy)) enemy.TakeDamage(damage);
        }
    }

    /// <summary>A missile flies from the player to the enemy and bursts there.</summary>
    public void DamageVFX_Parabolic(EnemyCharacter enemy, DamageInfo damage, float startDelay, float damageDelay, Vector3 parabolic)
    {
        Run(Strike());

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

    // ---- effects: only a run has room for them ----

    /// <summary>Places a pooled effect and switches it on.</summary>
    public static SceneObject? Show(ObjectTemplate? template, Vector3 at) =>
        RunEffects.Show(template, at);

    /// <summary>A pooled effect, still switched off.</summary>
    public static SceneObject? Take(ObjectTemplate? template) =>
        RunEffects.Take(template);

    /// <summary>Shows an effect that stays with the player.</summary>
    public SceneObject? ShowOnPlayer(ObjectTemplate? template, SceneObject? known = null)
    {
        if (playerCharacter is not { } player || (known ?? Take(template)) is not { } effect) return null;
        effect.Position = player.Object.Position;
        effect.Get<SnapTarget>()?.SetUp(player.Object, default);
        effect.Active = true;
        return effect;
    }

    /// <summary>Lets an effect fly along an arc.</summary>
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
