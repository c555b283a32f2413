namespace Kelvara.Engine;

/// <summary>What the game wants of the mouse cursor. The window does it.</summary>
public sealed class Cursor
{
    public bool IsVisible { get; set; } = true;
    /// <summary>Held in place: only its movement counts.</summary>
    public bool IsLocked { get; set; }
    /// <summary>Where to put it, in pixels; the window takes the wish and clears it.</summary>
    public Vector2? MoveTo { get; set; }
}

/// <summary>All devices of a world. Events wait for the next step and reach the enabled action maps in their order.</summary>
public sealed class InputSystem
{
    readonly record struct Event(InputDevice Device, string Control, Vector2 Value);

    readonly World world;
    readonly List<InputDevice> devices = [];
    Action<InputDevice>? raiseEvent;
    readonly List<InputMap> enabled = [], now = [];
    readonly List<Event> moving = [];
    List<Event> queue = [], current = [];

    internal InputSystem(World world) => this.world = world;

    public IReadOnlyList<InputDevice> Devices => devices;
    public Cursor Cursor { get; } = new();
    /// <summary>A text is being written: the keyboard's keys reach no action.</summary>
    public bool IsTyping { get; set; }
    /// <summary>The last rumble that was asked for: strengths from 0 to 1 and seconds.</summary>
    public (float Low, float High, float Seconds) LastRumble { get; private set; }

    /// <summary>Every event of every device, before the actions hear of it.</summary>
    public event Action<InputDevice>? OnEvent;
    public event Action<InputAction, InputContext>? OnActionPerformed;
    public event Action<float, float, float>? OnRumble;

    public InputDevice Add(InputDevice device)
    {
        device.System = this;
        devices.Add(device);
        return device;
    }

    /// <summary>A device that was pulled out lets go of everything first.</summary>
    public void Remove(InputDevice device)
    {
        device.ReleaseAll();
        world.Post(() => devices.Remove(device));
    }

    public InputDevice? Find(DeviceLayout layout) => devices.Find(d => d.Layout == layout);

    /// <summary>Shakes the gamepads; 0 seconds stops them.</summary>
    public void Rumble(float low, float high, float seconds)
    {
        LastRumble = (low, high, seconds);
        OnRumble?.Invoke(low, high, seconds);
    }

    internal void Enqueue(InputDevice device, string control, Vector2 value) => queue.Add(new(device, control, value));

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
            world.Guard(e.Device, raiseEvent ??= RaiseEvent);
            Apply(e);
            if (e.Control is "delta" or "scroll" && e.Value != default) moving.Add(e with { Value = default });
        }
        current.Clear();
    }

    void RaiseEvent(InputDevice device) => OnEvent?.Invoke(device);

    /// <summary>A mouse that does not move any more says nothing: its movement ends by itself.</summary>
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
        if (!e.Device.Change(e.Control, e.Value)) return;
        if (IsTyping && e.Device.Layout == DeviceLayout.Keyboard && e.Value != default) return;
        // A map that a handler switches on must not hear the key that did it.
        now.Clear();
        now.AddRange(enabled);
        foreach (var map in now) map.Hear(e.Device, e.Control);
    }
}
