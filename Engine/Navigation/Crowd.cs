using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Kelvara.Engine;

/// <summary>Moves all navigation agents of a world and pushes overlapping ones apart.</summary>
sealed class Crowd(Navigation navigation)
{
    /// <summary>The number of frames between two path updates of an agent.</summary>
    const int LookEvery = 6;

    const int Lanes = 8;

    readonly List<NavAgent> agents = [];
    float[] fromX = [], toX = [], toZ = [], radii = [];    // Current x, desired position and radius of each agent, sorted by x.
    int ids;

    public void Add(NavAgent agent)
    {
        agent.Id = ids++;
        agents.Add(agent);
    }

    public void Remove(NavAgent agent) => agents.Remove(agent);

    public void Step(Clock time)
    {
        int n = agents.Count;
        if (n == 0) return;
        if (fromX.Length < n + Lanes)
        {
            fromX = new float[n * 2 + Lanes];
            toX = new float[n * 2 + Lanes];
            toZ = new float[n * 2 + Lanes];
            radii = new float[n * 2 + Lanes];
        }
        SortByX();
        float widest = 0;
        for (int i = 0; i < n; i++)
        {
            var agent = agents[i];
            if (agent.IsNew || (agent.Id + time.Frame) % LookEvery == 0) agent.Look(navigation);
            var at = agent.Object.Position;
            var step = agent.Steer(at, time.Delta);
            fromX[i] = at.X;
            toX[i] = at.X + step.X;
            toZ[i] = at.Z + step.Y;
            radii[i] = agent.Radius;
            widest = MathF.Max(widest, agent.Radius);
        }
        toX.AsSpan(n, Lanes).Fill(float.PositiveInfinity);    // Padding for the vector loads; it never overlaps an agent.
        for (int i = 0; i < n; i++) AvoidNeighbours(i, n, widest);
        for (int i = 0; i < n; i++)
        {
            var at = agents[i].Object.Position;
            agents[i].Go(navigation.Grid, new(toX[i] - at.X, toZ[i] - at.Z), time.Delta);
        }
    }

    /// <summary>Sorts the agents by x so that only close neighbours are compared. Insertion sort is fast here, as the order changes little.</summary>
    void SortByX()
    {
        for (int i = 1; i < agents.Count; i++)
        {
            var agent = agents[i];
            float x = agent.Object.Position.X;
            int k = i;
            for (; k > 0 && agents[k - 1].Object.Position.X > x; k--) agents[k] = agents[k - 1];
            agents[k] = agent;
        }
    }

    /// <summary>Separates agent i from its neighbours. Each moves by half of the overlap that their next steps would cause.</summary>
    void AvoidNeighbours(int i, int n, float widest)
    {
        // PERF: tests eight neighbours at once, since few of them actually overlap.
        ref float x = ref MemoryMarshal.GetArrayDataReference(toX);
        ref float z = ref MemoryMarshal.GetArrayDataReference(toZ);
        ref float r = ref MemoryMarshal.GetArrayDataReference(radii);
        float last = fromX[i] + radii[i] + widest;
        for (int j = i + 1; j < n && fromX[j] < last; j += Lanes)
        {
            var gapX = Vector256.Create(toX[i]) - Vector256.LoadUnsafe(ref x, (nuint)j);
            var gapZ = Vector256.Create(toZ[i]) - Vector256.LoadUnsafe(ref z, (nuint)j);
            var reach = Vector256.Create(radii[i]) + Vector256.LoadUnsafe(ref r, (nuint)j);
            uint near = Vector256.LessThan(gapX * gapX + gapZ * gapZ, reach * reach).ExtractMostSignificantBits();
            for (; near != 0; near &= near - 1) PushApart(i, j + BitOperations.TrailingZeroCount(near));
        }
    }

    void PushApart(int i, int j)
    {
        var gap = new Vector2(toX[i] - toX[j], toZ[i] - toZ[j]);
        float reach = radii[i] + radii[j], length = gap.Length();
        if (length >= reach) return;    // An earlier push has already separated them.
        var push = length > 1e-4f ? gap * ((reach - length) * 0.5f / length) : new Vector2(reach * 0.1f * ((i & 1) * 2 - 1), reach * 0.1f);
        toX[i] += push.X;
        toZ[i] += push.Y;
        toX[j] -= push.X;
        toZ[j] -= push.Y;
    }
}
