namespace Kelvara.Engine;

/// <summary>One entry of a map's bindings in the JSON document. It connects a control path to an action.</summary>
public sealed record InputBinding
{
    public string Name { get; init; } = "";
    public string Id { get; init; } = "";
    public string Path { get; init; } = "";
    public string Interactions { get; init; } = "";
    public string Processors { get; init; } = "";
    /// <summary>The control schemes that the binding belongs to, separated by ";".</summary>
    public string Groups { get; init; } = "";
    public string Action { get; init; } = "";
    public bool IsComposite { get; init; }
    public bool IsPartOfComposite { get; init; }

    /// <summary>Uses this binding as a mask: returns true if its non-empty path, action and groups match the other binding.</summary>
    public bool Covers(InputBinding other) =>
        (Path == "" || Path == other.Path) && (Action == "" || Action == other.Action)
        && (Groups == "" || Groups.Split(';', StringSplitOptions.RemoveEmptyEntries).Any(g => other.Groups.Split(';').Contains(g)));
}

/// <summary>A source of an action's value: one control, or several that make up a direction or an axis.</summary>
sealed class InputSource
{
    const float DeadZone = 0.2f, FullAt = 0.95f;

    readonly List<(string Part, ControlPath Path)> parts = [];
    readonly string composite = "";
    readonly string[] processors;

    public InputSource(InputBinding binding, string actionProcessors)
    {
        processors = $"{binding.Processors},{actionProcessors}".Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (binding.IsComposite) composite = binding.Path; else parts.Add(("", new(binding.Path)));
    }

    /// <summary>The value returned by the last <see cref="Read"/>.</summary>
    public Vector2 Last { get; private set; }
    /// <summary>True if the source stands for several controls, such as the fingers on a touch screen.</summary>
    public bool IsPattern => composite == "" && parts[0].Path.IsPattern;

    public void AddPart(InputBinding part) => parts.Add((part.Name, new(part.Path)));

    public bool Watches(InputDevice device, string control)
    {
        foreach (var (_, path) in parts) if (path.Watches(device, control)) return true;
        return false;
    }

    /// <summary>Reads the value from one device, or from all if it is null, and stores it in <see cref="Last"/>.</summary>
    public Vector2 Read(InputSystem system, InputDevice? device) => Last = Peek(system, device);

    public Vector2 Peek(InputSystem system, InputDevice? device)
    {
        var value = composite != "" ? Compose(system) : device == null ? parts[0].Path.Read(system) : parts[0].Path.Read(device);
        foreach (string processor in processors)
        {
            value = processor switch
            {
                "Invert" or "InvertVector2" => Vector2.Zero - value,
                "StickDeadzone" => ApplyDeadZone(value),
                _ => value,
            };
        }
        return value;
    }

    Vector2 Compose(InputSystem system)
    {
        if (composite.StartsWith("1DAxis", StringComparison.Ordinal))
        {
            bool isLess = Part(system, "negative") >= InputAction.PressPoint, isMore = Part(system, "positive") >= InputAction.PressPoint;
            return new(isLess == isMore ? 0 : isMore ? 1 : -1, 0);
        }
        var way = new Vector2(Part(system, "right") - Part(system, "left"), Part(system, "up") - Part(system, "down"));
        if (composite.Contains("mode=2", StringComparison.Ordinal)) return way;
        return way.Length() < DeadZone ? default : Maths.Normalize(way);    // Unit length, keeping a stick's exact direction.
    }

    float Part(InputSystem system, string name)
    {
        float best = 0;
        foreach (var (part, path) in parts) if (part == name) best = MathF.Max(best, path.Read(system).X);
        return best;
    }

    /// <summary>Applies a radial dead zone and rescales the remaining range to 0..1.</summary>
    static Vector2 ApplyDeadZone(Vector2 stick)
    {
        float length = stick.Length();
        return length < DeadZone ? default : stick / length * MathF.Min(1, (length - DeadZone) / (FullAt - DeadZone));
    }
}
