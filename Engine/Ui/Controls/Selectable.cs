namespace Kelvara.Engine.Ui;

public enum UiState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>How a state tints and scales a selectable.</summary>
public readonly record struct StateLook(Color Tint, float Scale = 1);

public sealed record ButtonLook(StateLook Normal, StateLook Highlighted, StateLook Pressed, StateLook Selected, StateLook Disabled)
{
    static readonly StateLook plain = new(Color.White);
    /// <summary>A look with no visual change in any state.</summary>
    public static readonly ButtonLook None = new(plain, plain, plain, plain, plain);

    public float FadeSeconds { get; init; } = 0.1f;

    public StateLook this[UiState s] => s switch
    {
        UiState.Highlighted => Highlighted,
        UiState.Pressed => Pressed,
        UiState.Selected => Selected,
        UiState.Disabled => Disabled,
        _ => Normal,
    };
}

public enum NavigationMode { None, Horizontal, Vertical, Automatic, Explicit }

/// <summary>The keyboard and gamepad navigation settings of a selectable. It is a value, so it can be saved and restored.</summary>
public readonly record struct UiNavigation(NavigationMode Mode, bool WrapAround = false, Selectable? Up = null,
    Selectable? Down = null, Selectable? Left = null, Selectable? Right = null)
{
    public static readonly UiNavigation None = new(NavigationMode.None), Automatic = new(NavigationMode.Automatic);
}

/// <summary>The base of all controls that can be selected by keyboard, gamepad or pointer. It shows its state by tint, scale and a frame.</summary>
public class Selectable : Picture, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    bool inside, selected;
    internal bool IsHeld;
    StateLook shown = new(Color.White);

    public Selectable() => IsTarget = true;

    public UiState State { get; private set; }
    /// <summary>True while the pointer or the finger that acts as one is on the control.</summary>
    protected bool IsPointedAt => inside;
    public ButtonLook Look { get; set; } = ButtonLook.None;
    /// <summary>The frame shown while the control is selected by keyboard or gamepad.</summary>
    public Picture? SelectionFrame { get; protected set; }
    public UiNavigation Navigation { get; set; } = UiNavigation.Automatic;

    public event Action? OnSelected;

    /// <summary>Returns the next selectable in a direction, or null if there is none.</summary>
    public Selectable? Next(Vector2 way) => way.Y > 0 ? FindUp() : way.Y < 0 ? FindDown() : way.X < 0 ? FindLeft() : FindRight();

    protected virtual Selectable? FindUp() => Navigation.Mode == NavigationMode.Explicit ? Navigation.Up : Search(new(0, 1));
    protected virtual Selectable? FindDown() => Navigation.Mode == NavigationMode.Explicit ? Navigation.Down : Search(new(0, -1));
    protected virtual Selectable? FindLeft() => Navigation.Mode == NavigationMode.Explicit ? Navigation.Left : Search(new(-1, 0));
    protected virtual Selectable? FindRight() => Navigation.Mode == NavigationMode.Explicit ? Navigation.Right : Search(new(1, 0));

    Selectable? Search(Vector2 way)
    {
        bool allowed = Navigation.Mode switch
        {
            NavigationMode.Automatic => true,
            NavigationMode.Horizontal => way.X != 0,
            NavigationMode.Vertical => way.Y != 0,
            _ => false,
        };
        if (!allowed || Canvas is not { Events: { Scope: { } scope } events } canvas) return null;
        if (events.Best(scope, CanvasCentre, way, this) is { } next) return next;
        // Wrap around to the far end of the same row or column.
        return Navigation.WrapAround ? events.Best(scope, CanvasCentre - way * canvas.Size, way, this) : null;
    }

    protected override void OnEnable()
    {
        Canvas?.Selectables.Add(this);
        RefreshState(instant: true);
    }
    protected override void OnDisable()
    {
        Canvas?.Selectables.Remove(this);
        inside = IsHeld = false;
    }

    public void RefreshState(bool instant = false)
    {
        State = !IsInteractable() ? UiState.Disabled : IsHeld ? UiState.Pressed : selected ? UiState.Selected : inside ? UiState.Highlighted : UiState.Normal;
        ShowState(State, instant);
    }

    /// <summary>Updates the visuals for a state. It is called on every pointer or selection event, even if the state is unchanged.</summary>
    protected virtual void ShowState(UiState state, bool instant)
    {
        if (SelectionFrame is { } f) f.Visible = selected && state != UiState.Disabled && Canvas is { Events.Input.UsesPointer: false };
        var look = Look[state];
        if (instant)
        {
            ShowNow(look);
        }
        else if (look != shown)
        {
            this.TintTo(look.Tint, Look.FadeSeconds).Unscaled();
            this.ScaleTo(look.Scale, Look.FadeSeconds).Unscaled();
        }
        shown = look;
    }

    void ShowNow(StateLook look)
    {
        if (look != shown || Look != ButtonLook.None)
        {
            Tint = look.Tint;
            Scale = new(look.Scale);
        }
        shown = look;
    }

    public virtual void OnPointerEnter(UiEvent e)
    {
        inside = true;
        RefreshState();
    }
    public virtual void OnPointerExit(UiEvent e)
    {
        inside = false;
        RefreshState();
    }
    public virtual void OnPointerDown(UiEvent e)
    {
        IsHeld = true;
        RefreshState();
    }
    public virtual void OnPointerUp(UiEvent e)
    {
        IsHeld = false;
        RefreshState();
    }
    public virtual void OnSelect()
    {
        selected = true;
        RefreshState();
        OnSelected?.Invoke();
    }
    public virtual void OnDeselect()
    {
        selected = false;
        RefreshState();
    }
}
