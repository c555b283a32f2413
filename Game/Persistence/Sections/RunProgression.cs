using Kelvara.Core;

namespace Kelvara.Persistence;

/// <summary>The saved record of a run: its settings, its path on the map, and the action log from which it is restored.</summary>
public sealed class RunProgression(string id) : ISaveable
{
    public string Id { get; set; } = id;
    public bool IsCompleted = true;    // True when there is no unfinished run.
    public long LastPlayedUtcTicks;
    public bool IsEndless;
    public DifficultyLevel DifficultyLevel;
    public int CurrentFloor;
    public bool IsCompletedChamber = true;
    public ChamberState CurrentChamberState;
    public double TimeElapsed;
    public GeneratorState StateBeforeRandomChamberPath = GeneratorState.Current;
    public GeneratorState StateBeforeRandomMap = GeneratorState.Current;
    public GeneratorState StateBeforeStartChamber = GeneratorState.Current;
    public GeneratorState StateBeforeSpawnMiniBoss = GeneratorState.Current;
    public GeneratorState StateAfterPhase = GeneratorState.Current;    // The next phase continues from this state.
    public List<string> ItemFounds = [];
    public List<ChamberNodeDTO> SelectedChamber = [];
    public Dictionary<int, List<ActionDTO>> InGameActions = [];    // by floor; the replay walks floors in the order of their first action
    public Dictionary<int, FateItemDTO> LockedFateItems = [];
    public Dictionary<int, SaleItemDTO> LockedShopSaleItems = [];
    public Dictionary<int, SaleItemDTO> LockedBlacksmithSaleItems = [];
    public Dictionary<string, Dictionary<CharacterStatType, float>> FateSaveStats = [];
    public Dictionary<CharacterStatType, float> ItemSaveStats = [];
    public Dictionary<CharacterStatType, float> GodSaveStats = [];
    public PlayerDataDTO? PlayerData;
    public float PlayerHealth;
    public float BankedFertilizer;    // The run's fertilizer that a victory has already paid out, in case the run continues.

    /// <summary>The phases of the current chamber that have been completed and saved.</summary>
    [Flags]
    public enum ChamberState
    {
        None = 0,
        PreState = 1,
        Main = 2,
        PostState = 4,
    }

    public void ValidateData()
    {
        Id = SaveIds.OrNew(Id);
        ItemFounds ??= [];
        SelectedChamber ??= [];
        InGameActions ??= [];
        LockedFateItems ??= [];
        LockedShopSaleItems ??= [];
        LockedBlacksmithSaleItems ??= [];
        FateSaveStats ??= [];
        ItemSaveStats ??= [];
        GodSaveStats ??= [];
    }

    /// <summary>Returns true if any list contains null, which happens only in a damaged file. Such a record cannot be copied or replayed.</summary>
    public bool HasHoles()
    {
        IEnumerable<object?>?[] lists =
        [
            ItemFounds, SelectedChamber, InGameActions?.Values, FateSaveStats?.Values,
            LockedFateItems?.Values, LockedShopSaleItems?.Values, LockedBlacksmithSaleItems?.Values,
            PlayerData?.BuyItemShopData, PlayerData?.EnemyKilledData, PlayerData?.NewEnemyKilledData?.EnemyKilled?.Values,
        ];
        return lists.Any(list => list?.Any(entry => entry == null) == true);
    }

    /// <summary>Clears the record for a new run.</summary>
    public void Reset()
    {
        IsCompleted = true;
        IsCompletedChamber = true;
        IsEndless = false;
        DifficultyLevel = DifficultyLevel.Normal;
        CurrentFloor = 0;
        CurrentChamberState = ChamberState.None;
        TimeElapsed = 0;
        ItemFounds = [];
        SelectedChamber = [];
        InGameActions = [];
        LockedFateItems = [];
        LockedShopSaleItems = [];
        LockedBlacksmithSaleItems = [];
        FateSaveStats = [];
        ItemSaveStats = [];
        GodSaveStats = [];
        PlayerData = null;
        PlayerHealth = 0;
        BankedFertilizer = 0;
    }

    public void AddInGameAction(int floor, ActionDTO action)
    {
        if (!InGameActions.TryGetValue(floor, out var actions)) InGameActions[floor] = actions = [];
        actions.Add(action);
    }

    public void AddItemSaveStat(CharacterStatType type, float value) =>
        ItemSaveStats[type] = ItemSaveStats.GetValueOrDefault(type) + value;

    /// <summary>Returns a deep copy. Only the neighbour lists of map nodes are shared.</summary>
    public RunProgression DeepClone()
    {
        var copy = (RunProgression)MemberwiseClone();
        copy.ItemFounds = [.. ItemFounds];
        copy.SelectedChamber = SelectedChamber?.ConvertAll(n => n.Clone())!;
        copy.InGameActions = Copy(InGameActions, actions => actions.ToList());
        copy.LockedFateItems = Copy(LockedFateItems, card => card.DeepClone());
        copy.LockedShopSaleItems = Copy(LockedShopSaleItems, card => card.DeepClone());
        copy.LockedBlacksmithSaleItems = Copy(LockedBlacksmithSaleItems, card => card.DeepClone());
        copy.FateSaveStats = Copy(FateSaveStats, stats => new Dictionary<CharacterStatType, float>(stats));
        copy.ItemSaveStats = new(ItemSaveStats);
        copy.GodSaveStats = new(GodSaveStats);
        copy.PlayerData = PlayerData?.DeepClone();
        return copy;
    }

    // ORDER: entries are added one by one, so that the copy keeps the order of the floors.
    static Dictionary<TKey, TValue> Copy<TKey, TValue>(Dictionary<TKey, TValue>? source, Func<TValue, TValue> clone) where TKey : notnull
    {
        if (source == null) return null!;
        var copy = new Dictionary<TKey, TValue>(source.Count);
        foreach (var (key, value) in source) copy.Add(key, clone(value));
        return copy;
    }
}
