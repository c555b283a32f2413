using System.Security.Cryptography;
using System.Text.Json;
using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>Reports a ranked run. The last one stays stored, and each fetch of the leaderboard sends it again until the server has accepted it.</summary>
public sealed class RankingSender : MonoSingleton<RankingSender>
{
    public const string ENDPOINT = "addRankingFunction";
    public const string RankingDataSessionKey = "RankingDataSessionKey";
    const int MaxImmediateRetries = 4;

    int retryCount;    // failed re-sends since the program started

    static LeaderboardFetcher Fetcher => LeaderboardFetcher.Instance;

    /// <summary>Enters the run into the local board at once, which raises its new records, and then posts it.</summary>
    public void SendRankingData()
    {
        if (GameSessionData.OfCurrentRun() is not { } run)
        {
            Log.Error("CoreGameManager or essential components are null. Cannot send ranking data.");
            return;
        }

        LeaderboardFetcher.EnsureLocalResponse();
        string? flag = GameCore.SaveLoadSystem.GetCurrentGameData().GetNationalFlag();
        var record = RankingData.From(run, Fetcher.MonthOfNewRun, flag);
        ApplyLocally(record);
        Sending(record, onSuccess: null, onFailed: null);
    }

    public void Sending(RankingData record, Action? onSuccess, Action? onFailed)
    {
        // ORDER: store it first. The game may be closed before the reply comes.
        SaveRankingSession(record);
        if (!APIController.CanWrite) return;
        try
        {
            APIController.Instance.SendRequest(ENDPOINT, "POST", record, reply => HandleReply(reply, record, onSuccess, onFailed));
        }
        catch (Exception e)
        {
            Log.Error($"Unexpected error while sending ranking data: {e.Message}");
            onFailed?.Invoke();
        }
    }

    void HandleReply(string? reply, RankingData record, Action? onSuccess, Action? onFailed)
    {
        if (string.IsNullOrEmpty(reply))
        {
            Log.Error("Failed to send ranking data. Retrying in 5 seconds...");
            onFailed?.Invoke();
            return;
        }

        record.isSent = true;
        // A newer run, or the endless part of this one, may be waiting by now.
        if (LoadRankingSession() is { } stored && (stored.matchId, stored.endlessTime) == (record.matchId, record.endlessTime)) SaveRankingSession(record);
        var status = record.status == nameof(EndResult.Alive) ? ProgressionStatus.Complete : ProgressionStatus.Fail;
        GameAnalytics.Current.SendProgressionEvent(status, DifficultyConfig.ParseIdToLevel(record.difficulty ?? "").ToString(), record.floor);
        onSuccess?.Invoke();
    }

    /// <summary>Before a fetch: a run of another version of the game is dropped, and the cached board with it.</summary>
    public void CheckRankingDataSession()
    {
        if (LoadRankingSession() is { } record && record.version != GameData.ProgramVersion) DropRunAndCache();
    }

    /// <summary>After a fetch: keeps the stored run on the board, and sends it again if the server never accepted it.</summary>
    public void RetrySendingDataSession(LeaderboardResponse response)
    {
        if (LoadRankingSession() is not { } record) return;
        if (string.IsNullOrEmpty(record.monthId))
        {
            record.monthId = response.data?.monthId;
            SaveRankingSession(record);
        }

        if (IsRankingDataUpdatedOnLeaderboard(response, record)) return;
        if (!IsRankingDataSessionValid(response, record))
        {
            DropRunAndCache();
            return;
        }

        ApplyLocally(record);
        if (record.isSent)
        {
            Log.Info("Data Session: Local rank not updated on server Leaderboard");
            return;
        }

        Sending(record, onSuccess: null, onFailed: () =>
        {
            if (retryCount++ < MaxImmediateRetries) RetrySendingDataSession(response);
        });
    }

    public bool IsRankingDataUpdatedOnLeaderboard(LeaderboardResponse response, RankingData record) =>
        response.data?.Shows(record) ?? false;

    public bool IsRankingDataSessionValid(LeaderboardResponse response, RankingData record) =>
        RankingUtility.ConvertTrimVersion(record.version) == LeaderboardFetcher.GetTrimLeaderboardVersion() && record.monthId == response.data?.monthId;

    public void SaveRankingSession(RankingData record)
    {
        World.Preferences.Set(RankingDataSessionKey, SecureDataUtility.GetEncryptedString(OnlineJson.Write(record)));
        World.Preferences.Flush();
    }

    public void DeleteRankingSession() => World.Preferences.Delete(RankingDataSessionKey);

    /// <summary>The stored run, or null. One that cannot be read is deleted.</summary>
    public RankingData? LoadRankingSession()
    {
        if (!World.Preferences.Has(RankingDataSessionKey)) return null;
        try
        {
            string json = SecureDataUtility.GetDecryptedString(World.Preferences.GetString(RankingDataSessionKey));
            return OnlineJson.Read<RankingData>(json) ?? throw new JsonException("It is empty.");
        }
        catch (Exception e) when (e is FormatException or CryptographicException or JsonException)
        {
            Log.Warning($"[RankingSender] The stored ranked run cannot be read and is deleted: {e.Message}");
            DeleteRankingSession();
            return null;
        }
    }

    static void ApplyLocally(RankingData record)
    {
        LocalRanking.UpdateRank(record);
        Fetcher.SaveLeaderboardDataResponseSession(GameDataCenter.localLeaderboardResponse);
    }

    void DropRunAndCache()
    {
        DeleteRankingSession();
        Fetcher.DeleteLeaderboardDataResponseSession();
    }
}
