/*
 * Sways its object around the height, pitch and roll recorded at the start, computing each frame
 * from the clock so that no error builds up.
 */
namespace Kelvara.Presentation;

/// <summary>Rocks like a boat. Not placed in any scene.</summary>
public sealed class BoatBobbing : Component
{
    Vector3 startPos, startRotate;

    public float floatHeight { get; init; } = 0.5f;
    public float bobSpeed { get; init; } = 1;
    /// <summary>The rocking angle in degrees.</summary>
    public float rockAmount { get; init; } = 5;
    public float rockSpeed { get; init; } = 0.5f;

    protected override void OnStart()
    {
        startPos = Object.Position;
        startRotate = Maths.EulerOf(Object.Rotation);
    }

    protected override void OnFrame()
    {
        float now = (float)Time.Now;
        // Replaces only the height, so sideways movement by other code survives.
        Object.Position = Object.Position with { Y = startPos.Y + floatHeight * MathF.Sin(now * bobSpeed) };
        // Pitch swings half as far and half as fast as roll, 2.5 degrees by default.
        float pitch = startRotate.X + 0.5f * rockAmount * MathF.Cos(now * rockSpeed * 0.5f);
        float roll = startRotate.Z + rockAmount * MathF.Sin(now * rockSpeed);
        Object.Rotation = Maths.Euler(pitch, Maths.EulerOf(Object.Rotation).Y, roll);
    }
}
