namespace Kelvara.Core;

/// <summary>A thing that stands in a chamber. It turns in degrees and faces the camera at 0.</summary>
public sealed record ChamberProp(string Model, Vector3 At, float Turn, float Scale);

/// <summary>What a place is made of, in a few lines: a floor, cracks with lava, pavements and things to stand on it.
/// Walls at the back, a kerb towards the camera, cliffs and the sea of fire follow by themselves.</summary>
public sealed class ChamberPlan(string name, int seed, Footprint floor)
{
    const float Half = 45, BetweenProps = 5, FromCracks = 2.5f;

    readonly Rng random = new(seed);
    /// <summary>Lines of lava in the floor that one can step over.</summary>
    public List<(Vector2[] Line, float Width)> Cracks { get; } = [];
    internal readonly List<(Vector2 At, float Radius)> Pavements = [];
    internal Footprint? Pools;

    public string Name => name;
    public int Seed => seed;
    /// <summary>Where one can walk: props still stand on it.</summary>
    public Footprint Floor { get; private set; } = floor;
    public List<ChamberProp> Props { get; } = [];
    /// <summary>Places for what lives a life of its own, by a name that the game knows.</summary>
    public List<ChamberProp> Reserved { get; } = [];
    public Lighting Lighting { get; set; } = new();
    public float WallHeight { get; set; } = 4.2f;
    /// <summary>Colours of the stones, RRGGBB.</summary>
    public uint[] Stones { get; set; } = [0x3b3547, 0x463f56, 0x504961, 0x3f384d];

    /// <summary>Laid beside the game when the chamber is first to be seen; stays for the next visit. Null when that failed.</summary>
    public Task<ChamberMesh?> Mesh => field ??= Task.Run(Lay);

    /// <summary>A pool of lava inside the floor.</summary>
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

    /// <summary>Flagstones in rings.</summary>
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

    /// <summary>Several in a circle; the first one stands at the angle, clockwise from the back.</summary>
    public ChamberPlan Ring(string model, int count, float radius, float angle = 0, float scale = 1, float x = 0, float z = 0)
    {
        for (int i = 0; i < count; i++)
        {
            var at = Maths.Forward(angle + 360f * i / count) * radius;
            Put(model, x + at.X, z + at.Z, scale: scale);
        }
        return this;
    }

    /// <summary>Anywhere free: not near the middle, on a crack or on a pavement.</summary>
    public ChamberPlan Scatter(string model, int count, float clear = 14, float scale = 1)
    {
        foreach (var p in FindFree(count, clear, Half * 2)) Put(model, p.X, p.Y, random.Range(0f, 360), scale * random.Range(0.85f, 1.25f));
        return this;
    }

    /// <summary>Free places in a ring round the middle. Comes last: what is put there later does not know of them.</summary>
    public ChamberPlan Reserve(string use, int count, float clear, float within)
    {
        foreach (var p in FindFree(count, clear, within)) Reserved.Add(new(use, new(p.X, 0, p.Y), random.Range(0f, 360), 1));
        return this;
    }

    /// <summary>One after the other: each has to keep away from what was put at the one before.</summary>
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
