using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Presses that were meant for the fight arrive on the screen that has just opened.</summary>
public class EarlyPressTests
{
    /// <summary>The menus that the player opens himself. They answer at once, and all other screens are tested for early presses.</summary>
    static readonly UIKey[] menus =
        [UIKey.PauseMenu, UIKey.GodAndFateInfoPanel, UIKey.OptionMenu, UIKey.KelvaraCodex, UIKey.GameShop, UIKey.DifficultySelection];

    public static TheoryData<DeviceLayout, float, string[]> Presses => new()
    {
        { DeviceLayout.Keyboard, 1 / 30f, ["d", "space", "enter", "r", "q", "f", "c", "escape"] },
        { DeviceLayout.Mouse, 1 / 60f, ["leftButton"] },
        { DeviceLayout.XInputController, 1 / 144f, ["buttonSouth", "buttonNorth", "buttonWest", "buttonEast", "rightTrigger", "select", "start"] },
    };

    [Theory, MemberData(nameof(Presses))]
    public void Early_presses_change_nothing_on_a_screen_that_opens_by_itself(DeviceLayout device, float frame, string[] controls)
    {
        var screens = ScreenPreview.All.Where(static screen => screen.Key is { } key && !menus.Contains(key)).ToList();
        int tested = 0;
        var faults = new List<string>();
        foreach (var screen in screens)
        {
            string expected = Open(screen, device, frame, ["unbound"]);
            if (expected.Length == 0) continue;    // a part of the HUD, which takes no presses
            tested++;
            if (Open(screen, device, frame, controls) != expected) faults.Add($"{screen.Title}: pressed");
            if (Open(screen, device, frame, controls, areHeld: true) != expected) faults.Add($"{screen.Title}: held since the fight");
        }
        Faults.AssertNone(faults);
        Assert.InRange(tested, 12, screens.Count);
    }

    /// <summary>Presses the controls at 0, 0.1, 0.2 and 0.4 seconds, or holds them from before to the last time.
    /// Describes what is on the screen after each time.</summary>
    static string Open(ScreenPreview screen, DeviceLayout layout, float frame, string[] controls, bool areHeld = false)
    {
        Effects.Random = new(1);
        using var ui = EveryScreenTests.StartLateRun(1920, 1080);
        GameCore.CurrencyData.AddFertilizer(new(1000));
        var device = ui.World.Input.Find(layout)!;
        if (layout != DeviceLayout.Mouse) device.Tap("unbound");    // hides the cursor
        if (areHeld) foreach (string control in controls) device.Press(control);
        ui.Run(0.1f);
        screen.Open();
        for (int i = 0; i < 10 && ui.Canvas.Events.Scope == null; i++) ui.World.Step(frame);
        if (ui.Canvas.Events.Scope is not UIBehaviourInputAction opened) return "";

        var seen = new List<string>();
        foreach (float wait in (float[])[0.1f, 0.1f, 0.2f, 0.4f])
        {
            if (opened.First is { } first) device.Set("position", ui.Canvas.ToPixels(first.CanvasCentre));
            if (!areHeld) foreach (string control in controls) device.Tap(control);
            Watch(wait);
        }
        foreach (string control in controls) device.Release(control);
        Watch(0.3f);
        return string.Join('\n', seen);

        void Watch(float seconds)
        {
            ui.World.Run(seconds, frame);
            seen.Add($"{screen.Title}: {Describe(ui)}");
        }
    }

    static string Describe(TestUi ui)
    {
        var texts = ui.Canvas.Object.GetInChildren<Text>(includeInactive: false).Select(static text => text.Value);
        var locks = ui.World.FindAll<UILockToggleButton>().Select(static toggle => toggle.IsLocked);
        var player = GameCore.PlayerData;
        return string.Join('|', [
            GameCore.CurrencyData.fertilizer.Value, player.CurrentNorseCoin, player.CurrentReroll, player.GetInventoryItemSlots().Count(),
            GameCore.PauseManager.IsPaused, GameCore.CurrentFloor, ui.Selected?.CanvasCentre, .. locks, .. texts]);
    }

    [Fact]
    public void A_double_press_that_ends_a_pause_buys_nothing_in_the_shop_behind()
    {
        using var ui = EveryScreenTests.StartLateRun(1920, 1080);
        ui.Tap("unbound");
        EveryScreenTests.Open(ui, ScreenPreview.All.First(static screen => screen.Key == UIKey.Shop));
        float coins = GameCore.PlayerData.CurrentNorseCoin;
        ui.Tap("escape");
        ui.Run(0.5f);
        Assert.True(GameCore.PauseManager.IsPaused);

        ui.Tap("space", "space");
        ui.Run(0.3f);
        Assert.Equal((false, coins), (GameCore.PauseManager.IsPaused, GameCore.PlayerData.CurrentNorseCoin));
        ui.Tap("space");
        Assert.True(GameCore.PlayerData.CurrentNorseCoin < coins);
    }

    [Fact]
    public void A_menu_that_the_player_opened_can_be_left_at_once()
    {
        foreach (var key in menus)
        {
            using var ui = EveryScreenTests.StartLateRun(1920, 1080);
            ui.Tap("k");
            ScreenPreview.All.First(screen => screen.Key == key).Open();
            Bounded.Until(() => ui.Screens.GetUI<UIBehaviourCanvasGroup>(key) is { IsShowing: true }, ui.Step);
            ui.Tap("escape");
            ui.Run(0.5f);
            Assert.False(ui.Screens.GetUI<UIBehaviourCanvasGroup>(key)!.IsShowing, $"{key}");
        }
    }
}
