namespace Kelvara.Engine;

/// <summary>The type of an input device, named as in binding paths.</summary>
public enum DeviceLayout { Keyboard, Mouse, Pen, Touchscreen, Gamepad, XInputController, DualShockGamepad }

/// <summary>An input device with named controls, fed by the window or by a test. Keyboard: "a", "1", "space",
/// "enter", "escape", "upArrow", "leftShift", "f9". Mouse: "leftButton", "position", "delta", "scroll".
/// Gamepad: "buttonSouth", "leftStick", "dpad", "leftShoulder", "leftTrigger", "start", "select".
/// Touchscreen: the controls of each <see cref="Finger"/>, and "position" and "delta" of the one that moved last.</summary>
public sealed class InputDevice(DeviceLayout layout, string name = "")
{
    readonly Dictionary<string, Vector2> state = [];
    readonly string layoutName = layout.ToString();
    readonly List<string> pressed = [], cancelled = [];
    internal InputSystem? System;

    public DeviceLayout Layout => layout;
    public string Name => name == "" ? layoutName : name;
    public bool IsPointer => layout is DeviceLayout.Mouse or DeviceLayout.Pen or DeviceLayout.Touchscreen;
    public bool IsGamepad => layout >= DeviceLayout.Gamepad;

    /// <summary>Queues a new value for a control. The game receives it in the next step.</summary>
    public void Set(string control, Vector2 value) => System?.Enqueue(this, control, value);
    public void Set(string control, float value) => Set(control, new Vector2(value, 0));
    public void Press(string control) => Set(control, 1);
    public void Release(string control) => Set(control, 0);
    /// <summary>Releases a control without a click, because the system and not the player ended the press.</summary>
    public void Cancel(string control) => System?.Enqueue(this, control, default, isCancelled: true);

    /// <summary>Presses and releases a control within one frame.</summary>
    public void Tap(string control)
    {
        Press(control);
        Release(control);
    }

    /// <summary>Cancels all controls, for example when the window loses focus.</summary>
    public void ReleaseAll()
    {
        foreach (var (control, value) in state)
            if (value != default && !control.EndsWith("position", StringComparison.Ordinal)) Cancel(control);
    }

    /// <summary>Returns a control's current value. A path such as "leftStick/up" returns that half of the stick's axis.</summary>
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
    /// <summary>Returns true if the control was pressed in this frame.</summary>
    public bool IsPressed(string control) => pressed.Contains(control);
    /// <summary>Returns true if the control was cancelled in this frame.</summary>
    public bool IsCancelled(string control) => cancelled.Contains(control);

    internal IEnumerable<string> Known => state.Keys;

    internal bool Is(string wanted) => wanted switch
    {
        "*" => true,
        "Pointer" => IsPointer,
        "Gamepad" => IsGamepad,
        _ => wanted == layoutName,
    };

    /// <summary>Returns this device's control for a usage such as "Cancel", or null if it has none.</summary>
    internal string? Usage(string usage) => (usage, layout) switch
    {
        ("Cancel", DeviceLayout.Keyboard) => "escape",
        ("Cancel", >= DeviceLayout.Gamepad) => "buttonEast",
        _ => null,
    };

    /// <param name="isTyped">True for a key that writes. It is pressed but never held, or the arrow that leaves a field would bend the next one.</param>
    internal bool Change(string control, Vector2 value, bool isCancelled, bool isTyped)
    {
        if (isCancelled) cancelled.Add(control);
        var old = state.GetValueOrDefault(control);
        if (old.Length() < InputAction.PressPoint && value.Length() >= InputAction.PressPoint) pressed.Add(control);
        if (isTyped) return false;
        state[control] = value;
        return old != value;
    }

    internal void NextFrame()
    {
        pressed.Clear();
        cancelled.Clear();
    }
}
