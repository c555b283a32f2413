using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Engine.Ui.Pin;

namespace Kelvara.Tests.Ui;

/// <summary>One look at every screen, each with something in it.</summary>
public class EveryScreenTests
{
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1920, 1200)]
    [InlineData(2560, 1080)]
    [InlineData(1024, 768)]
    public void Every_screen_can_be_read_in_any_window(int width, int height)
    {
        using var reader = new ScreenReader();
        var faults = new List<string>();
        foreach (var stop in ScreenPreview.All)
        {
            using var ui = new TestUi(ScreenTable.Registry, width, height, GameDataCenter.GameConfig);
            ui.World.Add(GrowthRoomScene.BuildGods());
            ui.World.Add(GrowthRoomScene.BuildRun());
            CoreGameManager.Instance.SaveLoadSystem.CreateNewSave();
            GrowthRoomScene.FillRun();
            stop.Open();
            ui.Run(ScreenPreview.Seconds);
            faults.AddRange(reader.Read(ui.Canvas).Distinct().Select(fault => $"{stop.Key}: {fault}"));
        }

        Assert.Empty(faults);
    }

    [Theory]
    [InlineData(2560, 1080)]
    [InlineData(1024, 768)]
    public void Every_page_before_a_run_can_be_read_in_any_window(int width, int height)
    {
        using var reader = new ScreenReader();
        using var game = new TestGame();
        var faults = new List<string>();
        game.Arrive("MainMenu");
        UICanvasManager.Instance.Canvas.Resize(width, height);
        Read("language");
        game.Tap("enter");
        Read("consent");
        game.Tap("enter");
        Read("menu");

        Open("menu.options");
        foreach (string page in (string[])["menu.audio", "menu.settings"])
        {
            Open(page);
            Read(page);
            game.Tap("escape");
        }

        game.Tap("escape");
        game.Run(1);
        Open("menu.codex");
        for (int topic = 0; topic < 16; topic++)
        {
            Read($"codex {topic}");
            game.Tap("s", "enter");
        }

        game.Tap("escape");
        game.Run(1);
        Open("menu.newGame");
        game.Arrive("CharacterSelection");
        for (int step = 0; step < 3; step++)
        {
            Read($"loadout {step}");
            game.Tap("d");
            Read($"loadout {step}, the next one");
            game.Tap("a", "c");
        }

        game.Run(4);
        Read("difficulty");
        SceneLoader.Instance.LoadScene("Ranking");
        game.Arrive("Ranking");
        Read("ranking");
        Assert.Empty(faults);

        void Open(string name)
        {
            game.Hold(game.Find(name), seconds: 0.1);
            game.Run(1);
        }

        void Read(string page) => faults.AddRange(reader.Read(UICanvasManager.Instance.Canvas).Distinct().Select(fault => $"{page}: {fault}"));
    }

    [Fact]
    public void No_screen_is_left_out() =>
        Assert.Empty(ScreenTable.Registry.GetAllEntries().Select(e => e.Key).Except(ScreenPreview.All.Select(s => s.Key)));

    [Fact]
    public void What_cannot_be_read_is_noticed()
    {
        using var reader = new ScreenReader();
        using var ui = new TestUi();
        ui.Show(new Text(Style.Title, "general.nothing"));
        ui.Show(new Text(Style.Title) { Value = "100 <value>" }.Pin(Top, 0, -30));
        Assert.Equal(["unfinished: general.nothing", "unfinished: 100 <value>", "cut off: 100 <value>"], reader.Read(ui.Canvas));
        ui.Show(new Text(Style.Title) { Value = "nothing" });
        Assert.Contains("on each other: general.nothing | nothing", reader.Read(ui.Canvas));
    }
}
