namespace Kelvara.Engine;

/// <summary>A collision shape: an upright box with edges rounded by a radius. Spheres and capsules are such boxes with zero width.</summary>
public readonly record struct Shape(Vector3 Half, float Radius)
{
    public static Shape Sphere(float radius) => new(default, radius);
    public static Shape Capsule(float radius, float height) => new(new(0, MathF.Max(0, height / 2 - radius), 0), radius);
    public static Shape Box(Vector3 size) => new(size / 2, 0);

    public float Height => 2 * (Half.Y + Radius);
}

/// <summary>A shape with its world position, rotation and scale applied.</summary>
struct Volume
{
    public Vector3 Center, Half;
    public float Radius;
    float cos = 1, sin;

    public Volume(Vector3 center, Shape shape, Quaternion turn, Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        Center = center;
        Half = shape.Half * scale;
        Radius = shape.Radius * MathF.Max(scale.X, scale.Z);
        if (IsUpright) return;
        var right = Vector3.Transform(Vector3.UnitX, turn);
        float flat = MathF.Sqrt(right.X * right.X + right.Z * right.Z);
        if (flat > 1e-6f)
        {
            cos = right.X / flat;
            sin = right.Z / flat;
        }
    }

    public readonly bool IsUpright => Half.X == 0 && Half.Z == 0;
    public readonly float Top => Center.Y + Half.Y + Radius;
    public readonly float Bottom => Center.Y - Half.Y - Radius;

    /// <summary>The half size of the axis-aligned bounds, seen from above.</summary>
    public readonly Vector3 Extent
    {
        get
        {
            float c = MathF.Abs(cos), s = MathF.Abs(sin);
            return new(Half.X * c + Half.Z * s + Radius, 0, Half.X * s + Half.Z * c + Radius);
        }
    }

    /// <summary>Returns the shortest vector from the volume's unrounded box to
    /// a vertical line segment with the given centre and half height.</summary>
    public readonly Vector3 Gap(Vector3 middle, float halfHeight)
    {
        var local = ToLocal(middle - Center);
        local.X -= Math.Clamp(local.X, -Half.X, Half.X);
        local.Z -= Math.Clamp(local.Z, -Half.Z, Half.Z);
        local.Y -= Math.Clamp(local.Y, -Half.Y - halfHeight, Half.Y + halfHeight);
        return ToWorld(local);
    }

    public readonly bool Overlaps(in Volume other)
    {
        float reach = Radius + other.Radius;
        if (other.IsUpright) return Gap(other.Center, other.Half.Y).LengthSquared() <= reach * reach;
        if (IsUpright) return other.Gap(Center, Half.Y).LengthSquared() <= reach * reach;
        if (MathF.Abs(Center.Y - other.Center.Y) > Half.Y + other.Half.Y + reach) return false;
        return !IsApart(this, other) && !IsApart(other, this);
    }

    /// <summary>Returns how far a sphere travels along a ray before it touches the volume, or infinity for a miss.</summary>
    public readonly float Cast(Vector3 from, Vector3 direction, float length, float radius, out Vector3 gap)
    {
        float travelled = 0, reach = Radius + radius;
        gap = default;
        for (int i = 0; i < 64 && travelled <= length; i++)
        {
            gap = Gap(from + direction * travelled, 0);
            float free = gap.Length() - reach;
            if (free < 1e-3f) return travelled;
            travelled += free;
        }
        return float.PositiveInfinity;
    }

    /// <summary>Returns the horizontal move that pushes a point inside the volume out through the nearest side.</summary>
    public readonly Vector3 WayOut(Vector3 point, float radius)
    {
        var local = ToLocal(point - Center);
        float toX = Half.X - MathF.Abs(local.X), toZ = Half.Z - MathF.Abs(local.Z), reach = radius + Radius;
        return toX < toZ
            ? ToWorld(new(MathF.CopySign(toX + reach, local.X), 0, 0))
            : ToWorld(new(0, 0, MathF.CopySign(toZ + reach, local.Z)));
    }

    /// <summary>The separating axis test: returns true if one of the axes of box a separates the two boxes.</summary>
    static bool IsApart(in Volume a, in Volume b)
    {
        var way = a.ToLocal(b.Center - a.Center);
        float c = MathF.Abs(a.cos * b.cos + a.sin * b.sin), s = MathF.Abs(a.cos * b.sin - a.sin * b.cos);
        float reach = a.Radius + b.Radius;
        return MathF.Abs(way.X) > a.Half.X + b.Half.X * c + b.Half.Z * s + reach || MathF.Abs(way.Z) > a.Half.Z + b.Half.X * s + b.Half.Z * c + reach;
    }

    readonly Vector3 ToLocal(Vector3 v) => new(v.X * cos + v.Z * sin, v.Y, v.Z * cos - v.X * sin);
    readonly Vector3 ToWorld(Vector3 v) => new(v.X * cos - v.Z * sin, v.Y, v.X * sin + v.Z * cos);
}
