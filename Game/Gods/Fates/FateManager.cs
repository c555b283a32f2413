using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Player;

namespace Kelvara.Gods;

/// <summary>The status effects that fates apply. The names match the status names in the content.</summary>
public enum FateEffectType { Stun = 0, Slow = 1, Bleed = 2, Poison = 3, Burn = 4, Fear = 5 }

/// <summary>Offers fates, stores the chosen ones and passes game events to them. There is one instance for the whole program.</summary>
public sealed class FateManager : BaseFateData
{
    readonly List<Routine> delayedActions = [];
    PlayerCharacter? playerCharacter;

    /// <summary>The probability that an offer is drawn only from the fates of the run's god.</summary>
    public float godFateProbability { get; init; } = 0.3f;

    /// <summary>The fates that can still be offered, by god.</summary>
    public Dictionary<GodType, List<FateDetails>> FateStore { get; } = [];

    /// <summary>The seconds spent fighting in this run. The fates' cooldowns use this clock.</summary>
    public float time { get; private set; }

    /// <summary>True between the start and the end of a combat chamber.</summary>
    public bool IsInFloor { get; private set; }

    public IReadOnlyList<GodsTrailsSO> GetGodsTrailsData => field ??= GameDataCenter.GodsTrailsConfigDatabase.GetAll();

    // ---- static access, which does nothing while there is no manager ----

    /// <summary>The main fates chosen in this run, by god.</summary>
    public static Dictionary<GodType, List<FateAbility>> GetFateActive => FateTools.Manager?.fateActive ?? [];
    public static Dictionary<CharacterStatType, float> GetAllStats => FateTools.Manager?.fateMainStat ?? [];

    /// <summary>Returns the share of a god's bonus stats that each of its fates grants.</summary>
    public static float BonusShareOf(GodType god) => god == FateTools.Manager?.GodFate ? 1 : 0.5f;

    /// <summary>Resets the fates for a new run, so that all of them can be offered again.</summary>
    public static void Initialize() => FateTools.Manager?.Init();
    public static void ResetFateData() => FateTools.Manager?.ResetData();

    /// <summary>Toggles the preference for the fates' debug trace.</summary>
    public static void SetDebug()
    {
        var preferences = World.Current.Preferences;
        preferences.Set(FateTools.DebugKey, preferences.GetInt(FateTools.DebugKey) == 1 ? 0 : 1);
    }

    /// <summary>Returns a copy of a random fate with its god and level set, or null if none is left to offer.</summary>
    public static FateDetails? RandomFate(ICollection<string>? excludedFateIds = null)
    {
        // ORDER: first the roll for the run's god, then the fate. A resumed run repeats these draws.
        if (FateTools.Manager is not { } manager) return null;
        var fates = GetAvailableFates(manager, excludedFateIds);
        if (fates.Count == 0) return null;
        if (manager.GodFate != GodType.None && World.Current.Random.Range(0f, 1f) < manager.godFateProbability)
        {
            var own = fates.FindAll(fate => fate.God == manager.GodFate);
            if (own.Count > 0) fates = own;
        }

        var (god, details) = World.Current.Random.Pick(fates);
        var offer = details.DeepClone();
        offer.Type = god;
        bool isOwned = !details.Repeatable && manager.fateActive.GetValueOrDefault(god)?.Exists(fate => fate.Id == details.Id && !fate.isUpgrade) == true;
        offer.Level = isOwned ? 1 : 0;
        return offer;
    }

    public static bool HasAvailableFate(ICollection<string>? excludedFateIds = null) =>
        FateTools.Manager is { } manager && GetAvailableFates(manager, excludedFateIds).Count > 0;

    public static List<(GodType God, FateDetails Details)> GetAvailableFates(FateManager manager, ICollection<string>? excludedFateIds)
    {
        var fates = new List<(GodType, FateDetails)>();
        foreach (var (god, details) in manager.FateStore)
        {
            foreach (var fate in details)
                if (!string.IsNullOrEmpty(fate.Id) && excludedFateIds?.Contains(fate.Id) != true) fates.Add((god, fate));
        }

        return fates;
    }

    public static int GetFateCount(GodType fateType) => FateTools.Manager?.FateCount(fateType) ?? 0;
    public static int GetAllFateCount() => GetFateActive.Values.Sum(fates => fates.Count);

    /// <summary>Returns the total that all fates add to a stat of the run.</summary>
    public static float GetStat(CharacterStatType statType) => GetAllStats.GetValueOrDefault(statType);

    /// <summary>Returns the number of fate hooks that react to dashes.</summary>
    public static int GetFateDashCount() =>
        FateTools.Manager is { } m ? m.dashDoDamages.Count + m.startDashables.Count + m.dashCompletes.Count : 0;

    public static void SetCharacter(PlayerCharacter player)
    {
        if (FateTools.Manager is { } manager) manager.playerCharacter = player;
    }

    public static void InitPlayerStat(PlayerCharacter player) => FateTools.Manager?.BaseOnFloorStart(player);

    /// <summary>Returns the fates' bonus damage for one attack. Call it once per attack, because some fates count the calls.</summary>
    public static List<StatModifier> Attack()
    {
        var added = new List<StatModifier>();
        if (FateTools.Manager is not { } manager) return added;
        foreach (var fate in manager.attacks)
        {
            foreach (var modifier in fate.Attack() ?? [])
            {
                if (modifier.value != 0) added.Add(modifier);
            }
        }

        return added;
    }

    /// <summary>Returns the damage of an enemy's hit on the player after the fates have modified it.</summary>
    public static float TakeDamage(EnemyCharacter enemy, float damage)
    {
        float sum = damage;
        if (FateTools.Manager is { } manager)
        {
            foreach (var fate in manager.takeDamages) sum += fate.TakeDamage(enemy, damage);
        }
        return sum;
    }

    /// <summary>Returns the damage of the player's hit on an enemy after the fates have modified it.</summary>
    public static float EnemyTakeDamage(EnemyCharacter enemy, float damage)
    {
        float sum = damage;
        if (FateTools.Manager is { } manager)
        {
            foreach (var fate in manager.enemyTakeDamages) sum += fate.EnemyTakeDamage(enemy, damage);
        }
        return sum;
    }

    /// <summary>Returns the damage of a dash after the fates have modified it.</summary>
    public static float DashDoDamage(float damage)
    {
        float sum = damage;
        if (FateTools.Manager is { } manager)
        {
            foreach (var fate in manager.dashDoDamages) sum += fate.DashDoDamage(damage);
        }
        return sum;
    }

    /// <summary>Returns a copy of a status effect that the caller may change, or null if the content has none of that name.</summary>
    public static BaseStatusEffectSO? GetEffectSOInstance(FateEffectType effectName)
    {
        string name = effectName.ToString();
        foreach (var effect in GameDataCenter.Assets.All<BaseStatusEffectSO>())
        {
            if (effect.StatusName == name) return effect.CloneFresh();
        }

        Log.Error($"Fate status effect is missing: {name}");
        return null;
    }

    public static Dictionary<string, Dictionary<CharacterStatType, float>> GetAllStatForSave()
    {
        var stats = new Dictionary<string, Dictionary<CharacterStatType, float>>();
        foreach (var fates in GetFateActive.Values)
        {
            foreach (var fate in fates)
            {
                if (fate.GetStatForSave() is { } own) stats[fate.Id] = own;
            }
        }

        return stats;
    }

    public static void SetAllStatFromSave(Dictionary<string, Dictionary<CharacterStatType, float>> stats)
    {
        foreach (var (id, stat) in stats) SetFateStatForSave(id, stat);
    }

    public static Dictionary<CharacterStatType, float>? GetFateStatForSave(string id) => FateTools.Manager?.FindFate(id)?.GetStatForSave();

    public static void SetFateStatForSave(string id, Dictionary<CharacterStatType, float>? stat)
    {
        if (stat != null) FateTools.Manager?.FindFate(id)?.SetStatForSave(stat);
    }

    // ---- engine callbacks ----

    protected override void OnCreate()
    {
        if (FateTools.Manager != null)
        {
            Log.Error("Fate Error : There is more than 1 fateManager.");
            Enabled = false;
            return;
        }

        FateTools.Manager = this;
        Object.KeepAcrossScenes();
    }

    protected override void OnEnable()
    {
        ActionManager.OnPlayerFinishInitialize += OnPlayerCharacterInit;
        ActionManager.OnFateSelection += OnFateSelection;
        ActionManager.OnItemSelection += OnItemSelection;
        ActionManager.OnExitGameplay += OnExitGameplay;
        ActionManager.OnStartChamber += OnFloorStart;
        ActionManager.OnEndChamber += OnFloorEnd;
        ActionManager.OnKillEnemy += OnKillEnemy;
        ActionManager.OnPlayerDataStatChange += OnStatMainChange;
        ActionManager.OnWeaponStatChange += OnStatMainChange;
        ActionManager.OnPlayerCharacterStatChange += OnStatCharacterChange;
        ActionManager.OnFloorTiming += OnFloorTiming;
        ActionManager.OnPlayerAfterTakeDamage += OnPlayerAfterTakeDamage;
        ActionManager.OnGodSelection += OnGodSelection;
        ActionManager.OnAfterRevival += OnAfterRevival;
        ActionManager.OnUseGodTrail += OnUseGodTrail;
        ActionManager.OnPlayerDashPerform += OnStartDash;
        ActionManager.OnPlayerDashComplete += OnPlayerDashComplete;
        ActionManager.OnHealing += OnHealing;
        ActionManager.OnUpdateMoveDistance += OnMoveDistance;
        ActionManager.OnPlayerEvasion += OnPlayerEvasion;
        ActionManager.OnShieldBreaking += OnShieldBreaking;
        ActionManager.OnReceivedNorseCoin += OnReceiveNorseCoin;
        ActionManager.OnCollectedNorseCoin += OnCollectedNorseCoin;
        ActionManager.OnUseNorseCoin += OnUseNorseCoin;
    }

    protected override void OnFrame()
    {
        if (!IsInFloor || GameCore.CurrentGameController is not { IsInGameplay: true }) return;
        time += Time.Delta;
        if (GameCore.Player is { isDie: true }) return;    // The dead neither shoot nor pay.
        foreach (var fate in runUpdates) fate.RunUpdate();
    }

    protected override void OnDisable()
    {
        ActionManager.OnPlayerFinishInitialize -= OnPlayerCharacterInit;
        ActionManager.OnFateSelection -= OnFateSelection;
        ActionManager.OnItemSelection -= OnItemSelection;
        ActionManager.OnExitGameplay -= OnExitGameplay;
        ActionManager.OnStartChamber -= OnFloorStart;
        ActionManager.OnEndChamber -= OnFloorEnd;
        ActionManager.OnKillEnemy -= OnKillEnemy;
        ActionManager.OnPlayerDataStatChange -= OnStatMainChange;
        ActionManager.OnWeaponStatChange -= OnStatMainChange;
        ActionManager.OnPlayerCharacterStatChange -= OnStatCharacterChange;
        ActionManager.OnFloorTiming -= OnFloorTiming;
        ActionManager.OnPlayerAfterTakeDamage -= OnPlayerAfterTakeDamage;
        ActionManager.OnGodSelection -= OnGodSelection;
        ActionManager.OnAfterRevival -= OnAfterRevival;
        ActionManager.OnUseGodTrail -= OnUseGodTrail;
        ActionManager.OnPlayerDashPerform -= OnStartDash;
        ActionManager.OnPlayerDashComplete -= OnPlayerDashComplete;
        ActionManager.OnHealing -= OnHealing;
        ActionManager.OnUpdateMoveDistance -= OnMoveDistance;
        ActionManager.OnPlayerEvasion -= OnPlayerEvasion;
        ActionManager.OnShieldBreaking -= OnShieldBreaking;
        ActionManager.OnReceivedNorseCoin -= OnReceiveNorseCoin;
        ActionManager.OnCollectedNorseCoin -= OnCollectedNorseCoin;
        ActionManager.OnUseNorseCoin -= OnUseNorseCoin;
    }

    // ---- choosing fates ----

    public void Init()
    {
        ResetData();
        foreach (var stat in GameCore.PlayerData.GetCharacterStat()) fateMainStat[stat.statType] = fateCharacterStat[stat.statType] = 0;
        foreach (var god in GetGodsTrailsData) FateStore[god.GodType] = [.. god.FateDetails];
    }

    public void ResetData()
    {
        StopDelayedActions();
        IsInFloor = false;
        playerCharacter = null;
        GodFate = GodType.None;
        time = 0;
        ForgetFates();
        FateStore.Clear();
    }

    public int FateCount(GodType fateType) => fateActive.GetValueOrDefault(fateType)?.Count ?? 0;

    public void OnGodSelection(GodType godType) => GodFate = godType;

    /// <summary>Applies a choice: adds a new fate, upgrades an owned one, or adds another copy of a repeatable one.</summary>
    public void OnFateSelection(string id)
    {
        FateTools.FateDebug(id, static () => "Selected");
        if (GameCore.CurrentGameState == GameState.Playing)
        {
            GameCore.RunProgressionData?.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.AddFateFlavor, id));
        }
        var god = FateTools.GetFateTypeById(id);
        if (god == GodType.None)
        {
            Log.Error("ID not found");
            return;
        }

        if (Choose(god, id) is not { } fate) return;
        if (!fate.isUpgrade)
        {
            fate.FateRegistry(this);
            fate.AbilityStart();
        }

        float share = BonusShareOf(god);
        foreach (var bonus in FateTools.GetGodTrailDataByGodType(god)?.BonusStat ?? [])
            AddMainStat(bonus.statType, bonus.value * share, isStable: true, isMod: true);
        ActionManager.OnFateSelected?.Invoke(id);
    }

    /// <summary>Adds or upgrades a main fate and returns it. Returns null if it is already upgraded or has no class.</summary>
    public FateAbility? AddMainFate(GodType godType, string id)
    {
        var owned = fateActive.GetValueOrDefault(godType);
        if (owned?.Find(fate => fate.Id == id) is { } known)
        {
            if (known.isUpgrade) return null;
            known.Upgrade();
            RemoveInStore(known, godType, id);
            return known;
        }

        if (FateTools.GetFateAbility(id) is not { } added) return null;
        if (owned == null) fateActive[godType] = owned = [];
        owned.Add(added);
        return added;
    }

    public void RemoveInStore(FateAbility fateAbility, GodType godType, string id)
    {
        if (!FateStore.TryGetValue(godType, out var fates)) return;
        int i = fates.FindIndex(fate => fate.Id == id);
        if (i >= 0) fates.RemoveAt(i);
        if (fates.Count == 0) FateStore.Remove(godType);
    }

    FateAbility? Choose(GodType god, string id)
    {
        if (FateTools.GetFateDetailById(id) is not { Repeatable: true }) return AddMainFate(god, id);
        var fate = FateTools.GetFateAbility(id);
        if (fate != null) supFateActive.Add(fate);
        return fate;
    }

    FateAbility? FindFate(string id) => fateActive.GetValueOrDefault(FateTools.GetFateTypeById(id))?.Find(fate => fate.Id == id);

    // ---- stats ----

    /// <summary>Adds to a stat for the rest of the run and returns the amount that was really added.</summary>
    public float AddMainStat(CharacterStatType type, float value, bool isStable, bool isMod)
    {
        float added = isStable
            ? GameCore.PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, value), isMod).value
            : GameCore.PlayerData.AddUnstableStat(type, value, isMod);
        fateMainStat[type] = fateMainStat.GetValueOrDefault(type) + added;
        return added;
    }

    /// <summary>Adds to a stat of the current character and returns the amount that was really added, which is 0 outside a fight.</summary>
    public float AddCharacterStat(CharacterStatType type, float value, bool isStable, bool isMod)
    {
        float added = GameCore.Player is not { } player ? 0
            : isStable ? player.AddFlatStatValue(type, value, isMod)
            : player.AddUnstableStatValue(type, value, isMod);
        fateCharacterStat[type] = fateCharacterStat.GetValueOrDefault(type) + added;
        return added;
    }

    // ---- delayed actions ----

    /// <summary>Runs an action after a delay, unless the chamber ends first.</summary>
    public void DelayAction(Action? action, float delay)
    {
        if (action == null) return;
        Routine? waiting = null;
        waiting = Run(Wait());
        if (waiting.IsRunning) delayedActions.Add(waiting);

        IEnumerator<Wait> Wait()
        {
            yield return Engine.Wait.Seconds(delay);
            delayedActions.Remove(waiting!);
            action();
        }
    }

    public void StopDelayedActions()
    {
        foreach (var waiting in delayedActions) waiting.Stop();
        delayedActions.Clear();
    }

    // ---- event listeners, which pass each event to the fates that implement its hook ----

    void OnPlayerCharacterInit(PlayerCharacter player)
    {
        foreach (var fates in fateActive.Values)
        {
            foreach (var fate in fates) fate.OnInitCharacter();
        }
        fateCharacterStat = new(fateMainStat);
    }

    void OnFloorStart()
    {
        IsInFloor = GameCore.GameplaySceneManager?.InGameMapType is not (MapType.Prophet or MapType.Blacksmith);
        foreach (var fate in floorStarts) fate.FloorStart();
    }

    void OnFloorEnd()
    {
        IsInFloor = false;
        foreach (var fate in floorEnds) fate.FloorEnd();
        StopDelayedActions();
    }

    void OnExitGameplay()
    {
        IsInFloor = false;
        StopDelayedActions();
    }

    void OnPlayerAfterTakeDamage(DamageInfo info, PlayerCharacter player)
    {
        foreach (var fate in hpChanges) fate.HpChange(player.CurrentHp, player.GetFinalStatClampedValue(CharacterStatType.MAX_HP));
    }

    void BaseOnFloorStart(PlayerCharacter player) { }

    void OnItemSelection(ItemConfigSO item) { foreach (var fate in selectItems) fate.SelectItem(item); }
    void OnKillEnemy(DamageInfo info, EnemyCharacter enemy) { foreach (var fate in killed) fate.Killed(info, enemy); }
    void OnStatMainChange(CharacterStatType type) { foreach (var fate in statChanges) fate.StatChange(type, isMainStat: true); }
    void OnStatCharacterChange(CharacterStatType type) { foreach (var fate in statChanges) fate.StatChange(type, isMainStat: false); }
    void OnFloorTiming(float current, float end) { foreach (var fate in floorTimings) fate.FloorTiming(current, end); }
    void OnAfterRevival() { foreach (var fate in afterRevivables) fate.Revival(); }
    void OnUseGodTrail() { foreach (var fate in godSkillActives) fate.GodSkillActive(); }
    void OnStartDash(PlayerController controller) { foreach (var fate in startDashables) fate.StartDash(); }
    void OnPlayerDashComplete(PlayerController controller) { foreach (var fate in dashCompletes) fate.DashComplete(); }
    void OnHealing(float value) { foreach (var fate in healings) fate.Healing(value); }
    void OnMoveDistance(float value) { foreach (var fate in moveDistances) fate.MoveDistance(value); }
    void OnPlayerEvasion(DamageInfo info, PlayerCharacter player) { foreach (var fate in evasions) fate.Evasion(); }
    void OnShieldBreaking() { foreach (var fate in shieldBreakings) fate.ShieldBreaking(); }
    void OnReceiveNorseCoin(float value) { foreach (var fate in receiveNorseCoin) fate.ReceiveNorseCoin(value); }
    void OnCollectedNorseCoin(float value) { foreach (var fate in collectedNorseCoin) fate.CollectedNorseCoin(value); }
    void OnUseNorseCoin(float value) { foreach (var fate in useNorseCoin) fate.UseNorseCoin(value); }
}
