namespace Kelvara.Tests.Engine;

public class LifeCycleTests : EngineTest
{
    readonly SceneObject a = new("a"), b = new("b");

    public LifeCycleTests()
    {
        a.Add(new Probe("a", Calls));
        a.Add(b);
        b.Add(new Probe("b", Calls));
    }

    [Fact]
    public void Callbacks_come_in_the_order_of_a_life()
    {
        var steps = new (string Callbacks, Action Do)[]
        {
            ("a.create b.create a.enable b.enable", () => World.Add(a)),
            ("a.start b.start a.physics b.physics a.frame b.frame a.late b.late", () => World.Step(Frame)),
            ("a.disable b.disable", () => a.Active = false),
            ("", () => World.Step(Frame)),
            ("a.enable b.enable", () => a.Active = true),
            ("a.physics b.physics a.frame b.frame a.late b.late", () => World.Step(Frame)),
            ("a.disable", () => a.Get<Probe>()!.Enabled = false),
            ("b.physics b.frame b.late", () => World.Step(Frame)),
            ("a.enable", () => a.Get<Probe>()!.Enabled = true),
            ("b.frame a.frame b.late a.late", () =>
            {
                World.Time.Scale = 0;
                World.Step(Frame);
                World.Time.Scale = 1;
            }),
            ("a.pause b.pause a.resume b.resume", () =>
            {
                World.Pause(true);
                World.Pause(true);
                World.Pause(false);
            }),
            ("", a.Destroy),
            ("b.physics a.physics b.frame a.frame b.late a.late a.disable b.disable b.destroy a.destroy", () => World.Step(Frame)),
            ("", () => World.Step(Frame)),
        };
        foreach (var (callbacks, action) in steps)
        {
            action();
            Assert.Equal(callbacks, Take());
        }
        Assert.Null(a.Alive());
    }

    [Fact]
    public void An_object_is_created_when_it_is_first_active()
    {
        b.Active = false;
        World.Add(a);
        Assert.Equal("a.create a.enable", Take());
        b.Active = true;
        Assert.Equal("b.create b.enable", Take());
    }

    [Fact]
    public void Who_destroys_himself_while_created_gets_nothing_more()
    {
        a.Get<Probe>()!.On["create"] = a.Destroy;
        World.Add(a);
        World.Step(Frame);
        Assert.Equal("a.create a.destroy", Take("a."));
    }

    [Fact]
    public void What_is_switched_off_in_a_callback_is_not_called_any_more()
    {
        World.Add(a);
        World.Step(Frame);
        a.Get<Probe>()!.On["frame"] = () => b.Active = false;
        Take();
        World.Step(Frame);
        Assert.Equal("a.physics b.physics a.frame b.disable a.late", Take());
    }

    [Fact]
    public void Lower_order_numbers_come_first()
    {
        int[] numbers = [0, 5, -3, 0, -3, 5];
        foreach (int number in numbers) Put("", default, new Probe($"{number}", Calls) { At = number });
        World.Step(Frame);
        Assert.Equal("-3.frame -3.frame 0.frame 0.frame 5.frame 5.frame", Take("frame"));
    }

    [Fact]
    public void A_failing_callback_is_logged_and_the_others_go_on()
    {
        using var log = Log.Record();
        var world = new World();
        a.Get<Probe>()!.On["frame"] = () => throw new InvalidOperationException("boom");
        world.Add(a);
        world.Step(Frame);
        Assert.Contains("b.frame", Calls);
        Assert.Contains("boom", Assert.Single(log.Errors));
    }

    [Fact]
    public void A_place_that_is_no_number_is_refused()
    {
        using var log = Log.Record();
        a.LocalPosition = new(1, 2, 3);
        a.LocalPosition = new(float.NaN, 0, 0);
        a.LocalScale = new(float.PositiveInfinity);
        Assert.Equal((new Vector3(1, 2, 3), Vector3.One), (a.LocalPosition, a.LocalScale));
        Assert.Equal(2, log.Errors.Count());
    }

    [Fact]
    public void A_child_keeps_its_place_in_the_world_when_asked()
    {
        World.Add(a);
        a.Position = new(1, 0, 2);
        a.LocalRotation = Maths.Turn(90);
        a.LocalScale = new(2);
        Assert.Equal(new Vector3(5, 0, 2), Rounded(b, new(0, 0, 2)));
        var place = b.Position;
        b.SetParent(null, keepPlace: true);
        Assert.Equal(place, b.Position);
        b.SetParent(a, keepPlace: false);
        Assert.Equal(new Vector3(5, 0, -8), Rounded(b, b.LocalPosition));

        static Vector3 Rounded(SceneObject o, Vector3 local)
        {
            o.LocalPosition = local;
            return new(MathF.Round(o.Position.X, 3), MathF.Round(o.Position.Y, 3), MathF.Round(o.Position.Z, 3));
        }
    }
}

/// <summary>Uses components that randomly enable, create and destroy objects in every callback. Each checks the order of its own callbacks.</summary>
public class RandomLifeTests
{
    sealed class Wild(Rng random, List<SceneObject> all) : Component
    {
        bool created, enabled, started, dead;

        protected override void OnCreate()
        {
            Must(!created);
            created = true;
            Act();
        }
        protected override void OnEnable()
        {
            Must(created && !enabled && !dead);
            enabled = true;
            Act();
        }
        protected override void OnStart()
        {
            Must(enabled && !started);
            started = true;
            Act();
        }
        protected override void OnPhysicsStep()
        {
            Must(enabled && started);
            Act();
        }
        protected override void OnFrame()
        {
            Must(enabled && started && !dead);
            Act();
        }
        protected override void OnLateFrame()
        {
            Must(enabled && started);
            Act();
        }
        protected override void OnTriggerEnter(Collider other)
        {
            Must(enabled);
            Act();
        }
        protected override void OnDisable()
        {
            Must(enabled);
            enabled = false;
            Act();
        }
        protected override void OnDestroy()
        {
            Must(created && !enabled && !dead);
            dead = true;
            Act();
        }

        static void Must(bool holds, [System.Runtime.CompilerServices.CallerMemberName] string callback = "") => Assert.True(holds, callback + " out of turn");

        IEnumerator<Wait> Steps()
        {
            for (int i = 0; i < 5; i++)
            {
                Must(Object.ActiveInHierarchy && !dead);
                Act();
                yield return random.Range(0, 2) == 0 ? Wait.Frame : Wait.Seconds(0.03f);
            }
        }

        void Act()
        {
            if (random.Range(0, 12) != 0) return;
            var o = random.Pick(all);
            switch (random.Range(0, 10))
            {
                case 0 or 1: o.Active = !o.Active; break;
                case 2 when random.Range(0, 4) == 0: o.Destroy(); break;
                case 3 when all.Count < 60: Place(Make(random, all), o); break;
                case 4: Enabled = !Enabled; break;
                case 5 when Object.ActiveInHierarchy: Run(Steps()); break;
                case 6: StopRoutines(); break;
                case 7: o.Position = new(random.Range(-3f, 3f), 0, random.Range(-3f, 3f)); break;
                case 9 when o.IsAlive() && o.Components.Count > 2: o.Components[^1].Destroy(); break;
                case 8: foreach (var c in o.Components.ToArray()) c.Enabled = !c.Enabled; break;
            }
        }

        void Place(SceneObject made, SceneObject near)
        {
            if (near.IsAlive() && random.Range(0, 2) == 0) near.Add(made); else World.Add(made);
        }
    }

    static SceneObject Make(Rng random, List<SceneObject> all)
    {
        var o = new SceneObject("wild") { LocalPosition = new(random.Range(-3f, 3f), 0, random.Range(-3f, 3f)) };
        o.Add(new Wild(random, all));
        o.Add(new Collider(Shape.Sphere(0.5f)) { IsTrigger = random.Range(0, 2) == 0, IsSwept = random.Range(0, 2) == 0 });
        o.Add(new Wild(random, all));
        all.Add(o);
        return o;
    }

    [Fact]
    public void The_order_holds_whatever_callbacks_do()
    {
        for (int seed = 0; seed < 100; seed++)
        {
            var faults = new List<Exception>();
            var world = new World(seed) { OnError = (_, e) => faults.Add(e) };
            var all = new List<SceneObject>();
            for (int i = 0; i < 20; i++) world.Add(Make(world.Random, all));
            world.Run(3);
            world.Clear();
            Assert.True(faults.Count == 0, $"seed {seed}: {faults.FirstOrDefault()}");
            Assert.Equal(0, world.Physics.Count);
        }
    }
}
