namespace Kelvara.Engine.Ui;

/// <summary>The editing keys of an input field.</summary>
public enum EditKey { Left, Right, Home, End, Backspace, Delete, Enter, Escape, Up, Down }

/// <summary>The device-independent UI input of one frame. It is filled from the
/// input system before events are processed, or directly by a test.</summary>
public sealed class UiInput
{
    static readonly (string Control, EditKey Key)[] editKeys =
    [
        ("leftArrow", EditKey.Left), ("rightArrow", EditKey.Right), ("home", EditKey.Home), ("end", EditKey.End),
        ("backspace", EditKey.Backspace), ("delete", EditKey.Delete), ("enter", EditKey.Enter), ("escape", EditKey.Escape),
        ("upArrow", EditKey.Up), ("downArrow", EditKey.Down),
    ];

    readonly List<Finger> landed = [];    // They wait to become the pointer.
    Vector2 seenAt = new(float.NaN);
    bool isClickDue;    // The mouse or pen clicked while a finger was the pointer.
    internal bool Pressed, Released, Cancelled;

    /// <summary>The key presses that wait to be processed, in their order: navigation directions, and zero for submit.</summary>
    internal Queue<Vector2> Presses { get; } = [];

    /// <summary>The pointer position in canvas units, with y up.</summary>
    public Vector2 Pointer { get; set; } = new(-1, -1);
    /// <summary>The mouse wheel movement of this frame in notches. Up is positive.</summary>
    public Vector2 Wheel { get; set; }
    /// <summary>False while keyboard or gamepad is in use. There is then no cursor or hover, and the selected control shows a frame.</summary>
    public bool UsesPointer { get; set; } = true;
    public bool IsHeld { get; private set; }
    /// <summary>The finger that the pointer follows, or null if the pointer is none.</summary>
    public Finger? Finger { get; private set; }
    /// <summary>The navigation direction that is being held, snapped to its dominant axis.</summary>
    public Vector2 Way { get; private set; }
    /// <summary>The text typed since the last frame, for the input field that is being edited.</summary>
    public string Typed { get; set; } = "";
    /// <summary>The unfinished text that an input method is composing, as for Chinese, Japanese and Korean.</summary>
    public string Composing { get; set; } = "";
    public List<EditKey> Edits { get; } = [];

    /// <summary>Presses the pointer button. A press and release within one frame counts as a click.</summary>
    public void Press() => IsHeld = Pressed = true;
    /// <param name="isCancelled">True if nothing is to be clicked.</param>
    public void Release(bool isCancelled = false)
    {
        Released |= IsHeld;
        Cancelled |= IsHeld && isCancelled;
        IsHeld = false;
    }

    /// <summary>Hands a finger to the caller, which follows it until it is lifted. The pointer ends what it pressed, and waits for the next one.</summary>
    public void Take(Finger finger)
    {
        landed.Remove(finger);
        if (finger != Finger) return;
        Release();
        LeaveScreen();
    }

    /// <summary>Queues a submit. Several in a row count once, or those of a slow frame would act long after the key was pressed.</summary>
    public void Submit()
    {
        if (Presses.Count == 0 || Presses.Last() != default) Presses.Enqueue(default);
    }

    /// <summary>Moves the selection one step, and then on and on until another direction or zero is given.</summary>
    public void MoveSelection(Vector2 way)
    {
        Way = way;
        if (way != default) Presses.Enqueue(way);
    }

    /// <summary>Moves the selection by a stick or a directional pad.</summary>
    public void Navigate(Vector2 push)
    {
        // A thumb is never quite still. It keeps the way that it began with until it has turned by 60 degrees.
        if (Vector2.Dot(push, Way) <= push.Length() / 2) MoveSelection(SnapToAxis(push));
    }

    internal static Vector2 SnapToAxis(Vector2 way) =>
        MathF.Abs(way.X) > MathF.Abs(way.Y) ? new(MathF.Sign(way.X), 0) : new(0, MathF.Sign(way.Y));

    /// <summary>Reads the pointer and editing keys from the devices. If there are no devices, values set by a test are kept.</summary>
    internal void Read(InputSystem system, UiCanvas canvas)
    {
        if (system.Devices.Count == 0) return;
        UsesPointer = system.Cursor.IsVisible;
        if (Finger != null && !IsHeld) LeaveScreen();    // A lifted finger points at nothing.
        for (int i = 0; i < system.Devices.Count; i++)     // PERF: a foreach over the interface would allocate
        {
            var device = system.Devices[i];
            if (device.Layout == DeviceLayout.Touchscreen) ReadTouches(device, canvas);
            else if (device.IsPointer) ReadPointer(device, canvas);
            else if (system.IsTyping && device.Layout == DeviceLayout.Keyboard) ReadEdits(device);
        }
    }

    void ReadPointer(InputDevice device, UiCanvas canvas)
    {
        string button = device.Layout == DeviceLayout.Mouse ? "leftButton" : "tip";
        var at = device.Get("position");
        bool isPressed = device.IsPressed(button);
        Wheel += device.Get("scroll");
        if (Finger != null)
        {
            if (!isPressed) return;
            Release();
            isClickDue = true;
            return;
        }

        isPressed |= isClickDue;
        isClickDue = false;
        if (at != seenAt || isPressed) Pointer = canvas.FromPixels(seenAt = at);    // A press counts where the mouse rested during a touch.
        if (isPressed) Press();
        if (IsHeld && !device.IsDown(button)) Release(device.IsCancelled(button));
    }

    /// <summary>Follows one finger at a time, from its press to its release. The next one ends the press, so that a resting hand blocks no button.</summary>
    void ReadTouches(InputDevice screen, UiCanvas canvas)
    {
        foreach (var finger in Finger.All) if (finger.IsPressed(screen)) landed.Add(finger);
        if (!IsHeld && !Released && landed.Count > 0)
        {
            Follow(landed[0]);
            Press();
        }

        if (Finger == null) return;
        while (landed.Count > 0 && landed[0] != Finger && Finger.IsDown(screen) && IsOnSameControl(Finger, landed[0])) Follow(landed[0]);
        Pointer = PlaceOf(Finger);
        if (!Finger.IsDown(screen) || landed.Count > 0) Release(Finger.IsCancelled(screen));

        Vector2 PlaceOf(Finger finger) => canvas.FromPixels(finger.PlaceOn(screen));

        // Several fingers on one button press it once, and so does a palm.
        bool IsOnSameControl(Finger a, Finger b) =>
            canvas.Events.ControlAt(PlaceOf(a)) is { } control && control == canvas.Events.ControlAt(PlaceOf(b));
    }

    void Follow(Finger finger)
    {
        landed.Remove(finger);
        Finger = finger;
    }

    void LeaveScreen()
    {
        Finger = null;
        IsHeld = false;
        Pointer = new(-1, -1);
    }

    void ReadEdits(InputDevice keyboard)
    {
        foreach (var (control, key) in editKeys) if (keyboard.IsPressed(control)) Edits.Add(key);
    }

    internal void EndFrame()
    {
        Pressed = Released = Cancelled = false;
        Wheel = default;
        Typed = "";
        Edits.Clear();
    }

    /// <summary>Discards pending submit and navigation input.</summary>
    internal void Forget()
    {
        Presses.Clear();
        Way = default;
    }
}
