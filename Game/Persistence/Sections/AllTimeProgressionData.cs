/*
 * Gathers the player's lifetime totals, records and win history as one section of the save
 * document. UpdateDataOnEndChamber adds what was gained since the previous chamber, and
 * UpdateDataOnEndRun counts the win or loss; both change this object only in memory, and
 * SaveLoadSystem writes it with the next save. ValidateData must run on a loaded document before
 * either of them, because they use the collections without null checks.
 */
using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Persistence;

/// <summary>Lifetime statistics. Unlocks and achievements read them.</summary>
public sealed class AllTimeProgressionData(string id) : ISaveable
{
    public string Id { get; set; } = id;
    /// <summary>
    /// Neither update method below touches this. FertilizerReconciler.UpdateTotalReceived raises it
    /// from the balance plus recorded spending.
    /// </summary>
    public Fertilizer TotalFertilizerReceived;
    public int TotalEnemiesKilled;
    public float TotalDamageDealt;
    public float TotalDamageTaken;
    public int TotalDashes;
    public int TotalDeaths;
    public int TotalRevives;
    public int TotalWins;
    public int TotalLosses;
    public int HighestEnemiesKilled;
    public int HighestLevelReached;
    public float HighestCoinsReceived;
    public double TotalPlayTimeSeconds;
    /// <summary>
    /// Starts at the maximum so that the first win replaces it: Math.Min(float.MaxValue, 350) gives
    /// 350. A start of 0 could never be beaten. Until a run is won it holds float.MaxValue, so
    /// check for that before showing it.
    /// </summary>
    public float LowestDamageTaken = float.MaxValue;    // in a won run
    public int TotalTrapDeaths;
    public float EndlessHighestSurvivalTime;
    public int EndlessHighestEnemiesKilled;
    public bool HasDancedAsSpectralWarden;
    public HashSet<string> WinDifficultyIds = [];
    public Dictionary<string, HashSet<string>> WinCharacterIds = [];    // by difficulty
    public Dictionary<string, HashSet<string>> WinWeaponIds = [];
    public Dictionary<string, HashSet<string>> WinGodIds = [];
    public HashSet<string> KilledBossIds = [];
    public Dictionary<string, int> EnemiesKilledByCharacters = [];
    public Dictionary<string, int> EnemiesKilledByWeapons = [];
    public Dictionary<CharacterStatType, float> HighestStats = [];
    public Dictionary<CharacterStatType, float> LowestStats = [];

    /// <summary>
    /// Runs after loading and again before every save, so repeating it must not change valid data.
    /// The null checks are needed despite the initializers, since an explicit null in the JSON
    /// overwrites them.
    /// </summary>
    public void ValidateData()
    {
        Id = SaveIds.OrNew(Id);
        WinDifficultyIds ??= [];
        WinCharacterIds ??= [];
        WinWeaponIds ??= [];
        WinGodIds ??= [];
        KilledBossIds ??= [];
        EnemiesKilledByCharacters ??= [];
        EnemiesKilledByWeapons ??= [];
        HighestStats ??= [];
        LowestStats ??= [];
        foreach (var wins in (ReadOnlySpan<Dictionary<string, HashSet<string>>>)[WinCharacterIds, WinWeaponIds, WinGodIds])
        {
            foreach (var (difficultyId, ids) in wins)
            {
                // A null set would pass TryGetValue in AddWin and then throw on Add; once the key
                // is gone, AddWin creates a new set. Dictionary allows Remove during enumeration,
                // but adding a key here would throw.
                if (ids == null) wins.Remove(difficultyId);
            }
        }
    }

    /// <summary>
    /// Mixes gains and run totals, which must not be swapped. With 10 and then 15 kills in two
    /// chambers, TotalEnemiesKilled grows by 25, while HighestEnemiesKilled is compared with 10 and
    /// then 25.
    /// </summary>
    public void UpdateDataOnEndChamber(EndChamberData data)
    {
        TotalEnemiesKilled += data.EnemiesKilled;
        TotalDamageDealt += data.DamageDealt;
        TotalDamageTaken += data.DamageTaken;
        TotalDashes += data.Dashes;
        TotalDeaths += data.Deaths;
        TotalRevives += data.Revives;

        HighestEnemiesKilled = Math.Max(HighestEnemiesKilled, data.TotalEnemiesKilled);
        HighestLevelReached = Math.Max(HighestLevelReached, data.LevelReached);
        HighestCoinsReceived = Math.Max(HighestCoinsReceived, data.TotalCoinsReceived);
        foreach (var boss in data.KilledBossIds) if (boss.Length > 0) KilledBossIds.Add(boss);

        AddKills(EnemiesKilledByCharacters, data.LoadoutData.characterId, data.EnemiesKilled);
        AddKills(EnemiesKilledByWeapons, data.LoadoutData.weaponId, data.EnemiesKilled);

        foreach (var (stat, value) in data.Stats)
        {
            // A stat without an entry takes its first value as both highest and lowest. Comparing
            // with a default of 0 instead would lose a negative highest or a positive lowest.
            if (!HighestStats.TryGetValue(stat, out float highest) || value > highest) HighestStats[stat] = value;
            if (!LowestStats.TryGetValue(stat, out float lowest) || value < lowest) LowestStats[stat] = value;
        }
    }

    public void UpdateDataOnEndRun(EndRunData data)
    {
        // The endless records come before the early returns, so lost runs and ranked endless runs
        // can raise them too.
        EndlessHighestSurvivalTime = Math.Max(EndlessHighestSurvivalTime, data.EndlessSurvivalTime);
        EndlessHighestEnemiesKilled = Math.Max(EndlessHighestEnemiesKilled, data.EndlessEnemiesKilled);
        if (GameCore.CurrentGameMode == GameMode.Rank && GameCore.RunProgressionData!.IsEndless) return;    // It was counted when it was won.
        if (!data.IsWin)
        {
            TotalLosses++;
            return;
        }

        TotalWins++;
        // Compared, not added: the damage is already in TotalDamageTaken through the chamber
        // updates.
        LowestDamageTaken = Math.Min(LowestDamageTaken, data.TotalDamageTaken);
        WinDifficultyIds.Add(data.DifficultyId);
        AddWin(WinCharacterIds, data.DifficultyId, data.LoadoutData.characterId);
        AddWin(WinWeaponIds, data.DifficultyId, data.LoadoutData.weaponId);
        AddWin(WinGodIds, data.DifficultyId, data.LoadoutData.godId);
    }

    static void AddKills(Dictionary<string, int> kills, string id, int count) =>
        kills[id] = kills.GetValueOrDefault(id) + count;

    static void AddWin(Dictionary<string, HashSet<string>> wins, string difficultyId, string id)
    {
        // The new set is assigned to both the dictionary and ids, so the Add below reaches the
        // stored set.
        if (!wins.TryGetValue(difficultyId, out var ids)) wins[difficultyId] = ids = [];
        ids.Add(id);
    }

    /// <summary>The statistics gained since the previous chamber ended, plus the run's current totals.</summary>
    public readonly struct EndChamberData(SelectCharacterDataLog loadoutData, int enemiesKilled, float damageDealt, float damageTaken,
        int dashes, int deaths, int revives, int totalEnemiesKilled, int levelReached, float totalCoinsReceived,
        IEnumerable<string> killedBossIds, IReadOnlyDictionary<CharacterStatType, float> stats)
    {
        public readonly SelectCharacterDataLog LoadoutData = loadoutData;
        public readonly int EnemiesKilled = enemiesKilled;
        public readonly float DamageDealt = damageDealt;
        public readonly float DamageTaken = damageTaken;
        public readonly int Dashes = dashes;
        public readonly int Deaths = deaths;
        public readonly int Revives = revives;
        public readonly int TotalEnemiesKilled = totalEnemiesKilled;    // in the whole run
        public readonly int LevelReached = levelReached;
        public readonly float TotalCoinsReceived = totalCoinsReceived;    // in the whole run
        /// <summary>
        /// Both collections are copied, so later changes to the caller's collections do not alter
        /// this snapshot.
        /// </summary>
        public readonly HashSet<string> KilledBossIds = [.. killedBossIds];
        public readonly Dictionary<CharacterStatType, float> Stats = new(stats);
    }

    public readonly struct EndRunData(string difficultyId, SelectCharacterDataLog loadoutData, bool isWin, float totalDamageTaken,
        float endlessSurvivalTime, int endlessEnemiesKilled)
    {
        public readonly string DifficultyId = difficultyId;
        public readonly SelectCharacterDataLog LoadoutData = loadoutData;
        public readonly bool IsWin = isWin;
        public readonly float TotalDamageTaken = totalDamageTaken;
        public readonly float EndlessSurvivalTime = endlessSurvivalTime;
        public readonly int EndlessEnemiesKilled = endlessEnemiesKilled;
    }
}
