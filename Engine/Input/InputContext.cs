namespace Kelvara.Engine;

public enum InputPhase { Started, Performed, Canceled }

/// <summary>The argument of an input action's handlers: the phase, the control's value, and the device and control that caused it.</summary>
public readonly record struct InputContext(InputPhase Phase, Vector2 Value = default, InputDevice? Device = null, string Control = "")
{
    /// <summary>The value before this change.</summary>
    public Vector2 Before { get; init; }

    public bool IsPerformed => Phase == InputPhase.Performed;
    /// <summary>The value of an action with one axis.</summary>
    public float Axis => Value.X;
    /// <summary>True if the control is pressed.</summary>
    public bool IsPressed => Value.X > 0.5f;
}
