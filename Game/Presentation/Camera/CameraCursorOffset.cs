using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Shifts the camera a little the way the device is tilted, while the player aims by hand. Not placed in any scene.</summary>
public sealed class CameraCursorOffset : Component
{
    Vector3 startLocalPos;

    public float gyroSensitivity { get; init; } = 5;
    public float maxOffset { get; init; } = 3;
    public float smoothSpeed { get; init; } = 10;
    public bool inverse { get; init; }
    /// <summary>Returns the direction of gravity on the device, x right and y up. It is null without a sensor.</summary>
    public Func<Vector2>? gravity { get; init; }

    protected override void OnStart() => startLocalPos = Object.LocalPosition;

    protected override void OnFrame()
    {
        var goal = IsAiming ? startLocalPos + Offset() : startLocalPos;
        if (Vector3.DistanceSquared(Object.LocalPosition, goal) < 1e-10f) return;
        Object.LocalPosition = Vector3.Lerp(Object.LocalPosition, goal, Math.Clamp(smoothSpeed * Time.RealDelta, 0, 1));
    }

    bool IsAiming => World.Preferences.GetInt(PreferenceKeys.AutoAim, 1) == 0 && CoreGameManager.Instance?.CurrentGameController is { IsInGameplay: true };

    Vector3 Offset()
    {
        var tilt = (gravity?.Invoke() ?? Vector2.Zero) * gyroSensitivity * (inverse ? -1 : 1);
        var right = Level(Vector3.Transform(Vector3.UnitX, Object.Rotation), Vector3.UnitX);
        var ahead = Level(Object.Forward, Level(Vector3.Transform(Vector3.UnitY, Object.Rotation), Vector3.UnitZ));
        var offset = (right * tilt.X + ahead * tilt.Y) * maxOffset;
        if (offset.Length() > maxOffset) offset = Maths.Normalize(offset) * maxOffset;
        var parent = Object.Parent?.Rotation ?? Quaternion.Identity;
        return Vector3.Transform(offset, Quaternion.Conjugate(parent));
    }

    static Vector3 Level(Vector3 direction, Vector3 otherwise)
    {
        direction = Maths.Flat(direction);
        return direction.LengthSquared() < 0.001f ? otherwise : Vector3.Normalize(direction);
    }
}
