namespace Kelvara.Engine;

/// <summary>The walkable ground as a top-down grid. Each cell holds a bit mask of the navigation areas that it belongs to.</summary>
sealed class NavGrid
{
    int width, depth;
    Vector3 origin;

    // PERF: the buffers of KeepLargest are reused, because every fallen rock triggers a rebuild.
    readonly Stack<int> open = [];
    int[] piece = [];

    /// <summary>The area bits of all cells, surrounded by a blocked border so that searches need no bounds checks.</summary>
    public byte[] Cells { get; private set; } = [];
    public int Row { get; private set; }
    public float Size { get; private set; } = 0.5f;
    public float Ground => origin.Y;

    /// <summary>Resets to an empty grid between two corners. The ground is at the height of <paramref name="min"/>.</summary>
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

    /// <summary>Sets and clears area bits in all cells where an agent of this radius
    /// would touch the volume. A negative radius shrinks the volume.</summary>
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

    /// <summary>Blocks all cells outside the largest connected region.</summary>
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

    /// <summary>Finds the nearest walkable point within a radius. Returns false if there is none.</summary>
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
            if (least * least > best) break;    // No further ring can contain a nearer cell.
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

    /// <summary>Returns true if the straight line between two points is walkable. Otherwise <paramref name="stop"/> is where it is blocked.</summary>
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
                x += stepX;
                nextX += perX;
            }
            else
            {
                z += stepZ;
                nextZ += perZ;
            }

            if (IsOpen(x, z, areas)) continue;
            stop = from + (to - from) * MathF.Max(0, share - 1e-3f);
            return false;
        }
        stop = to;
        return true;
    }

    /// <summary>Returns the position after a move, sliding along blocked cells.</summary>
    public Vector3 Slide(Vector3 from, Vector2 way, int areas)
    {
        var to = new Vector3(from.X + way.X, from.Y, from.Z + way.Y);
        if (IsOpen(to, areas) || !IsOpen(from, areas)) return to;
        Vector3 alongX = to with { Z = from.Z }, alongZ = to with { X = from.X };
        if (MathF.Abs(way.X) <= MathF.Abs(way.Y)) (alongX, alongZ) = (alongZ, alongX);
        return IsOpen(alongX, areas) ? alongX : IsOpen(alongZ, areas) ? alongZ : from;
    }

    /// <summary>For one axis of a line, returns the step direction, the fraction of the
    /// line at the next cell border, and the fraction between two borders.</summary>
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
