namespace Kelvara.Tests.Engine;

public class NavigationTests : EngineTest
{
    readonly Navigation ways;
    readonly int walk, fly;
    readonly SceneObject block;

    public NavigationTests()
    {
        ways = World.Navigation;
        walk = ways.Area("Walkable");
        fly = ways.Area("Fly");
        Put("ground", new(0, -0.5f, 0), new NavSurface(new(40, 1, 40)));
        block = Put("block", new(0, 1, 0), new Collider(Shape.Box(new(2, 2, 12))) { Blocks = walk });
        ways.Rebuild();
    }

    [Fact]
    public void Paths_lead_round_what_blocks_their_area()
    {
        var corners = new List<Vector3>();
        Assert.True(ways.FindPath(new(-8, 0, 0), new(8, 0, 0), corners, walk) && corners.Count is 3 or 4);
        Assert.True(ways.FindPath(new(-8, 0, 0), new(8, 0, 0), corners, fly) && corners.Count == 2);
        Assert.False(ways.Reaches(new(-8, 0, 0), new(8, 0, 0), out var stop, walk));
        Assert.Equal(-1.5f, stop.X, 0.6f);
        block.Active = false;
        ways.Rebuild();
        Assert.True(ways.FindPath(new(-8, 0, 0), new(8, 0, 0), corners, walk) && corners.Count == 2);
    }

    [Theory]
    [InlineData(0.4f, 0, 10, true)]
    [InlineData(0, 0, 0.5f, false)]
    [InlineData(500, 0, 1000, true)]
    [InlineData(500, 0, 100, false)]
    [InlineData(float.NaN, 0, 100, false)]
    public void The_nearest_point_within_a_radius(float x, float z, float radius, bool any)
    {
        Assert.Equal(any, ways.Nearest(new(x, 3, z), radius, out var found, walk));
        if (any) Assert.True(ways.IsOn(found, walk) && found.Y == 0 && MathF.Abs(found.Z - z) < 0.5f, $"{found}");
    }

    [Fact]
    public void An_agent_walks_round_stops_inside_its_distance_and_faces_its_target()
    {
        var agent = new NavAgent { Areas = walk, StoppingDistance = 2, Speed = 5 };
        Put("mob", new(-8, 0, 0), agent);
        agent.Destination = new(8, 0, 0);
        World.Run(6);
        float distance = Vector3.Distance(agent.Object.Position, new(8, 0, 0));
        Assert.True(agent.HasArrived && distance is > 1.8f and < 1.99f, $"{distance}");
        agent.Destination = agent.Object.Position + new Vector3(0, 0, -1);
        World.Run(1);
        Assert.True(agent.Object.Forward.Z < -0.99f);
    }

    /// <summary>A river of lava cuts the last third off.</summary>
    [Fact]
    public void Ground_that_nobody_can_leave_is_no_ground()
    {
        Put("river", new(8, 1, 0), new Collider(Shape.Box(new(2, 2, 40))) { Blocks = Layers.All });
        Assert.True(ways.IsOn(new(15, 0, 0)));
        ways.Rebuild();
        Assert.True(ways.Nearest(new(15, 0, 0), 20, out var found) && found.X < 7 && !ways.IsOn(new(15, 0, 0)));
    }

    [Fact]
    public void Without_a_destination_others_own_its_place_and_a_crowd_keeps_apart()
    {
        var agents = new List<NavAgent>();
        for (int i = 0; i < 30; i++)
        {
            agents.Add(new() { Areas = fly, StoppingDistance = 1 });
            Put("mob", new(i % 6 - 15, 0, i / 6), agents[^1]);
        }
        World.Step(Frame);
        Assert.Equal(new Vector3(-15, 0, 0), agents[0].Object.Position);
        foreach (var a in agents) a.Destination = new(10, 0, 0);
        World.Run(12);
        var places = agents.Select(a => a.Object.Position).ToArray();
        Assert.True(places.Average(p => Vector3.Distance(p, new(10, 0, 0))) < 4.5f);
        Assert.True(places.SelectMany((p, i) => places.Skip(i + 1).Select(q => Vector3.Distance(p, q))).Min() > 0.5f);
    }
}
