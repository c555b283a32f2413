namespace Kelvara.Engine;

/// <summary>Moves all agents of a world together, so that they give way to each other.</summary>
sealed class Crowd(Navigation navigation)
{
    /// <summary>An agent looks for its way once in so many frames.</summary>
    const int LookEvery = 6;

    readonly List<NavAgent> agents = [];
    Vector2[] places = [], steps = [];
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
        if (places.Length < n) (places, steps) = (new Vector2[n * 2], new Vector2[n * 2]);
        SortByX();
        float widest = 0;
        for (int i = 0; i < n; i++)
        {
            var agent = agents[i];
            if (agent.IsNew || (agent.Id + time.Frame) % LookEvery == 0) agent.Look(navigation);
            var at = agent.Object.Position;
            places[i] = new(at.X, at.Z);
            steps[i] = agent.Steer(at, time.Delta);
            widest = MathF.Max(widest, agent.Radius);
        }
        for (int i = 0; i < n; i++) GiveWay(i, widest);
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
    void GiveWay(int i, float widest)
    {
        float radius = agents[i].Radius;
        for (int j = i + 1; j < agents.Count && places[j].X - places[i].X < radius + widest; j++)
        {
            var gap = places[i] + steps[i] - places[j] - steps[j];
            float reach = radius + agents[j].Radius, squared = gap.LengthSquared();
            if (squared >= reach * reach) continue;
            float length = MathF.Sqrt(squared);
            var push = length > 1e-4f ? gap * ((reach - length) * 0.5f / length) : new Vector2(reach * 0.1f * ((i & 1) * 2 - 1), reach * 0.1f);
            steps[i] += push;
            steps[j] -= push;
        }
    }
}
