using System.Diagnostics.CodeAnalysis;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Core;

/// <summary>The player's state for the whole run: coins, level, stats and items. The character in each chamber is initialised from it.</summary>
public sealed class PlayerData : Component, IBind<UpgradedPermaStatData>, IConvertibleDTO<PlayerDataDTO>
{
    public const string HEALING_HERB_ITEM_ID = "T1001";

    static readonly HashSet<string> rankAllowedPermaStatIds = ["PMS013"];    // Only upgrades that do not make the player stronger.

    readonly StatModifications modificationStats = new();    // percentages that scale what the player gains
    readonly Dictionary<CharacterStatType, StatBound> statBounds = [];
    readonly List<CharacterStat> characterStats = [];
    readonly Dictionary<CharacterStatType, float> unstableStats = [];    // Temporary bonuses; their owners recompute them and add the difference.
    readonly List<BaseItemEffect> itemEffects = [];
    readonly List<PermaStatEffect> permaEffects = [];
    List<ItemSlot> itemInventories = [];
    PlayerCharacterConfigSO? characterConfigSO;
    ISpecialEffectTrigger? effectTrigger;
    float storeNorsePrevFloor;
    float storeExpPrevFloor;
    int levelUp;
    int treasureBox;

    public event Action<float>? OnNorseCoinChange;
    public event Action<float>? OnStoreNorseCoinChange;
    public event Action<float>? OnLevelUpChange;
    public event Action<float>? OnTreasureBoxChange;
    public event Action<float>? OnRerollChange;
    public event Action<float>? OnStoreExpChange;
    public event Action<float>? OnExpChange;
    public event Action<int>? OnLevelUp;

    /// <summary>Raised when a run is set up or the level or experience changes, so that the HUD can refresh.</summary>
    public event Action? OnRefresh;

    /// <summary>The template from which the player character is created.</summary>
    public ObjectTemplate PlayerPrefab { get; init; } = new("Player", PlayerTemplate.Build);

    public string Id { get; set; } = Guid.NewGuid().ToString("D");
    public ResultGameData ResultGameData { get; } = new();
    public float CurrentNorseCoin { get; private set; }
    public int CurrentStoreCoin => Maths.WholePart(storeNorsePrevFloor);    // Collected after a chamber and paid out in the next one.
    public int CurrentStoreExp => Maths.WholePart(storeExpPrevFloor);
    public int CurrentLevel { get; private set; } = 1;
    public float CurrentExp { get; private set; }
    public bool AbleToBoostStat { get; private set; }
    public int BoostStatItemCount { get; private set; }
    public bool AbleToUseReviveOffer { get; private set; }
    public bool AbleToUseSpeedMultiplier { get; private set; }
    public int MaxSpeedMultiplier { get; private set; } = 1;
    public ItemConfigSO? StatBoosterItem { get; private set; }
    /// <summary>True at the start of a run until the player has chosen one of the elixirs that an upgrade offers.</summary>
    public bool IsElixirDue => GameCore.CurrentFloor == 1 && AbleToBoostStat && StatBoosterItem == null;

    /// <summary>Level-ups that the player has not spent on fates yet.</summary>
    public int CurrentLevelUp
    {
        get => levelUp;
        set
        {
            levelUp = value;
            OnLevelUpChange?.Invoke(value);
        }
    }

    public int CurrentTreasureBox
    {
        get => treasureBox;
        set
        {
            treasureBox = value;
            OnTreasureBoxChange?.Invoke(value);
        }
    }

    protected override void OnDestroy() => ResultGameData.UnregisterEvents();

    // ---- a run ----

    /// <summary>Starts a new run. It first clears any earlier setup, since the
    /// player can return from the difficulty screen and confirm again.</summary>
    public void Initialize(PlayerCharacterConfigSO data)
    {
        ClearData();
        GameCore.AbilityManager.ClearData();
        Run(SetUp(data, [], 1));
    }

    /// <summary>Sets up a run after <see cref="ClearData"/>. A resumed run applies its snapshot afterwards.</summary>
    public IEnumerator<Wait> SetUp(PlayerCharacterConfigSO playerData, IReadOnlyList<ItemSlot> inventories, int level)
    {
        // ORDER: permanent upgrades come before the modifications, which must not scale them. The passive comes after the healing herb's effects,
        // which it may strengthen.
        ResultGameData.RegisterEvents();
        characterConfigSO = playerData;
        SetPlayerDataStats(playerData.CharacterStats);
        Bind(GameCore.PermaStatData, GameCore.CurrentGameMode == GameMode.Rank ? rankAllowedPermaStatIds : null);
        SetModificationStat(playerData.ModificationStats);
        SetStatBounds(playerData.CustomStatBounds);
        SetItemInventory(inventories);
        SetSpecialEffect(playerData);
        CurrentLevel = level;
        PlayerHud.PrepareHeader(this);
        OnRefresh?.Invoke();
        FateManager.Initialize();
        yield return Wait.EndOfFrame;
    }

    /// <summary>Clears the state of a run. The character config, stat bounds and ability flags are kept.</summary>
    public void ClearData()
    {
        CurrentNorseCoin = CurrentExp = storeExpPrevFloor = storeNorsePrevFloor = 0;
        levelUp = treasureBox = CurrentLevel = 0;
        characterStats.Clear();
        unstableStats.Clear();
        modificationStats.Clear();
        effectTrigger?.ClearData();
        effectTrigger = null;
        StatBoosterItem = null;
        ClearItemEffect();
        ClearPermaEffect();
        itemInventories.Clear();
        ResultGameData.ClearData();
        ResultGameData.UnregisterEvents();
    }

    public PlayerCharacterConfigSO? GetCharacterConfig() => characterConfigSO;
    public void SetCharacterConfig(PlayerCharacterConfigSO? config) => characterConfigSO = config;

    // ---- coins and experience ----

    public void IncreaseCoin(float value)
    {
        if (!float.IsFinite(value)) return;
        CurrentNorseCoin += value;
        OnNorseCoinChange?.Invoke(CurrentNorseCoin);
        ActionManager.OnReceivedNorseCoin?.Invoke(value);
        ResultGameData.ReceivedNorseCoin += value;
    }

    /// <summary>Subtracts coins. The caller must check that there are enough.</summary>
    public void DecreaseCoin(float value)
    {
        if (!float.IsFinite(value)) return;
        CurrentNorseCoin -= value;
        OnNorseCoinChange?.Invoke(CurrentNorseCoin);
        ResultGameData.UsedNorseCoin += value;
        ActionManager.OnUseNorseCoin?.Invoke(value);
    }

    public void SetCoin(float value) => CurrentNorseCoin = value;

    public void IncreaseStoreCoinFloor(float value) => ChangeStoreCoin(value);
    public void DecreaseStoreCoinFloor(float value) => ChangeStoreCoin(-value);
    public void IncreaseStoreExpFloor(float value) => ChangeStoreExp(value);
    public void DecreaseStoreExpFloor(float value) => ChangeStoreExp(-value);

    public void AddFertilizer(Fertilizer amount) => ResultGameData.ReceivedFertilizer += amount;

    /// <summary>Returns the experience needed for the next level.</summary>
    public float GetMaxExp()
    {
        float level = CurrentLevel + 4f;
        return level * level + 0.04f * MathF.Pow(Math.Max(0, CurrentLevel - 20), 3);
    }

    /// <summary>Adds experience and levels up as often as it allows. The caller applies the experience gain rate.</summary>
    public void IncreaseExp(float value)
    {
        if (!float.IsFinite(value)) return;
        CurrentExp += value;
        ResultGameData.ReceivedExp += value;

        while (CurrentExp >= GetMaxExp())
        {
            float rest = CurrentExp - GetMaxExp();
            if (rest == CurrentExp) break;    // The value is so large that subtracting no longer changes it.
            CurrentExp = rest;
            CurrentLevelUp++;
            TriggerLevelUpEvent();
        }

        OnRefresh?.Invoke();
        OnExpChange?.Invoke(CurrentExp);
    }

    public void SetExp(float value)
    {
        CurrentExp = value;
        OnRefresh?.Invoke();
    }

    /// <summary>Raises the level by one without changing experience or granting a
    /// fate choice. A resumed run also calls it for each logged level-up.</summary>
    public void TriggerLevelUpEvent()
    {
        CurrentLevel++;
        OnRefresh?.Invoke();
        LogInGameAction(InGameAction.PlayerLevelUp);
        if (GameCore.CurrentChamberController?.IsInGameplay == true) (GameCore.Player?.BaseStatusVFX as PlayerStatusVFX)?.LevelUp();
        OnLevelUp?.Invoke(CurrentLevel);
        TriggerSpecialEffectEvent(SpecialEffectTriggerEvent.WhenLevelUp);
    }

    // ---- rerolls, which are stored as a stat ----

    public int CurrentReroll => Maths.WholePart(GetFinalStatByType(CharacterStatType.REROLL, isClamped: true));

    public void IncreaseReroll(int value)
    {
        AddStatModifier(new(CharacterStatType.REROLL, StatModifierType.FLAT, value), calWithMod: true);
        OnRerollChange?.Invoke(CurrentReroll);
    }

    public void DecreaseReroll(int value) => IncreaseReroll(-value);

    public void SetReroll(int value)
    {
        ClearStatModifier(CharacterStatType.REROLL);
        if (value != 0) IncreaseReroll(value);
    }

    // ---- abilities unlocked by permanent upgrades ----

    public void SetAbilityToBoostStat(bool value, int itemCount)
    {
        AbleToBoostStat = value;
        BoostStatItemCount = itemCount;
    }
    public void SetAbilityToUseReviveOffer(bool value) => AbleToUseReviveOffer = value;

    public void SetAbilityToUseSpeedMultiplier(bool value, int maxMultiplier)
    {
        AbleToUseSpeedMultiplier = value;
        MaxSpeedMultiplier = value ? maxMultiplier : 1;
    }

    // ---- the character's passive ----

    public void SetSpecialEffect(PlayerCharacterConfigSO playerData)
    {
        effectTrigger = SpecialEffectTriggerFactory.GetSpecialEffectTrigger(playerData.CharacterId);
        effectTrigger?.Initialize(this);
    }

    public void TriggerSpecialEffectEvent(SpecialEffectTriggerEvent triggeredEvent) => effectTrigger?.TriggerSpecialEffect(triggeredEvent);

    // ---- stats ----

    public IReadOnlyDictionary<CharacterStatType, float> UnstableStats => GetCharacterUnstableStat();

    public CharacterStat? GetStat(CharacterStatType type)
    {
        foreach (var stat in characterStats) if (stat.statType == type) return stat;
        return null;
    }

    /// <summary>Returns a new list of the live stat objects. Changing one changes the player's stat.</summary>
    public List<CharacterStat> GetCharacterStat() => [.. characterStats];
    public Dictionary<CharacterStatType, float> GetCharacterUnstableStat() => new(unstableStats);
    public List<StatModifier> GetModificationStats() => modificationStats.ToList();
    public float GetUnstableStat(CharacterStatType type) => unstableStats[type];
    public bool TryGetStatBoundByType(CharacterStatType type, out StatBound bound) => statBounds.TryGetValue(type, out bound);

    /// <summary>Returns a stat including the weapon and its augments. Returns 0 if
    /// the character does not have the stat, even if the weapon does.</summary>
    public float GetStatByType(CharacterStatType type, bool isClamped)
    {
        if (GetStat(type) is not { } stat) return 0;
        return Clamp(type, GameCore.AbilityManager.GetSumOfWeaponAndAugmentsStatValue(type) + stat.CalculateFinalValue(), isClamped);
    }

    /// <summary>Returns the temporary bonus to a stat. Without a bonus it is 0, regardless of the stat's lower bound.</summary>
    public float GetUnstableStatByType(CharacterStatType type, bool isClamped)
    {
        float value = unstableStats.GetValueOrDefault(type);
        return value == 0 ? 0 : Clamp(type, value, isClamped);
    }

    /// <summary>Returns the stat plus its temporary bonus. Each of the two is clamped separately.</summary>
    public float GetFinalStatByType(CharacterStatType type, bool isClamped) => GetStatByType(type, isClamped) + GetUnstableStatByType(type, isClamped);

    /// <summary>Applies one of the player's stats to a value, as a flat amount or a percentage depending on the stat's modifier type.</summary>
    public float CalculateResultValueFromCurrentStat(CharacterStatType type, float value, bool calWithClampedStat)
    {
        if (GetStat(type) is not { } stat) return value;
        float change = GetStatByType(type, calWithClampedStat);
        return stat.modifierType switch
        {
            StatModifierType.FLAT => value + change,
            StatModifierType.PERCENT => value + Math.Abs(value) * change / 100,
            _ => value,
        };
    }

    /// <summary>Adds a modifier and returns it as applied; keep that to remove it
    /// later. A modifier for a stat that the character lacks is ignored.</summary>
    public StatModifier AddStatModifier(StatModifier statModifier, bool calWithMod)
    {
        if (statModifier.value == 0) return statModifier;
        if (calWithMod) statModifier = ApplyModificationStatTo(statModifier);
        if (GetStat(statModifier.statType) is { } stat)
        {
            stat.AddModifierStat(statModifier);
            ActionManager.OnPlayerDataStatChange?.Invoke(statModifier.statType);
        }

        return statModifier;
    }

    public bool RemoveStatModifier(StatModifier statModifier)
    {
        if (GetStat(statModifier.statType) is not { } stat) return false;
        stat.RemoveModifierStat(statModifier);
        ActionManager.OnPlayerDataStatChange?.Invoke(statModifier.statType);
        return true;
    }

    public bool ClearStatModifier(CharacterStatType type)
    {
        var stat = GetStat(type);
        stat?.ClearModifierStat();
        return stat != null;
    }

    /// <summary>Adds a temporary bonus and returns the amount that was added after modifications.</summary>
    public float AddUnstableStat(CharacterStatType type, float value, bool calWithMod)
    {
        if (value == 0) return 0;
        if (calWithMod) value = ApplyModificationStatTo(new(type, StatModifierType.FLAT, value)).value;
        unstableStats[type] = unstableStats.GetValueOrDefault(type) + value;
        return value;
    }

    /// <summary>Merges into the existing modification for the same stat. If there
    /// is none, adds the value as a percentage, whatever its type.</summary>
    public void AddModificationStat(StatModifier modStat) => modificationStats.Add(modStat);
    public StatModifier ApplyModificationStatTo(StatModifier stat) => modificationStats.ApplyTo(stat);

    public void SetPlayerDataStats(IEnumerable<CharacterStat> value)
    {
        characterStats.Clear();
        unstableStats.Clear();
        foreach (var stat in value)
        {
            characterStats.Add(new(stat.statType, stat.modifierType, stat.baseValue));
            unstableStats[stat.statType] = 0;
        }
    }

    public void SetModificationStat(IEnumerable<StatModifier> stats) => modificationStats.Set(stats);

    /// <summary>Sets the stat bounds. The character's own bounds override the game's defaults.</summary>
    public void SetStatBounds(IEnumerable<StatBound> bounds)
    {
        statBounds.Clear();
        foreach (var bound in bounds)
        {
            if (!statBounds.TryAdd(bound.StatType, bound)) Log.Error($"[PlayerData] {bound.StatType} has two bounds: the first one holds.");
        }

        foreach (var (type, config) in GameCore.GameConfig.StatConfigs) statBounds.TryAdd(type, new(type, config.MinValue, config.MaxValue));
    }

    // ---- items ----

    public List<BaseItemEffect> ItemEffects => [.. itemEffects];
    public List<ItemSlot> GetInventoryItemSlots() => [.. itemInventories];

    /// <summary>Enables or disables each item effect according to its condition.</summary>
    public void CheckItemEffects()
    {
        foreach (var effect in ItemEffects) effect.CheckConditionAndToggleEffect();
    }

    public bool AddItem(ItemConfigSO itemConfig)
    {
        ActionManager.OnItemSelection?.Invoke(itemConfig with { });
        LogInGameAction(InGameAction.AddItem, itemConfig.ItemID);
        if (itemConfig.IsStatBooster) StatBoosterItem = itemConfig;
        else if (TryGetItemSlotFromInventory(itemConfig, out var slot)) slot.IncreaseAmount(1);
        else itemInventories.Add(new(itemConfig, 1));

        AddEffects(itemConfig);
        CheckItemEffects();
        foreach (var modifier in itemConfig.StatModifiers) AddStatModifier(modifier, calWithMod: true);
        SortInventoryItemSlotsByTier();
        return true;
    }

    public bool TryGetItemSlotFromInventory(ItemConfigSO itemData, [NotNullWhen(true)] out ItemSlot? slot) =>
        (slot = itemInventories.Find(s => s.ItemData.Equals(itemData))) != null;

    public bool TryGetItemSlotFromInventory(string itemID, [NotNullWhen(true)] out ItemSlot? slot) =>
        (slot = itemInventories.Find(s => s.ItemData.ItemID == itemID)) != null;

    /// <summary>Sorts the inventory by tier, highest first. Items of equal tier keep the order in which they were acquired.</summary>
    public void SortInventoryItemSlotsByTier() => itemInventories = [.. itemInventories.OrderByDescending(s => s.ItemData.Tier)];

    public void SetItemInventory(IReadOnlyList<ItemSlot> value)
    {
        itemInventories.Clear();
        ClearItemEffect();
        foreach (var slot in value) AddItem(slot.ItemData);

        // Healing herb pickups heal through these effects, although the herb is not in the inventory.
        if (GameCore.ItemCollector.RequestItemInPoolsByItemId(HEALING_HERB_ITEM_ID) is { } herb) AddEffects(herb);
        else Log.Error($"[PlayerData] No item '{HEALING_HERB_ITEM_ID}': healing herbs will not heal.");
    }

    public void ClearItemEffect()
    {
        foreach (var effect in itemEffects) effect.ResetEffect();
        itemEffects.Clear();
    }

    // ---- permanent upgrades ----

    public void Bind(UpgradedPermaStatData data) => Bind(data, allowedIds: null);

    /// <summary>Activates the purchased permanent upgrades. If allowedIds is null, all of them are allowed.</summary>
    public void Bind(UpgradedPermaStatData data, IReadOnlySet<string>? allowedIds)
    {
        Id = data.Id;
        permaEffects.Clear();
        foreach (var bought in data.StatList)
        {
            if (allowedIds?.Contains(bought.Id) == false) continue;
            // Already logged.
            if (GameDataCenter.PermaStatItemDatabase.GetById(bought.Id)?.GetPermaEffect(bought.CurrentLevel) is not { } effect) continue;
            effect.Activate();
            permaEffects.Add(effect);
        }
    }

    public void ClearPermaEffect()
    {
        foreach (var effect in permaEffects) effect.Deactivate();
        permaEffects.Clear();
    }

    // ---- the snapshot of a saved run ----

    /// <summary>Creates the snapshot for saving. It omits level, stats and items, which are restored by replaying the run's log.</summary>
    public PlayerDataDTO ToDTO()
    {
        var snapshot = new PlayerDataDTO
        {
            CharacterId = characterConfigSO?.CharacterId ?? "",
            NorseCoin = CurrentNorseCoin,
            LevelUp = levelUp,
            TreasureBox = treasureBox,
            Reroll = CurrentReroll,
            StoreNorseCoin = CurrentStoreCoin,
            StoreExp = CurrentStoreExp,
            CurrentExp = CurrentExp,
        };
        ResultGameData.WriteTo(snapshot);
        return snapshot.DeepClone();
    }

    /// <summary>Applies a snapshot to a run that has just been set up.</summary>
    public void FromDTO(PlayerDataDTO data)
    {
        SetCountsFrom(data);
        IncreaseReroll(data.Reroll);
    }

    /// <summary>Applies the snapshot again after the replay, because replayed events
    /// may have granted coins and rerolls that it already includes.</summary>
    public void FinishReplay(PlayerDataDTO data)
    {
        SetCountsFrom(data);
        AddStatModifier(new(CharacterStatType.REROLL, StatModifierType.FLAT, data.Reroll - CurrentReroll), calWithMod: false);
        OnRerollChange?.Invoke(CurrentReroll);
        OnRefresh?.Invoke();
    }

    void SetCountsFrom(PlayerDataDTO data)
    {
        data = data.DeepClone();
        CurrentNorseCoin = data.NorseCoin;
        levelUp = data.LevelUp;
        treasureBox = data.TreasureBox;
        storeNorsePrevFloor = data.StoreNorseCoin;
        storeExpPrevFloor = data.StoreExp;
        CurrentExp = data.CurrentExp;
        ResultGameData.ReadFrom(data);
    }

    void ChangeStoreCoin(float value)
    {
        storeNorsePrevFloor = Banked(storeNorsePrevFloor, value);
        OnStoreNorseCoinChange?.Invoke(storeNorsePrevFloor);
    }

    void ChangeStoreExp(float value)
    {
        storeExpPrevFloor = Banked(storeExpPrevFloor, value);
        OnStoreExpChange?.Invoke(storeExpPrevFloor);
    }

    static float Banked(float bank, float change) => float.IsNaN(change) ? bank : Math.Clamp(bank + change, 0, float.MaxValue);

    float Clamp(CharacterStatType type, float value, bool isClamped) =>
        isClamped && statBounds.TryGetValue(type, out var bound) ? bound.Clamp(value) : value;

    void AddEffects(ItemConfigSO item)
    {
        foreach (var effect in item.Effects)
        {
            var copy = effect.Clone();
            copy.Initialize();
            itemEffects.Add(copy);
        }
    }

    /// <summary>Adds an action to the run's log, but only during real play, so that a replay does not log its actions again.</summary>
    static void LogInGameAction(InGameAction action, string id = "")
    {
        if (GameCore.CurrentGameState == GameState.Playing) GameCore.RunProgressionData?.AddInGameAction(GameCore.CurrentFloor, new(action, id));
    }
}
