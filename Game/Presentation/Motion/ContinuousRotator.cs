namespace Kelvara.Presentation;

/// <summary>Turns about its own vertical axis for ever.</summary>
public sealed class ContinuousRotator : Component
{
    /// <summary>Degrees a second.</summary>
    public float rotationSpeed { get; set; } = 50;

    protected override void OnFrame() => Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * Maths.Turn(rotationSpeed * Time.Delta));
}
