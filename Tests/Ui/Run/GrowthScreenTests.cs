using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>The screens that show what the player has gathered, in a run that has come far.</summary>
public class GrowthScreenTests
{
    static TestUi Start(int width = 1920, int height = 1080, GameMode mode = GameMode.Casual)
    {
        var ui = new TestUi(GrowthRoomScene.Registry, width, height, GameDataCenter.GameConfig);
        CoreGameManager.Instance.CurrentGameMode = mode;
        ui.World.Add(GrowthRoomScene.BuildRun());
        GrowthRoomScene.FillRun();
        ui.Screens.Activate();
        return ui;
    }

    static UIGrowthRoom OpenSheet(TestUi ui)
    {
        var sheet = ui.Get<UIGrowthRoom>(UIKey.StatBooster);
        sheet.Show();
        ui.Run(0.5f);
        return sheet;
    }

    static UIPauseMenu Pause(TestUi ui)
    {
        ui.Get<UIGameplay>(UIKey.Gameplay).Show();
        CoreGameManager.Instance.PauseManager.Pause();
        ui.Run(0.5f);
        return ui.Screens.GetUI<UIPauseMenu>(UIKey.PauseMenu)!;
    }

    static List<UIAnchoredInfoPanel> ShownPanels(TestUi ui) =>
        [.. ui.Canvas.Object.GetInChildren<UIAnchoredInfoPanel>().Where(p => p.Object.ActiveInHierarchy && p.Alpha > 0)];

    [Fact]
    public void Nothing_shines_through_the_pause_menu()
    {
        using var ui = Start();
        Pause(ui);
        var hud = ui.Get<UIGameplay>(UIKey.Gameplay);
        Assert.True(hud is { IsShowing: true, Rendered: false });
        CoreGameManager.Instance.PauseManager.Resume();
        Assert.True(hud.Rendered);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1024, 768)]
    public void Whatever_is_selected_gets_one_explanation_that_fits_the_screen(int width, int height)
    {
        using var ui = Start(width, height);
        var sheet = OpenSheet(ui);
        foreach (var area in sheet.Object.GetInChildren<SelectionArea>().Where(a => a.Object.ActiveInHierarchy).ToList())
        {
            if (area.Parent is UISlotButton slot && slot.GetSlotData() == null
                || area.Object.GetInParents<UIStatPanel>() != null && area.Parent is UISlotButton)
            {
                continue;
            }
            ui.Canvas.Events.Select(area);
            ui.Run(0.7f);
            var panel = Assert.Single(ShownPanels(ui));
            Assert.Equal(area.Parent switch
            {
                UIItemStatButton => typeof(UIStatInfoPanel),
                UISlotButton { IsLock: true } => typeof(UIUnlockInfoPanel),
                UISlotButtonGodsTrail => typeof(UIGodsTrailsInfoPanel),
                _ => typeof(UINormalInfoPanel),
            }, panel.GetType());
            var (low, high) = panel.Object.Children[0].Get<Element>()!.Bounds;
            Assert.True(
                low.X >= 0 && low.Y >= -1 && high.X <= ui.Canvas.Size.X && high.Y <= ui.Canvas.Size.Y + 1,
                $"{panel.GetType().Name} at {low} to {high}");
        }
    }

    [Fact]
    public void A_press_hides_an_explanation_that_was_up_and_a_press_on_the_slot_brings_it_back()
    {
        using var ui = Start();
        var slot = OpenSheet(ui).Object.GetInChildren<UISlotButton>().First(s => s.GetSlotData() is ItemConfigSO);
        ui.Click(slot);
        ui.Run(0.7f);
        Assert.Single(ShownPanels(ui));
        ui.Mouse.Set("position", new Vector2(960, 1070));
        ui.Step();
        ui.Mouse.Tap("leftButton");
        ui.Step();
        Assert.Empty(ShownPanels(ui));
        ui.Click(slot);
        ui.Run(0.7f);
        Assert.Single(ShownPanels(ui));
    }

    [Fact]
    public void An_elixir_is_told_only_of_the_character_who_drank_it()
    {
        using var ui = Start();
        var player = GameCore.PlayerData;
        player.AddItem(GameDataCenter.ItemConfigDatabase.GetAll().First(static item => item.IsStatBooster));
        var explanations = new UIInfoPanelController(ui.Show(new Element().Stretch()));
        var slot = ui.Show(new UISlotButton());
        foreach (var character in GameDataCenter.CharacterConfigDatabase.GetAll())
        {
            slot.SetSlotData(character);
            explanations.ShowNormalInfoPanel(slot);
            ui.Run(0.7f);
            Assert.Equal(character == player.GetCharacterConfig(), Assert.Single(ShownPanels(ui)).Object.GetInChildren<UIStatBoosterCard>().Single().Visible);
        }
    }

    [Fact]
    public void Augments_count_only_for_the_weapon_that_has_them()
    {
        using var ui = Start();
        var text = new Text(Style.Body);
        foreach (var weapon in GameDataCenter.WeaponConfigDatabase.GetAll())
        {
            UserInterfaceInfoCreator.UpdateDamageInfo(weapon, weapon.BaseDamage, weapon.DamageModifiers, new() { DamageInfoText = text });
            bool isOwnDamage = text.Value.Contains($"  {weapon.BaseDamage}\n", StringComparison.Ordinal);
            Assert.Equal(weapon.ItemID != GameCore.AbilityManager.CurrentWeaponData!.ItemID, isOwnDamage);
        }
    }

    [Fact]
    public void A_screen_leaves_an_explanation_alone_that_another_one_has_taken()
    {
        using var ui = Start();
        var first = ui.Show(new UISlotButton());
        var second = ui.Show(new UISlotButton());
        var item = GameDataCenter.ItemConfigDatabase.GetAll()[0];
        first.SetSlotData(item);
        second.SetSlotData(item);
        UIInfoPanelController mine = new(ui.Canvas), other = new(ui.Canvas);
        mine.ShowNormalInfoPanel(first);
        mine.HideAllInfoPanel();
        other.ShowNormalInfoPanel(second);      // the same panel: it was free
        mine.HideAllInfoPanel();
        ui.Run(0.7f);
        Assert.Single(ShownPanels(ui));
        mine.ShowNormalInfoPanel(first);
        ui.Run(0.7f);
        Assert.Equal(2, ShownPanels(ui).Count);
    }

    [Theory]
    [InlineData(0.5f, 0, 1)]
    [InlineData(1.1f, 1, 0)]
    public void A_slot_that_is_held_submits_after_a_second(float seconds, int submits, int cancels)
    {
        foreach (bool byKey in (bool[])[false, true])
        {
            using var ui = Start();
            var slot = OpenSheet(ui).Object.GetInChildren<UISlotButton>().First(s => s.IsHoldToSubmit && !s.IsLock);
            int submitted = 0, cancelled = 0;
            slot.OnButtonSubmit += _ => submitted++;
            slot.OnButtonHoldCancel += _ => cancelled++;
            if (byKey) ui.Canvas.Events.Select(slot.Area);
            else ui.Point(slot);
            var (device, control) = byKey ? (ui.Keys, "space") : (ui.Mouse, "leftButton");
            device.Press(control);
            ui.Run(seconds);
            device.Release(control);
            ui.Run(0.1f);
            Assert.Equal((submits, cancels), (submitted, cancelled));
        }
    }

    [Fact]
    public void What_cannot_be_unlocked_yet_is_only_selected()
    {
        using var ui = Start();
        var slot = OpenSheet(ui).Object.GetInChildren<UISlotButton>().First(s => s.IsLock);
        var told = new List<string>();
        slot.OnButtonSubmit += _ => told.Add("submit");
        slot.OnButtonHoldStart += _ => told.Add("hold");
        slot.OnButtonSubmitLocked += _ => told.Add("locked");
        ui.Click(slot);
        Assert.Equal(["locked"], told);
        Assert.Equal(slot.Area, ui.Selected);
    }

    // ---- the pause menu ----

    [Theory]
    [InlineData(GameMode.Casual, "general.resume general.options general.codex general.mainMenu")]
    [InlineData(GameMode.Rank, "general.resume general.options general.codex general.giveUp")]
    public void The_way_out_of_a_run_depends_on_its_mode(GameMode mode, string expected)
    {
        using var ui = Start(mode: mode);
        var menu = Pause(ui);
        Assert.Equal(expected, string.Join(' ', menu.Object.GetInChildren<TextButton>().Where(b => b.Object.ActiveInHierarchy).Select(b => b.Key)));
        Assert.True(menu.StatPanel.IsShowing && menu.InventoryPanel.IsShowing);
        ui.Tap("escape");
        ui.Run(0.5f);
        Assert.False(menu.Visible || CoreGameManager.Instance.PauseManager.IsPaused);
    }

    [Fact]
    public void Options_lead_back_to_the_pause_while_time_stands_still()
    {
        using var ui = Start();
        var menu = Pause(ui);
        for (int i = 0; i < 2; i++)
        {
            ui.Canvas.Events.Select(menu.First);
            ui.Tap("s", "space");
            ui.Run(0.8f);
            var options = ui.Screens.GetUI<UIOptionMenu>(UIKey.OptionMenu)!;
            Assert.Equal((true, false), (options.IsShowing, menu.Visible));
            ui.Tap("escape");
            ui.Run(1);
            Assert.Equal((false, true, true), (options.IsShowing, menu.IsShowing, CoreGameManager.Instance.PauseManager.IsPaused));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Giving_up_a_fight_is_asked_about_and_ends_it_as_lost(bool confirmed)
    {
        using var ui = Start(mode: GameMode.Rank);
        var menu = Pause(ui);
        int quiet = 0, told = 0;
        menu.OnGiveUpWithoutDeathAnimation += () => quiet++;
        menu.OnClickGiveUp += () => told++;
        ui.Canvas.Events.Select(menu.First);
        ui.Tap("s", "s", "s", "space");
        ui.Run(0.5f);
        if (!confirmed) ui.Tap("a");
        ui.Tap("space");
        ui.Run(0.5f);
        var fight = (GrowthRoomFight)CoreGameManager.Instance.CurrentGameController!;
        Assert.Equal(
            (confirmed, !confirmed, confirmed),
            (fight.End?.IsFailed == true, menu.IsShowing, CoreGameManager.Instance.PlayerData.ResultGameData.PlayerDead));
        Assert.Equal((0, confirmed ? 1 : 0), (quiet, told));
    }

    [Theory]
    [InlineData(UIKey.GodAndFateInfoPanel)]
    [InlineData(UIKey.ConfirmationPopup)]
    public void Escape_also_stops_a_screen_that_the_pause_menu_is_still_loading(UIKey key)
    {
        using var ui = Start(mode: GameMode.Rank);
        ui.World.Add(GrowthRoomScene.BuildGods());
        GodTrailsManager.Init();
        FateManager.GetFateActive[GodType.Mimir] = [new SomeFate()];
        var menu = Pause(ui);
        ui.Click(key == UIKey.ConfirmationPopup
            ? menu.Object.GetInChildren<TextButton>().First(button => button.Key == "general.giveUp")
            : menu.StatPanel.Object.GetInChildren<UISlotButtonGodsTrail>().First());
        ui.Tap("escape");
        ui.Run(1);
        Assert.False(CoreGameManager.Instance.PauseManager.IsPaused);
        Assert.False(ui.Screens.GetUI<UIBehaviourCanvasGroup>(key)!.IsShowing);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Everything_in_the_pause_menu_is_reached_without_a_mouse(bool withPad)
    {
        using var ui = Start();
        var menu = Pause(ui);
        Assert.Empty(ui.Unreachable(menu, withPad));
    }

    [Fact]
    public void Nothing_is_allocated_while_the_pause_menu_is_still()
    {
        using var ui = Start();
        ui.Canvas.Events.Select(Pause(ui).InventoryPanel.FirstSelectable);    // opens a tooltip
        ui.Run(0.7f);
        Assert.Single(ShownPanels(ui));
        Assert.Equal(0, ui.AllocatedWhileStill());
    }

    [Theory]
    [InlineData(GodType.Mimir, "Mimir", 2, false)]
    [InlineData(GodType.Aegir, "Aegir", 3, true)]
    [InlineData(GodType.Hodr, "Aegir", 3, true)]    // the player has no fates of this god, so the run's own god is shown
    public void The_gods_screen_opens_on_the_god_asked_for(GodType asked, string shown, int cards, bool withResonance)
    {
        using var ui = Start();
        ui.World.Add(GrowthRoomScene.BuildGods());
        GodTrailsManager.Init();
        ActionManager.OnGodSelection?.Invoke(GodType.Aegir);
        foreach (var (type, count) in (ReadOnlySpan<(GodType, int)>)[(GodType.Mimir, 2), (GodType.Aegir, 3)])
            FateManager.GetFateActive[type] = [.. GodTrailsManager.GetGodsTrailData(type)!.FateDetails.Take(count).Select(f => new SomeFate { Id = f.Id })];

        var screen = ui.Get<UIGodAndFateInfoPanel>(UIKey.GodAndFateInfoPanel);
        screen.SetFirstInfoToDisplay(asked);
        screen.Show();
        ui.Run(1.5f);
        Assert.Contains(screen.Object.GetInChildren<Text>(), t => t.Object.ActiveInHierarchy && t.Value == shown);
        Assert.Equal(cards, screen.Object.GetInChildren<UISelectedFateInfo>().Count(c => c.Object.ActiveInHierarchy));
        Assert.Equal(withResonance, screen.Object.GetInChildren<TextButton>().Any(b => b is { Key: "general.resonanceLevel", Object.ActiveInHierarchy: true }));
        Assert.Equal(GodType.Aegir, ((GodsTrailsSO)screen.Object.GetInChildren<UISlotButton>().First(s => s.IsCanSubmit).GetSlotData()!).GodType);
        Assert.Empty(ui.Unreachable(screen, withPad: true));
    }

    sealed class SomeFate : FateAbility;

    [Fact]
    public void Without_fates_the_gods_screen_is_empty_and_can_be_left()
    {
        using var ui = Start();
        var screen = ui.Get<UIGodAndFateInfoPanel>(UIKey.GodAndFateInfoPanel);
        screen.Show();
        ui.Run(1);
        ui.Tap("s", "space");
        ui.Run(1);
        Assert.False(screen.Visible);
    }
}
