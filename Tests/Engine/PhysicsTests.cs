namespace Kelvara.Tests.Engine;

public class PhysicsTests : EngineTest
{
    const int Wall = 1, Ball = 2;

    readonly Collider[] found = new Collider[8];

    SceneObject Put(string name, int layer, Vector3 at, params Component[] parts)
    {
        var o = new SceneObject(name, layer) { LocalPosition = at };
        foreach (var part in parts) o.Add(part);
        return World.Add(o);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(400)]
    public void A_blow_that_is_on_for_one_frame_hits_once_at_every_frame_rate(int framesPerSecond)
    {
        Put("enemy", Ball, default, new Collider(Shape.Sphere(1)));
        var blow = Put("blow", Wall, default, new Collider(Shape.Sphere(1)) { IsTrigger = true }, new Probe("blow", Calls));
        blow.Active = false;
        PutHost().Run(Strike());
        World.Run(1, 1f / framesPerSecond);
        Assert.Equal("blow.enter enemy blow.enter enemy blow.enter enemy", Take("enter"));

        IEnumerator<Wait> Strike()
        {
            for (int i = 0; i < 3; i++)
            {
                blow.Active = true;
                yield return Wait.Frame;
                blow.Active = false;
                yield return Wait.Seconds(0.1f);
            }
        }
    }

    [Fact]
    public void Entries_and_exits()
    {
        var zone = Put("zone", Wall, default, new Collider(Shape.Sphere(1)) { IsTrigger = true }, new Probe("zone", Calls));
        var ball = Put("ball", Ball, new(5, 0, 0), new Collider(Shape.Sphere(0.5f)), new Probe("ball", Calls));
        var steps = new (string Expected, Action Do)[]
        {
            ("", () => { }),
            ("zone.enter ball ball.enter zone", () => ball.Position = default),
            ("", () => { }),
            ("zone.exit ball ball.exit zone", () => ball.Position = new(5, 0, 0)),
            ("zone.enter ball ball.enter zone", () => ball.Position = new(1, 0, 0)),
            ("zone.enter ball ball.enter zone", () =>
            {
                zone.Active = false;
                zone.Active = true;
            }),           // off and on is a new entry
            ("zone.enter ball ball.enter zone", () =>
            {
                ball.Get<Collider>()!.Enabled = false;
                ball.Get<Collider>()!.Enabled = true;
            }),
            ("", () => ball.Active = false),    // deactivating raises no exit event
            ("zone.enter ball ball.enter zone", () => ball.Active = true),
            ("", () =>
            {
                World.Time.Scale = 0;
                ball.Position = new(5, 0, 0);
            }),
            ("zone.exit ball ball.exit zone", () => World.Time.Scale = 1),
        };
        for (int i = 0; i < steps.Length; i++)
        {
            steps[i].Do();
            World.Step(Frame);
            Calls.RemoveAll(c => !c.Contains("enter") && !c.Contains("exit"));
            Assert.Equal($"{i}: {steps[i].Expected}", $"{i}: {Take()}");
        }
    }

    [Fact]
    public void A_fast_shot_meets_what_it_passed_nearest_first_and_can_end_there()
    {
        Put("far", Wall, new(5, 0, 0), new Collider(Shape.Box(new(1, 2, 4))));
        Put("near", Ball, default, new Collider(Shape.Sphere(0.5f)));
        var probe = new Probe("shot", Calls);
        var shot = Put("shot", Ball, new(-3, 0, 0), new Collider(Shape.Sphere(0.1f)) { IsTrigger = true, IsSwept = true }, probe);
        World.Step(Frame);
        shot.Position = new(8, 0, 0);
        World.Step(Frame);
        Assert.Equal("shot.enter near shot.enter far", Take("enter"));
        shot.Position = new(-3, 0, 0);
        shot.Active = false;
        shot.Active = true;
        probe.On["enter near"] = () => shot.Active = false;
        shot.Position = new(8, 0, 0);
        World.Step(Frame);
        Assert.Equal("shot.enter near", Take("enter"));
    }

    [Fact]
    public void Queries_see_places_as_they_are_now()
    {
        var wall = Put("wall", Wall, new(5, 1, 0), new Collider(Shape.Box(new(1, 2, 4))));
        Put("ball", Ball, new(0, 1, 0), new Collider(Shape.Sphere(0.5f)) { IsTrigger = true });
        int Touching(Vector3 at, float radius, int layer) => World.Physics.OverlapSphere(at, radius, found, Layers.Mask(layer));
        Assert.Equal((1, 1, 2), (Touching(default, 10, Wall), Touching(default, 10, Ball), World.Physics.OverlapSphere(default, 10, found)));
        Assert.Equal(1, World.Physics.OverlapSphere(default, 10, found.AsSpan(0, 1)));
        Assert.Equal(0, Touching(new(3.9f, 1, 0), 0.5f, Wall));
        wall.Rotation = Maths.Turn(90);
        Assert.Equal(1, Touching(new(3.4f, 1, 0), 0.5f, Wall));
        wall.LocalScale = new(0.5f);
        Assert.Equal(0, Touching(new(3.4f, 1, 0), 0.5f, Wall));
        wall.Active = false;
        Assert.Equal(0, Touching(default, 10, Wall));
    }

    /// <summary>Checks each raycast against overlap tests in small steps along the ray.</summary>
    [Fact]
    public void Rays_agree_with_overlaps_for_random_shapes()
    {
        var random = new Rng(11);
        int hits = 0;
        for (int i = 0; i < 300; i++)
        {
            var world = new World();
            var shape = random.Range(0, 3) switch
            {
                0 => Shape.Sphere(random.Range(0.2f, 1f)),
                1 => Shape.Capsule(0.4f, random.Range(1f, 3f)),
                _ => Shape.Box(new(random.Range(0.3f, 3f), random.Range(0.3f, 3f), random.Range(0.3f, 3f))),
            };
            world.Add(new SceneObject("shape") { LocalRotation = Maths.Turn(random.Range(0f, 360f)) }).Add(new Collider(shape));
            var from = random.OnUnitSphere() * 4;
            var way = Maths.Normalize(random.InUnitSphere() - from);
            float truth = float.PositiveInfinity;
            for (float t = 0; t < 8 && truth > 8; t += 0.005f) if (world.Physics.OverlapSphere(from + way * t, 0, found) == 1) truth = t;
            bool hit = world.Physics.Raycast(from, way, 8, out var what);
            if (hit && truth < 8) Assert.Equal(truth, what.Distance, 0.08f);
            else Assert.True(hit == truth < 8 || world.Physics.SphereCast(from, 0.02f, way, 8, out _), $"{shape} from {from} along {way}: {hit}, {truth}");
            if (hit) hits++;
        }
        Assert.InRange(hits, 100, 290);
    }

    [Fact]
    public void A_character_slides_round_walls_stands_on_floors_and_vanishes_when_switched_off()
    {
        Put("floor", Layers.Ground, new(0, -0.5f, 0), new Collider(Shape.Box(new(40, 1, 40))));
        Put("wall", Layers.Obstruction, new(3, 1, 0), new Collider(Shape.Box(new(1, 2, 4))));
        Put("step", Layers.Ground, new(-3, 0, 0), new Collider(Shape.Box(new(2, 0.4f, 4))));
        var legs = new CharacterController(0.4f, 1.8f);
        var player = Put("player", Layers.Player, default, legs);
        for (int i = 0; i < 60; i++) legs.Move(new(0.1f, -0.1f, 0.05f));
        Assert.True(player.Position is { X: > 3.6f, Y: 0, Z: > 2.3f } && legs.IsGrounded, $"{player.Position}");
        player.Position = default;
        legs.Move(new(30, 0, 0));
        Assert.InRange(player.Position.X, 2, 2.2f);
        legs.Move(new(-5, -0.1f, 0));
        Assert.Equal(0.2f, player.Position.Y, 3);
        Assert.Equal(1, World.Physics.OverlapSphere(player.Position, 1, found, Layers.Mask(Layers.Player)));
        legs.Enabled = false;
        Assert.Equal(0, World.Physics.OverlapSphere(player.Position, 1, found, Layers.Mask(Layers.Player)));
    }

    [Fact]
    public void Debris_comes_to_rest_and_a_charge_slides_along_the_wall()
    {
        Put("floor", Layers.Ground, new(0, -0.5f, 0), new Collider(Shape.Box(new(40, 1, 40))));
        Put("wall", Layers.Obstruction, new(3, 1, 0), new Collider(Shape.Box(new(1, 2, 40))));
        var rock = new Body { Velocity = new(0, 0, 2) };
        Put("rock", Ball, new(0, 4, -6), rock);
        var charge = new Body { Velocity = new(10, 0, 10), UseGravity = false, Bounce = 0, Friction = 0, Offset = new(0, 1, 0) };
        Put("charge", Ball, new(0, 0, -9), charge);
        World.Run(1);
        Assert.True(charge.Object.Position is { X: > 2 and < 2.5f, Y: 0, Z: > 0 }, $"{charge.Object.Position}");
        World.Run(5);
        Assert.True(rock.IsResting && MathF.Abs(rock.Object.Position.Y - 0.3f) < 0.02f, $"{rock.Object.Position}");
    }
}
