using Kelvara.Items;

namespace Kelvara.Persistence;

/// <summary>Merges two save documents field by field, so that nothing earned on either side is lost.
/// Every method changes its arguments: pass copies of a document that is in use.</summary>
public static class GameDataMerger
{
    /// <summary>Returns the newer of the two documents, with the older one merged into it.</summary>
    public static GameData? Merge(GameData? local, GameData? cloud)
    {
        if (local == null || cloud == null) return local ?? cloud;
        FertilizerReconciler.EnsureIncomeSeeded(local.CurrencyData, local.UpgradedPermaStatData, local.UnlockedContentData);
        FertilizerReconciler.EnsureIncomeSeeded(cloud.CurrencyData, cloud.UpgradedPermaStatData, cloud.UnlockedContentData);

        bool isCloudNewer = local.LastSavedUtcTicks == cloud.LastSavedUtcTicks
            ? local.SaveCounter < cloud.SaveCounter
            : local.LastSavedUtcTicks < cloud.LastSavedUtcTicks;
        var newer = isCloudNewer ? cloud : local;
        var older = isCloudNewer ? local : cloud;

        newer.PlayerUid = string.IsNullOrEmpty(cloud.PlayerUid) ? local.PlayerUid : cloud.PlayerUid;
        if (IsDefaultPlayerName(newer.PlayerName) && !IsDefaultPlayerName(older.PlayerName)) newer.PlayerName = older.PlayerName;
        if (newer.GetNationalFlag() == null && older.GetNationalFlag() != null) newer.NationalFlag = older.NationalFlag;
        newer.LastNameChangeUtcTicks = Math.Max(newer.LastNameChangeUtcTicks, older.LastNameChangeUtcTicks);

        // ORDER: the balance is rebuilt from the merged unlocks and upgrades. A
        // section that both documents lack is created when the result is loaded.
        newer.AllTimeProgressionData = MergeAllTime(newer.AllTimeProgressionData, older.AllTimeProgressionData)!;
        newer.UnlockedContentData = MergeUnlocked(newer.UnlockedContentData, older.UnlockedContentData)!;
        newer.UpgradedPermaStatData = MergePerma(newer.UpgradedPermaStatData, older.UpgradedPermaStatData)!;
        newer.CurrencyData = MergeCurrency(newer.CurrencyData, older.CurrencyData, newer.UpgradedPermaStatData, newer.UnlockedContentData)!;
        newer.GeneralData = MergeGeneral(newer.GeneralData, older.GeneralData)!;
        if (IsMoreRecentRun(older.RunProgressionData, than: newer.RunProgressionData)) newer.RunProgressionData = older.RunProgressionData;

        newer.SaveCounter = Math.Max(newer.SaveCounter, older.SaveCounter) + 1;
        newer.LastSavedUtcTicks = SaveTimes.After(newer.LastSavedUtcTicks);
        return newer;
    }

    /// <summary>Merges the all-time statistics. Totals take the maximum, because a sum would count shared progress twice.</summary>
    public static AllTimeProgressionData? MergeAllTime(AllTimeProgressionData? a, AllTimeProgressionData? b)
    {
        if (a == null || b == null) return a ?? b;
        a.TotalFertilizerReceived = new(Math.Max(a.TotalFertilizerReceived.Value, b.TotalFertilizerReceived.Value));
        a.TotalEnemiesKilled = Math.Max(a.TotalEnemiesKilled, b.TotalEnemiesKilled);
        a.TotalDamageDealt = Math.Max(a.TotalDamageDealt, b.TotalDamageDealt);
        a.TotalDamageTaken = Math.Max(a.TotalDamageTaken, b.TotalDamageTaken);
        a.TotalDashes = Math.Max(a.TotalDashes, b.TotalDashes);
        a.TotalDeaths = Math.Max(a.TotalDeaths, b.TotalDeaths);
        a.TotalRevives = Math.Max(a.TotalRevives, b.TotalRevives);
        a.TotalWins = Math.Max(a.TotalWins, b.TotalWins);
        a.TotalLosses = Math.Max(a.TotalLosses, b.TotalLosses);
        a.HighestEnemiesKilled = Math.Max(a.HighestEnemiesKilled, b.HighestEnemiesKilled);
        a.HighestLevelReached = Math.Max(a.HighestLevelReached, b.HighestLevelReached);
        a.HighestCoinsReceived = Math.Max(a.HighestCoinsReceived, b.HighestCoinsReceived);
        a.TotalPlayTimeSeconds = Math.Max(a.TotalPlayTimeSeconds, b.TotalPlayTimeSeconds);
        a.TotalTrapDeaths = Math.Max(a.TotalTrapDeaths, b.TotalTrapDeaths);
        a.EndlessHighestSurvivalTime = Math.Max(a.EndlessHighestSurvivalTime, b.EndlessHighestSurvivalTime);
        a.EndlessHighestEnemiesKilled = Math.Max(a.EndlessHighestEnemiesKilled, b.EndlessHighestEnemiesKilled);
        a.LowestDamageTaken = Math.Min(a.LowestDamageTaken, b.LowestDamageTaken);
        a.HasDancedAsSpectralWarden |= b.HasDancedAsSpectralWarden;

        a.ValidateData();    // Creates missing collections so that they can receive the other side's entries.
        UnionInto(a.WinDifficultyIds, b.WinDifficultyIds);
        UnionInto(a.KilledBossIds, b.KilledBossIds);
        MergeSetDict(a.WinCharacterIds, b.WinCharacterIds);
        MergeSetDict(a.WinWeaponIds, b.WinWeaponIds);
        MergeSetDict(a.WinGodIds, b.WinGodIds);
        MergeIntDictMax(a.EnemiesKilledByCharacters, b.EnemiesKilledByCharacters);
        MergeIntDictMax(a.EnemiesKilledByWeapons, b.EnemiesKilledByWeapons);
        MergeFloatDict(a.HighestStats, b.HighestStats, takeMax: true);
        MergeFloatDict(a.LowestStats, b.LowestStats, takeMax: false);
        return a;
    }

    public static UnlockedContentData? MergeUnlocked(UnlockedContentData? a, UnlockedContentData? b)
    {
        if (a == null || b == null) return a ?? b;
        a.ValidateData();
        UnionInto(a.CharacterIds, b.CharacterIds);
        UnionInto(a.WeaponIds, b.WeaponIds);
        UnionInto(a.GodIds, b.GodIds);
        UnionInto(a.DifficultyIds, b.DifficultyIds);
        return a;
    }

    /// <summary>Each upgrade keeps the higher of its two levels. If one side was reset more often, only its upgrades count,
    /// because the others were paid back.</summary>
    public static UpgradedPermaStatData? MergePerma(UpgradedPermaStatData? a, UpgradedPermaStatData? b)
    {
        if (a == null || b == null) return a ?? b;
        if (a.ResetCount != b.ResetCount) return a.ResetCount > b.ResetCount ? a : b;
        a.ValidateData();
        foreach (var upgrade in b.StatList?.ToArray() ?? [])
        {
            int index = a.StatList.FindIndex(own => own.Id == upgrade.Id);
            if (index < 0) a.StatList.Add(upgrade);
            else if (a.StatList[index].CurrentLevel < upgrade.CurrentLevel) a.StatList[index] = upgrade;
        }

        return a;
    }

    /// <summary>Merges the currency. The balance becomes the larger income minus the cost of all purchases in the merged document.</summary>
    public static CurrencyData? MergeCurrency(CurrencyData? a, CurrencyData? b, UpgradedPermaStatData? perma, UnlockedContentData? unlocked)
    {
        if (a == null || b == null) return a ?? b;
        a.TotalReceivedInGame = Math.Max(a.TotalReceivedInGame, b.TotalReceivedInGame);
        a.TransientSpentFertilizer = Math.Max(a.TransientSpentFertilizer, b.TransientSpentFertilizer);
        a.AccumulatorsSeeded = true;

        if (FertilizerSpend.TryGetPermaSpent(perma, out double permaSpent) && FertilizerSpend.TryGetUnlockSpent(unlocked, out double unlockSpent))
        {
            // Both sides may have spent the same income. The income is then raised, or the debt would be taken from what is earned later.
            a.TotalReceivedInGame = Math.Max(a.TotalReceivedInGame, permaSpent + unlockSpent + a.TransientSpentFertilizer);
            a.fertilizer = new Fertilizer((float)FertilizerMath.ReconstructBalance(a.TotalReceivedInGame, permaSpent, unlockSpent, a.TransientSpentFertilizer));
        }
        else
        {
            Log.Warning("[GameDataMerger] Fertilizer spend derivation incomplete (a save references content missing from this build). "
                + "Keeping the stored balance instead of reconstructing to avoid inflating currency.");
        }

        return a;
    }

    public static GeneralData? MergeGeneral(GeneralData? a, GeneralData? b)
    {
        if (a == null || b == null) return a ?? b;
        if (a.LastConsentUtcTicks == b.LastConsentUtcTicks) a.IsConsentAllowed |= b.IsConsentAllowed;
        else if (a.LastConsentUtcTicks < b.LastConsentUtcTicks) (a.IsConsentAllowed, a.LastConsentUtcTicks) = (b.IsConsentAllowed, b.LastConsentUtcTicks);
        a.IsConsentFormSubmitted |= b.IsConsentFormSubmitted;
        a.IsDefaultLanguageSelected |= b.IsDefaultLanguageSelected;
        a.IsShownRankedInfo |= b.IsShownRankedInfo;
        a.HasSeenReviewPrompt |= b.HasSeenReviewPrompt;
        if (b.LastReviewPromptTime > a.LastReviewPromptTime) a.LastReviewPromptTime = b.LastReviewPromptTime;
        if (b.LastDailyFertilizerClaimTime > a.LastDailyFertilizerClaimTime) a.LastDailyFertilizerClaimTime = b.LastDailyFertilizerClaimTime;
        return a;
    }

    public static bool IsDefaultPlayerName(string? name) => string.IsNullOrEmpty(name) || name == GameData.DefaultPlayerName;
    public static bool IsRunInProgress(RunProgression? run) => run is { IsCompleted: false };

    public static void UnionInto(HashSet<string>? a, HashSet<string>? b)
    {
        if (b != null) a?.UnionWith(b);
    }

    public static void MergeFloatDict<TKey>(Dictionary<TKey, float>? a, Dictionary<TKey, float>? b, bool takeMax) where TKey : notnull
    {
        if (a == null || b == null) return;
        foreach (var (key, value) in b)
        {
            float own = a.GetValueOrDefault(key, value);
            a[key] = takeMax ? Math.Max(own, value) : Math.Min(own, value);
        }
    }

    public static void MergeIntDictMax<TKey>(Dictionary<TKey, int>? a, Dictionary<TKey, int>? b) where TKey : notnull
    {
        if (a == null || b == null) return;
        foreach (var (key, value) in b) a[key] = Math.Max(a.GetValueOrDefault(key, value), value);
    }

    public static void MergeSetDict<TKey>(Dictionary<TKey, HashSet<string>>? a, Dictionary<TKey, HashSet<string>>? b) where TKey : notnull
    {
        if (a == null || b == null) return;
        foreach (var (key, ids) in b) a[key] = [.. a.GetValueOrDefault(key) ?? [], .. ids ?? []];
    }

    /// <summary>Returns true if the run was played more recently than the other. On a tie, an unfinished run wins over a finished one.</summary>
    static bool IsMoreRecentRun(RunProgression? run, RunProgression? than)
    {
        if (run == null) return false;
        long otherTicks = than?.LastPlayedUtcTicks ?? 0;
        return run.LastPlayedUtcTicks == otherTicks ? IsRunInProgress(run) && !IsRunInProgress(than) : run.LastPlayedUtcTicks > otherTicks;
    }
}
