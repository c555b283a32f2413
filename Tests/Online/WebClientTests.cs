using System.Text.Json;
using Kelvara.Core;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Tests.Ui;
using static Kelvara.Tests.RankedGame;

namespace Kelvara.Tests;

/// <summary>The fetcher and the senders against a scripted server, for the answers that the real one never gives.</summary>
public sealed class WebClientTests : IDisposable
{
    const string Lists = """ "topEndlessTime": [], "topGold": [], "topDamageReceived": [] """;

    static readonly JsonSerializerOptions withFields = new() { IncludeFields = true };

    readonly TestUi ui = new(config: GameDataCenter.GameConfig);
    readonly LogRecord log = Log.Record();
    readonly ScriptedHttp server;

    public WebClientTests()
    {
        ui.World.Http = server = new(ui.World);
        ServiceSettings.Current = new() { ApiUrl = "https://api.example", RequestSigningKey = "key" };
        ui.World.Add(WebServices.Build());
        GameCore.SaveLoadSystem.CreateNewSave();
        GameCore.CurrentGameMode = GameMode.Rank;
        Save.PlayerName = "Astrid";
    }

    static LeaderboardFetcher Fetcher => LeaderboardFetcher.Instance;
    static RankingData? Pending => RankingSender.Instance.LoadRankingSession();
    static IEnumerable<int> Kills => GameDataCenter.leaderboardData!.topKills.Select(row => row.enemiesKill);

    public void Dispose()
    {
        log.Dispose();
        ui.Dispose();
        GameDataCenter.ClearAllData();
    }

    [Theory]
    [InlineData("")]
    [InlineData("<html>")]
    [InlineData("null")]
    [InlineData("""{ "data": null }""")]
    [InlineData($$"""{ "data": { {{Lists}} } }""")]
    [InlineData($$"""{ "data": { {{Lists}}, "topKills": [null] } }""")]
    [InlineData($$"""{ "data": { {{Lists}}, "topKills": [{ "enemiesKill": 1, "totalGold": 1e99 }] } }""")]
    [InlineData($$"""{ "data": { {{Lists}}, "topKills": [{ "enemiesKill": 1, "damageResult": 1e99 }] } }""")]
    [InlineData($$"""{ "data": { {{Lists}}, "topKills": [], "stats": { "kills": [1e99] } } }""")]
    public void A_broken_reply_fails_every_caller_and_leaves_the_cached_board(string reply)
    {
        Fetch(Board(kills: [7]));
        var heard = new List<string>();

        Fetcher.FetchLeaderboard(_ => heard.Add("success"), _ => heard.Add("cache"), (_, _) => heard.Add("first"));
        Fetcher.FetchLeaderboard(_ => heard.Add("success"), _ => heard.Add("cache"), (_, _) => heard.Add("second"));
        Answer(reply);

        Assert.Equal(["cache", "first", "second"], heard);
        Assert.Equal([7], Kills);
        Fetch(Board(kills: [9, 0]));
        Assert.Equal([9], Kills);
    }

    [Fact]
    public void An_unreadable_cache_and_pending_run_are_deleted_and_the_fetch_goes_on()
    {
        ui.World.Preferences.Set(LeaderboardFetcher.LeaderboardDataKey, "{");
        ui.World.Preferences.Set(RankingSender.RankingDataSessionKey, "AAAA");

        Fetch(Board(kills: [7]));
        Fetch(Board(kills: [8]));

        Assert.Equal([8], Kills);
        Assert.Equal(2, log.Warnings.Count(line => line.Contains("cannot be read")));
    }

    [Fact]
    public void A_run_goes_after_its_ties_announces_only_real_records_and_is_cut_at_fifty()
    {
        Fetch(Board(kills: [.. Enumerable.Range(0, 50).Select(place => 100 - place)]));
        var records = new List<LocalRanking.NewRecordInfo>();
        ActionManager.OnNewRecord += records.Add;

        EndRun(kills: 51);
        Assert.DoesNotContain(GameDataCenter.leaderboardData!.topKills, row => row.playerUid == Save.PlayerUid);
        EndRun(kills: 99);
        EndRun(kills: 60);

        ActionManager.OnNewRecord -= records.Add;
        Assert.Equal([new(RankType.Kill, 0, 51), new(RankType.Kill, 51, 99)], records);
        Assert.Equal(2, GameDataCenter.leaderboardData.topKills.FindIndex(row => row.playerUid == Save.PlayerUid));
        Assert.Equal(50, Kills.Count());
    }

    [Theory]
    [InlineData("2030-01", "2030-01", true)]
    [InlineData(null, "2030-02", true)]
    [InlineData("2030-01", "2030-02", false)]
    public void An_unsent_run_is_sent_again_unless_its_month_is_over(string? monthOfRun, string monthNow, bool isSentAgain)
    {
        if (monthOfRun != null) Fetch(Board(monthOfRun));
        EndRun(kills: 5);
        Assert.False(Pending!.isSent);
        Answer(null);

        Fetch(Board(monthNow));

        Assert.Equal(isSentAgain ? [5] : [], Kills);
        Assert.Equal(isSentAgain ? monthNow : null, Pending?.monthId);
        Assert.Equal(isSentAgain ? 1 : 0, server.Unanswered);
    }

    [Fact]
    public void The_endless_part_of_a_run_stays_on_the_board_of_a_server_that_knows_only_the_victory()
    {
        Fetch(Board());
        Send(endlessTime: 0, kills: 5);
        Send(endlessTime: 30, kills: 9);
        Answer("ok");    // to the victory
        Answer(null);
        Assert.True(Pending is { isSent: false, endlessTime: 30 });

        string victory = Board(kills: [5]).Replace("\"playerUid\":null", $"\"playerUid\":\"{Save.PlayerUid}\"");
        Fetch(victory);
        Answer("ok");
        Assert.True(Pending!.isSent);
        Fetch(victory);
        Assert.Equal([9], Kills);
        EndRun(kills: 7);
        Answer("ok");
        Fetch(victory);
        Assert.Equal([9, 7], Kills);

        static void Send(float endlessTime, int kills)
        {
            var run = new RankingData
            {
                matchId = "run 5",
                monthId = "2030-01",
                version = GameData.ProgramVersion,
                playerUid = Save.PlayerUid,
                endlessTime = endlessTime,
                enemiesKill = kills,
            };
            RankingSender.Instance.Sending(run, onSuccess: null, onFailed: null);
        }
    }

    [Fact]
    public void A_run_played_offline_on_last_months_cached_board_counts_for_the_new_month()
    {
        ui.World.Time.Calendar = new Calendar { Now = new(2030, 2, 10, 12, 0, 0, TimeSpan.Zero) };
        ui.World.Preferences.Set(LeaderboardFetcher.LeaderboardDataKey, Board("2030-01", kills: [7]));
        Fetcher.FetchLeaderboard();
        Answer(null);
        EndRun(kills: 5);
        Answer(null);

        Fetch(Board("2030-02"));

        Assert.Equal([5], Kills);
        Assert.Contains("\"monthId\":\"2030-02\"", server.Calls[^1].Body);
    }

    [Fact]
    public void The_log_never_holds_a_whole_player_id()
    {
        Fetcher.FetchLeaderboard();
        Answer(null);
        PlayerNameUpdater.Instance.SendPlayerName("Freydis", "no");

        Assert.Equal(2, log.Entries.Count(entry => entry.Message.Contains(Save.PlayerUid[^12..])));
        Assert.DoesNotContain(log.Entries, entry => entry.Message.Contains(Save.PlayerUid));
    }

    [Fact]
    public void The_local_board_keeps_all_runs_of_the_month_under_the_latest_name()
    {
        ServiceSettings.Current = new();
        var calendar = new Calendar { Now = new(2030, 1, 31, 23, 0, 0, TimeSpan.Zero) };
        ui.World.Time.Calendar = calendar;
        FetchLocally();
        foreach (int kills in (int[])[5, 9, 7]) EndRun(kills);
        Save.PlayerName = "Freydis";

        FetchLocally();
        FetchLocally();
        Assert.Equal([9, 7, 5], Kills);
        Assert.All(GameDataCenter.leaderboardData!.AllRows(), row => Assert.Equal("Freydis", row.playerName));

        calendar.Now += TimeSpan.FromHours(2);
        FetchLocally();
        Assert.Empty(Kills);
        Assert.Empty(server.Calls);
        Faults.AssertNone(log.Errors);

        void FetchLocally()
        {
            Fetcher.FetchLeaderboard();
            ui.Step();
        }
    }

    [Fact]
    public void A_name_that_was_changed_on_another_device_is_taken_over_once()
    {
        string reply = Board(mine: new() { playerUid = Save.PlayerUid, playerName = "Freydis", nationalFlag = "is", enemiesKill = 1 });
        Fetch(reply);
        Assert.Equal(("Freydis", "is"), (Save.PlayerName, Save.NationalFlag));

        Save.PlayerName = "Gudrun";    // renamed here, and the server has not heard of it yet
        Fetch(reply);
        Assert.Equal("Gudrun", Save.PlayerName);

        Fetcher.FetchLeaderboard();
        GameCore.SaveLoadSystem.CreateNewSave();    // another account, before the answer
        Answer(reply);
        Assert.Equal(GameData.DefaultPlayerName, Save.PlayerName);
    }

    [Fact]
    public void A_confirmed_rename_does_not_delete_a_newer_one()
    {
        PlayerNameUpdater.Instance.SendPlayerName("First", "no");
        PlayerNameUpdater.Instance.SendPlayerName("Second", "no");
        Answer("ok");
        Answer(null);

        PlayerNameUpdater.Instance.ReSendingName();    // The account that plays now has another name.
        Assert.Equal(2, server.Calls.Count);
        Save.PlayerName = "Second";
        PlayerNameUpdater.Instance.ReSendingName();
        Assert.Contains("\"newName\":\"Second\"", server.Calls[2].Body);
        Answer("ok");
        Assert.False(ui.World.Preferences.Has(PlayerNameUpdater.PendingNameKey));
    }

    [Fact]
    public void A_summary_needs_consent_and_is_sent_four_times_at_most_as_it_was_built()
    {
        GameCore.GeneralData.IsConsentAllowed = false;
        GameSessionSender.Instance.SendGameSession();
        Assert.Empty(server.Calls);
        BugGameSessionSender.Instance.SendBugGameSession();
        Assert.Contains("\"time\":-1", Assert.Single(server.Calls).Body);
        Answer("ok");
        server.Calls.Clear();

        GameCore.GeneralData.IsConsentAllowed = true;
        GameSessionSender.Instance.SendGameSession();
        for (int attempt = 0; attempt < 4; attempt++)
        {
            GameCore.CurrentFloor++;
            Answer(null);
            ui.Run(5.1f);
        }

        Assert.Equal(4, server.Calls.Count);
        Assert.Single(server.Calls.Select(call => call.Body).Distinct());
    }

    [Fact]
    public void Without_a_signing_key_the_board_is_read_and_nothing_is_written()
    {
        ServiceSettings.Current = new() { ApiUrl = "https://api.example" };
        Save.PlayerUid = "a&b=c d";
        EndRun(kills: 5);
        PlayerNameUpdater.Instance.SendPlayerName("Astrid", "no");
        Fetcher.FetchLeaderboard();
        server.Answer(new string('x', 9000), status: 404);
        ui.Run(0.1f);

        var call = Assert.Single(server.Calls);
        Assert.EndsWith("&playerUid=a%26b%3Dc%20d", call.Url);
        Assert.Empty(call.Headers);
        Assert.All(log.Entries, entry => Assert.InRange(entry.Message.Length, 1, 600));
    }

    [Theory]
    [InlineData("""["any name",{"onlineCount":17}]""", 17)]
    [InlineData("""["onlineCount"]""", 0)]
    [InlineData("""["onlineCount",{"onlineCount":"many"}]""", 0)]
    public void Only_a_readable_event_changes_the_online_count(string json, int count)
    {
        OnlineUserTracker.Instance.ProcessEvent(json);
        Assert.Equal(count, OnlineUserTracker.CurrentOnlineCount);
    }

    [Theory]
    [InlineData("""{ "status": "success", "data": { "rewardType": "Fertilizer", "amount": 100 } }""", null, 100)]
    [InlineData("""{ "status": "success", "data": { "rewardType": "Fertilizer", "amount": -5 } }""", null, 0)]
    [InlineData("""{ "status": "success", "data": { "rewardType": "Gold", "amount": 100 } }""", null, 0)]
    [InlineData("""{ "status": "success" }""", "Redeem failed.", 0)]
    [InlineData("""{ "status": "error", "message": "Too late." }""", "Too late.", 0)]
    [InlineData("<html>", "Unexpected error.", 0)]
    [InlineData(null, "Connection error. Please try again.", 0)]
    public void A_gift_code_credits_only_a_granted_amount_of_fertilizer(string? reply, string? failure, float credited)
    {
        var heard = new List<string?>();
        RedeemManager.Instance.Redeem("CHILI", _ => heard.Add(null), heard.Add);
        Answer(reply);

        Assert.Equal([failure], heard);
        Assert.Equal(credited, Save.CurrencyData.fertilizer.Value);
        Assert.Equal(credited, Save.CurrencyData.TotalReceivedInGame);
        Assert.Equal(credited, Save.AllTimeProgressionData.TotalFertilizerReceived.Value);
    }

    [Fact]
    public void Each_account_repeats_its_own_attempt_at_a_gift_code()
    {
        ui.World.Preferences.Set("GIFT_CODE_ATTEMPT_CHILI", "old");    // from before accounts had their own
        string first = Save.PlayerUid;
        foreach (string account in new[] { first, "another", first })
        {
            Save.PlayerUid = account;
            RedeemManager.Instance.Redeem("CHILI", onSuccess: null, onFailure: null);
            Answer(null);
        }

        Assert.Equal([true, false, true], server.Calls.Select(call => call.Body!.Contains("\"attempt\":\"old\"")));

        RedeemManager.Instance.Redeem("CHILI", onSuccess: null, onFailure: null);
        Save.PlayerUid = "another";    // by the cloud, before the answer
        Answer("""{ "status": "success", "data": { "rewardType": "Fertilizer", "amount": 100 } }""");
        Assert.Equal(0, Save.CurrencyData.fertilizer.Value);
    }

    static string Board(string month = "2030-01", int[]? kills = null, RankingData? mine = null)
    {
        var board = LeaderboardData.Empty();
        board.monthId = month;
        board.version = GameData.ProgramVersion;
        board.topKills = [.. (kills ?? []).Select(score => new RankingData { matchId = $"run {score}", enemiesKill = score })];
        board.myBest!.kills = mine;
        return System.Text.Json.JsonSerializer.Serialize(new LeaderboardResponse { data = board }, withFields);
    }

    static void EndRun(int kills)
    {
        GameCore.PlayerData.ResultGameData.ClearData();
        GameCore.PlayerData.ResultGameData.EnemyKilledData.AddKilledData(1, "enemy", kills);
        RankingSender.Instance.SendRankingData();
    }

    void Fetch(string reply)
    {
        Fetcher.FetchLeaderboard();
        Answer(reply);
    }

    /// <summary>Null stands for a server that is down.</summary>
    void Answer(string? reply)
    {
        if (reply == null) server.Fail();
        else server.Answer(reply);
        ui.Run(0.05f);
    }
}
