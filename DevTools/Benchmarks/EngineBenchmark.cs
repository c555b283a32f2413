using System.Diagnostics;

namespace Kelvara.DevTools;

/// <summary>What the engine costs with a full chamber: 100 enemies that chase, 300 projectiles, tweens and routines.</summary>
static class EngineBenchmark
{
    const float Frame = 1f / 60;
    const int Enemies = 100, Projectiles = 300;

    sealed class Chaser(SceneObject prey) : Component
    {
        NavAgent agent = null!;     // set in OnCreate

        protected override void OnCreate() => agent = Object.Require<NavAgent>();
        protected override void OnEnable() => Run(Think());
        protected override void OnFrame()
        {
            if (agent.HasArrived) agent.Destination = null;
        }

        IEnumerator<Wait> Think()
        {
            while (true)
            {
                agent.Destination = prey.Position;
                yield return Wait.Seconds(0.1f);
            }
        }
    }

    sealed class Shot(Rng random) : Component
    {
        Vector3 way;

        protected override void OnEnable() => Aim();
        protected override void OnTriggerEnter(Collider other) => Aim();
        protected override void OnPhysicsStep()
        {
            Object.Position += way * Time.PhysicsDelta;
            if (Object.Position.Length() > 45) Aim();
        }

        void Aim()
        {
            Object.Position = new(random.Range(-40f, 40f), 1, random.Range(-40f, 40f));
            way = Maths.Forward(random.Range(0f, 360f)) * 30;
        }
    }

    public static void Run()
    {
        var world = Build();
        world.Run(10);    // warms up the JIT compiler and lets the crowd gather
        const int Frames = 20000;
        double worst = 0;
        var cpu = Environment.CpuUsage.TotalTime;       // other programs disturb this less than the clock
        long bytes = GC.GetAllocatedBytesForCurrentThread(), start;
        for (int i = 0; i < Frames; i++)
        {
            long at = Stopwatch.GetTimestamp();
            world.Step(Frame);
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(at).TotalMilliseconds);
        }
        double ms = (Environment.CpuUsage.TotalTime - cpu).TotalMilliseconds / Frames;
        Terminal.Print($"{Enemies} enemies, {Projectiles} projectiles: {ms:0.000} ms a frame (worst {worst:0.00}), "
            + $"{Frame * 1000 / ms:0} game seconds a second, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / Frames} bytes a frame");

        start = Stopwatch.GetTimestamp();
        for (int i = 0; i < 100; i++) world.Navigation.Rebuild();
        Terminal.Print($"navigation of 90 x 90 rebuilt in {Stopwatch.GetElapsedTime(start).TotalMilliseconds / 100:0.00} ms");
    }

    /// <summary>Describes the state of a fight after some seconds. The result is the same in every process.</summary>
    public static string Fight()
    {
        var world = Build();
        world.Run(5);
        return string.Join("\n", world.Objects.Select(static o => $"{o.Name} {o.Position} {o.Rotation}").Append($"{world.Random.State}"));
    }

    static World Build()
    {
        var world = new World(1);
        var random = world.Random;
        int walk = world.Navigation.Area("Walkable");
        world.Add(new SceneObject("ground", Layers.Ground)).Add(new NavSurface(new(90, 1, 90)));
        for (int i = 0; i < 40; i++)
        {
            world.Add(new SceneObject("rock", Layers.Obstruction) { LocalPosition = new(random.Range(-40f, 40f), 1, random.Range(-40f, 40f)) })
                .Add(new Collider(Shape.Box(new(3, 2, 2))));
        }

        world.Navigation.Rebuild();
        var player = world.Add(new SceneObject("player", Layers.Player));
        player.Add(new CharacterController(0.4f, 1.8f));
        player.MoveTo(new(20, 0, 20), 8).Loop();
        for (int i = 0; i < Enemies; i++)
        {
            var enemy = new SceneObject("enemy", Layers.Enemy) { LocalPosition = new(random.Range(-40f, 40f), 0, random.Range(-40f, 40f)) };
            enemy.Add(new Collider(Shape.Capsule(0.5f, 2)) { Offset = new(0, 1, 0) });
            enemy.Add(new NavAgent { Areas = walk, StoppingDistance = 2 });
            enemy.Add(new Chaser(player));
            world.Add(enemy);
        }
        for (int i = 0; i < Projectiles; i++)
        {
            var shot = new SceneObject("shot");
            shot.Add(new Collider(Shape.Sphere(0.3f)) { IsTrigger = true });
            shot.Add(new Shot(random));
            world.Add(shot);
        }
        world.Physics.Meets(Layers.Default, Layers.Mask(Layers.Enemy, Layers.Obstruction));
        return world;
    }
}
