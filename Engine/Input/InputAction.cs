namespace Kelvara.Engine;

/// <summary>A Button action is started and performed on press and canceled on release. A PassThrough action is performed on every change.</summary>
public enum InputActionType { Button, PassThrough }

/// <summary>A named player action, such as move or dash, that can be bound to controls on any device.</summary>
public sealed class InputAction
{
    /// <summary>The threshold at which an analog control counts as pressed.</summary>
    public const float PressPoint = 0.5f;

    internal readonly List<InputSource> Sources = [];
    readonly bool initialStateCheck;
    InputContext last;
    bool isDown, isActive;

    internal InputAction(InputMap map, string name, string id, InputActionType type, bool initialStateCheck)
    {
        Map = map;
        Name = name;
        Id = id;
        Type = type;
        this.initialStateCheck = initialStateCheck;
    }

    public InputMap Map { get; }
    public string Name { get; }
    public string Id { get; }
    public InputActionType Type { get; }

    public event Action<InputContext>? Started;
    public event Action<InputContext>? Performed;
    public event Action<InputContext>? Canceled;

    /// <summary>The current value of the strongest bound control. Zero while the action's map is disabled.</summary>
    public Vector2 Value
    {
        get
        {
            var best = Vector2.Zero;
            if (!Map.Enabled) return best;
            foreach (var s in Sources) if (s.Peek(Map.System, null) is var v && v.LengthSquared() > best.LengthSquared()) best = v;
            return best;
        }
    }

    /// <summary>Called when the map is enabled. A control that is already held must be
    /// released before it counts, unless the action has an initial state check.</summary>
    internal void Begin()
    {
        isDown = false;
        isActive = false;
        foreach (var source in Sources)
        {
            var value = source.Read(Map.System, null);
            isDown |= value.Length() >= PressPoint;
            if (initialStateCheck && value != default) Perform(new(InputPhase.Performed, value, last.Device));
        }
    }

    internal void End()
    {
        if (!isActive) return;
        isActive = false;
        Notify(Canceled, last with { Phase = InputPhase.Canceled, Value = default });
    }

    internal void Hear(InputDevice device, string control)
    {
        int round = Map.Round;
        foreach (var source in Sources)
        {
            if (!source.Watches(device, control)) continue;
            var old = source.Last;
            var value = source.Read(Map.System, device);
            last = new(InputPhase.Performed, value, device, control) { Before = old };
            if (Type == InputActionType.Button) Press();
            else if (source.IsPattern) Perform(last with { Value = device.Get(control) });    // Each finger counts, also while others rest.
            else if (value != old) Perform(last);
            if (Map.Round != round) return;    // A handler enabled or disabled the map.
        }
    }

    void Press()
    {
        bool down = false;
        foreach (var source in Sources) down |= source.Last.Length() >= PressPoint;
        if (down == isDown) return;
        isDown = down;
        if (!down)
        {
            End();
            return;
        }
        int round = Map.Round;
        isActive = true;
        Notify(Started, last with { Phase = InputPhase.Started });
        if (Map.Round == round) Perform(last);
    }

    void Perform(in InputContext context)
    {
        isActive = true;
        last = context;
        Map.System.Performed(this, context);
        Notify(Performed, context);
    }

    void Notify(Action<InputContext>? listeners, InputContext context)
    {
        if (listeners != null) Map.System.Guard(listeners, l => l(context));
    }
}
