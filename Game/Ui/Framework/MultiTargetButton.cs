using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The button of most screens: shows its state on any number of targets, can be held for a long press, and tells the bus of every change.</summary>
public class MultiTargetButton(Action? click = null) : Button(click)
{
    /// <summary>The first five are those of the UI toolkit.</summary>
    public enum ButtonState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4, Holding = 5 }

    [Flags]
    public enum ButtonTransition { None = 0, ColorTint = 1, UITween = 2, SpriteSwap = 4, FeedbackPlayer = 8 }

    static readonly float s_holdTime = 0.3f;
    bool _isHolding;
    Routine? longPress;

    /// <summary>A press of 0.3 s is a long press; the click then comes with the release.</summary>
    public bool Holdable { get; init; }
    public ButtonState CurrentState { get; private set; }

    // Where automatic navigation leads instead of its own search.
    public Selectable? UpSelectable { get; set; }
    public Selectable? DownSelectable { get; set; }
    public Selectable? LeftSelectable { get; set; }
    public Selectable? RightSelectable { get; set; }

    public event Action<ButtonState, ButtonState>? OnButtonStateChange;    // before, now
    public event Action? OnLongPress;

    protected override void ShowState(UiState state, bool instant)
    {
        base.ShowState(state, instant);
        var now = (ButtonState)state;
        if (!Object.ActiveInHierarchy || now == CurrentState) return;
        var before = CurrentState;
        CurrentState = now;
        OnButtonStateChange?.Invoke(before, now);
        ActionManager.OnButtonStateChanged?.Invoke(this, now);
    }

    // ---- long press ----
    public override void OnPointerDown(UiEvent e)
    {
        base.OnPointerDown(e);
        if (!Holdable) return;
        _isHolding = false;
        longPress?.Stop();
        longPress = After(s_holdTime, OnPointerLongPress);
    }

    public override void OnPointerExit(UiEvent e)
    {
        base.OnPointerExit(e);
        longPress?.Stop();
    }

    protected virtual void OnPointerLongPress()
    {
        _isHolding = true;
        OnLongPress?.Invoke();
        OnPointerUp(Canvas!.Events.Current);
    }

    public override void OnPointerUp(UiEvent e)
    {
        base.OnPointerUp(e);
        if (!Holdable) return;
        longPress?.Stop();
        if (!_isHolding) Click();
    }

    public override void OnPointerClick(UiEvent e)
    {
        if (!Holdable) base.OnPointerClick(e);
    }

    // ---- navigation ----
    protected override Selectable? FindUp() => Override(UpSelectable) ?? base.FindUp();
    protected override Selectable? FindDown() => Override(DownSelectable) ?? base.FindDown();
    protected override Selectable? FindLeft() => Override(LeftSelectable) ?? base.FindLeft();
    protected override Selectable? FindRight() => Override(RightSelectable) ?? base.FindRight();

    Selectable? Override(Selectable? other) => Navigation.Mode == NavigationMode.Automatic ? other : null;
}
