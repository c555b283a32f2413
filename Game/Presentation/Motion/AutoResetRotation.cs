namespace Kelvara.Presentation;

/// <summary>Rotates its object back to a resting angle after something else has stopped rotating it. Not placed in any scene.</summary>
public sealed class AutoResetRotation : Component
{
    float timer, lastYRotation, yVelocity;

    public float targetYAngle { get; init; } = 10;
    public float timeToWait { get; init; } = 0.5f;
    public float smoothTime { get; init; } = 0.25f;
    /// <summary>The smallest change in one frame, in degrees, that counts as being rotated.</summary>
    public float sensitivity { get; init; } = 0.05f;

    protected override void OnStart() => lastYRotation = Maths.EulerOf(Object.Rotation).Y;

    protected override void OnFrame()
    {
        var angles = Maths.EulerOf(Object.Rotation);
        if (MathF.Abs(Maths.DeltaAngle(angles.Y, lastYRotation)) > sensitivity)
        {
            timer = 0;
        }
        else if ((timer += Time.Delta) > timeToWait)
        {
            angles.Y = Maths.SmoothDampAngle(angles.Y, targetYAngle, ref yVelocity, smoothTime, Time.Delta);
            Object.Rotation = Maths.Euler(angles);
        }

        lastYRotation = angles.Y;    // its own rotation must not restart the timer
    }
}
