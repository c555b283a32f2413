namespace Kelvara.Engine;

/// <summary>Button: started and performed on a press, canceled on its release. PassThrough: performed on every change.</summary>
public enum InputActionType { Button, PassThrough }

/// <summary>Something the player can do, whatever the device.</summary>
public sealed class InputAction
{
    /// <summary>From here on an analog control counts as pressed.</summary>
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

    /// <summary>The strongest of its controls now; zero while its map is off.</summary>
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

    /// <summary>Whatever is held now counts only after it was let go, unless the action asks for the state at the start.</summary>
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
        Tell(Canceled, last with { Phase = InputPhase.Canceled, Value = default });
    }

    internal void Hear(InputDevice device, string control)
    {
        int round = Map.Round;
        foreach (var source in Sources)
        {
            if (!source.Watches(device, control)) continue;
            var old = source.Last;
            var value = source.Read(Map.System, device);
            last = new(InputPhase.Performed, value, device, control);
            if (Type == InputActionType.Button) Press();
            else if (value != old) Perform(last);
            if (Map.Round != round) return;     // a handler switched the map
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
        Tell(Started, last with { Phase = InputPhase.Started });
        if (Map.Round == round) Perform(last);
    }

    void Perform(in InputContext context)
    {
        isActive = true;
        last = context;
        Map.System.Performed(this, context);
        Tell(Performed, context);
    }

    void Tell(Action<InputContext>? listeners, InputContext context)
    {
        if (listeners != null) Map.System.Guard(listeners, l => l(context));
    }
}
