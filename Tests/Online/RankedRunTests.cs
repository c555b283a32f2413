using System.Diagnostics;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Server;
using Kelvara.Ui;
using static Kelvara.Tests.RankedGame;

namespace Kelvara.Tests;

/// <summary>The whole game, played through its screens, against the real server on loopback or without any.</summary>
public sealed class RankedRunTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("kelvara-players-").FullName;

    string Astrid => Path.Combine(root, "astrid");
    string Bjorn => Path.Combine(root, "bjorn");

    public void Dispose() => Directory.Delete(root, recursive: true);

    [Fact]
    public void Two_players_see_each_other_rename_redeem_and_are_counted()
    {
        using var server = new TestServer();
        using var log = Log.Record();
        SafeFile.Write(Path.Combine(server.Folder, "codes.json"), """{ "CHILI": 100 }""");
        string astridKills = $"{PlayFirstRun(server, Astrid, "Astrid", flag: "no", kills: 10)}";
        string bjornKills = $"{PlayFirstRun(server, Bjorn, "Бьёрн", flag: "ua", kills: 2)}";

        using (var game = StartFrom(Bjorn))
        {
            Assert.Equal([("Astrid", astridKills), ("Бьёрн", bjornKills)], game.KillRows());
            Assert.Equal([false, true], game.Board.LeaderBoard.ShownRows.Select(row => row.IsHighlighted));
            Assert.Equal("2", game.Board.TopScore.BestRow.RankText);

            Save.LastNameChangeUtcTicks -= UIPlayerNameInput.RENAME_COOLDOWN_DURATION.Ticks;
            game.Press("ranked.changeName");
            game.EnterName("Bjorn the Red");
            game.WaitFor(() => !game.World.Preferences.Has(PlayerNameUpdater.PendingNameKey));
            game.Close(Bjorn);
        }

        using var bjornsGame = Process.Start("dotnet", [typeof(RankedRunTests).Assembly.Location, "stay-online", Bjorn]);
        try
        {
            using var game = StartFrom(Astrid);
            Assert.Equal([("Astrid", astridKills), ("Bjorn the Red", bjornKills)], game.KillRows());
            Assert.Equal(["no", "ua"], GameDataCenter.leaderboardData!.topKills.Select(row => row.nationalFlag));

            float before = Save.CurrencyData.fertilizer.Value;
            Assert.True(Redeem(game, " chili "));
            Assert.False(Redeem(game, "CHILI"));
            Assert.Equal(before + 100, Save.CurrencyData.fertilizer.Value);

            game.WaitFor(() => game.World.FindAll<Text>().Any(text => text.Value == "Online: 2"));
            bjornsGame.Kill();
            game.WaitFor(static () => OnlineUserTracker.CurrentOnlineCount == 1);
        }
        finally
        {
            bjornsGame.Kill();
        }

        Faults.AssertNone(log.Errors);
        Assert.DoesNotContain(log.Entries, entry => entry.Message.Contains(server.Settings.RequestSigningKey));
        Assert.DoesNotContain(log.Entries, entry => entry.Message.Contains(server.Settings.PresenceKey));
    }

    [Fact]
    public void A_run_that_ends_while_the_server_is_down_shows_at_once_survives_a_restart_and_arrives_later()
    {
        using var server = new TestServer();
        server.Kill();
        int kills;
        using (var game = StartNew(server))
        {
            Register(game, "Astrid", "no");
            kills = game.PlayRankedRun(atLeastKills: 2);
            Assert.Equal(kills, Assert.Single(GameDataCenter.leaderboardData!.topKills).enemiesKill);
            game.Close(Astrid);
        }

        using var again = StartFrom(Astrid);
        Assert.Equal([("Astrid", $"{kills}")], again.KillRows());

        server.StartAgain();
        LeaderboardFetcher.Instance.FetchLeaderboard();
        again.WaitFor(static () => RankingSender.Instance.LoadRankingSession()!.isSent);
        LeaderboardFetcher.Instance.FetchLeaderboard();
        again.WaitFor(static () => !LeaderboardFetcher.Instance.isLoading && OnlineUserTracker.CurrentOnlineCount == 1);
        Assert.Equal(1, GameDataCenter.leaderboardData!.totalRecords);
        Assert.Equal([("Astrid", $"{kills}")], again.KillRows());
    }

    [Fact]
    public void A_won_run_that_goes_on_endlessly_is_one_win_and_one_row_with_its_final_time()
    {
        using var server = new TestServer();
        using (var game = StartNew(server))
        {
            Register(game, "Astrid", "no");
            game.WinRankedRunAndGoOn(seconds: 5, beforeDeath: () =>
            {
                Assert.True(RankingSender.Instance.LoadRankingSession() is { isSent: true, endlessTime: 0 });
                game.Tap("escape");
                game.Press("general.options");
                AssertQuittingAsks(game, "ranked.exitEndless_question");
                game.Tap("escape");
                server.Kill();
            });
            game.WaitFor(static () => RankingSender.Instance.LoadRankingSession() is { isSent: false, endlessTime: > 5 });
            Assert.Equal((1, 0), (Save.AllTimeProgressionData.TotalWins, Save.AllTimeProgressionData.TotalLosses));
            AssertOneRow();
            game.Close(Astrid);
        }

        server.StartAgain();
        using (var game = StartFrom(Astrid))
        {
            game.WaitFor(static () => RankingSender.Instance.LoadRankingSession()!.isSent);
            AssertOneRow();
        }

        // Another computer of the same player has nothing of its own to show.
        using var other = StartFrom(Astrid);
        other.World.Preferences.Delete(RankingSender.RankingDataSessionKey);
        LeaderboardFetcher.Instance.DeleteLeaderboardDataResponseSession();
        LeaderboardFetcher.Instance.FetchLeaderboard();
        other.WaitFor(static () => !LeaderboardFetcher.Instance.isLoading);
        AssertOneRow();
        var board = GameDataCenter.leaderboardData!;
        Assert.Equal((1, board.topEndlessTime[0].endlessTime), (board.totalRecords, board.stats!.time![0]));

        static void AssertOneRow()
        {
            var board = GameDataCenter.leaderboardData!;
            Assert.True(Assert.Single(board.topEndlessTime).endlessTime > 5);
            Assert.Equal(board.topEndlessTime[0].enemiesKill, Assert.Single(board.topKills).enemiesKill);
        }
    }

    [Fact]
    public void A_gift_code_whose_answer_was_lost_is_paid_once_when_it_is_entered_again()
    {
        using var server = new TestServer();
        SafeFile.Write(Path.Combine(server.Folder, "codes.json"), """{ "CHILI": 100 }""");
        server.Kill();
        using (var database = new Database(Path.Combine(server.Folder, "kelvara.db")))
        using (var connection = database.Open())
        {
            connection.Execute("ALTER TABLE redemptions DROP COLUMN attempt");    // as in a database from before
        }

        server.StartAgain();
        using (var game = StartNew(server))
        {
            game.World.Http = new HttpWithoutAnswers(game.World);
            Assert.False(Redeem(game, "CHILI"));
            game.Close(Astrid);
        }

        using var again = StartFrom(Astrid);
        int accepted = 0;
        foreach (string code in new[] { " chili ", "CHILI" }) RedeemManager.Instance.Redeem(code, _ => accepted++, _ => Assert.Fail("It was not paid yet."));
        again.WaitFor(() => accepted == 2);
        Assert.False(Redeem(again, "CHILI"));
        Assert.Equal(100, Save.CurrencyData.fertilizer.Value);
    }

    /// <summary>The server gets every request, and the game none of the answers.</summary>
    sealed class HttpWithoutAnswers(World world) : Http(world)
    {
        protected override void Begin(HttpCall call, Action<HttpReply> finish) => base.Begin(call, _ => finish(new(Status: 0, Text: "", "No answer")));
    }

    [Fact]
    public void Without_a_server_the_run_sets_records_and_stays_on_a_local_board()
    {
        using var log = Log.Record();
        int kills;
        using (var game = StartNew(server: null))
        {
            var network = new ScriptedHttp(game.World);
            game.World.Http = network;
            Register(game, "Astrid", "no");
            kills = game.PlayRankedRun(atLeastKills: 2, whilePaused: () =>
            {
                game.Press("general.options");
                Assert.DoesNotContain(game.World.FindAll<Text>(), text => text.Key == "menu.giftCode");
                AssertQuittingAsks(game, "ranked.exit_question");
            });
            // Pages of unlocked content may come before the record.
            Bounded.Until(() => game.World.FindAll<Text>().Any(text => text.Value == LocalizeManager.Get("ranked.killCount_title")),
                () => game.Tap("space"), atMost: 40);
            game.Close(Astrid);
            Assert.Empty(network.Calls);
        }

        using var again = StartFrom(Astrid);
        Assert.Equal([("Astrid", $"{kills}")], again.KillRows());
        Assert.Contains(again.World.FindAll<Text>(), text => text.Key == "ranked.localOnly");
        Assert.False(again.World.Find<OnlineUserUI>()!.Rendered);
        Faults.AssertNone(log.Errors);
    }

    [Fact]
    public void The_remote_configuration_comes_from_the_real_server()
    {
        using var server = new TestServer();
        SafeFile.Write(
            Path.Combine(server.Folder, "config.json"),
            """{ "min_required_version": "999.0", "store_url": "https://store.example/k", "weekly_free_ids": "PC002, W003" }""");

        using var game = StartNew(server);
        game.WaitFor(static () => RemoteConfigService.IsReady || RemoteConfigService.HasFailed);

        Assert.True(RemoteConfigService.IsUpdateRequired());
        Assert.Equal("https://store.example/k", RemoteConfigService.StoreUrl);
        Assert.Equal(["PC002", "W003"], RemoteConfigService.WeeklyFreeIds.Order());
    }

    /// <summary>Presses the button in the open options, and goes back to the pause menu.</summary>
    static void AssertQuittingAsks(TestGame game, string question)
    {
        game.Run(0.5);
        game.Press("menu.exit");
        Assert.Contains(game.World.FindAll<Text>(), text => text.Value == LocalizeManager.Get(question));
        game.Press("general.cancel");
        game.Tap("escape");
        game.Run(0.5);
    }

    static void Register(TestGame game, string name, string flag)
    {
        game.Press("general.confirm");    // the rules
        game.EnterName(name, flag);
        Assert.Equal((name, flag), (Save.PlayerName, Save.NationalFlag));
    }

    static int PlayFirstRun(TestServer server, string folder, string name, string flag, int kills)
    {
        using var game = StartNew(server);
        Register(game, name, flag);
        kills = game.PlayRankedRun(kills);
        game.WaitFor(static () => RankingSender.Instance.LoadRankingSession()!.isSent);

        var sent = RankingSender.Instance.LoadRankingSession()!;
        Assert.Equal(("Ranking", "Dead", "PC001", "W001", 1), (sent.difficulty, sent.status, sent.character, sent.weapon, sent.floor));
        Assert.True(sent is { time: > 0, damageResult: > 0, endlessTime: 0, chambers: [{ floor: 1 }], godTrail: not "None" });
        game.Close(folder);
        return kills;
    }

    static bool Redeem(TestGame game, string code)
    {
        bool? isAccepted = null;
        RedeemManager.Instance.Redeem(code, _ => isAccepted = true, _ => isAccepted = false);
        game.WaitFor(() => isAccepted != null);
        return isAccepted!.Value;
    }
}
