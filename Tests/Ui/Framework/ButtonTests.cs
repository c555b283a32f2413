using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Ui.MultiTargetButton;

namespace Kelvara.Tests.Ui;

public sealed class ButtonTests : IDisposable
{
    readonly TestUi ui = new();
    readonly List<string> heard = [];

    public void Dispose() => ui.Dispose();

    MultiTargetButton Button(bool holdable = false)
    {
        var button = new MultiTargetButton(() => heard.Add("click")) { Holdable = holdable }.Size(100, 100);
        button.OnLongPress += () => heard.Add("long");
        return ui.Show(button);
    }

    [Fact]
    public void Each_change_of_state_is_told_once()
    {
        var button = Button();
        var states = new List<ButtonState>();
        ActionManager.OnButtonStateChanged += (_, state) => states.Add(state);
        ui.Point(button);
        ui.Mouse.Press("leftButton");
        ui.Step();
        button.RefreshState();
        ui.Mouse.Release("leftButton");
        ui.Step();
        ui.Canvas.Events.Select(null);
        button.Interactable = false;
        ui.Canvas.Interactable = false;
        Assert.Equal([ButtonState.Highlighted, ButtonState.Pressed, ButtonState.Selected, ButtonState.Highlighted, ButtonState.Disabled], states);
    }

    [Theory]
    [InlineData(0.2f, false, "click")]
    [InlineData(0.4f, false, "long")]
    [InlineData(0.2f, true, "click")]    // dragged off: it still clicks where it is let go
    [InlineData(0.4f, true, "click")]    // and never becomes a long press
    public void A_press_is_a_click_or_a_long_press(float seconds, bool leaves, string expected)
    {
        var button = Button(holdable: true);
        ui.Point(button);
        ui.Mouse.Press("leftButton");
        ui.Step();
        if (leaves) ui.Point(Vector2.One);
        ui.Run(seconds);
        ui.Mouse.Release("leftButton");
        ui.Step();
        Assert.Equal([expected], heard);
    }

    [Theory]
    [InlineData(true, "long click")]
    [InlineData(false, "click click")]
    public void A_card_is_held_to_be_read_only_on_a_touch_screen(bool isTouched, string expected)
    {
        var card = ui.Show(new MultiTargetButton(() => heard.Add("click")) { HoldableByTouch = true }.Size(100, 100));
        card.OnLongPress += () => heard.Add("long");
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        GameCore.InputManager.EnableUIActions();
        foreach (float seconds in (float[])[0.4f, 0.2f])
        {
            if (isTouched) Finger.All[0].Touch(screen, card.CanvasCentre);
            else ui.Point(card);
            if (!isTouched) ui.Mouse.Press("leftButton");
            ui.Run(seconds);
            if (isTouched) Finger.All[0].Lift(screen);
            else ui.Mouse.Release("leftButton");
            ui.Run(0.1f);
        }

        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Theory]
    [InlineData(60, 1)]     // a thumb that drifts a little over the edge
    [InlineData(200, 0)]    // a player who changed their mind
    public void A_card_is_not_bought_by_a_finger_that_slides_off_it(float distance, int clicks)
    {
        var card = ui.Show(new MultiTargetButton(() => heard.Add("click")) { HoldableByTouch = true }.Size(100, 100));
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        GameCore.InputManager.EnableUIActions();
        Finger.All[0].Touch(screen, card.CanvasCentre);
        ui.Run(0.1f);
        Finger.All[0].Touch(screen, card.CanvasCentre + new Vector2(distance, 0));
        ui.Run(0.1f);
        Finger.All[0].Lift(screen);
        ui.Run(0.1f);
        Assert.Equal(clicks, heard.Count);
    }

    [Theory]
    [InlineData(15, 1)]
    [InlineData(25, 0)]
    public void A_finger_also_presses_what_is_just_beside_its_middle(float distance, int clicks)
    {
        var button = Button();
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger.All[0].Touch(screen, button.CanvasCentre + new Vector2(0, 50 + distance));
        ui.Step();
        Finger.All[0].Lift(screen);
        ui.Step();
        Assert.Equal(clicks, heard.Count);
    }

    /// <summary>The fingers 0 to 2 touch the button (+), are lifted (-) or cancelled by the system (x). The mouse (m) clicks it.</summary>
    [Theory]
    [InlineData("0+ 0-", 1)]
    [InlineData("0+ 0x", 0)]
    [InlineData("0+1+2+ 0- 1- 2-", 1)]     // a palm
    [InlineData("0+ 1+ 0- 1-", 1)]
    [InlineData("0+ 1+ 1- 1+ 1- 0-", 2)]   // two taps beside a resting finger
    [InlineData("0+ 0-1+ 1-", 2)]          // two fingers in turn
    [InlineData("0+ m 0-", 2)]
    public void No_touch_presses_a_button_twice(string steps, int clicks)
    {
        var button = Button(holdable: true);
        ui.Point(button);
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        foreach (string step in steps.Split(' '))
        {
            if (step == "m") ui.Mouse.Tap("leftButton");
            for (int i = 0; i + 1 < step.Length; i += 2)
            {
                var finger = Finger.All[step[i] - '0'];
                if (step[i + 1] == '+') finger.Touch(screen, button.CanvasCentre + new Vector2(20 * (step[i] - '0'), 0));
                else if (step[i + 1] == '-') finger.Lift(screen);
                else finger.Cancel(screen);
            }

            ui.Step();
            ui.Step();
            ui.Step();
        }

        Assert.Equal(clicks, heard.Count);
        Assert.NotEqual(UiState.Pressed, button.State);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_held_button_is_not_clicked_when_the_window_loses_the_focus(bool holdable)
    {
        ui.Point(Button(holdable));
        ui.Mouse.Press("leftButton");
        ui.Step();
        ui.Mouse.ReleaseAll();
        ui.Step();
        Assert.Empty(heard);
    }

    [Fact]
    public void The_mouse_clicks_where_it_rested_during_a_touch()
    {
        ui.Point(Button());
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger.All[0].Touch(screen, Vector2.One);
        ui.Step();
        Finger.All[0].Lift(screen);
        ui.Run(0.1f);
        ui.Mouse.Tap("leftButton");
        ui.Step();
        Assert.Equal(["click"], heard);
    }

    [Theory]
    [InlineData(0.9f, "start cancel")]
    [InlineData(1.1f, "start submit cancel")]
    public void A_hold_acts_after_a_second_of_real_time(float seconds, string expected)
    {
        var element = ui.Show(new Selectable().Size(100, 100));
        var bar = new Picture();
        var hold = element.Object.Add(new UIButton(bar));
        hold.OnButtonHoldStart += _ => heard.Add("start");
        hold.OnButtonSubmit += _ => heard.Add("submit");
        hold.OnButtonHoldCancel += _ => heard.Add("cancel");
        ui.World.Time.Scale = 0;
        ui.Point(element);
        ui.Mouse.Press("leftButton");
        ui.Run(seconds);
        ui.Mouse.Release("leftButton");
        ui.Step();
        Assert.Equal((expected, 0f), (string.Join(' ', heard), bar.Fill));
    }

    [Fact]
    public void A_hold_that_is_switched_off_ends()
    {
        var element = ui.Show(new Selectable().Size(100, 100));
        element.Object.Add(new UIButton()).OnButtonHoldCancel += _ => heard.Add("cancel");
        ui.Point(element);
        ui.Mouse.Press("leftButton");
        ui.Run(0.5f);
        element.Visible = false;
        Assert.Equal(["cancel"], heard);
        Assert.Equal(0, ui.World.Input.LastRumble.Seconds);
    }

    [Fact]
    public void Every_movement_starts_from_the_element_at_rest()
    {
        var element = ui.Show(new Picture().Size(100, 100));
        var grow = new UITweenBehaviourSO { IsDoScale = true, DoScaleArg = new(1.2f), IsDoAnchorPos = true, DoAnchorPosArg = new(PositionOffset: new(10, 0)) };
        var tweening = element.Object.Add(new UITweening(element) { TweenBehaviourBlock = new(PressedBehaviour: grow, HighlightedBehaviour: grow) });
        ui.World.Time.Scale = 0;
        tweening.Play(ButtonState.Pressed);
        ui.Run(1);
        tweening.Play(ButtonState.Highlighted);
        ui.Run(1);
        Assert.Equal((1.2f, 10f), (element.Scale.X, element.AnchoredPosition.X));
        tweening.Play(ButtonState.Normal);
        Assert.Equal((1f, 0f), (element.Scale.X, element.AnchoredPosition.X));
    }

    [Fact]
    public void A_movement_with_an_interval_runs_back_and_starts_anew()
    {
        var element = ui.Show(new Picture().Size(100, 100));
        var grow = new UITweenBehaviourSO { IsLoop = true, LoopCount = 1, LoopInterval = 1.5f, IsDoScale = true, DoScaleArg = new(2) };
        var tweening = element.Object.Add(new UITweening(element) { TweenBehaviourBlock = new(grow) });
        tweening.Play(ButtonState.Normal);
        var seen = new List<float>();
        foreach (float seconds in (float[])[0.6f, 0.9f, 0.3f, 0.5f])
        {
            ui.Run(seconds);
            seen.Add(MathF.Round(element.Scale.X, 1));
        }

        Assert.Equal((true, 1f, 1f, true), (seen[0] > 1.5f, seen[1], seen[2], seen[3] > 1.5f));
        tweening.ResetSequence();
        ui.Run(3);
        Assert.Equal(1, element.Scale.X);
    }

    [Fact]
    public void A_lock_flips_with_each_click()
    {
        var toggle = ui.Show(new UILockToggleButton());
        toggle.OnToggleButton += on => heard.Add(on.ToString());
        ui.Click(toggle);
        ui.Click(toggle);
        Assert.Equal(["True", "False"], heard);
    }
}
