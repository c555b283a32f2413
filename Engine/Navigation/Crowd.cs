namespace Kelvara.Engine;

/// <summary>Moves all agents of a world together, so that they give way to each other.</summary>
sealed class Crowd(Navigation navigation)
{
    /// <summary>An agent looks for its way once in so many frames.</summary>
    const int LookEvery = 6;

    /// <summary>More than two agents come towards each other in one frame.</summary>
    const float Slack = 2;

    readonly List<NavAgent> agents = [];
    Vector2[] places = [], steps = [];
    float[] radii = [];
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
        if (places.Length < n) (places, steps, radii) = (new Vector2[n * 2], new Vector2[n * 2], new float[n * 2]);
        SortByX();
        float widest = 0;
        for (int i = 0; i < n; i++)
        {
            var agent = agents[i];
            if (agent.IsNew || (agent.Id + time.Frame) % LookEvery == 0) agent.Look(navigation);
            var at = agent.Object.Position;
            places[i] = new(at.X, at.Z);
            steps[i] = agent.Steer(at, time.Delta);
            radii[i] = agent.Radius;
            widest = MathF.Max(widest, agent.Radius);
        }
        for (int i = 0; i < n; i++) GiveWay(i, widest, places.AsSpan(0, n), steps.AsSpan(0, n), radii.AsSpan(0, n));
        for (int i = 0; i < n; i++) agents[i].Go(navigation.Grid, steps[i], time.Delta);
    }

    /// <summary>So that only near neighbours are compared. Few places change from frame to frame.</summary>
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

    /// <summary>Neighbours part by half of the overlap that their next steps would make.</summary>
    static void GiveWay(int i, float widest, ReadOnlySpan<Vector2> places, Span<Vector2> steps, ReadOnlySpan<float> radii)
    {
        // PERF: most of those who are near from left to right are far from front to back.
        float radius = radii[i], most = radius + widest;
        var at = places[i];
        for (int j = i + 1; j < places.Length && places[j].X - at.X < most; j++)
        {
            if (MathF.Abs(places[j].Y - at.Y) > most + Slack) continue;
            var gap = at + steps[i] - places[j] - steps[j];
            float reach = radius + radii[j], squared = gap.LengthSquared();
            if (squared >= reach * reach) continue;
            float length = MathF.Sqrt(squared);
            var push = length > 1e-4f ? gap * ((reach - length) * 0.5f / length) : new Vector2(reach * 0.1f * ((i & 1) * 2 - 1), reach * 0.1f);
            steps[i] += push;
            steps[j] -= push;
        }
    }
}
