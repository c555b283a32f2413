namespace Kelvara.Engine;

/// <summary>Shared helpers for rounding, directions and angles in degrees. x is right,
/// y is up and z is forward; a yaw of 0 faces along z and 90 along x.</summary>
public static class Maths
{
    const float Degrees = 180 / MathF.PI;

    /// <summary>Rounds to the nearest integer, with halves going to the even one. NaN gives 0 and either infinity gives int.MinValue, so that an
    /// overflowed damage value or count never becomes the largest.</summary>
    public static int Round(float value) => float.IsInfinity(value) ? int.MinValue : (int)MathF.Round(value, MidpointRounding.ToEven);
    public static int Round(double value) => double.IsInfinity(value) ? int.MinValue : (int)Math.Round(value, MidpointRounding.ToEven);

    /// <summary>Truncates to an integer, treating NaN and infinity as <see cref="Round(float)"/> does.</summary>
    public static int WholePart(float value) => float.IsInfinity(value) ? int.MinValue : (int)value;

    /// <summary>Returns the unit vector, or zero if the vector is too short to have a direction.</summary>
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

    /// <summary>Returns the vector with y set to 0.</summary>
    public static Vector3 Flat(Vector3 v) => new(v.X, 0, v.Z);
    public static float FlatDistance(Vector3 a, Vector3 b) => Flat(a - b).Length();

    public static float Yaw(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Degrees;
    public static Vector3 Forward(float yaw)
    {
        var (sin, cos) = MathF.SinCos(yaw / Degrees);
        return new(sin, 0, cos);
    }

    /// <summary>Returns a rotation about the vertical axis.</summary>
    public static Quaternion Turn(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw / Degrees);

    /// <summary>A rotation from degrees about x (pitch), y (yaw) and z (roll): roll first, then pitch, then yaw.</summary>
    public static Quaternion Euler(float pitch, float yaw, float roll) =>
        Quaternion.CreateFromYawPitchRoll(yaw / Degrees, pitch / Degrees, roll / Degrees);
    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>Converts a rotation to Euler angles from 0 to 360 degrees. It is the inverse of <see cref="Euler(Vector3)"/>.</summary>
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

    /// <summary>Returns the rotation that faces a direction without roll, or null for a zero vector.</summary>
    public static Quaternion? LookAlong(Vector3 direction)
    {
        if (direction.LengthSquared() < 1e-10f) return null;
        float flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        if (direction.Y == 0)    // PERF: called every frame for each moving character; the half-angle formula avoids trigonometry.
        {
            float cos = Math.Clamp(direction.Z / flat, -1, 1);
            return new(0, MathF.CopySign(MathF.Sqrt((1 - cos) / 2), direction.X), 0, MathF.Sqrt((1 + cos) / 2));
        }

        return Euler(-MathF.Atan2(direction.Y, flat) * Degrees, flat < 1e-6f ? 0 : Yaw(direction), 0);
    }

    /// <summary>Returns the angle between two vectors in degrees, or 0 if either is zero.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        float lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-10f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * Degrees;
    }

    /// <summary>Returns the shortest signed difference between two angles, from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        float way = Wrap(to - from);
        return way > 180 ? way - 360 : way;
    }

    /// <summary>Wraps an angle into the range 0 to 360.</summary>
    public static float Wrap(float degrees)
    {
        float rest = degrees % 360;
        return rest < 0 ? rest + 360 : rest;
    }

    /// <summary>Moves a value towards the target by at most one step, without overshooting.</summary>
    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.CopySign(step, to - from);

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        float length = way.Length();
        return length <= step || length < 1e-6f ? to : from + way * (step / length);
    }

    /// <summary>Rotates towards a target rotation by at most the given degrees.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        float angle = 2 * MathF.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(from, to)))) * Degrees;
        return angle <= degrees || angle < 1e-3f ? to : Quaternion.Slerp(from, to, degrees / angle);
    }

    /// <summary>Rotates a vector towards another by at most the given degrees, keeping its length.</summary>
    public static Vector3 RotateTowards(Vector3 from, Vector3 to, float degrees)
    {
        float angle = Angle(from, to);
        return angle < 1e-3f ? from : Slerp(from, Normalize(to) * from.Length(), MathF.Min(1, degrees / angle));
    }

    /// <summary>Interpolates two vectors spherically. Opposite vectors rotate about the vertical axis.</summary>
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
