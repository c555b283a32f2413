using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>The colours of a button's states.</summary>
public sealed record ColorBlock
{
    public Color NormalColor { get; init; } = Color.White;
    public Color HighlightedColor { get; init; } = new(0.96f, 0.96f, 0.96f);
    public Color PressedColor { get; init; } = new(0.78f, 0.78f, 0.78f);
    public Color SelectedColor { get; init; } = new(0.96f, 0.96f, 0.96f);
    public Color DisabledColor { get; init; } = new(0.78f, 0.78f, 0.78f, 0.5f);
    public float ColorMultiplier { get; init; } = 1;
    public float FadeDuration { get; init; } = 0.1f;

    internal Color Of(MultiTargetButton.ButtonState state) => state switch
    {
        MultiTargetButton.ButtonState.Highlighted => HighlightedColor,
        MultiTargetButton.ButtonState.Pressed => PressedColor,
        MultiTargetButton.ButtonState.Selected => SelectedColor,
        MultiTargetButton.ButtonState.Disabled => DisabledColor,
        _ => NormalColor,
    };
}

/// <summary>Puts a sprite into a picture when the button enters a state.</summary>
public sealed record SpriteSwapData(Picture? targetGraphic, MultiTargetButton.ButtonState buttonStateTarget, Sprite? sprite);

/// <summary>The button of most screens. It shows its state on any number of targets,
/// supports long presses, and raises every state change on the event bus.</summary>
public class MultiTargetButton : Button
{
    /// <summary>The states of the button. The first five match <see cref="UiState"/>.</summary>
    public enum ButtonState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4, Holding = 5 }

    [Flags]
    public enum ButtonTransition { None = 0, ColorTint = 1, UITween = 2, SpriteSwap = 4, FeedbackPlayer = 8, All = -1 }

    static readonly float s_holdTime = 0.3f;
    bool _isHolding, _canHold;
    Routine? longPress;

    public MultiTargetButton(Action? click = null) : base(click) => Object.Add(new UISelectAbleSoundEventListener());

    /// <summary>If true, holding for 0.3 s raises the long press, and only a shorter press clicks, on its release.</summary>
    public bool Holdable { get; init; }
    /// <summary>Makes the button holdable on touch screens, where a long press shows what pointing shows elsewhere.
    /// A finger that slides off it presses nothing.</summary>
    public bool HoldableByTouch { get; init; }
    /// <summary>The effects that show the state in addition to the button's own look.</summary>
    public ButtonTransition MultiTargetTransition { get; init; }
    public ColorBlock Colors { get; init; } = new();
    public List<Graphic> TargetGraphics { get; } = [];
    public List<UITweening> Tweens { get; } = [];
    public List<SpriteSwapData> SpriteSwapDatas { get; } = [];
    public List<UIFeedback> Feedbacks { get; } = [];

    public ButtonState CurrentState { get; private set; }

    // These override the neighbours that automatic navigation would find.
    public Selectable? UpSelectable { get; set; }
    public Selectable? DownSelectable { get; set; }
    public Selectable? LeftSelectable { get; set; }
    public Selectable? RightSelectable { get; set; }

    public event Action<ButtonState, ButtonState>? OnButtonStateChange;    // previous state, new state
    public event Action? OnLongPress;

    protected override void ShowState(UiState state, bool instant)
    {
        base.ShowState(state, instant);
        var now = (ButtonState)state;
        if (!Object.ActiveInHierarchy || now == CurrentState) return;
        var before = CurrentState;
        if (MultiTargetTransition.HasFlag(ButtonTransition.ColorTint)) TintTargetGraphicsColor(TargetGraphics, Colors.Of(now), instant);
        if (MultiTargetTransition.HasFlag(ButtonTransition.UITween)) PlayTweens(Tweens, now);
        if (MultiTargetTransition.HasFlag(ButtonTransition.SpriteSwap)) SpriteSwap(SpriteSwapDatas, now);
        if (MultiTargetTransition.HasFlag(ButtonTransition.FeedbackPlayer)) PlayFeedback(Feedbacks, now, before);
        CurrentState = now;
        OnButtonStateChange?.Invoke(before, now);
        ActionManager.OnButtonStateChanged?.Invoke(this, now);
    }

    protected virtual void TintTargetGraphicsColor(IReadOnlyList<Graphic> graphics, Color color, bool instant)
    {
        float m = Colors.ColorMultiplier;
        color = new(color.R * m, color.G * m, color.B * m, color.A * m);
        foreach (var graphic in graphics) graphic.TintTo(color, instant ? 0 : Colors.FadeDuration).Unscaled();
    }

    protected virtual void PlayTweens(IReadOnlyList<UITweening> tweens, ButtonState state)
    {
        foreach (var tween in tweens) tween.Play(state);
    }

    /// <summary>Applies the sprites of a state. A swapped sprite stays until another state replaces it.</summary>
    protected virtual void SpriteSwap(IReadOnlyList<SpriteSwapData> spriteSwaps, ButtonState state)
    {
        foreach (var swap in spriteSwaps)
            if (swap.buttonStateTarget == state && swap is { targetGraphic: { } picture, sprite: { } sprite }) picture.Sprite = sprite;
    }

    protected virtual void PlayFeedback(IReadOnlyList<UIFeedback> feedbacks, ButtonState state, ButtonState previousState)
    {
        foreach (var feedback in feedbacks)
        {
            if (feedback.State == state) feedback.Play(forward: true);
            else if (feedback.State == previousState) feedback.Play(forward: false);
            else feedback.ResetToStart();
        }
    }

    // ---- long press ----
    public override void OnPointerDown(UiEvent e)
    {
        base.OnPointerDown(e);
        _canHold = Holdable || (HoldableByTouch && UITextStylist.UsesTouch);
        if (!_canHold) return;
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
        if (!_canHold) return;
        longPress?.Stop();
        if (!_isHolding && !e.IsClickCancelled && (Holdable || IsPointedAt)) Click();
    }

    public override void OnPointerClick(UiEvent e)
    {
        if (!_canHold) base.OnPointerClick(e);
    }

    public override void OnSubmit()
    {
        base.OnSubmit();
        ShakePreset.UIInteract();
    }

    // ---- navigation ----
    protected override Selectable? FindUp() => Override(UpSelectable) ?? base.FindUp();
    protected override Selectable? FindDown() => Override(DownSelectable) ?? base.FindDown();
    protected override Selectable? FindLeft() => Override(LeftSelectable) ?? base.FindLeft();
    protected override Selectable? FindRight() => Override(RightSelectable) ?? base.FindRight();

    Selectable? Override(Selectable? other) => Navigation.Mode == NavigationMode.Automatic ? other : null;
}
