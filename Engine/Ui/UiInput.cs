namespace Kelvara.Engine.Ui;

/// <summary>What a key does to a text that is being written.</summary>
public enum EditKey { Left, Right, Home, End, Backspace, Delete, Enter, Escape, Up, Down }

/// <summary>What the player's hands do to the UI in this frame, whatever the device. The game's input fills it before the step; a test does so by hand.</summary>
public sealed class UiInput
{
    static readonly (string Control, EditKey Key)[] editKeys =
    [
        ("leftArrow", EditKey.Left), ("rightArrow", EditKey.Right), ("home", EditKey.Home), ("end", EditKey.End),
        ("backspace", EditKey.Backspace), ("delete", EditKey.Delete), ("enter", EditKey.Enter), ("escape", EditKey.Escape),
        ("upArrow", EditKey.Up), ("downArrow", EditKey.Down),
    ];

    Vector2 seenAt = new(float.NaN);
    internal bool Pressed, Released, Submitted;
    internal Vector2 Moved;      // the way that began in this frame

    /// <summary>Canvas units, y up.</summary>
    public Vector2 Pointer { get; set; } = new(-1, -1);
    /// <summary>Notches in this frame, up is positive.</summary>
    public Vector2 Wheel { get; set; }
    /// <summary>False while keys or pad are in use: no cursor, no hover, but a frame round the selected.</summary>
    public bool UsesPointer { get; set; } = true;
    public bool IsHeld { get; private set; }
    /// <summary>The direction that is held by keys, pad or stick; its longer half counts.</summary>
    public Vector2 Way { get; private set; }
    /// <summary>Typed since the last frame, for the input field that is being edited.</summary>
    public string Typed { get; set; } = "";
    /// <summary>The unfinished text that an input method is composing, as for Chinese, Japanese and Korean.</summary>
    public string Composing { get; set; } = "";
    public List<EditKey> Edits { get; } = [];

    /// <summary>The pointer goes down. Down and up within one frame is a whole click.</summary>
    public void Press() => IsHeld = Pressed = true;
    public void Release()
    {
        Released |= IsHeld;
        IsHeld = false;
    }
    public void Submit() => Submitted = true;

    public void Navigate(Vector2 way)
    {
        way = way.LengthSquared() < 0.25f ? default : MathF.Abs(way.X) > MathF.Abs(way.Y) ? new(MathF.Sign(way.X), 0) : new(0, MathF.Sign(way.Y));
        if (way != Way && way != default) Moved = way;
        Way = way;
    }

    /// <summary>The pointer of the world's devices. Without devices a test's own hands stay as they are.</summary>
    internal void Read(InputSystem system, UiCanvas canvas)
    {
        if (system.Devices.Count == 0) return;
        UsesPointer = system.Cursor.IsVisible;
        for (int i = 0; i < system.Devices.Count; i++)     // PERF: a foreach over the interface would allocate
        {
            var device = system.Devices[i];
            if (device.IsPointer) ReadPointer(device, canvas);
            else if (system.IsTyping && device.Layout == DeviceLayout.Keyboard) ReadEdits(device);
        }
    }

    void ReadPointer(InputDevice device, UiCanvas canvas)
    {
        string button = device.Layout switch { DeviceLayout.Mouse => "leftButton", DeviceLayout.Pen => "tip", _ => "touch0/press" };
        var at = PlaceOf(device);
        if (at != seenAt) Pointer = canvas.FromPixels(seenAt = at);
        Wheel += device.Get("scroll");
        if (device.IsPressed(button)) Press();
        if (IsHeld && !device.IsDown(button)) Release();
    }

    /// <summary>Where a mouse, pen or finger is now, in pixels.</summary>
    public static Vector2 PlaceOf(InputDevice device) => device.Get(device.Layout == DeviceLayout.Touchscreen ? "touch0/position" : "position");

    void ReadEdits(InputDevice keyboard)
    {
        foreach (var (control, key) in editKeys) if (keyboard.IsPressed(control)) Edits.Add(key);
    }

    internal void EndFrame()
    {
        Pressed = Released = Submitted = false;
        Moved = Wheel = default;
        Typed = "";
        Edits.Clear();
    }

    /// <summary>Whatever is pressed counts for nobody any more.</summary>
    internal void Forget()
    {
        Submitted = false;
        Moved = default;
        Way = default;
    }
}
