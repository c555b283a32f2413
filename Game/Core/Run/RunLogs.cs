namespace Kelvara.Core;

// These records are stored in the save file, with their field names as keys.

/// <summary>The loadout of a run.</summary>
public sealed class SelectCharacterDataLog(string characterId, string weaponId, string godId)
{
    public string characterId = characterId;
    public string weaponId = weaponId;
    public string godId = godId;

    public SelectCharacterDataLog DeepClone() => (SelectCharacterDataLog)MemberwiseClone();
}

/// <summary>What was bought on one floor.</summary>
public sealed class BuyItemDataLog(int floor, List<ItemDataLog> itemShopData)
{
    public int floor = floor;
    public List<ItemDataLog> itemShopData = itemShopData;

    public BuyItemDataLog DeepClone() => new(floor, [.. itemShopData ?? []]);
}

public struct ItemDataLog(string itemId, string price)
{
    public string itemId = itemId;
    public string price = price;
}

/// <summary>A kill count in the format of older saves.</summary>
public sealed class EnemyKilledDataLog(int floor, string enemyId, int killed)
{
    public int floor = floor;
    public string enemyId = enemyId;
    public int killed = killed;

    public EnemyKilledDataLog DeepClone() => (EnemyKilledDataLog)MemberwiseClone();
}

/// <summary>Kills by floor and enemy.</summary>
public sealed class EnemyKilledData
{
    public Dictionary<int, Dictionary<string, int>> EnemyKilled = [];
    public int EndlessEnemiesKilled;

    public void AddKilledData(int floor, string enemyId, int amount)
    {
        if (GameCore.RunProgressionData?.IsEndless == true) EndlessEnemiesKilled++;
        if (!EnemyKilled.TryGetValue(floor, out var kills)) EnemyKilled[floor] = kills = [];
        kills[enemyId] = kills.GetValueOrDefault(enemyId) + amount;
    }

    public int GetTotalKilledData() => EnemyKilled.Keys.Sum(GetKilledDataByFloor);
    public int GetKilledDataByFloor(int floor) => EnemyKilled.GetValueOrDefault(floor)?.Values.Sum() ?? 0;

    public HashSet<string> GetKilledBossIdsByFloor(int floor) =>
        [.. (EnemyKilled.GetValueOrDefault(floor) ?? []).Keys.Where(id => id.Contains("boss", StringComparison.OrdinalIgnoreCase))];

    public void ResetKilledData()
    {
        EnemyKilled = [];
        EndlessEnemiesKilled = 0;
    }

    /// <summary>Returns a deep copy. EndlessEnemiesKilled is not copied and starts at 0.</summary>
    public EnemyKilledData DeepClone()
    {
        var copy = new EnemyKilledData();
        foreach (var (floor, kills) in EnemyKilled ?? []) copy.EnemyKilled.Add(floor, new(kills));
        return copy;
    }
}
