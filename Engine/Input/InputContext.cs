namespace Kelvara.Engine;

public enum InputPhase { Started, Performed, Canceled }

/// <summary>What a handler of an input action learns: the phase, the value of the control and where it came from.</summary>
public readonly record struct InputContext(InputPhase Phase, Vector2 Value = default, InputDevice? Device = null, string Control = "")
{
    public bool IsPerformed => Phase == InputPhase.Performed;
    /// <summary>The value of an action with one axis.</summary>
    public float Axis => Value.X;
    /// <summary>The control is down at this moment.</summary>
    public bool IsPressed => Value.X > 0.5f;
}
