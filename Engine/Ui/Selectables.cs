namespace Kelvara.Engine.Ui;

public enum UiState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>How a state tints and scales a selectable.</summary>
public readonly record struct StateLook(Color Tint, float Scale = 1);
public sealed record ButtonLook(StateLook Normal, StateLook Highlighted, StateLook Pressed, StateLook Selected, StateLook Disabled)
{
    public StateLook this[UiState s] => s switch { UiState.Highlighted => Highlighted, UiState.Pressed => Pressed, UiState.Selected => Selected, UiState.Disabled => Disabled, _ => Normal };
}

/// <summary>An element that the keys can reach. Shows its state by tint, scale and a frame.</summary>
public class Selectable : Picture, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    const float FadeSeconds = 0.1f;
    bool inside, held, selected;
    StateLook shown;

    public Selectable() => IsTarget = true;

    public UiState State { get; private set; }
    public ButtonLook Look { get; set; } = Style.ButtonLook;
    /// <summary>Drawn round it while it is selected.</summary>
    public Picture? SelectionFrame { get; protected set; }
    public bool Navigable { get; set; } = true;
    /// <summary>Overrides of the automatic search.</summary>
    public Selectable? Up { get; set; }
    public Selectable? Down { get; set; }
    public Selectable? Left { get; set; }
    public Selectable? Right { get; set; }

    public event Action? OnSelected;

    public virtual Selectable? Next(Vector2 way) =>
        (way.Y > 0 ? Up : way.Y < 0 ? Down : way.X < 0 ? Left : Right) ?? Canvas!.Events.Best(Canvas.Events.Focus!, CanvasCentre, way, this);

    protected override void OnEnable() { Canvas?.Selectables.Add(this); RefreshState(instant: true); }
    protected override void OnDisable() { Canvas?.Selectables.Remove(this); inside = held = false; }

    public void RefreshState(bool instant = false)
    {
        State = !IsInteractable() ? UiState.Disabled : held ? UiState.Pressed : selected ? UiState.Selected : inside ? UiState.Highlighted : UiState.Normal;
        ShowState(State, instant);
    }

    /// <summary>Called at every event, also when the state stays the same.</summary>
    protected virtual void ShowState(UiState state, bool instant)
    {
        if (SelectionFrame is { } f) f.Visible = selected && state != UiState.Disabled && Canvas is { Events.Controls.UsesPointer: false };
        var look = Look[state];
        if (instant)
        {
            ShowNow(look);
        }
        else if (look != shown)
        {
            this.TintTo(look.Tint, FadeSeconds).Unscaled();
            this.ScaleTo(look.Scale, FadeSeconds).Unscaled();
        }
        shown = look;
    }

    protected void ShowNow(StateLook look) => (Tint, Scale, shown) = (look.Tint, new(look.Scale), look);

    public virtual void OnPointerEnter(UiEvent e) { inside = true; RefreshState(); }
    public virtual void OnPointerExit(UiEvent e) { inside = false; RefreshState(); }
    public virtual void OnPointerDown(UiEvent e) { held = true; RefreshState(); }
    public virtual void OnPointerUp(UiEvent e) { held = false; RefreshState(); }
    public virtual void OnSelect() { selected = true; RefreshState(); OnSelected?.Invoke(); }
    public virtual void OnDeselect() { selected = false; RefreshState(); }
}

/// <summary>Does something when clicked, submitted or called by its shortcut.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    public Button(Action? click = null) => OnClick += click;

    public event Action? OnClick;
    /// <summary>Works wherever the selection is, while its screen has the focus.</summary>
    public InputAction? Shortcut { get; set; }

    public void OnPointerClick(UiEvent e) => Click();
    public void OnSubmit() => Submit();

    /// <summary>A click from the keys: shown as a press, then the click.</summary>
    public void Submit()
    {
        if (!IsInteractable()) return;
        ShowNow(Look.Pressed);
        RefreshState();
        Click();
    }

    protected virtual void Click() { if (IsInteractable()) OnClick?.Invoke(); }
}

/// <summary>The glyph of an action for the device in use.</summary>
public sealed class KeyHint(InputAction action, float height) : Picture
{
    Sprite? last;

    protected override void OnFrame()
    {
        Sprite = action.Hint(Canvas!.Events.Controls.UsesPad);
        if (Sprite == last) return;
        last = Sprite;
        SizeDelta = new(height * Sprite.Width / Sprite.Height, height);
    }
}

/// <summary>On or off.</summary>
public class Toggle : Button
{
    public Toggle(Action<bool>? changed = null) => OnChanged += changed;

    public event Action<bool>? OnChanged;
    public bool IsOn { get; private set; }

    /// <summary>Without telling the listeners.</summary>
    public void Set(bool on) { IsOn = on; ShowOn(); }
    protected virtual void ShowOn() { }
    protected override void Click()
    {
        if (!IsInteractable()) return;
        Set(!IsOn);
        OnChanged?.Invoke(IsOn);
    }
}

/// <summary>Beside any selectable: acts after a press was held for some time, by pointer or key. Letting go early takes it back.</summary>
public sealed class Hold(float seconds, Action done) : Component, IPointerDown, IPointerUp
{
    Selectable button = null!;     // set in OnCreate
    Picture bar = null!;
    float progress;
    bool byPointer, byKey, spent;

    protected override void OnCreate()
    {
        button = Object.Require<Selectable>();
        button.Add(bar = new Picture("row") { Color = Style.Danger.Fade(0.75f), FillMode = FillMode.Right, Fill = 0, Floats = true }.Stretch(11, 11, 11, 17));
        bar.Object.SiblingIndex = 0;
    }

    public void OnPointerDown(UiEvent e) => (byPointer, spent) = (true, false);
    public void OnPointerUp(UiEvent e) => byPointer = false;

    protected override void OnFrame()
    {
        var events = button.Canvas!.Events;
        bool key = events.Selected == button && events.Controls.IsDown(UiActions.Submit);
        if (key && !byKey) spent = false;
        byKey = key;
        bool on = (byKey || byPointer) && !spent && button.IsInteractable();
        bar.Fill = progress = on ? progress + Time.RealDelta / seconds : MathF.Max(0, progress - Time.RealDelta * 4);
        if (progress < 1) return;
        (progress, spent) = (0, true);
        done();
    }

    protected override void OnDisable() => (progress, byPointer, byKey, spent) = (0, false, false, true);
}
