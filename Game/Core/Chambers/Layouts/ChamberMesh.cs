namespace Kelvara.Core;

/// <summary>Generates the floor stones, walls and cliffs of a chamber. The
/// mesh is split into blocks so that those off screen can be culled.</summary>
public sealed class ChamberMesh
{
    public readonly record struct Block(MeshData Mesh, Vector3 Middle, Vector3 HalfSize, bool IsWall);

    const float BlockSize = 36, Sea = -7, Gap = FloorStones.Gap, Slope = FloorStones.Slope, ColumnSize = 1.7f, CrackHeat = 0.4f;

    static readonly Vector3 ink = VertexPacking.Hex(0x1b1424);
    static readonly Vector3 hot = VertexPacking.Hex(0xff4a10);
    static readonly Vector3 flagstone = VertexPacking.Hex(0x5d5570);
    static readonly Vector3 thinStone = VertexPacking.Hex(0x75666c);
    static readonly Vector3 lavaBright = VertexPacking.Hex(0xff8a1f);
    static readonly Vector3 lavaDim = VertexPacking.Hex(0x7a160a);
    static readonly Vector3 lavaDark = VertexPacking.Hex(0x4a0e10);
    static readonly Vector3 columnDark = VertexPacking.Hex(0x2c2638);
    static readonly Vector3 columnLight = VertexPacking.Hex(0x6a6080);

    readonly ChamberPlan plan;
    readonly Rng random;
    readonly Dictionary<(int, int), MeshBuilder> floors = [], walls = [];
    readonly List<FloorStones.Corner> cell = [], top = [];

    public ChamberMesh(ChamberPlan plan)
    {
        this.plan = plan;
        random = new(plan.Seed);
        foreach (var (at, radius) in plan.Pavements) Pave(at, radius);
        for (int i = 0; i < plan.FloorStones.Count; i++) if (plan.FloorStones.IsLaid(i)) LayStone(i);
        foreach (var strip in plan.FloorStones.Lava) AddLava(strip);
        FillPools();
        RaiseColumns();
        Blocks = [.. floors.Select(b => Finish(b.Value, isWall: false)), .. walls.Select(b => Finish(b.Value, isWall: true))];
        var sea = new MeshBuilder();
        sea.Polygon([new(-200, Sea, -200), new(200, Sea, -200), new(200, Sea, 200), new(-200, Sea, 200)], Vector3.One, material: 1);
        SeaMesh = sea.Build();
    }

    public Block[] Blocks { get; }
    public MeshData SeaMesh { get; }

    static Block Finish(MeshBuilder builder, bool isWall)
    {
        var mesh = builder.Build();
        var low = mesh.Vertices.Select(v => v.Position).Aggregate(Vector3.Min);
        var high = mesh.Vertices.Select(v => v.Position).Aggregate(Vector3.Max);
        return new(mesh, (low + high) / 2, (high - low) / 2, isWall);
    }

    static MeshBuilder At(Dictionary<(int, int), MeshBuilder> blocks, Vector2 p)
    {
        var key = ((int)MathF.Floor(p.X / BlockSize), (int)MathF.Floor(p.Y / BlockSize));
        return blocks.TryGetValue(key, out var b) ? b : blocks[key] = new();
    }

    float Wobble(float size) => random.Range(-size / 2, size / 2);
    Vector2 Tilt(float size) => new(Wobble(size), Wobble(size));

    // ---- pavements ----

    void Pave(Vector2 middle, float radius)
    {
        int ring = 0;
        for (float from = 0; from < radius; ring++)
        {
            bool isThin = ring % 3 == 2;
            float to = MathF.Min(radius, from + (ring == 0 ? 1.5f : isThin ? 0.62f : 1.35f));
            if (radius - to < 0.6f) to = radius;
            int count = ring == 0 ? 1 : (int)(MathF.Tau * (from + to) / 2 / (isThin ? 1 : 1.75f));
            float turn = Wobble(1);
            for (int i = 0; i < count; i++)
            {
                OutlineFlagstone(middle, from, to, MathF.Tau * (i + turn) / count, MathF.Tau * (i + 1 + turn) / count, isWhole: count == 1);
                var color = isThin ? thinStone * (0.95f + Wobble(0.15f)) : flagstone * (1 + Wobble(0.22f));
                AddStone(At(floors, middle), color, Wobble(0.03f) - 0.01f, Tilt(0.012f));
            }
            from = to;
        }
        var ground = new Vector3[24];
        for (int i = 0; i < ground.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / ground.Length);
            ground[i] = new(middle.X + cos * (radius + 0.4f), -0.19f, middle.Y + sin * (radius + 0.4f));
        }
        At(floors, middle).Polygon(ground, ink * 0.8f);
    }

    void OutlineFlagstone(Vector2 middle, float from, float to, float start, float end, bool isWhole)
    {
        top.Clear();
        int steps = isWhole ? 12 : Math.Max(1, (int)((end - start) / 0.16f));
        if (isWhole)
        {
            for (int i = 0; i < steps; i++) Add(to - Gap, start + (end - start) * i / steps);
            return;
        }
        float gapFrom = Gap / MathF.Max(from, 0.8f), gapTo = Gap / to;
        for (int i = 0; i <= steps; i++) Add(to - Gap, float.Lerp(start + gapTo, end - gapTo, i / (float)steps));
        for (int i = steps; i >= 0; i--) Add(from + Gap, float.Lerp(start + gapFrom, end - gapFrom, i / (float)steps));

        void Add(float radius, float angle) => top.Add(new(middle + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius, 0));
    }

    // ---- floor ----

    void LayStone(int stone)
    {
        plan.FloorStones.Outline(stone, cell, top);
        if (top.Count < 3) return;
        var mesh = At(floors, plan.FloorStones[stone]);
        AddStone(mesh, VertexPacking.Hex(random.Pick(plan.Stones)) * (1 + Wobble(0.2f)), Wobble(0.06f) - 0.02f, Tilt(0.05f));
        var ground = new Vector3[cell.Count];
        for (int i = 0; i < ground.Length; i++) ground[i] = new(cell[i].At.X, -0.17f, cell[i].At.Y);
        mesh.Polygon(ground, ink * 0.8f);
    }

    /// <summary>Adds the lava on one side of a border between two stones. Where the crack is wide it is hot, and thin parts have nearly cooled.</summary>
    void AddLava(in FloorStones.Strip strip)
    {
        var (p, q, b, a, heatP, heatQ) = strip;
        Vector2 c = Vector2.Lerp(p, a, 0.15f + 0.3f * heatP), d = Vector2.Lerp(q, b, 0.15f + 0.3f * heatQ);
        var mesh = At(floors, p);
        mesh.Polygon(
            [new(p.X, -0.12f, p.Y), new(q.X, -0.12f, q.Y), new(d.X, -0.12f, d.Y), new(c.X, -0.12f, c.Y)],
            k => Molten(k is 0 or 3 ? heatP : heatQ));
        mesh.Polygon(
            [new(c.X, -0.12f, c.Y), new(d.X, -0.12f, d.Y), new(b.X, -0.10f, b.Y), new(a.X, -0.10f, a.Y)],
            static k => k < 2 ? (lavaDim, 0.3f) : (lavaDark, 0.2f));

        static (Vector3 Color, float Glow) Molten(float heat) => (Vector3.Lerp(lavaDim, lavaBright, 0.25f + 0.75f * heat), 0.3f + 0.3f * heat);
    }

    /// <summary>Adds the stone that is outlined by <see cref="top"/>: a lid, a light bevel and dark sides. Edges next to a crack glow.</summary>
    void AddStone(MeshBuilder mesh, Vector3 color, float height, Vector2 tilt)
    {
        var middle = Vector2.Zero;
        foreach (var c in top) middle += c.At / top.Count;
        int n = top.Count;
        Vector3[] lid = new Vector3[n], rim = new Vector3[n], low = new Vector3[n];
        var heat = new float[n];
        bool isInland = plan.Floor.Distance(middle) < 0;
        for (int i = 0; i < n; i++)
        {
            var p = top[i].At;
            float length = Vector2.Distance(middle, p);
            var t = p + (middle - p) / MathF.Max(length, 0.01f) * MathF.Min(Slope, length * 0.4f);
            lid[i] = new(t.X, Height(t), t.Y);
            rim[i] = new(p.X, Height(p) - 0.05f, p.Y);
            low[i] = new(p.X, -0.5f, p.Y);
            heat[i] = top[i].IsCrack || top[(i + n - 1) % n].IsCrack ? CrackHeat : PoolHeat(p);
        }
        mesh.Polygon(lid, i => (Vector3.Lerp(color, hot, heat[i] * 0.2f), heat[i] * 0.09f));
        for (int i = 0; i < n; i++)
        {
            int j = (i + 1) % n;
            float h = top[i].IsCrack ? CrackHeat : MathF.Min(heat[i], heat[j]);
            mesh.Polygon([rim[i], rim[j], lid[j], lid[i]], Vector3.Lerp(color * 1.14f, hot, h * 0.5f), h * 0.22f);
            if (h == 0 && isInland) continue;    // PERF: the gaps are too narrow for the sides to be visible.
            mesh.Polygon([low[i], low[j], rim[j], rim[i]], Vector3.Lerp(ink, hot, h * 0.75f), h * 0.35f);
        }

        float Height(Vector2 p) => height + Vector2.Dot(p - middle, tilt);
    }

    /// <summary>Returns 1 at the shore of a lava pool, falling to 0 nearby. The
    /// glow is baked into the stones, so it also shows without bloom.</summary>
    float PoolHeat(Vector2 at) => plan.Pools is { } pools ? Math.Clamp(-(pools.Distance(at) + 0.4f) / 1.6f, 0, 1) : 0;

    void FillPools()
    {
        if (plan.Pools is not { } pools) return;
        for (int j = -15; j < 15; j++)
        {
            for (int i = -15; i < 15; i++)
            {
                float x = i * 3, z = j * 3;
                if (pools.Distance(new(x + 1.5f, z + 1.5f)) < 3.5f)
                {
                    At(floors, new(x, z)).Polygon(
                        [new(x, -0.36f, z), new(x + 3, -0.36f, z), new(x + 3, -0.36f, z + 3), new(x, -0.36f, z + 3)],
                        Vector3.One,
                        material: 1);
                }
            }
        }
    }

    // ---- basalt columns: a wall at the back, a kerb towards the camera, cliffs down to the lava, and islands in it ----

    void RaiseColumns()
    {
        for (int j = -60; j <= 60; j++)
        {
            for (int i = -52; i <= 52; i++)
            {
                var p = new Vector2(i * 0.866f, j + (i & 1) * 0.5f) * ColumnSize;
                float tall = random.Value, kind = random.Value, distance = plan.Floor.Distance(p);
                if (distance < 0.35f || plan.Pools is { } pools && pools.Distance(p) < 1.5f) continue;
                if (TopOf(p, distance, tall, kind) is not { } top) continue;
                float dim = 1 - Math.Clamp(distance / 5, 0, 1) * 0.5f;    // What lies farther out is darker, so that the floor stands out.
                AddColumn(At(walls, p), p, top, Vector3.Lerp(columnDark, columnLight, 0.35f + kind * 0.45f) * dim);
            }
        }
    }

    float? TopOf(Vector2 p, float distance, float tall, float kind)
    {
        if (distance < 5.2f)
        {
            if (distance > 3.6f && kind < 0.35f) return null;
            float atBack = Math.Clamp((plan.Floor.Outward(p).Y + 0.35f) / 0.9f, 0, 1);
            float kerb = 0.25f + tall * 0.5f - MathF.Max(0, distance - 3.2f) * 1.1f, wall = plan.WallHeight * (0.55f + tall * 0.65f) + distance * 0.35f;
            return float.Lerp(kerb, wall, atBack * atBack * (3 - 2 * atBack));
        }
        float island = MathF.Sin(p.X * 0.19f + plan.Seed) + MathF.Sin(p.Y * 0.23f + plan.Seed * 2) + MathF.Sin((p.X + p.Y) * 0.11f);
        if (distance < 9 || island < 1.25f || kind < 0.25f) return null;
        float height = Sea + 0.5f + (island - 1.1f) * 5.5f * (0.5f + tall);
        return p.Y < 0 ? MathF.Min(height, -1.5f) : height;
    }

    void AddColumn(MeshBuilder mesh, Vector2 at, float top, Vector3 light)
    {
        const float radius = ColumnSize * 0.57f;
        Vector3[] low = new Vector3[6], rim = new Vector3[6], lid = new Vector3[6];
        var tilt = Tilt(0.2f);
        for (int i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 6);
            Vector2 way = new(cos, sin), p = at + way * radius, q = at + way * (radius - 0.13f);
            float h = top + Vector2.Dot(way, tilt) * radius;
            low[i] = new(p.X, Sea - 0.5f, p.Y);
            rim[i] = new(p.X, h - 0.12f, p.Y);
            lid[i] = new(q.X, h, q.Y);
        }
        mesh.Polygon(lid, light);
        for (int i = 0; i < 6; i++)
        {
            int j = (i + 1) % 6;
            mesh.Polygon([rim[i], rim[j], lid[j], lid[i]], light * 1.18f);
            mesh.Polygon([low[i], low[j], rim[j], rim[i]], k => (k < 2 ? columnDark * 0.6f : Vector3.Lerp(columnDark, light, 0.45f), 0));
        }
    }
}
