using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.Json;
using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>
/// Fetches the month's leaderboard, keeps the last good copy in the preferences, and merges in the player's own runs that the server does not show.
/// Without a server every fetch is answered by an empty board, so the same merge keeps a table of this computer's runs.
/// </summary>
public sealed class LeaderboardFetcher : MonoSingleton<LeaderboardFetcher>
{
    public const string ENDPOINT = "getLeaderboardFunction";
    public const int MAX_TOP_LIST = 50;
    public const string LeaderboardDataKey = "LeaderboardDataKey";
    public const string LeaderboardDataStampKey = "LeaderboardDataStampTimeKey";

    // The callbacks of those who asked while a fetch was in flight.
    Action<LeaderboardResponse>? addOnSuccess;
    Action<LeaderboardResponse, string>? addOnFailure;

    /// <summary>For developers: fetches as another player.</summary>
    public string _debugPlayerUid { get; init; } = "";
    public bool _useDebugPlayerUid { get; init; }

    public LeaderboardData? _leaderboardResult { get; private set; }
    public bool isLoading { get; private set; }

    /// <summary>
    /// The month that a run counts for: that of the board in memory. It is null when that board is only the cache of another month,
    /// because the run would be dropped as too old. The run then takes the month of the next board that is fetched.
    /// </summary>
    public string? MonthOfNewRun
    {
        get
        {
            string? month = GameDataCenter.leaderboardData?.monthId;
            return _leaderboardResult != null || month == CurrentMonth ? month : null;
        }
    }

    string CurrentMonth => Time.UtcNow.ToString("yyyy-MM", CultureInfo.InvariantCulture);

    static GameData Save => GameCore.SaveLoadSystem.GetCurrentGameData();

    protected override void OnRegister() => GameDataCenter.ClearAllData();

    public static string? GetTrimLeaderboardVersion() => RankingUtility.ConvertTrimVersion(GameData.ProgramVersion);

    // ---- fetching ----

    /// <param name="onSessionSuccess">Gets the cached board at once, if there is one.</param>
    public void FetchLeaderboard(
        Action<LeaderboardResponse>? onSuccess = null,
        Action<LeaderboardResponse>? onSessionSuccess = null,
        Action<LeaderboardResponse, string>? onFailure = null,
        string? playerUid = null)
    {
        if (isLoading)
        {
            addOnSuccess += onSuccess;
            addOnFailure += onFailure;
            return;
        }

        isLoading = true;
        try
        {
            RankingSender.Instance.CheckRankingDataSession();
            ServeCache(onSessionSuccess);
            Request(playerUid, reply => HandleReply(reply, onSuccess, onFailure));
        }
        catch
        {
            EndFetch();
            throw;
        }
    }

    /// <summary>For developers.</summary>
    public void FetchLeaderboardFromEditor() => FetchLeaderboard(
        onSuccess: static _ => Log.Info("Successfully fetched leaderboard from editor."),
        onFailure: static (_, _) => Log.Info("Failed to fetch leaderboard from editor."));

    void ServeCache(Action<LeaderboardResponse>? onSessionSuccess)
    {
        if (!TryLoadLeaderboardResponseSession(out var cached)) return;
        GameDataCenter.leaderboardData = cached.data;
        GameDataCenter.localLeaderboardResponse = cached;
        onSessionSuccess?.Invoke(cached);
    }

    void Request(string? playerUid, Action<string?> onReply)
    {
        if (!ServiceSettings.Current.HasApi)
        {
            World.Post(() => { if (this.IsAlive()) onReply(EmptyBoardReply()); });
            return;
        }

        string path = $"{ENDPOINT}?version={Uri.EscapeDataString(GameData.ProgramVersion)}";
        if (ChoosePlayerUid(playerUid) is { Length: > 0 } uid) path += $"&playerUid={Uri.EscapeDataString(uid)}";
        APIController.Instance.SendRequest<object>(path, "GET", data: null, onReply);
    }

    string EmptyBoardReply()
    {
        var board = LeaderboardData.Empty();
        board.version = GameData.ProgramVersion;
        board.monthId = CurrentMonth;
        return OnlineJson.Write(new LeaderboardResponse { status = "success", data = board });
    }

    string? ChoosePlayerUid(string? requested)
    {
        if (_useDebugPlayerUid && _debugPlayerUid != "") return _debugPlayerUid;
        if (!string.IsNullOrEmpty(requested) || !CoreGameManager.hasInstance) return requested;
        try
        {
            return Save.PlayerUid;
        }
        catch (Exception e)
        {
            Log.Warning($"Failed to retrieve player UID from CoreGameManager: {e.Message}");
            return null;
        }
    }

    void HandleReply(string? reply, Action<LeaderboardResponse>? onSuccess, Action<LeaderboardResponse, string>? onFailure)
    {
        try
        {
            if (Accept(reply, onSuccess) is not { } error) return;
            var local = EnsureLocalResponse();
            onFailure?.Invoke(local, error);
            addOnFailure?.Invoke(local, error);
        }
        finally
        {
            EndFetch();
        }
    }

    /// <summary>Returns what went wrong, or null.</summary>
    string? Accept(string? reply, Action<LeaderboardResponse>? onSuccess)
    {
        if (string.IsNullOrEmpty(reply))
        {
            Log.Error("Failed to fetch leaderboard: Empty response");
            return "Empty response from server";
        }

        try
        {
            var response = LeaderboardResponse.Parse(reply);
            RemoveZeroScore(response.data!);
            GameDataCenter.leaderboardData = _leaderboardResult = response.data;
            LoadLocalLeaderboardData(response);
            onSuccess?.Invoke(response);
            addOnSuccess?.Invoke(response);
            return null;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to deserialize leaderboard response: {e.Message}");
            return e.Message;
        }
    }

    void EndFetch()
    {
        addOnSuccess = null;
        addOnFailure = null;
        isLoading = false;
    }

    /// <summary>The board in memory; an empty one without a month when nothing was fetched or cached yet.</summary>
    public static LeaderboardResponse EnsureLocalResponse()
    {
        if (GameDataCenter.localLeaderboardResponse is { } local) return local;
        GameDataCenter.leaderboardData = LeaderboardData.Empty();
        return GameDataCenter.localLeaderboardResponse = new() { data = GameDataCenter.leaderboardData };
    }

    public static void RemoveZeroScore(LeaderboardData leaderboardData)
    {
        foreach (var category in LeaderboardData.Categories)
        {
            leaderboardData.Top(category).RemoveAll(row => row.Score(category) <= 0);
            if (leaderboardData.myBest?.Of(category)?.Score(category) <= 0) leaderboardData.myBest.Of(category) = null;
        }
    }

    // ---- merging ----

    void LoadLocalLeaderboardData(LeaderboardResponse serverResponse)
    {
        // ORDER: read these before local runs join the board. An unsent run still carries the name from before a rename.
        // The cloud may have changed the account since the request.
        var serverBest = serverResponse.data!.myBest?.Rows().Where(row => row.playerUid == Save.PlayerUid).ToList() ?? [];
        string? serverName = serverBest.Select(row => row.playerName).FirstOrDefault(name => !string.IsNullOrEmpty(name));
        string? serverFlag = serverBest.Select(row => row.nationalFlag).FirstOrDefault(flag => !string.IsNullOrEmpty(flag));

        RankingSender.Instance.RetrySendingDataSession(serverResponse);
        var local = GameDataCenter.localLeaderboardResponse;
        var ownRows = GetComparedLeaderboardServerDataAndLocalData(serverResponse, local, checkServerData: true);
        local ??= GameDataCenter.localLeaderboardResponse = serverResponse;
        local.data = serverResponse.data;
        foreach (var row in ownRows) LocalRanking.UpdateRank(row);

        TakeOverIdentity(serverName, serverFlag);
        SaveLeaderboardDataResponseSession(local);
    }

    /// <summary>A name or flag that changed on the server was changed on another device, and wins. Otherwise the save's is shown.</summary>
    void TakeOverIdentity(string? serverName, string? serverFlag)
    {
        var save = Save;
        bool isNewName = serverName != null && serverName != save.LastServerPlayerName;
        bool isNewFlag = serverFlag != null && serverFlag != save.LastServerNationalFlag;
        if (isNewName) save.PlayerName = save.LastServerPlayerName = serverName!;
        if (isNewFlag) save.NationalFlag = save.LastServerNationalFlag = serverFlag;
        if (isNewName || isNewFlag) GameCore.SaveLoadSystem.SaveGame(false);

        if (!string.IsNullOrEmpty(save.PlayerName)) UpdateLeaderboardPlayerNameChanged(save.PlayerName);
        if (!string.IsNullOrEmpty(save.NationalFlag)) UpdateLeaderboardPlayerNationFlagChanged(save.NationalFlag);
    }

    /// <summary>Returns the player's own local rows. With the check, each run appears
    /// once, and only if it is of this month and missing on the server.</summary>
    public List<RankingData> GetComparedLeaderboardServerDataAndLocalData(
        LeaderboardResponse? serverResponse, LeaderboardResponse? localResponse, bool checkServerData)
    {
        if (localResponse?.data is not { } local) return [];
        string uid = Save.PlayerUid;
        var localMine = local.TopRows().Where(row => row.playerUid == uid);
        if (!checkServerData) return [.. localMine];

        // A board that was begun before any fetch has no month yet and takes the server's.
        var server = serverResponse?.data ?? LeaderboardData.Empty();
        if (local.monthId != null && local.monthId != server.monthId) return [];
        return [.. localMine.Where(row => !server.Shows(row)).DistinctBy(row => row.matchId)];
    }

    public void UpdateLeaderboardPlayerNameChanged(string newPlayerName)
    {
        foreach (var row in OwnRows()) row.playerName = newPlayerName;
    }

    public void UpdateLeaderboardPlayerNationFlagChanged(string? nationFlagName)
    {
        foreach (var row in OwnRows()) row.nationalFlag = nationFlagName;
    }

    IEnumerable<RankingData> OwnRows()
    {
        var local = GameDataCenter.localLeaderboardResponse;
        var listed = GetComparedLeaderboardServerDataAndLocalData(serverResponse: null, local, checkServerData: false);
        return listed.Concat(local?.data?.myBest?.Rows() ?? []);
    }

    // ---- the cache ----

    public string GetLocalDataGenerateAt() => World.Preferences.GetString(LeaderboardDataStampKey);

    public void SaveLeaderboardDataResponseSession(LeaderboardResponse? response)
    {
        if (response?.data is not { } board) return;
        // Without a version the next fetch would take the cache for another game's, and delete the pending run with it.
        board.version ??= GameData.ProgramVersion;
        World.Preferences.Set(LeaderboardDataKey, OnlineJson.Write(response));
        World.Preferences.Set(LeaderboardDataStampKey, board.dataGeneratedAt ?? "");
    }

    public void DeleteLeaderboardDataResponseSession()
    {
        GameDataCenter.localLeaderboardResponse = null;
        World.Preferences.Delete(LeaderboardDataKey);
    }

    public bool TryLoadLeaderboardResponseSession([NotNullWhen(true)] out LeaderboardResponse? response)
    {
        response = null;
        if (!World.Preferences.Has(LeaderboardDataKey)) return false;

        LeaderboardResponse cached;
        try
        {
            cached = LeaderboardResponse.Parse(World.Preferences.GetString(LeaderboardDataKey));
        }
        catch (JsonException e)
        {
            Log.Warning($"[LeaderboardFetcher] The cached leaderboard cannot be read and is deleted: {e.Message}");
            DeleteLeaderboardDataResponseSession();
            return false;
        }

        bool isThisVersion = RankingUtility.ConvertTrimVersion(cached.data!.version) == GetTrimLeaderboardVersion();
        if (!isThisVersion || !Save.HasOwnName())
        {
            RankingSender.Instance.DeleteRankingSession();
            DeleteLeaderboardDataResponseSession();
            return false;
        }

        response = cached;
        return true;
    }
}
