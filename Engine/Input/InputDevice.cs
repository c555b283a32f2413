namespace Kelvara.Engine;

/// <summary>What a device is, by the name that bindings use.</summary>
public enum DeviceLayout { Keyboard, Mouse, Pen, Touchscreen, Gamepad, XInputController, DualShockGamepad }

/// <summary>A device with its named controls. The window says what changes, a test presses keys on it.
/// Keyboard: "a", "1", "space", "enter", "escape", "upArrow", "leftShift", "f9". Mouse: "leftButton", "position", "delta", "scroll".
/// Gamepad: "buttonSouth", "leftStick", "dpad", "leftShoulder", "leftTrigger", "start", "select".</summary>
public sealed class InputDevice(DeviceLayout layout, string name = "")
{
    readonly Dictionary<string, Vector2> state = [];
    readonly string layoutName = layout.ToString();
    readonly List<string> pressed = [];
    internal InputSystem? System;

    public DeviceLayout Layout => layout;
    public string Name => name == "" ? layoutName : name;
    public bool IsPointer => layout is DeviceLayout.Mouse or DeviceLayout.Pen or DeviceLayout.Touchscreen;
    public bool IsGamepad => layout >= DeviceLayout.Gamepad;

    /// <summary>Says what a control does now. It reaches the game in the next step.</summary>
    public void Set(string control, Vector2 value) => System?.Enqueue(this, control, value);
    public void Set(string control, float value) => Set(control, new Vector2(value, 0));
    public void Press(string control) => Set(control, 1);
    public void Release(string control) => Set(control, 0);

    /// <summary>Down and up again within a frame.</summary>
    public void Tap(string control)
    {
        Press(control);
        Release(control);
    }

    /// <summary>Lets go of everything, as when the window loses the focus.</summary>
    public void ReleaseAll()
    {
        foreach (var (control, value) in state) if (value != default && control != "position") Set(control, default(Vector2));
    }

    /// <summary>The value now. "leftStick/up" is that half of the stick's axis.</summary>
    public Vector2 Get(string control)
    {
        if (state.TryGetValue(control, out var value)) return value;
        int slash = control.LastIndexOf('/');
        if (slash < 0 || !state.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(control.AsSpan(0, slash), out var whole)) return default;
        return new(control.AsSpan(slash + 1) switch
        {
            "up" => MathF.Max(0, whole.Y),
            "down" => MathF.Max(0, -whole.Y),
            "left" => MathF.Max(0, -whole.X),
            "right" => MathF.Max(0, whole.X),
            "x" => whole.X,
            "y" => whole.Y,
            _ => 0,
        }, 0);
    }

    public bool IsDown(string control) => Get(control).Length() >= InputAction.PressPoint;
    /// <summary>It went down since the last frame.</summary>
    public bool IsPressed(string control) => pressed.Contains(control);

    internal IEnumerable<string> Known => state.Keys;

    internal bool Is(string wanted) => wanted switch
    {
        "*" => true,
        "Pointer" => IsPointer,
        "Gamepad" => IsGamepad,
        _ => wanted == layoutName,
    };

    /// <summary>The control that means something on every device.</summary>
    internal string? Usage(string usage) => (usage, layout) switch
    {
        ("Cancel", DeviceLayout.Keyboard) => "escape",
        ("Cancel", >= DeviceLayout.Gamepad) => "buttonEast",
        _ => null,
    };

    internal bool Change(string control, Vector2 value)
    {
        var old = state.GetValueOrDefault(control);
        state[control] = value;
        if (old.Length() < InputAction.PressPoint && value.Length() >= InputAction.PressPoint) pressed.Add(control);
        return old != value;
    }

    internal void NextFrame() => pressed.Clear();
}
