namespace Kelvara.Engine;

/// <summary>Walkable ground as small cells seen from above; each holds the areas it belongs to as bits.</summary>
sealed class NavGrid
{
    int width, depth;
    Vector3 origin;

    // PERF: what KeepLargest works with is kept, because each fallen rock asks for a rebuild.
    readonly Stack<int> open = [];
    int[] piece = [];

    /// <summary>With a closed border all round, so that a search needs no range tests.</summary>
    public byte[] Cells { get; private set; } = [];
    public int Row { get; private set; }
    public float Size { get; private set; } = 0.5f;
    public float Ground => origin.Y;

    /// <summary>An empty grid between two corners; the ground lies at the height of the first.</summary>
    public void Begin(Vector3 min, Vector3 max, float size)
    {
        origin = min;
        Size = size;
        width = Math.Max(0, (int)MathF.Ceiling((max.X - min.X) / size));
        depth = Math.Max(0, (int)MathF.Ceiling((max.Z - min.Z) / size));
        Row = width + 2;
        int count = Row * (depth + 2);
        if (Cells.Length == count) Array.Clear(Cells); else Cells = new byte[count];
    }

    /// <summary>Sets and clears areas wherever an agent of the given radius would touch the volume; a negative one keeps to its inside.</summary>
    public void Stamp(in Volume volume, float radius, int set, int clear)
    {
        var core = volume;
        core.Half = Vector3.Max(default, core.Half + new Vector3(MathF.Min(0, radius)));
        float reach = MathF.Max(0, volume.Radius + radius);
        var extent = volume.Extent + new Vector3(MathF.Max(0, radius));
        var (fromX, fromZ) = CellAt(volume.Center - extent);
        var (toX, toZ) = CellAt(volume.Center + extent);
        for (int z = Math.Max(0, fromZ); z <= Math.Min(depth - 1, toZ); z++)
        {
            for (int x = Math.Max(0, fromX); x <= Math.Min(width - 1, toX); x++)
            {
                if (core.Gap(Center(x, z) with { Y = volume.Center.Y }, 0).LengthSquared() > reach * reach) continue;
                ref byte cell = ref Cells[IndexOf(x, z)];
                cell = (byte)(cell & ~clear | set);
            }
        }
    }

    /// <summary>Closes all ground but the largest piece that hangs together.</summary>
    public void KeepLargest()
    {
        if (piece.Length < Cells.Length) piece = new int[Cells.Length];
        Array.Clear(piece);
        int pieces = 0, largest = 0, most = 0;
        for (int start = 0; start < Cells.Length; start++)
        {
            if (Cells[start] == 0 || piece[start] != 0) continue;
            int size = 0;
            pieces++;
            Reach(start);
            while (open.TryPop(out int at))
            {
                size++;
                Reach(at + 1);
                Reach(at - 1);
                Reach(at + Row);
                Reach(at - Row);
            }

            if (size > most)
            {
                most = size;
                largest = pieces;
            }
        }

        for (int i = 0; pieces > 1 && i < Cells.Length; i++) if (piece[i] != largest) Cells[i] = 0;

        void Reach(int cell)
        {
            if (Cells[cell] == 0 || piece[cell] != 0) return;
            piece[cell] = pieces;
            open.Push(cell);
        }
    }

    public (int X, int Z) CellAt(Vector3 p) => ((int)MathF.Floor((p.X - origin.X) / Size), (int)MathF.Floor((p.Z - origin.Z) / Size));

    public int IndexAt(Vector3 p)
    {
        var (x, z) = CellAt(p);
        return IndexOf(x, z);
    }

    public Vector3 Center(int index) => Center(index % Row - 1, index / Row - 1);

    public bool IsOpen(Vector3 p, int areas)
    {
        var (x, z) = CellAt(p);
        return IsOpen(x, z, areas);
    }

    /// <summary>The nearest open point within a radius.</summary>
    public bool Nearest(Vector3 p, float radius, int areas, out Vector3 found)
    {
        found = p with { Y = origin.Y };
        var (cx, cz) = CellAt(p);
        if (IsOpen(cx, cz, areas)) return true;
        float best = radius * radius;
        bool any = false;
        int far = (int)MathF.Min(MathF.Ceiling(radius / Size) + 1, MathF.Max(Farthest(cx, width), Farthest(cz, depth)));
        for (int ring = 1; ring <= far; ring++)
        {
            float least = (ring - 1) * Size;
            if (least * least > best) break;       // no nearer cell can follow
            for (int i = -ring; i <= ring; i++)
            {
                Try(cx + i, cz - ring, ref found);
                Try(cx + i, cz + ring, ref found);
                if (Math.Abs(i) == ring) continue;
                Try(cx - ring, cz + i, ref found);
                Try(cx + ring, cz + i, ref found);
            }
        }
        return any;

        static int Farthest(int cell, int count) => Math.Max(Math.Abs(cell), Math.Abs(count - cell)) + 1;

        void Try(int x, int z, ref Vector3 at)
        {
            if (!IsOpen(x, z, areas)) return;
            var center = Center(x, z);
            float half = Size * 0.49f;
            var point = new Vector3(Math.Clamp(p.X, center.X - half, center.X + half), origin.Y, Math.Clamp(p.Z, center.Z - half, center.Z + half));
            float distance = Maths.Flat(point - p).LengthSquared();
            if (distance > best || any && distance == best) return;
            best = distance;
            at = point;
            any = true;
        }
    }

    /// <summary>Walks straight from one point to another; true when nothing is in the way, else where it stopped.</summary>
    public bool Reaches(Vector3 from, Vector3 to, int areas, out Vector3 stop)
    {
        stop = from;
        var (x, z) = CellAt(from);
        var (endX, endZ) = CellAt(to);
        if (!IsOpen(x, z, areas)) return false;
        var (stepX, nextX, perX) = Crossings(to.X - from.X, from.X - origin.X, x);
        var (stepZ, nextZ, perZ) = Crossings(to.Z - from.Z, from.Z - origin.Z, z);
        for (int left = Math.Abs(endX - x) + Math.Abs(endZ - z); left > 0; left--)
        {
            float share = MathF.Min(nextX, nextZ);
            if (nextX < nextZ)
            {
                x = x + stepX;
                nextX = nextX + perX;
            }
            else
            {
                (z, nextZ) = (z + stepZ, nextZ + perZ);
            }

            if (IsOpen(x, z, areas)) continue;
            stop = from + (to - from) * MathF.Max(0, share - 1e-3f);
            return false;
        }
        stop = to;
        return true;
    }

    /// <summary>One step over the ground that slides along what is not open.</summary>
    public Vector3 Slide(Vector3 from, Vector2 way, int areas)
    {
        var to = new Vector3(from.X + way.X, from.Y, from.Z + way.Y);
        if (IsOpen(to, areas) || !IsOpen(from, areas)) return to;
        Vector3 alongX = to with { Z = from.Z }, alongZ = to with { X = from.X };
        if (MathF.Abs(way.X) <= MathF.Abs(way.Y)) (alongX, alongZ) = (alongZ, alongX);
        return IsOpen(alongX, areas) ? alongX : IsOpen(alongZ, areas) ? alongZ : from;
    }

    /// <summary>Along one axis: the direction, the share of the way at the next cell border, and that between two borders.</summary>
    (int Step, float Next, float Per) Crossings(float way, float start, int cell)
    {
        if (way == 0) return (0, float.MaxValue, float.MaxValue);
        int step = Math.Sign(way);
        return (step, ((cell + (step > 0 ? 1 : 0)) * Size - start) / way, Size / MathF.Abs(way));
    }

    Vector3 Center(int x, int z) => new(origin.X + (x + 0.5f) * Size, origin.Y, origin.Z + (z + 0.5f) * Size);
    int IndexOf(int x, int z) => (z + 1) * Row + x + 1;
    bool IsOpen(int x, int z, int areas) => (uint)x < (uint)width && (uint)z < (uint)depth && (Cells[IndexOf(x, z)] & areas) != 0;
}
