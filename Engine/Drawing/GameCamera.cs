namespace Kelvara.Engine.Drawing;

/// <summary>A camera that looks along its object's forward direction. The last one enabled
/// renders the world. Screen positions are in pixels from the lower left.</summary>
public sealed class GameCamera : Component
{
    /// <summary>Remaps depth from the 0..1 of System.Numerics to the -1..1 of OpenGL.</summary>
    public static readonly Matrix4x4 FullDepth = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    /// <summary>The vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;
    public bool IsOrthographic { get; set; }
    /// <summary>Half the height that an orthographic camera sees.</summary>
    public float OrthographicSize { get; set; } = 5;
    public float Near { get; set; } = 0.5f;
    public float Far { get; set; } = 150;

    public Vector2 ScreenSize => World.Single<Drawables>().ScreenSize;
    public float Aspect => ScreenSize.X / MathF.Max(1, ScreenSize.Y);

    public Matrix4x4 View => Matrix4x4.CreateLookToLeftHanded(Object.Position, Object.Forward, Vector3.Transform(Vector3.UnitY, Object.Rotation));

    public Matrix4x4 Projection => FullDepth switch
    {
        var d when IsOrthographic => Matrix4x4.CreateOrthographicLeftHanded(OrthographicSize * 2 * Aspect, OrthographicSize * 2, Near, Far) * d,
        var d => Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(Math.Clamp(FieldOfView, 1, 179) * MathF.PI / 180, Aspect, Near, Far) * d,
    };

    /// <summary>Converts a world position to screen pixels. Returns null when it is behind the camera.</summary>
    public Vector2? ToScreen(Vector3 point)
    {
        var p = Vector4.Transform(new Vector4(point, 1), View * Projection);
        return p.W <= 0.01f ? null : new Vector2(p.X / p.W + 1, p.Y / p.W + 1) / 2 * ScreenSize;
    }

    /// <summary>Returns the ray from the camera through a pixel.</summary>
    public (Vector3 From, Vector3 Direction) Ray(Vector2 pixel)
    {
        if (!Matrix4x4.Invert(View * Projection, out var back)) return (Object.Position, Object.Forward);
        var at = pixel / Vector2.Max(ScreenSize, Vector2.One) * 2 - Vector2.One;
        Vector3 near = Back(-1), far = Back(1);
        return (IsOrthographic ? near - Object.Forward * Near : Object.Position, Vector3.Normalize(far - near));

        Vector3 Back(float depth)
        {
            var p = Vector4.Transform(new Vector4(at, depth, 1), back);
            return new Vector3(p.X, p.Y, p.Z) / p.W;
        }
    }

    /// <summary>Converts a pixel to the world position that lies the given number of metres in front of the camera.</summary>
    public Vector3 ToWorld(Vector2 pixel, float ahead)
    {
        var (from, direction) = Ray(pixel);
        return from + direction * (ahead / MathF.Max(0.01f, Vector3.Dot(direction, Object.Forward)));
    }

    /// <summary>Returns the point on the ground (y = 0) under a pixel, or null when the ray does not point downwards.</summary>
    public Vector3? ToGround(Vector2 pixel)
    {
        var (from, direction) = Ray(pixel);
        return direction.Y < -0.001f ? from - direction * (from.Y / direction.Y) : null;
    }

    protected override void OnEnable() => World.Single<Drawables>().Cameras.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Cameras.Remove(this);
}
