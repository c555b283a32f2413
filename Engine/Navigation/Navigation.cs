namespace Kelvara.Engine;

/// <summary>Walkable ground as a grid of small cells; each cell holds the areas it belongs to as bits.</summary>
public sealed class Navigation(World world)
{
    readonly List<string> _areas = [];
    readonly List<(Shape Shape, Vector3 Center, Quaternion Turn, int Area)> _surfaces = [];
    internal readonly List<NavAgent> Agents = [];
    byte[] _cells = [];             // with a closed border all round, so that a search needs no range tests
    int _width, _depth, _row;
    Vector3 _origin;
    float _cell = 0.5f;

    public int Version { get; private set; }
    public float AgentRadius { get; set; } = 0.5f;

    /// <summary>The bit of a named area; a new name gets the next bit.</summary>
    public int Area(string name)
    {
        int i = _areas.IndexOf(name);
        if (i < 0) { if (_areas.Count == 8) throw new InvalidOperationException("At most 8 navigation areas."); i = _areas.Count; _areas.Add(name); }
        return 1 << i;
    }

    /// <summary>Adds ground seen from above. <see cref="Rebuild"/> makes it count.</summary>
    public void AddSurface(string area, Vector3 center, Vector3 size, Quaternion turn) => _surfaces.Add((Shape.Box(size), center, turn, Area(area)));
    public void Clear() { _surfaces.Clear(); _cells = []; _width = _depth = 0; Version++; }

    /// <summary>Recomputes the grid from the surfaces and the colliders that block areas.</summary>
    public void Rebuild(float cell = 0.5f)
    {
        _cell = cell;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var s in _surfaces)
        {
            var (a, b) = Physics.Bounds(new Volume(s.Center, s.Shape, s.Turn, Vector3.One));
            (min, max) = (Vector3.Min(min, a), Vector3.Max(max, b));
        }
        _origin = min with { Y = _surfaces[0].Center.Y + _surfaces[0].Shape.Half.Y };
        (_width, _depth) = ((int)MathF.Ceiling((max.X - min.X) / cell), (int)MathF.Ceiling((max.Z - min.Z) / cell));
        _row = _width + 2;
        int count = _row * (_depth + 2);
        if (_cells.Length != count) _cells = new byte[count]; else Array.Clear(_cells);
        foreach (var s in _surfaces) Stamp(new Volume(s.Center, s.Shape, s.Turn, Vector3.One), -AgentRadius, s.Area, 0);
        foreach (var (v, areas) in world.Physics.Blockers()) Stamp(v, AgentRadius, 0, areas);
        Version++;
    }

    void Stamp(in Volume v, float grow, int set, int clear)
    {
        var (a, b) = Physics.Bounds(v);
        float r = MathF.Max(0, v.Radius + grow), shrink = MathF.Min(0, grow);
        var core = v;
        core.Half += new Vector3(shrink, 0, shrink);
        var e = new Vector3(MathF.Max(0, grow));
        var (x0, z0) = Cell(a - e); var (x1, z1) = Cell(b + e);
        (x0, z0, x1, z1) = (Math.Max(0, x0), Math.Max(0, z0), Math.Min(_width - 1, x1), Math.Min(_depth - 1, z1));
        for (int z = z0; z <= z1; z++)
        {
            for (int x = x0; x <= x1; x++)
                if (core.Gap(Center(x, z) with { Y = v.Center.Y }, 0).LengthSquared() <= r * r) { ref byte c = ref _cells[Index(x, z)]; c = (byte)(c & ~clear | set); }
        }
    }

    (int X, int Z) Cell(Vector3 p) => ((int)MathF.Floor((p.X - _origin.X) / _cell), (int)MathF.Floor((p.Z - _origin.Z) / _cell));
    Vector3 Center(int x, int z) => new(_origin.X + (x + 0.5f) * _cell, _origin.Y, _origin.Z + (z + 0.5f) * _cell);
    int Index(int x, int z) => (z + 1) * _row + x + 1;
    Vector3 Center(int index) => Center(index % _row - 1, index / _row - 1);
    bool Open(int x, int z, int areas) => (uint)x < (uint)_width && (uint)z < (uint)_depth && (_cells[Index(x, z)] & areas) != 0;

    public bool IsOn(Vector3 p, int areas = -1) { var (x, z) = Cell(p); return Open(x, z, areas); }

    /// <summary>The nearest point of the given areas within a radius, seen from above.</summary>
    public bool Nearest(Vector3 p, float radius, out Vector3 found, int areas = -1)
    {
        found = p with { Y = _origin.Y };
        var (cx, cz) = Cell(p);
        if (Open(cx, cz, areas)) return true;
        float best = radius * radius;
        bool any = false;
        int far = (int)MathF.Min(MathF.Ceiling(radius / _cell) + 1, MathF.Max(Reach(cx, _width), Reach(cz, _depth)));
        for (int ring = 1; ring <= far; ring++)
        {
            if ((ring - 1) * _cell * (ring - 1) * _cell > best) break;      // no nearer cell can follow
            for (int i = -ring; i <= ring; i++)
            {
                Try(cx + i, cz - ring, ref found); Try(cx + i, cz + ring, ref found);
                if (Math.Abs(i) != ring) { Try(cx - ring, cz + i, ref found); Try(cx + ring, cz + i, ref found); }
            }
        }
        return any;

        static int Reach(int c, int n) => Math.Max(Math.Abs(c), Math.Abs(n - c)) + 1;
        void Try(int x, int z, ref Vector3 at)
        {
            if (!Open(x, z, areas)) return;
            var c = Center(x, z);
            float h = _cell * 0.49f, qx = Math.Clamp(p.X, c.X - h, c.X + h), qz = Math.Clamp(p.Z, c.Z - h, c.Z + h);
            float d = (qx - p.X) * (qx - p.X) + (qz - p.Z) * (qz - p.Z);
            if (d <= best && (!any || d < best)) { best = d; at = new(qx, _origin.Y, qz); any = true; }
        }
    }

    /// <summary>Walks straight from one point to another; true when nothing is in the way, else where it stopped.</summary>
    public bool Reaches(Vector3 from, Vector3 to, out Vector3 stop, int areas = -1)
    {
        stop = from;
        var (x, z) = Cell(from); var (ex, ez) = Cell(to);
        float dx = to.X - from.X, dz = to.Z - from.Z;
        int sx = Math.Sign(dx), sz = Math.Sign(dz);
        float stepX = sx == 0 ? float.MaxValue : _cell / MathF.Abs(dx), stepZ = sz == 0 ? float.MaxValue : _cell / MathF.Abs(dz);
        float nextX = sx == 0 ? float.MaxValue : (_origin.X + (x + (sx > 0 ? 1 : 0)) * _cell - from.X) / dx;
        float nextZ = sz == 0 ? float.MaxValue : (_origin.Z + (z + (sz > 0 ? 1 : 0)) * _cell - from.Z) / dz;
        if (!Open(x, z, areas)) return false;
        for (int left = Math.Abs(ex - x) + Math.Abs(ez - z); left > 0; left--)
        {
            float t;
            if (nextX < nextZ) { t = nextX; nextX += stepX; x += sx; } else { t = nextZ; nextZ += stepZ; z += sz; }
            if (Open(x, z, areas)) continue;
            stop = from + (to - from) * MathF.Max(0, t - 1e-3f);
            return false;
        }
        stop = to;
        return true;
    }

    // ---- ways: distance fields that grow from a target only as far as someone asks ----
    readonly List<Field> _fields = [];
    readonly List<int> _trail = [];
    long _uses;

    /// <summary>Cells that agents may make the fields grow by in one frame; who is not reached yet keeps his old way.</summary>
    public int CellsPerFrame { get; set; } = 20_000;
    int _left;

    /// <summary>A field whose target is the given point or close to it in a straight line.</summary>
    Field FieldTo(Vector3 to, float slack, int areas)
    {
        Field? best = null;
        foreach (var f in _fields)
            if (f.Version == Version && f.Areas == areas && Vector3.DistanceSquared(f.Target, to) <= slack * slack && Reaches(f.Target, to, out _, areas)) { best = f; break; }
        if (best == null)
        {
            if (_fields.Count < 16) _fields.Add(best = new()); else best = _fields.MinBy(static f => f.Used)!;
            var (x, z) = Cell(to);
            best.Begin(to, Index(x, z), areas, Version, _cells.Length);
        }
        best.Used = ++_uses;
        return best;
    }

    /// <summary>Fills the corners of a path, start and end included; false when the end cannot be reached.</summary>
    public bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners, int areas = -1)
    {
        corners.Clear();
        if (!Nearest(from, 2, out from, areas) || !Nearest(to, 2, out to, areas)) return false;
        corners.Add(from);
        if (!Reaches(from, to, out _, areas))
        {
            var field = FieldTo(to, _cell * 0.5f, areas);
            var (x, z) = Cell(from);
            int budget = int.MaxValue;
            if (!field.Grow(_cells, _row, Index(x, z), ref budget)) { corners.Clear(); return false; }
            Follow(field, Index(x, z), int.MaxValue);
            var anchor = from;
            for (int i = 0; i < _trail.Count - 1 && !Reaches(anchor, to, out _, areas); corners.Add(anchor)) anchor = Center(_trail[i = Farthest(anchor, i, areas)]);
        }
        corners.Add(to);
        return true;
    }

    void Follow(Field field, int from, int cells)
    {
        _trail.Clear();
        _trail.Add(from);
        for (int next; cells > 0 && (next = field.Next(_cells, _row, from)) != from; from = next, cells--) _trail.Add(next);
    }

    /// <summary>How far along the trail one can walk straight: doubles its step, then halves it.</summary>
    int Farthest(Vector3 from, int at, int areas)
    {
        int good = Math.Min(at + 1, _trail.Count - 1), step = 1;
        bool Sees(int i) => i < _trail.Count && Reaches(from, Center(_trail[i]), out _, areas);
        for (; Sees(good + step); step *= 2) good += step;
        for (; step > 0; step /= 2) if (Sees(good + step)) good += step;
        return good;
    }

    /// <summary>Where to walk now on the way to a point; null while its field has not reached the asker or no way leads there.</summary>
    internal Vector3? Toward(Vector3 from, Vector3 to, int areas)
    {
        if (!Nearest(from, 2, out from, areas) || !Nearest(to, 100, out to, areas)) return null;
        if (Reaches(from, to, out _, areas)) return to;
        var field = FieldTo(to, 2, areas);
        var (x, z) = Cell(from);
        if (!field.Grow(_cells, _row, Index(x, z), ref _left)) return null;
        Follow(field, Index(x, z), 24);
        return Center(_trail[Farthest(from, 0, areas)]);
    }
    public int CellCount => _width * _depth;

    // ---- agents ----
    Vector2[] _at = [], _want = [];
    int _ids;
    internal void Add(NavAgent a) { a.Id = _ids++; Agents.Add(a); }

    internal void Step()
    {
        float dt = world.Time.Delta;
        int n = Agents.Count;
        if (dt <= 0 || n == 0 || _cells.Length == 0) return;
        if (_at.Length < n) { _at = new Vector2[n * 2]; _want = new Vector2[n * 2]; }
        _left = CellsPerFrame;
        foreach (var a in Agents) if ((a.Id + world.Time.Frame) % 6 == 0 || a.IsNew) a.Look(this);
        // Kept in order of x, so that only near neighbours are compared. Few places change from frame to frame.
        for (int i = 1; i < n; i++)
        {
            var a = Agents[i];
            int k = i;
            for (float x = a.Object.Position.X; k > 0 && Agents[k - 1].Object.Position.X > x; k--) Agents[k] = Agents[k - 1];
            Agents[k] = a;
        }
        float widest = 0;
        for (int i = 0; i < n; i++)
        {
            var p = Agents[i].Object.Position;
            _at[i] = new(p.X, p.Z);
            _want[i] = Agents[i].Steer(p, dt);
            widest = MathF.Max(widest, Agents[i].Radius);
        }
        // Neighbours give way to each other, each by half of the overlap that their next steps would make.
        for (int i = 0; i < n; i++)
        {
            var a = Agents[i];
            for (int j = i + 1; j < n && _at[j].X - _at[i].X < a.Radius + widest; j++)
            {
                var d = _at[i] + _want[i] - _at[j] - _want[j];
                float r = a.Radius + Agents[j].Radius, d2 = d.LengthSquared();
                if (d2 >= r * r) continue;
                float len = MathF.Sqrt(d2);
                var push = len > 1e-4f ? d * ((r - len) * 0.5f / len) : new Vector2(r * 0.1f * ((i & 1) * 2 - 1), r * 0.1f);
                _want[i] += push; _want[j] -= push;
            }
        }
        for (int i = 0; i < n; i++) Agents[i].Go(this, _want[i], dt);
    }

    /// <summary>One step over the ground that slides along what is not walkable.</summary>
    internal Vector3 Slide(Vector3 from, Vector2 way, int areas)
    {
        var to = new Vector3(from.X + way.X, from.Y, from.Z + way.Y);
        if (IsOn(to, areas) || !IsOn(from, areas)) return to;
        if (MathF.Abs(way.X) > MathF.Abs(way.Y)) { if (IsOn(to with { Z = from.Z }, areas)) return to with { Z = from.Z }; if (IsOn(to with { X = from.X }, areas)) return to with { X = from.X }; }
        else { if (IsOn(to with { X = from.X }, areas)) return to with { X = from.X }; if (IsOn(to with { Z = from.Z }, areas)) return to with { Z = from.Z }; }
        return from;
    }
}

/// <summary>Walks its object to a destination around obstacles and other agents.</summary>
public sealed class NavAgent : Component
{
    Vector3? _next;

    public float Speed { get; set; } = 3.5f;
    public float Radius { get; set; } = 0.5f;
    public float StoppingDistance { get; set; }
    public int Areas { get; set; } = -1;
    public bool IsStopped { get; set; }
    public Vector3 Velocity { get; private set; }
    /// <summary>Where to go; null drops the way.</summary>
    public Vector3? Destination { get; set { IsNew |= field == null; field = value; if (value == null) _next = null; } }
    public bool IsOnGround => World.Navigation.IsOn(Object.Position, Areas);
    public bool HasArrived => Destination is { } d && Flat(d - Object.Position).Length() <= StoppingDistance + 0.05f;

    protected override void OnEnable() => World.Navigation.Add(this);
    protected override void OnDisable() { World.Navigation.Agents.Remove(this); Destination = null; Velocity = default; }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Z);

    internal int Id;
    internal bool IsNew { get; private set; }

    internal void Look(Navigation nav)
    {
        IsNew = false;
        if (!IsStopped && Destination is { } d && !HasArrived) _next = nav.Toward(Object.Position, d, Areas) ?? _next;
    }

    internal Vector2 Steer(Vector3 p, float dt)
    {
        if (IsStopped || _next is not { } next || Destination is not { } d) return default;
        float left = Flat(d - p).Length() - StoppingDistance;
        var way = Flat(next - p);
        float length = way.Length();
        return left <= 1e-3f || length < 1e-3f ? default : way * (MathF.Min(Speed * dt, MathF.Min(left, length)) / length);
    }

    internal void Go(Navigation nav, Vector2 way, float dt)
    {
        if (way.LengthSquared() < 1e-10f) { Velocity = default; return; }
        float most = Speed * dt * 1.5f + 0.05f, length = way.Length();
        if (length > most) way *= most / length;
        var from = Object.Position;
        var to = nav.Slide(from, way, Areas);
        Object.Position = to;
        Velocity = (to - from) / dt;
    }
}

/// <summary>Walking distances to one target, known as far as the search has grown (a bucket queue: steps cost 5 or 7).</summary>
sealed class Field
{
    const ushort Unknown = ushort.MaxValue;
    ushort[] _distance = [];
    readonly int[][] _bucket = [new int[256], new int[256], new int[256], new int[256], new int[256], new int[256], new int[256], new int[256]];
    readonly int[] _count = new int[8];
    int _done, _waiting;        // every cell nearer than _done is final
    public Vector3 Target;
    public int Areas, Version;
    public long Used;

    public void Begin(Vector3 target, int cell, int areas, int version, int cells)
    {
        (Target, Areas, Version, _done, _waiting) = (target, areas, version, 0, 0);
        if (_distance.Length != cells) _distance = new ushort[cells];
        Array.Fill(_distance, Unknown);
        Array.Clear(_count);
        Put(cell, 0);
    }

    void Put(int cell, int distance)
    {
        _distance[cell] = (ushort)distance;
        ref int n = ref _count[distance & 7];
        ref var b = ref _bucket[distance & 7];
        if (n == b.Length) Array.Resize(ref b, n * 2);
        b[n++] = cell;
        _waiting++;
    }

    /// <summary>Grows until the cell is reached; false when the budget or the ground ends first.</summary>
    public bool Grow(byte[] cells, int row, int goal, ref int budget)
    {
        for (; _distance[goal] >= _done && _waiting > 0; _done++)
        {
            if (budget <= 0) return false;
            int k = _done & 7;
            for (int i = 0; i < _count[k]; i++)
            {
                int at = _bucket[k][i];
                if (_distance[at] != _done) continue;       // reached on a shorter way meanwhile
                budget--;
                bool e = Try(at + 1, 5), w = Try(at - 1, 5), n = Try(at + row, 5), s = Try(at - row, 5);
                if (n && e) Try(at + row + 1, 7);
                if (n && w) Try(at + row - 1, 7);
                if (s && e) Try(at - row + 1, 7);
                if (s && w) Try(at - row - 1, 7);
            }
            _waiting -= _count[k];
            _count[k] = 0;
        }
        return _distance[goal] != Unknown;

        bool Try(int to, int cost)
        {
            if ((cells[to] & Areas) == 0) return false;
            if (_distance[to] > _done + cost) Put(to, _done + cost);
            return true;
        }
    }

    /// <summary>The neighbour nearest to the target; the cell itself at the target.</summary>
    public int Next(byte[] cells, int row, int at)
    {
        int best = at;
        bool Open(int c) => (cells[c] & Areas) != 0;
        void Try(int c) { if (_distance[c] < _distance[best]) best = c; }
        bool e = Open(at + 1), w = Open(at - 1), n = Open(at + row), s = Open(at - row);
        if (n && e) Try(at + row + 1);
        if (n && w) Try(at + row - 1);
        if (s && e) Try(at - row + 1);
        if (s && w) Try(at - row - 1);
        Try(at + 1); Try(at - 1); Try(at + row); Try(at - row);
        return best;
    }
}
