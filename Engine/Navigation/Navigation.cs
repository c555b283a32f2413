namespace Kelvara.Engine;

/// <summary>A world's pathfinding: it holds the walkable grid, answers path queries and moves the agents.</summary>
public sealed class Navigation
{
    const int Fields = 16;

    readonly World world;
    readonly NavGrid grid = new();
    readonly List<string> areas = [];
    readonly List<NavSurface> surfaces = [];
    readonly List<DistanceField> fields = [];
    readonly List<int> trail = [];
    readonly Crowd crowd;
    long uses;
    int version, budget;

    internal Navigation(World world)
    {
        this.world = world;
        crowd = new(this);
    }

    /// <summary>The distance that agents keep from walls.</summary>
    public float AgentRadius { get; set; } = 0.5f;
    /// <summary>The pathfinding budget in cells per frame. An agent whose search is unfinished keeps its previous waypoint.</summary>
    public int CellsPerFrame { get; set; } = 20_000;
    internal NavGrid Grid => grid;

    /// <summary>Returns the bit mask of a named navigation area. A new name is assigned the next free bit.</summary>
    public int Area(string name)
    {
        int i = areas.IndexOf(name);
        if (i >= 0) return 1 << i;
        if (areas.Count == 8) throw new InvalidOperationException("There are at most 8 navigation areas.");
        areas.Add(name);
        return 1 << (areas.Count - 1);
    }

    /// <summary>Rebuilds the grid from the current surfaces and obstacles. Disconnected regions are removed, because an enemy spawned there could
    /// never reach the player.</summary>
    public void Rebuild(float cell = 0.5f)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var s in surfaces)
        {
            var v = s.Volume;
            var top = v.Center with { Y = v.Top };
            min = Vector3.Min(min, top - v.Extent);
            max = Vector3.Max(max, top + v.Extent);
        }
        if (surfaces.Count == 0) min = max = default;
        grid.Begin(min, max, cell);
        foreach (var s in surfaces) grid.Stamp(s.Volume, -AgentRadius, s.Areas, clear: 0);
        foreach (var (volume, blocked) in world.Physics.Blockers()) grid.Stamp(volume, AgentRadius, set: 0, blocked);
        grid.KeepLargest();
        version++;
    }

    public bool IsOn(Vector3 p, int areas = -1) => grid.IsOpen(p, areas);

    /// <summary>Finds the nearest walkable point of the given areas within a horizontal radius. Returns false if there is none.</summary>
    public bool Nearest(Vector3 p, float radius, out Vector3 found, int areas = -1)
    {
        found = p;
        return Maths.IsFinite(p) && grid.Nearest(p, radius, areas, out found);
    }

    /// <summary>Returns true if the straight line between two points is walkable. Otherwise <paramref name="stop"/> is where it is blocked.</summary>
    public bool Reaches(Vector3 from, Vector3 to, out Vector3 stop, int areas = -1) => grid.Reaches(from, to, areas, out stop);

    /// <summary>Fills the list with a path's corners, including start and end, so
    /// a straight path has two. Returns false if the end is unreachable.</summary>
    public bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners, int areas = -1)
    {
        corners.Clear();
        if (!Nearest(from, 2, out from, areas) || !Nearest(to, 2, out to, areas)) return false;
        corners.Add(from);
        if (!Reaches(from, to, out _, areas) && !AddCorners(from, to, corners, areas))
        {
            corners.Clear();
            return false;
        }
        corners.Add(to);
        return true;
    }

    bool AddCorners(Vector3 from, Vector3 to, List<Vector3> corners, int areas)
    {
        var field = FieldTo(to, grid.Size * 0.5f, areas);
        int start = grid.IndexAt(from), unlimited = int.MaxValue;
        if (!field.Grow(grid, start, ref unlimited)) return false;
        Follow(field, start, int.MaxValue);
        int i = 0;
        while (i < trail.Count - 1 && !Reaches(from, to, out _, areas))
        {
            i = FarthestSeen(from, i, areas);
            corners.Add(from = grid.Center(trail[i]));
        }
        return true;
    }

    /// <summary>Returns the next waypoint towards a destination, or null while the search is unfinished or when there is no path.</summary>
    internal Vector3? Toward(Vector3 from, Vector3 to, int areas)
    {
        if (!Nearest(from, 2, out from, areas) || !Nearest(to, 100, out to, areas)) return null;
        if (Reaches(from, to, out _, areas)) return to;
        var field = FieldTo(to, 2, areas);
        int start = grid.IndexAt(from);
        if (!field.Grow(grid, start, ref budget)) return null;
        Follow(field, start, 24);
        return grid.Center(trail[FarthestSeen(from, 0, areas)]);
    }

    /// <summary>Returns a distance field to the point, reusing a cached one whose target is within the slack and in line of sight.</summary>
    DistanceField FieldTo(Vector3 to, float slack, int areas)
    {
        var field = KnownField(to, slack, areas);
        if (field == null)
        {
            if (fields.Count < Fields) fields.Add(field = new()); else field = fields.MinBy(static f => f.LastUse)!;
            field.Begin(to, grid.IndexAt(to), areas, version, grid.Cells.Length);
        }
        field.LastUse = ++uses;
        return field;
    }

    DistanceField? KnownField(Vector3 to, float slack, int areas)
    {
        foreach (var f in fields)
        {
            if (f.Version == version && f.Areas == areas && Vector3.DistanceSquared(f.Target, to) <= slack * slack && Reaches(f.Target, to, out _, areas))
            {
                return f;
            }
        }
        return null;
    }

    void Follow(DistanceField field, int from, int cells)
    {
        trail.Clear();
        trail.Add(from);
        for (int next; cells > 0 && (next = field.Next(grid, from)) != from; from = next, cells--) trail.Add(next);
    }

    /// <summary>Returns the index of the farthest trail cell that is reachable in a straight line, found by exponential search.</summary>
    int FarthestSeen(Vector3 from, int at, int areas)
    {
        int good = Math.Min(at + 1, trail.Count - 1), step = 1;
        for (; Sees(good + step); step *= 2) good += step;
        for (; step > 0; step /= 2) if (Sees(good + step)) good += step;
        return good;

        bool Sees(int i) => i < trail.Count && Reaches(from, grid.Center(trail[i]), out _, areas);
    }

    internal void Add(NavSurface surface) => surfaces.Add(surface);
    internal void Remove(NavSurface surface) => surfaces.Remove(surface);
    internal void Add(NavAgent agent) => crowd.Add(agent);
    internal void Remove(NavAgent agent) => crowd.Remove(agent);

    internal void Step()
    {
        if (world.Time.Delta <= 0 || grid.Cells.Length == 0) return;
        budget = CellsPerFrame;
        crowd.Step(world.Time);
    }
}

/// <summary>A walkable box centred on its object. It takes effect at the next navigation rebuild.</summary>
public sealed class NavSurface(Vector3 size) : Component
{
    /// <summary>The mask of navigation areas that the surface belongs to. The default is all areas.</summary>
    public int Areas { get; set; } = 0xFF;

    /// <summary>Rebuilds the whole navigation grid, since all surfaces share it.</summary>
    public void Rebuild() => World.Navigation.Rebuild();

    internal Volume Volume => new(Object.Position, Shape.Box(size), Object.Rotation, Object.Scale);

    protected override void OnEnable() => World.Navigation.Add(this);
    protected override void OnDisable() => World.Navigation.Remove(this);
}
