using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Engine.Ui.Build;

namespace Kelvara.Tests.Ui;

public sealed class ScreenTests : IDisposable
{
    static bool isBroken;

    static readonly UIAssetRegistrySO registry = new(
        new UIEntry(UIKey.Shop, 10, static () => new PlainScreen()),
        new UIEntry(UIKey.Blacksmith, 20, static () => new PlainScreen()),
        new UIEntry(UIKey.Prophet, 5, static () => isBroken ? throw new InvalidOperationException("broken") : new PlainScreen()),
        new UIEntry(UIKey.PauseMenu, 30, static () => new PlainScreen(offersSomething: false)),
        ScreenTable.Registry.GetReference(UIKey.ConfirmationPopup)!);

    readonly TestUi ui = new(registry);

    public void Dispose() => ui.Dispose();

    PlainScreen Open(UIKey key)
    {
        var screen = ui.Get<PlainScreen>(key);
        screen.Show();
        ui.Run(0.5f);
        return screen;
    }

    [Fact]
    public void A_screen_asked_for_twice_in_one_frame_exists_once()
    {
        var found = new List<PlainScreen?>();
        ui.Screens.EnsureUI<PlainScreen>(UIKey.Shop, found.Add);
        ui.Screens.EnsureUI<PlainScreen>(UIKey.Shop, found.Add);
        ui.Run(0.1f);
        Assert.Equal(2, found.Count);
        Assert.NotNull(found[0]);
        Assert.Same(found[0], found[1]);
        Assert.False(found[0]!.Visible);
    }

    [Fact]
    public void A_screen_still_comes_when_the_first_who_asked_is_gone()
    {
        var asker = ui.Show(new Element());
        asker.Run(ui.Screens.GetOrLoadUI(UIKey.Shop));
        asker.Object.Destroy();
        Assert.NotNull(ui.Get<PlainScreen>(UIKey.Shop));
    }

    [Fact]
    public void A_screen_that_fails_to_load_is_logged_and_can_be_tried_again()
    {
        using var log = Log.Record();
        int answers = 0;
        isBroken = true;
        ui.Screens.EnsureUI<PlainScreen>(UIKey.Prophet, screen => answers += screen == null ? 1 : 10);
        ui.Screens.EnsureUI<PlainScreen>(UIKey.Gameplay, screen => answers += screen == null ? 1 : 10);
        ui.Run(0.1f);
        Assert.Equal((2, 2), (answers, log.Errors.Count()));
        isBroken = false;
        Assert.NotNull(ui.Get<PlainScreen>(UIKey.Prophet));
    }

    [Fact]
    public void One_press_of_escape_closes_one_of_three_screens()
    {
        PlainScreen low = Open(UIKey.Shop), middle = Open(UIKey.Blacksmith), top = Open(UIKey.Prophet);
        ui.Keys.Press("escape");
        ui.Run(1);
        Assert.Equal((true, true, false), (low.IsShowing, middle.IsShowing, top.IsShowing));
        ui.Keys.Release("escape");
        ui.Step();
        ui.Tap("buttonEast");
        Assert.Equal((true, false, false), (low.IsShowing, middle.IsShowing, top.IsShowing));
    }

    [Fact]
    public void Keys_reach_the_top_screen_only_and_the_one_below_gets_its_selection_back()
    {
        var low = Open(UIKey.Shop);
        ui.Tap("s", "d");
        Assert.Same(low.Second, ui.Selected);
        var top = Open(UIKey.Blacksmith);
        ui.Tap("s", "d", "d", "space");
        Assert.Equal((0, 1), (low.Clicks, top.Clicks));
        ui.Tap("escape");
        Assert.Same(low.Second, ui.Selected);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_direction_held_since_the_fight_moves_nothing_until_it_is_let_go(bool withPad)
    {
        void Steer(float x, float y)
        {
            ui.Pad.Set("leftStick", withPad ? new Vector2(x, y) : default);
            ui.Keys.Set("d", !withPad && x > 0 ? 1 : 0);
            ui.Keys.Set("w", !withPad && y > 0 ? 1 : 0);
            ui.Run(1);
        }

        Steer(0.7f, 0.7f);
        var screen = Open(UIKey.Shop);
        Steer(0.7f, 0);    // the thumb slides, or one of two keys is released
        Assert.Same(screen.First, ui.Selected);
        Steer(0, 0);
        Steer(0.7f, 0);
        Assert.Same(screen.Second, ui.Selected);
    }

    [Fact]
    public void A_screen_that_is_destroyed_or_switched_off_gives_the_focus_back()
    {
        PlainScreen low = Open(UIKey.Shop), middle = Open(UIKey.Blacksmith), top = Open(UIKey.Prophet);
        top.Object.Destroy();
        middle.Visible = false;
        ui.Step();
        Assert.Same(low, ui.Canvas.Events.Scope);
        Assert.Equal((1, 1, 1), (low.Listens, 1 - middle.Listens, 1 - top.Listens));
    }

    [Fact]
    public void Hiding_all_ends_even_when_a_screen_is_shown_again_meanwhile()
    {
        PlainScreen shop = Open(UIKey.Shop), other = Open(UIKey.Blacksmith);
        var hiding = ui.Screens.Run(ui.Screens.HideAllRoutine());
        ui.Step();
        shop.Show();
        ui.Run(1);
        Assert.Equal((false, true, false), (hiding.IsRunning, shop.Visible, other.Visible));
    }

    [Fact]
    public void A_show_during_a_hide_goes_on_from_the_value_reached()
    {
        var shop = Open(UIKey.Shop);
        shop.Hide(() => Assert.Fail("An interrupted hide reports nothing."));
        ui.Run(0.1f);
        float reached = shop.Alpha;
        shop.Show();
        Assert.InRange(reached, 0.1f, 0.9f);
        Assert.InRange(shop.Alpha, reached, reached + 0.3f);
        ui.Run(0.5f);
        Assert.Equal(1, shop.Alpha);
    }

    [Fact]
    public void A_panel_that_moves_the_selection_itself_keeps_the_keys_off_its_controls()
    {
        var button = new Button().Size(100, 100);
        var panel = ui.Show(new SelfMovingPanel(button));
        panel.Show();
        ui.Run(0.5f);
        Assert.Equal((NavigationMode.None, NavigationMode.Automatic), (button.Navigation.Mode, panel.CacheNavigation[button].Mode));
        panel.GiveBack();
        Assert.Equal(NavigationMode.Automatic, button.Navigation.Mode);
    }

    sealed class SelfMovingPanel : UIBehaviourCanvasGroup
    {
        public SelfMovingPanel(Button button)
        {
            _selfControlNavigation = true;
            Add(button);
        }

        public void GiveBack() => RestoreNavigation();
    }

    [Fact]
    public void A_released_screen_plays_its_way_out_and_a_new_one_takes_its_place()
    {
        var shop = Open(UIKey.Shop);
        ui.Screens.ReleaseUI(UIKey.Shop);
        Assert.Null(ui.Screens.GetUI<PlainScreen>(UIKey.Shop));
        Assert.True(shop.IsAlive());
        ui.Run(0.5f);
        Assert.False(shop.IsAlive());
        Assert.NotSame(shop, ui.Get<PlainScreen>(UIKey.Shop));
    }

    [Fact]
    public void A_sequence_passes_over_what_has_nothing_to_show_and_pauses_once_for_each_other()
    {
        var sequence = ui.Screens.Run(UISequencer.PlaySequence([UIKey.PauseMenu, UIKey.Shop, UIKey.Blacksmith]));
        ui.Run(0.3f);
        Assert.False(ui.Screens.GetUI<PlainScreen>(UIKey.PauseMenu)!.Visible);
        var shop = ui.Screens.GetUI<PlainScreen>(UIKey.Shop)!;
        Assert.True(shop.IsUIActive);
        shop.Hide();
        ui.Run(0.2f);
        Assert.Null(ui.Screens.GetUI<PlainScreen>(UIKey.Blacksmith));
        ui.Run(0.2f);
        ui.Screens.GetUI<PlainScreen>(UIKey.Blacksmith)!.Hide();
        ui.Run(0.4f);
        Assert.False(sequence.IsRunning);
    }

    [Fact]
    public void A_question_is_answered_once_and_may_be_followed_by_the_next()
    {
        var popup = ui.Get<UIConfirmationPopup>(UIKey.ConfirmationPopup);
        int answers = 0;
        popup.OnClickConfirm += () =>
        {
            answers++;
            popup.Show();
        };
        popup.Show();
        popup.Show();
        ui.Run(0.5f);
        ui.Tap("escape");
        Assert.True(popup.IsShowing);
        ui.Click(popup.First!);
        ui.Run(0.5f);
        Assert.Equal((1, true), (answers, popup.Visible));
        ui.Click(popup.First!);
        ui.Run(0.5f);
        Assert.Equal((1, false), (answers, popup.Visible));
    }

    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.3f)]
    [InlineData(0.45f)]
    public void A_question_is_never_confirmed_by_those_who_turn_to_no(float seconds)
    {
        var popup = ui.Get<UIConfirmationPopup>(UIKey.ConfirmationPopup);
        string answer = "";
        popup.OnClickConfirm += () => answer += "yes";
        popup.OnClickCancel += () => answer += "no";
        ui.Tap("unbound");
        popup.Show();
        ui.Run(seconds);
        ui.Tap("a");
        ui.Run(0.15f);
        ui.Tap("enter");
        ui.Run(0.5f);
        ui.Tap("enter");
        Assert.Equal("no", answer);
    }
}

/// <summary>Two buttons side by side, closed by the back action.</summary>
sealed class PlainScreen : UIBehaviourInputAction, IUIQueueable
{
    readonly bool offersSomething;

    public PlainScreen() : this(offersSomething: true) { }

    public PlainScreen(bool offersSomething)
    {
        this.offersSomething = offersSomething;
        Second = new Button(() => Clicks++).Size(100, 100);
        Add(Row(50, First = new Button(() => Clicks++).Size(100, 100), Second));
    }

    public Button Second { get; }
    public int Clicks { get; private set; }
    /// <summary>How many times its input handlers are currently subscribed.</summary>
    public int Listens { get; private set; }
    public bool IsUIActive { get; set; }
    public bool IsCanActive() => offersSomething;
    public void QueueShow() => Show();

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        IsUIActive = true;
    }
    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        IsUIActive = false;
    }
    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        _input!.OnCancelActionUI += BackActionProcess;
        Listens++;
    }
    protected override void DisableUIAction()
    {
        _input!.OnCancelActionUI -= BackActionProcess;
        Listens--;
        base.DisableUIAction();
    }
}
