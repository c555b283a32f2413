/*
 * Moves a player-sized walker through chamber plans and compares where it ends up with the plan's
 * floor, props and navigation. Enter builds one chamber in the world and returns the walker, which
 * Walk then moves frame by frame without stepping the world. Tests set the walker's position
 * directly before each walk, so one build serves many starting points.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

/// <summary>Walks on foot through the real fight chambers, at the player's size and speed.</summary>
public sealed class ChamberWalkTests
{
    const float Speed = 10;

    /// <summary>
    /// The order matters: test data refers to chambers by index, and index 0 is held to a stricter
    /// rule.
    /// </summary>
    static readonly ChamberPlan[] chambers = [MuspelheimChambers.EmberCourt, MuspelheimChambers.StrandedFleet, MuspelheimChambers.GlowingGrove,
        MuspelheimChambers.FallenHall, MuspelheimChambers.GuardiansPit, MuspelheimChambers.ThroneOfFire, MuspelheimChambers.Maelstrom];

    readonly World world = new(seed: 1);

    public static TheoryData<int> All => [.. Enumerable.Range(0, chambers.Length)];

    [Theory]
    [MemberData(nameof(All))]
    public void The_way_from_the_start_is_open_and_nobody_gets_out(int chamber)
    {
        var plan = chambers[chamber];
        var walker = Enter(plan);
        for (int yaw = 0; yaw < 360; yaw += 45)
        {
            walker.Object.Position = default;
            Walk(walker, Maths.Forward(yaw), seconds: 2);
            var at = walker.Object.Position;
            // Only progress in the wanted direction counts, not sliding sideways. Two seconds at
            // speed 10 make 20 at best; 16 leaves room to get round props.
            float way = Vector3.Dot(at, Maths.Forward(yaw));
            // Nothing at all stands in the way at the start of the first run.
            Assert.True(way > (chamber == 0 ? 19.9f : 16), $"{plan.Name}: after 2 seconds towards {yaw} degrees at {at}");
        }

        for (float x = -48; x < 48; x += 4)
        {
            for (float z = -48; z < 48; z += 4)
            {
                var from = new Vector2(x, z);
                // Distance is negative inside the floor, so this keeps starting points 1 to 4
                // within the edge. One second covers 10, enough to cross the edge if nothing stops
                // the walker.
                if (plan.Floor.Distance(from) is < -4 or > -1) continue;
                var outward = plan.Floor.Outward(from);
                walker.Object.Position = new(x, 0, z);
                Walk(walker, new(outward.X, 0, outward.Y), seconds: 1);
                var at = walker.Object.Position;
                Assert.True(plan.Floor.Distance(new(at.X, at.Z)) < 0.5f, $"{plan.Name}: from {from} out to {at}");
            }
        }
    }

    [Theory]
    [InlineData(4, -12.629f, 6.591f, -90, 240)]
    [InlineData(6, -0.873f, -30.635f, -135, 60)]
    public void Who_runs_between_two_things_does_not_tremble(int chamber, float x, float z, float yaw, int framesPerSecond)
    {
        var walker = Enter(chambers[chamber]);
        walker.Object.Position = new(x, 0, z);
        var right = Maths.Forward(yaw + 90);
        float lastSide = 0;
        int turns = 0;
        for (int i = 0; i < 2 * framesPerSecond; i++)
        {
            var before = walker.Object.Position;
            Walk(walker, Maths.Forward(yaw), seconds: 1f / framesPerSecond, framesPerSecond);
            float side = Vector3.Dot(walker.Object.Position - before, right);
            // Sideways motion below 2% of a frame's step is ignored as noise. At 240 frames a
            // second the step is about 0.042 and the limit about 0.0008.
            if (MathF.Abs(side) < 0.02f * Speed / framesPerSecond) continue;
            // A negative product means the side has changed. The first sideways move does not
            // count, as lastSide is still 0.
            if (side * lastSide < 0) turns++;
            lastSide = side;
        }
        Assert.InRange(turns, 0, 3);
    }

    /// <summary>Walks along a prop's length, at a distance from its middle.</summary>
    [Theory]
    [InlineData(3, "stone_arch", 0.8f)]
    [InlineData(2, "dead_tree", -1.1f)]
    [InlineData(1, "dragon_skull", -2.2f)]
    [InlineData(1, "ship_wreck", -3.8f)]
    public void One_can_walk_where_nothing_stands(int chamber, string model, float aside)
    {
        const float Way = 8;
        var walker = Enter(chambers[chamber]);
        var prop = chambers[chamber].Props.Find(p => p.Model == model)!;
        // Starts 4 before the prop's middle, shifted aside, and so ends 4 beyond it. Arriving the
        // full 8 away, within 0.1, means nothing blocked or diverted the walk.
        var from = prop.At + aside * Maths.Forward(prop.Turn + 90) - Way / 2 * Maths.Forward(prop.Turn);
        walker.Object.Position = from;
        Walk(walker, Maths.Forward(prop.Turn), seconds: Way / Speed);
        Assert.Equal(Way, Vector3.Distance(walker.Object.Position, from), 0.1f);
    }

    [Theory]
    [MemberData(nameof(All))]
    public void Enemies_get_wherever_the_player_gets(int chamber)
    {
        const float Cell = 0.25f;
        Enter(chambers[chamber]);
        world.Navigation.Rebuild();
        var seen = new HashSet<(int, int)> { (0, 0) };
        var open = new Stack<(int X, int Z)>(seen);
        // One slot is enough, since it only matters whether anything overlaps.
        var solid = new Collider[1];
        while (open.TryPop(out var cell))
        {
            var (x, z) = cell;
            var at = new Vector3(x * Cell, 0, z * Cell);
            // Solid cells are not spread from, so the fill stays within what a body of the
            // walker's radius can reach from the centre. It has no other bound and relies on the
            // chamber being closed in.
            if (world.Physics.OverlapSphere(at + Vector3.UnitY, radius: 0.45f, solid, Layers.Mask(Layers.Obstruction)) > 0) continue;
            Assert.True(world.Navigation.Nearest(at, radius: 1, out _), $"{chambers[chamber].Name}: no enemy gets to {at}");
            // Cells are marked when pushed, so none is visited twice.
            foreach (var next in new[] { (x + 1, z), (x - 1, z), (x, z + 1), (x, z - 1) }) if (seen.Add(next)) open.Push(next);
        }
    }

    CharacterController Enter(ChamberPlan plan)
    {
        world.Add(ChamberView.Build(plan));
        world.Step(0.02f);
        var walker = world.Add(new SceneObject("Walker", Layers.Player)).Add(new CharacterController(radius: 0.45f, height: 1.8f));
        walker.IsHazard = at => plan.Lava.Distance(new(at.X, at.Z)) < 0;
        return walker;
    }

    static void Walk(CharacterController walker, Vector3 way, float seconds, int framesPerSecond = 60)
    {
        // The slight downward pull keeps the walker on the ground.
        for (int i = 0; i < seconds * framesPerSecond; i++) walker.Move(way * (Speed / framesPerSecond) + new Vector3(0, -0.01f, 0));
    }
}
