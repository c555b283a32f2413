using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>What a player sees when a run ends, on the seventh floor.</summary>
public class RunEndScreenTests
{
    static float Balance => GameCore.CurrencyData.fertilizer.Value;

    static TestUi Start()
    {
        var ui = new TestUi(ScreenTable.Registry, config: GameDataCenter.GameConfig);
        ui.World.Add(GrowthRoomScene.BuildGods());
        ui.World.Add(GrowthRoomScene.BuildRun());
        GrowthRoomScene.FillRun();
        GameCore.SaveLoadSystem.CreateNewSave();
        return ui;
    }

    /// <summary>Ends the run of a player who can pay for one revival.</summary>
    static UIGameEnd Lose(TestUi ui)
    {
        GameCore.CurrencyData.AddFertilizer(new(500));
        var end = ui.Get<UIGameEnd>(UIKey.GameEnd);
        end.ShowGameOver();
        ui.Run(1);
        return end;
    }

    [Theory]
    [InlineData(499, 0, 0)]
    [InlineData(500, 1, 0)]
    [InlineData(9000, 1, 0)]
    [InlineData(9000, 0, 1)]
    public void A_revival_is_bought_or_declined_once(float fertilizer, int bought, int declined)
    {
        using var ui = Start();
        GameCore.CurrencyData.AddFertilizer(new(fertilizer));
        var end = ui.Get<UIGameEnd>(UIKey.GameEnd);
        end.ShowGameOver();
        ui.Tap("w");                                             // the keyboard is in use
        ui.Run(0.5f);
        ui.World.Time.Scale = 0;                                 // the game stands still
        var answers = new List<string>();
        end.ReviveUI(500, () => answers.Add("buy"), () => answers.Add("no"));
        ui.Tap("space");                                         // still meant for the fight
        ui.Run(0.5f);
        var button = declined > 0
            ? (Element)end.Object.GetInChildren<TextButton>().First()
            : end.Object.GetInChildren<FramedButton>().First(b => b.Object.GetInChildren<Text>().Any(t => t.Value.StartsWith("500", StringComparison.Ordinal)));
        ui.Click(button);
        ui.Click(button);
        ui.Run(0.5f);
        Assert.Equal((bought, declined), (answers.Count(a => a == "buy"), answers.Count(a => a == "no")));
        Assert.Equal(bought + declined == 0, end.IsShowing);     // too poor: the offer stays
    }

    [Fact]
    public void A_quick_no_to_a_revival_counts_after_the_mouse_was_moved()
    {
        using var ui = Start();
        var end = Lose(ui);
        ui.Point(end);
        string answer = "";
        end.ReviveUI(500, () => answer += "buy", () => answer += "no");
        ui.Run(0.5f);
        ui.Tap("a", "space");
        ui.Run(0.5f);
        Assert.Equal("no", answer);
    }

    /// <summary>Keys are also held in pairs, let go one after the other, and pressed while another is still down.</summary>
    [Theory]
    [InlineData("a", "", "buy")]
    [InlineData("wa", "", "buy")]
    [InlineData("aw", "", "buy")]
    [InlineData("a", "d", "buy")]
    [InlineData("w", "a", "no")]
    [InlineData("d", "a", "no")]
    public void Only_a_new_key_turns_a_revival_down(string held, string pressed, string expected)
    {
        using var ui = Start();
        var end = Lose(ui);
        foreach (char key in held) ui.Keys.Press($"{key}");
        ui.Run(0.5f);
        string answer = "";
        end.ReviveUI(500, () => answer += "buy", () => answer += "no");
        ui.Run(0.1f);
        foreach (char key in pressed) ui.Tap($"{key}");
        ui.Run(0.5f);
        foreach (char key in held)
        {
            ui.Keys.Release($"{key}");
            ui.Run(0.1f);
        }

        ui.Tap("space");
        ui.Run(0.5f);
        Assert.Equal(expected, answer);
    }

    [Fact]
    public void A_stick_that_swerves_while_it_is_let_go_turns_no_revival_down()
    {
        using var ui = Start();
        var end = Lose(ui);
        string answer = "";
        end.ReviveUI(500, () => answer += "buy", () => answer += "no");
        foreach (var push in (Vector2[])[new(0, 1), new(-0.2f, 0.3f), new(-0.3f, 0.1f), default])
        {
            ui.Run(0.2f);
            ui.Pad.Set("leftStick", push);
        }

        ui.Run(0.1f);
        ui.Tap("buttonSouth");
        ui.Run(0.5f);
        Assert.Equal("buy", answer);
    }

    [Fact]
    public void A_run_is_paid_for_once_even_when_it_goes_on_after_its_victory()
    {
        using var ui = Start();
        var result = ui.Get<UIGameResult>(UIKey.GameResult);
        GameCore.PlayerData.AddFertilizer(new(30));
        result.SetGameResult(default);
        Assert.Equal(30 + 49, Balance);
        var saved = GameCore.SaveLoadSystem.GetCurrentGameData();
        Assert.True(saved.RunProgressionData.IsCompleted);
        Assert.Equal(79, saved.AllTimeProgressionData.TotalFertilizerReceived.Value);

        GameCore.RunProgressionData!.IsEndless = true;
        GameCore.CurrentFloor = 8;
        result.SetGameResult(new() { IsFailed = true });
        Assert.Equal(79 + 64, Balance);
    }

    /// <summary>The same key turns the pages before this screen.</summary>
    [Theory]
    [InlineData(true, "general.goOnEndless")]
    [InlineData(false, "general.newRun")]
    public void The_result_can_be_read_before_a_key_leaves_it(bool isWon, string first)
    {
        using var ui = Start();
        ui.Tap("s");    // the keyboard is in use
        var result = ui.Get<UIGameResult>(UIKey.GameResult);
        result.SetGameResult(new() { IsFailed = !isWon });
        result.Show();
        ui.Run(0.1f);
        Assert.Equal(first, Assert.IsType<TextButton>(ui.Selected).Key);

        int left = 0;
        ActionManager.OnExitGameplay += () => left++;
        for (int i = 0; i < 6; i++)
        {
            ui.Tap("space");
            ui.Run(0.15f);
        }
        Assert.Equal((0, true), (left, result.IsShowing));
    }

    [Fact]
    public void Keys_that_come_too_early_in_slow_frames_do_not_leave_the_result_later()
    {
        using var ui = Start();
        ui.Tap("s");    // the keyboard is in use
        var result = ui.Get<UIGameResult>(UIKey.GameResult);
        result.SetGameResult(new() { IsFailed = true });
        result.Show();
        int left = 0;
        ActionManager.OnExitGameplay += () => left++;
        for (int i = 0; i < 12; i++)
        {
            for (int press = 0; press < 3; press++) ui.Keys.Tap("space");
            ui.World.Step(0.1f);
        }
        ui.Run(2);
        Assert.Equal((0, true), (left, result.IsShowing));
    }

    [Fact]
    public void The_name_of_a_fallen_boss_is_never_seen_twice()
    {
        using var ui = Start();
        var end = ui.Get<UIGameEnd>(UIKey.GameEnd);
        end.ShowBossDefeated("enemy.MUSP_BOSS_001");
        for (int i = 0; i < 20; i++)
        {
            ui.Run(0.1f);
            var names = end.Object.GetInChildren<Text>().Where(static t => t is { Visible: true, Alpha: > 0 } && t.Value == "Surtr has fallen");
            Assert.Single(names.Select(static t => (t.CanvasCentre, t.Scale)).Distinct());
        }
    }

    [Theory]
    [InlineData(GameMode.Casual, false)]
    [InlineData(GameMode.Rank, true)]
    public void Records_are_shown_after_ranked_runs_only(GameMode mode, bool isShown)
    {
        using var ui = Start();
        GameCore.CurrentGameMode = mode;
        var progress = ui.Get<UIGameProgress>(UIKey.GameProgress);
        var result = ui.Get<UIGameResult>(UIKey.GameResult);
        progress.ClearData();
        ActionManager.OnNewRecord?.Invoke(new(RankType.Kill, 900, 1234.7f));
        result.SetGameResult(new() { IsFailed = true });
        progress.Bind(GameCore.UnlockedContentData);
        progress.Show();
        ui.Run(1);
        Assert.Equal((isShown, !isShown), (progress.IsShowing, result.IsShowing));
        if (!isShown) return;
        Assert.Contains(progress.Object.GetInChildren<Text>(), text => text.Value == "1,234");
        ui.Tap("space", "space");
        ui.Run(1);
        Assert.True(result.IsShowing && !progress.IsShowing);
    }

    [Fact]
    public void The_result_lists_augments_and_gods_and_gives_its_slots_back_when_it_is_released()
    {
        using var ui = Start();
        var augments = new UIGameResultAugmentContainer(ui.Show(new Element()));
        var gods = new UIGameResultGodTrailContainer(ui.Show(new Element()));
        augments.UpdateContainer();
        gods.UpdateContainer();
        Assert.Equal(GameCore.AbilityManager.ActiveAugment, augments.Shown.Select(slot => slot.GetSlotData()));
        Assert.Equal(GodTrailsManager.GodActive(), gods.Shown.First().GetSlotData());

        var result = ui.Get<UIGameResult>(UIKey.GameResult);
        result.SetGameResult(default);
        result.Show();
        ui.Run(1);
        var item = result.Object.GetInChildren<UISlotButton>().First(slot => slot.GetSlotData() is ItemConfigSO);
        ui.Screens.ReleaseUIs(ScreenTable.LeavingRun.KeysToRelease);
        ui.Run(1);
        Assert.False(result.IsAlive());
        Assert.True(item is { Visible: false } && item.IsAlive());
    }

    [Theory]
    [InlineData(999, "999")]
    [InlineData(1500, "1.5k")]
    [InlineData(2_340_000, "2.34M")]
    public void Large_numbers_are_short(float number, string text) => Assert.Equal(text, UIGameResultLoadoutInfo.FormatNumber(number));

    [Fact]
    public void After_a_long_run_the_player_is_asked_for_a_review_every_four_days_at_most()
    {
        using var ui = Start();
        ServiceSettings.Current = new() { StoreUrl = "https://store.example/kelvara" };
        GameCore.CurrentFloor = 11;
        var result = ui.Get<UIGameResult>(UIKey.GameResult);
        result.SetGameResult(default);
        result.Show();
        ui.Run(2);
        var question = result.Object.GetInChildren<UIRateGame>().Single();
        Assert.True(question.IsShowing);
        ui.Tap("a", "space");                                    // later
        ui.Run(0.5f);
        question.Show();
        ui.Run(0.5f);
        Assert.False(question.IsShowing);
        Assert.True(result.IsShowing);
    }

    [Fact]
    public void A_run_leaves_no_screen_behind_and_the_next_one_has_its_own()
    {
        using var game = new TestGame(scene: "QuickRun");
        game.Arrive("Muspelheim");
        var first = UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay)!;
        SceneLoader.Instance.LoadScene("MainMenu");
        game.Arrive("MainMenu");
        Assert.All(ScreenTable.LeavingRun.KeysToRelease, static key => Assert.Null(UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>(key)));
        Assert.False(first.IsAlive());

        SceneLoader.Instance.LoadScene("QuickRun");
        game.Arrive("Muspelheim");
        game.Until(() => UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay) is { IsShowing: true });
        Assert.Single(game.World.FindAll<UIGameplay>());
    }
}
