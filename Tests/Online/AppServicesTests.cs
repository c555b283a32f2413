using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.Tests.Online;

/// <summary>What the services do from one start of the whole game to the next.</summary>
public sealed class AppServicesTests : IDisposable
{
    readonly TempFolder folder = new();
    readonly LogRecord log = Log.Record();
    readonly Calendar calendar = new();
    ServiceSettings settings = new();
    ScriptedHttp http = null!;    // set by Start

    static string[] Notices => [.. UICanvasManager.Instance.Notices.Object.GetInChildren<Text>().Select(text => text.Value)];

    public void Dispose()
    {
        CrashReportFolder.Current = null;
        log.Dispose();
        folder.Dispose();
    }

    /// <summary>A release build, up to its main menu.</summary>
    TestGame Start(Action? serve = null)
    {
        var game = new TestGame(inFolder: folder.Path, prepare: world =>
        {
            world.Machine = new OnlineMachine { UserFolder = folder.Path, IsDevelopmentBuild = false };
            world.Time.Calendar = calendar;
            world.Http = http = new(world);
            ServiceSettings.Current = settings;
        });
        game.Run(0.5);
        GameCore.GeneralData.IsDefaultLanguageSelected = true;
        GameCore.GeneralData.IsConsentFormSubmitted = true;
        serve?.Invoke();
        game.Until(() => game.Scene == GameScenes.MainMenu && !SceneLoader.Instance.IsLoading, atMost: 2.5);    // within three seconds of the start
        return game;
    }

    [Fact]
    public void An_achievement_is_announced_once_and_a_damaged_file_is_filled_again_from_the_save()
    {
        using (var game = Start())
        {
            SceneLoader.Instance.LoadScene(LoadoutScene.Name);
            game.Arrive(LoadoutScene.Name);
            var selected = game.Selected;
            GameCore.AllTimeProgressionData.TotalTrapDeaths = 1;
            ActionManager.OnPlayerSpectralWardenDanceStart?.Invoke();
            game.Run(0.5);
            Assert.Equal([Locales.Get("achievement.unlocked"), Locales.Get("achievement.ACH_SPECTRAL_WARDEN_DANCE")], Notices);
            Assert.Same(selected, game.Selected);
            GameServiceManager.Instance.UnlockAchievement(AchievementType.ACH_WIN_DIFFICULTY_HARD);
            game.Run(6);
            Assert.Empty(Notices);
            game.World.Quit();
        }

        using (var game = Start())
        {
            game.Run(3);
            Assert.Contains("DFC001", GameCore.AllTimeProgressionData.WinDifficultyIds);
            Assert.Contains("ACH_DIE_FROM_TRAP", File.ReadAllText(folder["achievements.json"]));
            Assert.Empty(Notices);    // What the save brings may have been earned on another computer, where it was announced.
        }

        Faults.AssertNone(log.Warnings.Concat(log.Errors));
        SafeFile.Write(folder["achievements.json"], "{ \"ACH_DIE_FR");
        using (var game = Start()) game.Run(3);
        Assert.Contains("ACH_DIE_FROM_TRAP", File.ReadAllText(folder["achievements.json"]));
        Assert.Equal("{ \"ACH_DIE_FR", File.ReadAllText(folder["achievements.json.broken"]));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_reminder_survives_a_restart_and_shows_once_when_it_is_due(bool hasConsent)
    {
        using (var game = Start())
        {
            GameCore.GeneralData.IsConsentAllowed = hasConsent;
            Assert.True(DailyRewardManager.Instance.ClaimDailyFertilizer());
        }

        foreach (var (hoursLater, isDue) in new[] { (19, false), (2, true), (1, false) })
        {
            calendar.Now += TimeSpan.FromHours(hoursLater);
            using var game = Start();
            game.Run(1);
            Assert.Equal(isDue && hasConsent, Notices.Contains(Locales.Get("notification.daily_reward_reset_header")));
        }
    }

    [Fact]
    public void The_remote_configuration_is_fetched_once_an_hour()
    {
        settings = new() { ConfigUrl = "https://server.example/config" };
        const string Config =
            """{ "min_required_version": "999.0-beta", "store_url": "https://store.example/k", "weekly_free_ids": " PC001, ,W003", "x": 1 }""";
        using (Start(serve: () => http.Answer(Config)))
        {
            Assert.Equal(("GET", settings.ConfigUrl), (http.Calls[0].Method, http.Calls[0].Url));
            Assert.True(GameCore.GeneralData.IsUpdateRequired);
        }

        calendar.Now += TimeSpan.FromMinutes(59);
        using (Start())
        {
            Assert.Empty(http.Calls);
            Assert.Equal((true, "https://store.example/k"), (RemoteConfigService.IsWeeklyFree("pc001"), RemoteConfigService.StoreUrl));
        }

        calendar.Now += TimeSpan.FromMinutes(2);
        using (Start(serve: () => http.Answer("{}"))) Assert.False(GameCore.GeneralData.IsUpdateRequired);
    }

    [Theory]
    [InlineData("<html>", 200, false)]
    [InlineData("null", 200, false)]
    [InlineData("""{ "min_required_version": "999.0" }""", 500, false)]
    [InlineData("""{ "store_url": "file:///bin/sh" }""", 200, true)]
    public void A_bad_remote_configuration_leaves_the_defaults_and_does_not_delay_the_menu(string reply, int status, bool isReady)
    {
        settings = new() { ConfigUrl = "https://server.example/config" };
        using var game = Start(serve: () => http.Answer(reply, status));
        Assert.Equal((isReady, false, ""), (RemoteConfigService.IsReady, GameCore.GeneralData.IsUpdateRequired, RemoteConfigService.StoreUrl));
        Assert.False(game.World.Add(new SceneObject("Rate")).Add(new RateUsManager()).CanShowReviewPrompt());    // there is no store page
        Faults.AssertNone(log.Errors);
    }

    [Fact]
    public void A_crash_report_holds_the_exception_the_keys_and_the_end_of_the_log()
    {
        using var file = new LogFile(folder.Path, calendar);
        CrashReportFolder.Current = new(folder["crashes"], file, calendar);
        using var game = Start();
        CrashReporter.SetKey("endless", true);
        Log.Warning("The last line.");
        for (int i = 0; i < 100; i++) CrashReporter.Record(new InvalidOperationException("Survived."));

        string report = File.ReadAllText(CrashReportFolder.Current.WriteCrash(new InvalidOperationException("Fatal."))!);
        foreach (string part in new[]
        {
            "InvalidOperationException: Fatal.",
            "scene: MainMenu",
            "endless: true",
            "gpu: none",
            "LoadScene -> MainMenu",
            "The last line.",
        })
        {
            Assert.Contains(part, report);
        }

        Assert.Equal(2, Directory.GetFiles(folder["crashes"]).Length);
    }

    [Fact]
    public void The_log_keeps_two_starts_and_its_first_and_last_lines_when_it_is_full()
    {
        for (int start = 1; start <= 3; start++)
        {
            using var file = new LogFile(folder.Path, calendar);
            Log.Info($"Start {start}.");
            for (int i = 0; i < 1000; i++) Log.Info(new string('x', 5000));
            Log.Info($"End {start}.");
        }

        foreach (var (name, start) in new[] { ("log.txt", 3), ("log-previous.txt", 2) })
        {
            string[] lines = File.ReadAllLines(folder[name]);
            Assert.EndsWith($"Start {start}.", lines[0]);
            Assert.EndsWith($"End {start}.", lines[^1]);
            Assert.InRange(new FileInfo(folder[name]).Length, 1, LogFile.MaxBytes);
        }
    }

    sealed class OnlineMachine : Machine
    {
        public override bool HasNetwork => true;
    }
}
