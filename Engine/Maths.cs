namespace Kelvara.Engine;

/// <summary>The sums that everything must do alike: whole numbers, directions, angles in degrees.
/// x is right, y up, z forward; a yaw of 0 looks along z, 90 along x.</summary>
public static class Maths
{
    const float Degrees = 180 / MathF.PI;

    /// <summary>A whole number, halves to the even side. No number gives 0; infinity, whatever its sign, the smallest:
    /// a broken hit or count must never become the strongest one.</summary>
    public static int Round(float value) => float.IsInfinity(value) ? int.MinValue : (int)MathF.Round(value, MidpointRounding.ToEven);
    public static int Round(double value) => double.IsInfinity(value) ? int.MinValue : (int)Math.Round(value, MidpointRounding.ToEven);

    /// <summary>The whole part, with the same care.</summary>
    public static int WholePart(float value) => float.IsInfinity(value) ? int.MinValue : (int)value;

    /// <summary>The direction at length 1, or zero when there is none.</summary>
    public static Vector3 Normalize(Vector3 v)
    {
        float length = v.Length();
        return length > 1e-5f ? v / length : default;
    }

    public static Vector2 Normalize(Vector2 v)
    {
        float length = v.Length();
        return length > 1e-5f ? v / length : default;
    }

    /// <summary>The same without its height.</summary>
    public static Vector3 Flat(Vector3 v) => new(v.X, 0, v.Z);
    public static float FlatDistance(Vector3 a, Vector3 b) => Flat(a - b).Length();

    public static float Yaw(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Degrees;
    public static Vector3 Forward(float yaw)
    {
        var (sin, cos) = MathF.SinCos(yaw / Degrees);
        return new(sin, 0, cos);
    }

    /// <summary>A turn about the vertical axis.</summary>
    public static Quaternion Turn(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw / Degrees);

    /// <summary>A rotation from degrees about x (pitch), y (yaw) and z (roll): roll first, then pitch, then yaw.</summary>
    public static Quaternion Euler(float pitch, float yaw, float roll) =>
        Quaternion.CreateFromYawPitchRoll(yaw / Degrees, pitch / Degrees, roll / Degrees);
    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>The degrees that <see cref="Euler(Vector3)"/> would need for the rotation, each from 0 to 360.</summary>
    public static Vector3 EulerOf(Quaternion q)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, q);
        float pitch = MathF.Asin(Math.Clamp(-forward.Y, -1, 1)) * Degrees;
        bool upright = MathF.Abs(forward.Y) < 0.99999f;
        var right = Vector3.Transform(Vector3.UnitX, q);
        float yaw = upright ? Yaw(forward) : MathF.Atan2(-right.Z, right.X) * Degrees;
        float roll = upright ? MathF.Atan2(right.Y, Vector3.Transform(Vector3.UnitY, q).Y) * Degrees : 0;
        return new(Wrap(pitch), Wrap(yaw), Wrap(roll));
    }

    /// <summary>The rotation that looks along a direction, head up; null when there is no direction.</summary>
    public static Quaternion? LookAlong(Vector3 direction)
    {
        if (direction.LengthSquared() < 1e-10f) return null;
        float flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        if (direction.Y == 0)    // PERF: every walker asks for it in every frame; half of the angle needs no trigonometry
        {
            float cos = Math.Clamp(direction.Z / flat, -1, 1);
            return new(0, MathF.CopySign(MathF.Sqrt((1 - cos) / 2), direction.X), 0, MathF.Sqrt((1 + cos) / 2));
        }

        return Euler(-MathF.Atan2(direction.Y, flat) * Degrees, flat < 1e-6f ? 0 : Yaw(direction), 0);
    }

    /// <summary>Degrees between two directions; 0 when one of them is none.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        float lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-10f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * Degrees;
    }

    /// <summary>The short way from one angle to another, from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        float way = Wrap(to - from);
        return way > 180 ? way - 360 : way;
    }

    /// <summary>The angle from 0 to 360.</summary>
    public static float Wrap(float degrees)
    {
        float rest = degrees % 360;
        return rest < 0 ? rest + 360 : rest;
    }

    /// <summary>A step towards the target that never passes it.</summary>
    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.CopySign(step, to - from);

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        float length = way.Length();
        return length <= step || length < 1e-6f ? to : from + way * (step / length);
    }

    /// <summary>Turns towards a rotation by at most so many degrees.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        float angle = 2 * MathF.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(from, to)))) * Degrees;
        return angle <= degrees || angle < 1e-3f ? to : Quaternion.Slerp(from, to, degrees / angle);
    }

    /// <summary>Turns a direction towards another by at most so many degrees, keeping its length.</summary>
    public static Vector3 RotateTowards(Vector3 from, Vector3 to, float degrees)
    {
        float angle = Angle(from, to);
        return angle < 1e-3f ? from : Slerp(from, Normalize(to) * from.Length(), MathF.Min(1, degrees / angle));
    }

    /// <summary>Between two directions on the arc; opposite ones turn about the vertical axis.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float share)
    {
        share = Math.Clamp(share, 0, 1);
        float angle = Angle(from, to);
        if (angle < 0.01f) return Vector3.Lerp(from, to, share);
        var axis = Vector3.Cross(from, to);
        if (axis.LengthSquared() < 1e-10f * from.LengthSquared() * to.LengthSquared()) axis = Vector3.UnitY;
        var turned = Vector3.Transform(Normalize(from), Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), angle * share / Degrees));
        return turned * float.Lerp(from.Length(), to.Length(), share);
    }

    public static float SmoothStep(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return share * share * (3 - 2 * share);
    }

    /// <summary>Follows a target like a damped spring: about <paramref name="seconds"/> behind it, without overshooting.</summary>
    public static Vector3 SmoothDamp(Vector3 from, Vector3 to, ref Vector3 velocity, float seconds, float dt)
    {
        if (dt <= 0) return from;
        float omega = 2 / MathF.Max(1e-4f, seconds), x = omega * dt;
        float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var gap = from - to;
        var pull = (velocity + omega * gap) * dt;
        velocity = (velocity - omega * pull) * decay;
        var next = to + (gap + pull) * decay;
        if (Vector3.Dot(to - from, next - to) <= 0) return next;
        velocity = default;
        return to;
    }

    public static float SmoothDamp(float from, float to, ref float velocity, float seconds, float dt)
    {
        var v = new Vector3(velocity, 0, 0);
        float next = SmoothDamp(new Vector3(from, 0, 0), new Vector3(to, 0, 0), ref v, seconds, dt).X;
        velocity = v.X;
        return next;
    }

    public static float SmoothDampAngle(float from, float to, ref float velocity, float seconds, float dt) =>
        SmoothDamp(from, from + DeltaAngle(from, to), ref velocity, seconds, dt);

    public static bool IsFinite(Vector3 v) => float.IsFinite(v.X) && float.IsFinite(v.Y) && float.IsFinite(v.Z);
}
