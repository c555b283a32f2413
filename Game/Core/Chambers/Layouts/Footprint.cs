namespace Kelvara.Core;

/// <summary>A top-down ground shape as a signed distance function, negative inside. Shapes can be added and subtracted. Points are (x, z).</summary>
public readonly record struct Footprint(Func<Vector2, float> Distance)
{
    public static Footprint Circle(float x, float z, float radius) => new(p => (p - new Vector2(x, z)).Length() - radius);

    public static Footprint Box(float x, float z, float width, float depth, float corner = 0) => new(p =>
    {
        var q = Vector2.Abs(p - new Vector2(x, z)) - new Vector2(width / 2 - corner, depth / 2 - corner);
        return Vector2.Max(q, default).Length() + MathF.Min(0, MathF.Max(q.X, q.Y)) - corner;
    });

    public static Footprint Path(float width, params (float X, float Z)[] line) => Path(width, [.. line.Select(p => new Vector2(p.X, p.Z))]);

    public static Footprint Path(float width, Vector2[] line) => new(p =>
    {
        float least = float.MaxValue;
        for (int i = 0; i + 1 < line.Length; i++) least = MathF.Min(least, DistanceToLine(p, line[i], line[i + 1], out _));
        return least - width / 2;
    });

    public static Footprint operator +(Footprint a, Footprint b) => new(p => MathF.Min(a.Distance(p), b.Distance(p)));
    public static Footprint operator -(Footprint a, Footprint b) => new(p => MathF.Max(a.Distance(p), -b.Distance(p)));

    /// <summary>Returns how far a point is from a straight line between two others, and at which share of the line it is nearest.</summary>
    internal static float DistanceToLine(Vector2 p, Vector2 from, Vector2 to, out float share)
    {
        var way = to - from;
        share = Math.Clamp(Vector2.Dot(p - from, way) / MathF.Max(way.LengthSquared(), 1e-9f), 0, 1);
        return Vector2.Distance(p, from + way * share);
    }

    /// <summary>Returns the unit direction that points out of the shape at a point.</summary>
    public Vector2 Outward(Vector2 p)
    {
        const float e = 0.1f;
        return Maths.Normalize(new Vector2(
            Distance(p + new Vector2(e, 0)) - Distance(p - new Vector2(e, 0)),
            Distance(p + new Vector2(0, e)) - Distance(p - new Vector2(0, e))));
    }
}
