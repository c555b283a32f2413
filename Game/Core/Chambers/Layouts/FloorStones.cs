namespace Kelvara.Core;

/// <summary>Divides a chamber's floor into stones, each the Voronoi cell of a scattered point. Where a crack passes between two stones,
/// their gap is wider and filled with lava. The lava is drawn and burns from the same outlines.</summary>
sealed class FloorStones
{
    /// <summary>A corner of a stone's outline. The rest describes the edge that starts there: the stone beyond it, and whether lava fills the gap.</summary>
    public readonly record struct Corner(Vector2 At, int Next, bool IsCrack = false);

    /// <summary>The lava between the border of two stones and the edge of one of them. Its heat is 0 where the crack is thin and 1 where it is wide.</summary>
    public readonly record struct Strip(Vector2 BorderStart, Vector2 BorderEnd, Vector2 EdgeEnd, Vector2 EdgeStart, float HeatAtStart, float HeatAtEnd);

    /// <summary>Half the gap between two stones, and the width of a stone's bevel.</summary>
    public const float Gap = 0.04f, Slope = 0.07f;
    const float StoneSize = 1.62f, PavementGap = 0.02f, ThinnestCrack = 0.06f, WidestCrack = 0.9f, SteepestEdge = 0.6f;
    const int Half = 31;    // The number of stones from the centre to the edge.

    readonly ChamberPlan plan;
    readonly List<Vector2> middles = [];
    readonly Dictionary<(int, int), List<int>> grid = [];
    readonly List<Corner> old = [];

    public FloorStones(ChamberPlan plan)
    {
        this.plan = plan;
        Scatter(new(plan.Seed));
        Lava = [.. FindLava()];
    }

    public int Count => middles.Count;
    public Vector2 this[int stone] => middles[stone];
    public Strip[] Lava { get; }

    public bool IsLaid(int stone) => plan.Floor.Distance(middles[stone]) < 2.2f;

    /// <summary>Returns how far a point is from the lava and the glowing bevels beside it; negative inside.</summary>
    public float DistanceToLava(Vector2 p)
    {
        float least = float.MaxValue;
        foreach (ref readonly var strip in Lava.AsSpan())
        {
            // PERF: most strips are too far away to matter.
            if (Vector2.Distance(p, strip.BorderStart) - 2 * StoneSize < least) least = MathF.Min(least, Distance(p, strip));
        }
        return least - Slope;
    }

    /// <summary>Outlines a stone: its cell, which touches those of its neighbours, and its top, which leaves gaps.</summary>
    public void Outline(int stone, List<Corner> cell, List<Corner> top)
    {
        var at = middles[stone];
        cell.Clear();
        cell.AddRange([new(at + new Vector2(-4, -4), 0), new(at + new Vector2(4, -4), 0), new(at + new Vector2(4, 4), 0), new(at + new Vector2(-4, 4), 0)]);
        var (x, z) = GridKey(at);
        for (int j = -2; j <= 2; j++)
        {
            for (int i = -2; i <= 2; i++)
            {
                if (!grid.TryGetValue((x + i, z + j), out var near)) continue;
                foreach (int other in near) if (other != stone) CutHalfway(cell, at, middles[other], other);
            }
        }
        foreach (var (middle, radius) in plan.Pavements)
        {
            float distance = Vector2.Distance(at, middle);
            if (distance >= radius + 4) continue;
            // Cut against the stone's mirror image across the pavement's edge.
            CutHalfway(cell, at, middle + (at - middle) / distance * (2 * radius - distance), stone);
        }

        top.Clear();
        top.AddRange(cell);
        for (int i = 0; i < cell.Count; i++)
        {
            var (p, next, _) = cell[i];
            var q = cell[(i + 1) % cell.Count].At;
            var (widthP, widthQ) = CrackWidths(at, middles[next], p, q);
            float gap = next == stone ? PavementGap : Gap;
            var way = Maths.Normalize(q - p);
            var inward = new Vector2(-way.Y, way.X);
            p += inward * (gap + widthP / 2);
            q += inward * (gap + widthQ / 2);
            way = Maths.Normalize(q - p);
            var outward = new Vector2(way.Y, -way.X);
            Cut(top, outward, Vector2.Dot(p, outward), next, isCrack: widthP + widthQ > 0);
        }
    }

    void Scatter(Rng random)
    {
        for (int j = -Half; j <= Half; j++)
        {
            for (int i = -Half; i <= Half; i++)
            {
                var p = new Vector2(i + (j & 1) * 0.5f + random.Range(-0.39f, 0.39f), j + random.Range(-0.39f, 0.39f)) * StoneSize;
                if (plan.Pavements.Exists(x => Vector2.Distance(x.At, p) < x.Radius + 0.35f)) continue;
                var key = GridKey(p);
                if (!grid.TryGetValue(key, out var list)) grid[key] = list = [];
                list.Add(middles.Count);
                middles.Add(p);
            }
        }
    }

    static (int, int) GridKey(Vector2 p) => ((int)MathF.Floor(p.X / 3), (int)MathF.Floor(p.Y / 3));

    IEnumerable<Strip> FindLava()
    {
        var lines = plan.Cracks.ConvertAll(crack => Footprint.Path(0, crack.Line));
        List<Corner> cell = [], top = [];
        for (int stone = 0; stone < Count; stone++)
        {
            var at = middles[stone];
            if (!lines.Exists(line => line.Distance(at) < 2 * StoneSize) || !IsLaid(stone)) continue;
            Outline(stone, cell, top);
            if (!top.Exists(c => c.IsCrack)) continue;
            for (int i = 0; i < cell.Count; i++)
            {
                int next = cell[i].Next, edge = top.FindIndex(c => c.Next == next);
                if (edge >= 0 && !top[edge].IsCrack) continue;
                Vector2 p = cell[i].At, q = cell[(i + 1) % cell.Count].At;
                var (widthP, widthQ) = CrackWidths(at, middles[next], p, q);
                // Wide cracks can meet behind a short border. Then the stone has only a corner there.
                var (start, end) = edge >= 0 ? (top[edge].At, top[(edge + 1) % top.Count].At) : (NearestCorner(p), NearestCorner(p));
                yield return new(p, q, end, start, Heat(widthP), Heat(widthQ));
            }
        }

        Vector2 NearestCorner(Vector2 p) => top.MinBy(c => Vector2.DistanceSquared(c.At, p)).At;
        static float Heat(float width) => Math.Clamp(width / WidestCrack, 0, 1);
    }

    // ---- cracks ----

    /// <summary>Returns how wide the crack between two stones is at both ends of their border, or 0 when none passes between them.</summary>
    (float AtP, float AtQ) CrackWidths(Vector2 a, Vector2 b, Vector2 p, Vector2 q)
    {
        foreach (var (line, width) in plan.Cracks)
        {
            for (int i = 0; i + 1 < line.Length; i++)
            {
                if (!Crosses(line[i], line[i + 1], a, b)) continue;
                float atP = WidthAt(line, width, p), atQ = WidthAt(line, width, q), most = MathF.Min(atP, atQ) + SteepestEdge * Vector2.Distance(p, q);
                if (MathF.Max(atP, atQ) > ThinnestCrack) return (MathF.Min(atP, most), MathF.Min(atQ, most));
            }
        }
        return default;
    }

    static bool Crosses(Vector2 from, Vector2 to, Vector2 a, Vector2 b)
    {
        Vector2 r = to - from, s = b - a, q = a - from;
        float d = r.X * s.Y - r.Y * s.X;
        if (MathF.Abs(d) < 1e-6f) return false;
        float t = (q.X * s.Y - q.Y * s.X) / d, u = (q.X * r.Y - q.Y * r.X) / d;
        return t is >= 0 and <= 1 && u is >= 0 and <= 1;
    }

    /// <summary>Cracks swell and thin out along their way, and end in a point.</summary>
    static float WidthAt(Vector2[] line, float width, Vector2 p)
    {
        float nearest = float.MaxValue, along = 0;
        for (int i = 0; i + 1 < line.Length; i++)
        {
            float distance = Footprint.DistanceToLine(p, line[i], line[i + 1], out float share);
            if (distance >= nearest) continue;
            nearest = distance;
            along = (i + share) / (line.Length - 1);
        }
        float swell = 0.5f + 0.3f * MathF.Sin(p.X * 0.9f + p.Y * 0.5f) + 0.2f * MathF.Sin(p.X * 2.3f - p.Y * 1.9f);
        return width * MathF.Min(1, MathF.Sin(along * MathF.PI) * 2.2f) * (0.15f + 1.25f * swell * swell);
    }

    /// <summary>Returns how far a point is from a strip; negative inside.</summary>
    static float Distance(Vector2 p, in Strip strip)
    {
        ReadOnlySpan<Vector2> corners = [strip.BorderStart, strip.BorderEnd, strip.EdgeEnd, strip.EdgeStart];
        float least = float.MaxValue;
        bool isInside = true;
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 corner = corners[i], next = corners[(i + 1) % corners.Length], way = next - corner, to = p - corner;
            isInside &= way.X * to.Y - way.Y * to.X >= 0;
            least = MathF.Min(least, Footprint.DistanceToLine(p, corner, next, out _));
        }
        return isInside ? -least : least;
    }

    // ---- outlines ----

    void CutHalfway(List<Corner> corners, Vector2 at, Vector2 other, int next)
    {
        var normal = Maths.Normalize(other - at);
        Cut(corners, normal, Vector2.Dot((at + other) / 2, normal), next, isCrack: false);
    }

    /// <summary>Cuts off what lies farther along the normal than the limit.</summary>
    void Cut(List<Corner> corners, Vector2 normal, float limit, int next, bool isCrack)
    {
        bool cuts = false;
        foreach (var c in corners) cuts |= Vector2.Dot(c.At, normal) > limit;
        if (!cuts) return;
        old.Clear();
        old.AddRange(corners);
        corners.Clear();
        for (int i = 0; i < old.Count; i++)
        {
            var corner = old[i];
            Vector2 p = corner.At, q = old[(i + 1) % old.Count].At;
            float beyondP = Vector2.Dot(p, normal) - limit, beyondQ = Vector2.Dot(q, normal) - limit;
            if (beyondP <= 0) corners.Add(corner);
            if (beyondP <= 0 == beyondQ <= 0) continue;
            var cut = Vector2.Lerp(p, q, beyondP / (beyondP - beyondQ));
            corners.Add(beyondP <= 0 ? new(cut, next, isCrack) : corner with { At = cut });
        }
    }
}
