using System.Threading;

namespace Kelvara.Core;

/// <summary>A model placed in a chamber. Turn is in degrees, and 0 faces the camera.</summary>
public sealed record ChamberProp(string Model, Vector3 At, float Turn, float Scale);

/// <summary>Describes a chamber's layout: floor shape, lava cracks, pavements and props. The back walls, the front kerb, the cliffs and the lava sea
/// are generated from it.</summary>
public sealed class ChamberPlan(string name, int seed, Footprint floor)
{
    const float Half = 45, BetweenProps = 5, FromCracks = 2.5f;

    readonly Rng random = new(seed);
    /// <summary>The lava cracks in the floor. They do not block movement.</summary>
    public List<(Vector2[] Line, float Width)> Cracks { get; } = [];
    internal readonly List<(Vector2 At, float Radius)> Pavements = [];
    internal Footprint? Pools;
    FloorStones? floorStones;

    public string Name => name;
    public int Seed => seed;
    /// <summary>The walkable area, not counting the props that stand on it.</summary>
    public Footprint Floor { get; private set; } = floor;
    public List<ChamberProp> Props { get; } = [];
    /// <summary>Positions reserved for gameplay objects, labelled with their use. Other code creates those objects.</summary>
    public List<ChamberProp> Reserved { get; } = [];
    public Lighting Lighting { get; set; } = new();
    public float WallHeight { get; set; } = 4.2f;
    /// <summary>The colours of the floor stones as 0xRRGGBB.</summary>
    public uint[] Stones { get; set; } = [0x3b3547, 0x463f56, 0x504961, 0x3f384d];

    /// <summary>The chamber's mesh, built on a background thread on first use and then cached. The result is null if building failed.</summary>
    public Task<ChamberMesh?> Mesh => field ??= Task.Run(Lay);
    /// <summary>The lava in the cracks, as wide as it glows.</summary>
    public Footprint Lava => new(FloorStones.DistanceToLava);
    internal FloorStones FloorStones => LazyInitializer.EnsureInitialized(ref floorStones, () => new(this));

    /// <summary>Cuts a lava pool out of the floor.</summary>
    public ChamberPlan Pool(Footprint shape)
    {
        Floor -= shape;
        Pools = Pools is { } others ? others + shape : shape;
        return this;
    }

    public ChamberPlan Crack(float width, params (float X, float Z)[] line)
    {
        Cracks.Add(([.. line.Select(p => new Vector2(p.X, p.Z))], width));
        return this;
    }

    /// <summary>Adds a round pavement made of rings of flagstones.</summary>
    public ChamberPlan Pave(float x, float z, float radius)
    {
        Pavements.Add((new(x, z), radius));
        return this;
    }

    public ChamberPlan Put(string model, float x, float z, float turn = 0, float scale = 1)
    {
        Props.Add(new(model, new(x, 0, z), turn, scale));
        return this;
    }

    /// <summary>Places props evenly in a circle. The first stands at the given angle, measured clockwise from the back.</summary>
    public ChamberPlan Ring(string model, int count, float radius, float angle = 0, float scale = 1, float x = 0, float z = 0)
    {
        for (int i = 0; i < count; i++)
        {
            var at = Maths.Forward(angle + 360f * i / count) * radius;
            Put(model, x + at.X, z + at.Z, scale: scale);
        }
        return this;
    }

    /// <summary>Places props at random free positions, away from the centre, cracks and pavements.</summary>
    public ChamberPlan Scatter(string model, int count, float clear = 14, float scale = 1)
    {
        foreach (var p in FindFree(count, clear, Half * 2)) Put(model, p.X, p.Y, random.Range(0f, 360), scale * random.Range(0.85f, 1.25f));
        return this;
    }

    /// <summary>Reserves free positions in a ring around the centre. Call it after placing props, since Put and Ring do not avoid them.</summary>
    public ChamberPlan Reserve(string use, int count, float clear, float within)
    {
        foreach (var p in FindFree(count, clear, within)) Reserved.Add(new(use, new(p.X, 0, p.Y), random.Range(0f, 360), 1));
        return this;
    }

    /// <summary>Yields random free positions lazily, so that each one avoids what the caller placed at the previous ones.</summary>
    IEnumerable<Vector2> FindFree(int count, float clear, float within)
    {
        for (int tries = 0; count > 0 && tries < 4000; tries++)
        {
            var p = new Vector2(random.Range(-Half, Half), random.Range(-Half, Half));
            if (p.Length() < clear || p.Length() > within || !IsFree(p)) continue;
            yield return p;
            count--;
        }
    }

    ChamberMesh? Lay()
    {
        try { return new(this); }
        catch (Exception e)
        {
            Log.Error(this, e);
            return null;
        }
    }

    bool IsFree(Vector2 p) => Floor.Distance(p) < -2.5f
        && !Props.Concat(Reserved).Any(q => Vector2.Distance(p, new(q.At.X, q.At.Z)) < BetweenProps)
        && !Pavements.Exists(q => Vector2.Distance(p, q.At) < q.Radius + 1.5f)
        && !Cracks.Exists(k => Footprint.Path(0, k.Line).Distance(p) < FromCracks);
}
