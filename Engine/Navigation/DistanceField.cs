namespace Kelvara.Engine;

/// <summary>The walking distance from each grid cell to one target, shared by all agents heading there. It is computed incrementally, only as far as
/// it is needed.</summary>
sealed class DistanceField
{
    const ushort Unknown = ushort.MaxValue;
    const int Straight = 5, Slanting = 7, Buckets = 8;

    ushort[] distance = [];
    readonly int[][] bucket = [.. Enumerable.Range(0, Buckets).Select(_ => new int[256])];
    readonly int[] count = new int[Buckets];
    int done, waiting;    // Every cell with a distance below `done` is final.

    public Vector3 Target { get; private set; }
    public int Areas { get; private set; }
    public int Version { get; private set; }
    public long LastUse { get; set; }

    public void Begin(Vector3 target, int cell, int areas, int version, int cells)
    {
        Target = target;
        Areas = areas;
        Version = version;
        done = 0;
        waiting = 0;
        if (distance.Length != cells) distance = new ushort[cells];
        Array.Fill(distance, Unknown);
        Array.Clear(count);
        Put(cell, 0);
    }

    /// <summary>Extends the search until it reaches the goal cell. Returns false if the budget runs out or the cell is unreachable.</summary>
    public bool Grow(NavGrid grid, int goal, ref int budget)
    {
        for (; distance[goal] >= done && waiting > 0; done++)
        {
            if (budget <= 0) return false;
            int k = done % Buckets;
            for (int i = 0; i < count[k]; i++)
            {
                int at = bucket[k][i];
                if (distance[at] != done) continue;    // A shorter path reached this cell after it was queued.
                budget--;
                Spread(grid, at);
            }
            waiting -= count[k];
            count[k] = 0;
        }
        return distance[goal] != Unknown;
    }

    /// <summary>Returns the neighbouring cell closest to the target, or the cell itself if it is the target.</summary>
    public int Next(NavGrid grid, int at)
    {
        int best = at, row = grid.Row;
        bool east = Try(at + 1), west = Try(at - 1), north = Try(at + row), south = Try(at - row);
        if (north && east) Try(at + row + 1);
        if (north && west) Try(at + row - 1);
        if (south && east) Try(at - row + 1);
        if (south && west) Try(at - row - 1);
        return best;

        bool Try(int cell)
        {
            if ((grid.Cells[cell] & Areas) == 0) return false;
            if (distance[cell] < distance[best]) best = cell;
            return true;
        }
    }

    void Spread(NavGrid grid, int at)
    {
        int row = grid.Row;
        bool east = Reach(grid, at + 1, Straight), west = Reach(grid, at - 1, Straight);
        bool north = Reach(grid, at + row, Straight), south = Reach(grid, at - row, Straight);
        if (north && east) Reach(grid, at + row + 1, Slanting);
        if (north && west) Reach(grid, at + row - 1, Slanting);
        if (south && east) Reach(grid, at - row + 1, Slanting);
        if (south && west) Reach(grid, at - row - 1, Slanting);
    }

    bool Reach(NavGrid grid, int cell, int cost)
    {
        if ((grid.Cells[cell] & Areas) == 0) return false;
        if (distance[cell] > done + cost) Put(cell, done + cost);
        return true;
    }

    void Put(int cell, int value)
    {
        distance[cell] = (ushort)value;
        int k = value % Buckets;
        if (count[k] == bucket[k].Length) Array.Resize(ref bucket[k], count[k] * 2);
        bucket[k][count[k]++] = cell;
        waiting++;
    }
}
