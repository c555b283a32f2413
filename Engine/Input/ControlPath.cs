namespace Kelvara.Engine;

/// <summary>A parsed binding path, such as "&lt;Keyboard&gt;/w", "&lt;Gamepad&gt;/leftStick/up",
/// "&lt;Touchscreen&gt;/touch*/press" or "*/{Cancel}".</summary>
sealed class ControlPath
{
    readonly string layout, control, before = "", after = "";
    readonly bool isUsage;

    public ControlPath(string path)
    {
        int slash = path.IndexOf('/');
        layout = slash < 0 ? path : path[..slash];
        layout = layout.Trim('<', '>');
        control = slash < 0 ? "" : path[(slash + 1)..];
        isUsage = control.StartsWith('{');
        if (isUsage) control = control.Trim('{', '}');
        int star = control.IndexOf('*');
        if (star < 0) return;
        IsPattern = true;
        before = control[..star];
        after = control[(star + 1)..];
    }

    /// <summary>True if the path has a "*" for any name.</summary>
    public bool IsPattern { get; }

    /// <summary>Returns true if the changed control is this path's control or its parent, as "leftStick" is for "leftStick/up".</summary>
    public bool Watches(InputDevice device, string changed)
    {
        if (!device.Is(layout)) return false;
        if (IsPattern) return Fits(changed);
        string? own = isUsage ? device.Usage(control) : control;
        return own != null && own.StartsWith(changed, StringComparison.Ordinal) && (own.Length == changed.Length || own[changed.Length] == '/');
    }

    public Vector2 Read(InputDevice device)
    {
        if (!device.Is(layout)) return default;
        if (!IsPattern) return (isUsage ? device.Usage(control) : control) is { } own ? device.Get(own) : default;
        foreach (string known in device.Known) if (Fits(known) && device.Get(known) is var value && value != default) return value;
        return default;
    }

    /// <summary>Returns the value with the largest magnitude among all devices.</summary>
    public Vector2 Read(InputSystem system)
    {
        var best = Vector2.Zero;
        for (int i = 0; i < system.Devices.Count; i++)     // PERF: a foreach over the interface would allocate
        {
            var value = Read(system.Devices[i]);
            if (value.LengthSquared() > best.LengthSquared()) best = value;
        }

        return best;
    }

    bool Fits(string name) =>
        name.Length >= before.Length + after.Length && name.StartsWith(before, StringComparison.Ordinal) && name.EndsWith(after, StringComparison.Ordinal);
}
