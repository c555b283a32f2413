using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Puts a ranked run into the leaderboard in memory and announces the personal records that it sets.</summary>
public sealed class LocalRanking : MonoSingleton<LocalRanking>
{
    /// <summary>A personal best that a run has beaten.</summary>
    public record struct NewRecordInfo(RankType RankType, float CurrentRecord, float NewRecord);

    /// <summary>The records that were already applied, compared by reference.</summary>
    readonly List<RankingData> matchDataCache = [];

    public static LocalRanking instance => Instance;

    public static void UpdateRank(RankingData record)
    {
        if (GameDataCenter.leaderboardData is not { } board || instance.matchDataCache.Contains(record)) return;
        instance.matchDataCache.Add(record);
        foreach (var category in LeaderboardData.Categories)
        {
            var top = board.Top(category);
            top.RemoveAll(row => row.matchId == record.matchId);    // The victory, if the run went on endlessly.
            UpdateTopRank(top, record, GetInsertIndex(record, top, row => row.Score(category)));
        }
        UpdateMyRank(record);
    }

    /// <summary>Returns the index at which a run belongs, after any rows with the same score, or -1 if it has no score.</summary>
    public static int GetInsertIndex(RankingData record, List<RankingData> list, Func<RankingData, float> score)
    {
        if (score(record) <= 0) return -1;
        int firstLower = list.FindIndex(row => score(row) < score(record));
        return firstLower < 0 ? list.Count : firstLower;
    }

    public static void UpdateTopRank(List<RankingData> list, RankingData record, int index)
    {
        const int Max = LeaderboardFetcher.MAX_TOP_LIST;
        if (index < 0) return;
        list.Insert(index, record);
        if (list.Count > Max) list.RemoveRange(Max, list.Count - Max);
    }

    public static void UpdateMyRank(RankingData record)
    {
        var myBest = GameDataCenter.leaderboardData!.myBest ??= new();
        foreach (var category in LeaderboardData.Categories)
        {
            myBest.Of(category) = GetBetterScore(category, record, myBest.Of(category), row => row.Score(category));
        }
    }

    /// <summary>Returns the better of the new run and the current best. A best run from another version of the game is ignored.</summary>
    public static RankingData? GetBetterScore(RankType rankType, RankingData newRecord, RankingData? currentBest, Func<RankingData, float> score)
    {
        float previous = currentBest != null && currentBest.version == newRecord.version ? score(currentBest) : 0;
        if (score(newRecord) <= MathF.Max(0, previous)) return currentBest;
        ActionManager.OnNewRecord?.Invoke(new(rankType, previous, score(newRecord)));
        return newRecord;
    }

    /// <summary>Lets the same object be applied again.</summary>
    public static void DataSended(RankingData record) => instance.matchDataCache.Remove(record);

    /// <summary>A run that failed to send stays on the board as it is.</summary>
    public static void Failed() { }

    /// <summary>For developers: enters a run that beats the fourth longest by six seconds.</summary>
    public void TestUpdateRank()
    {
        if (GameDataCenter.leaderboardData?.topEndlessTime is not [_, _, _, var fourth, ..]) return;
        var copy = fourth.Clone();
        copy.matchId = "6";
        copy.playerName = "TestUpdate";
        copy.endlessTime += 6;
        UpdateRank(copy);
    }

    /// <summary>For developers: prints a record.</summary>
    public void TestOnNewRecord(RankType rankType, float afterScore, float newScore) =>
        Log.Info($"Type : {rankType}\nAfter : {afterScore}\nNew : {newScore}");
}
