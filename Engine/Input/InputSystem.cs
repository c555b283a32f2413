namespace Kelvara.Engine;

/// <summary>The requested state of the mouse cursor, which the window applies.</summary>
public sealed class Cursor
{
    public bool IsVisible { get; set; } = true;
    /// <summary>Locks the cursor in place, so that only its movement is reported.</summary>
    public bool IsLocked { get; set; }
    /// <summary>A position in pixels to move the cursor to. The window applies it and resets it to null.</summary>
    public Vector2? MoveTo { get; set; }
}

/// <summary>Manages a world's input devices. Events are queued and dispatched in order to the enabled action maps in the next step.</summary>
public sealed class InputSystem
{
    readonly record struct Event(InputDevice Device, string Control, Vector2 Value, bool IsCancelled);

    readonly World world;
    readonly List<InputDevice> devices = [];
    Action<InputDevice>? raiseEvent;
    readonly List<InputMap> enabled = [], now = [];
    readonly List<Event> moving = [];
    List<Event> queue = [], current = [];

    internal InputSystem(World world) => this.world = world;

    public IReadOnlyList<InputDevice> Devices => devices;
    public Cursor Cursor { get; } = new();
    /// <summary>True while text is being entered. Key presses then trigger no actions.</summary>
    public bool IsTyping { get; set; }
    /// <summary>The last requested rumble: motor strengths from 0 to 1, and its duration.</summary>
    public (float Low, float High, float Seconds) LastRumble { get; private set; }

    /// <summary>Raised for every event of every device except releases, before actions are processed.</summary>
    public event Action<InputDevice>? OnEvent;
    public event Action<InputAction, InputContext>? OnActionPerformed;
    public event Action<float, float, float>? OnRumble;

    public InputDevice Add(InputDevice device)
    {
        device.System = this;
        devices.Add(device);
        return device;
    }

    /// <summary>Removes an unplugged device after releasing its controls.</summary>
    public void Remove(InputDevice device)
    {
        device.ReleaseAll();
        world.Post(() => devices.Remove(device));
    }

    public InputDevice? Find(DeviceLayout layout) => devices.Find(d => d.Layout == layout);

    /// <summary>Vibrates the gamepad in use. A duration of 0 stops it.</summary>
    public void Rumble(float low, float high, float seconds)
    {
        LastRumble = (low, high, seconds);
        OnRumble?.Invoke(low, high, seconds);
    }

    internal void Enqueue(InputDevice device, string control, Vector2 value, bool isCancelled = false) =>
        queue.Add(new(device, control, value, isCancelled));

    internal void Enable(InputMap map)
    {
        if (!enabled.Contains(map)) enabled.Add(map);
    }

    internal void Disable(InputMap map) => enabled.Remove(map);

    internal void Performed(InputAction action, in InputContext context) => OnActionPerformed?.Invoke(action, context);

    internal void Guard<T>(T who, Action<T> call) where T : class => world.Guard(who, call);

    internal void Step()
    {
        foreach (var device in devices) device.NextFrame();
        (queue, current) = (current, queue);
        StopMoving();
        foreach (var e in current)
        {
            if (e.Value != default) world.Guard(e.Device, raiseEvent ??= RaiseEvent);
            Apply(e);
            if (e.Control is "delta" or "scroll" && e.Value != default) moving.Add(e with { Value = default });
        }
        current.Clear();
    }

    void RaiseEvent(InputDevice device) => OnEvent?.Invoke(device);

    /// <summary>Resets mouse delta and scroll to zero when no new movement arrived, since a resting mouse sends no event.</summary>
    void StopMoving()
    {
        foreach (var e in moving) if (!IsMoving(e.Device, e.Control)) Apply(e);
        moving.Clear();
    }

    bool IsMoving(InputDevice device, string control)
    {
        foreach (var e in current) if (e.Device == device && e.Control == control) return true;
        return false;
    }

    void Apply(Event e)
    {
        bool isTyped = IsTyping && e.Device.Layout == DeviceLayout.Keyboard && e.Value != default;
        if (!e.Device.Change(e.Control, e.Value, e.IsCancelled, isTyped)) return;
        // Iterate over a copy, so that a map enabled by a handler does not receive the same key press.
        now.Clear();
        now.AddRange(enabled);
        foreach (var map in now) map.Hear(e.Device, e.Control);
    }
}
