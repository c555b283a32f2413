using System.Diagnostics;
using Kelvara.Core;
using Kelvara.Desktop;

namespace Kelvara.DevTools;

/// <summary>Prints what the game costs: a full frame, a run without a window, the start, a change of scene.</summary>
static class Benchmark
{
    const int Enemies = 100, Projectiles = 300, Particles = 1000, Frames = 600, WarmUp = 900;
    const float Step = 1 / 60f;

    public static void Run(Action<string> print, Func<string, nint> load, Task content, int width, int height)
    {
        var device = new GlDevice(EmptyDraws.Wrap(load));
        var presenter = new Presenter(device) { Painter = { WaitsForChambers = true } };
        print($"{device.Renderer}, {Environment.ProcessorCount} cores, {width} x {height}");
        content.GetAwaiter().GetResult();
        MeasureStart(print, presenter, width, height);
        MeasureFrame(print, device, presenter, width, height);
        MeasureHeadless(print);
        MeasureScenes(print, device, presenter, width, height);
    }

    static void MeasureStart(Action<string> print, Presenter presenter, int width, int height)
    {
        var world = new World(seed: 1) { Machine = new() { UserFolder = Directory.CreateTempSubdirectory("kelvara-").FullName } };
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        presenter.Resize(world, width, height);
        GameScenes.Start(world);
        while (world.Scenes.Active.Name != GameScenes.MainMenu && world.Time.Now < 30)
        {
            world.Step(Step);
            presenter.Draw(world, width, height);
        }
        using var process = Process.GetCurrentProcess();
        var age = TimeProvider.System.GetUtcNow() - process.StartTime.ToUniversalTime();
        print($"From the start of the process to the first picture of the main menu: {age.TotalSeconds:0.00} s, "
            + $"{process.TotalProcessorTime.TotalSeconds:0.00} s of it computing on all cores; {world.Time.Now:0.00} s of waits that the rules ask for are left out");
        world.Clear();
    }

    static void MeasureFrame(Action<string> print, GlDevice device, Presenter presenter, int width, int height)
    {
        var world = Crowd(Projectiles);
        presenter.Resize(world, width, height);
        double[] rules = new double[Frames], drawing = new double[Frames];
        long bytes = 0;
        int calls = 0, particles = 0;
        for (int i = -WarmUp; i < Frames; i++)
        {
            if (i == 0) bytes = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            world.Step(Step);
            long stepped = Stopwatch.GetTimestamp();
            Presenter.Step(world);
            presenter.Draw(world, width, height);
            calls = Math.Max(calls, device.DrawCalls);
            particles = world.Single<Drawables>().Particles.Count;
            if (i < 0) continue;
            rules[i] = Stopwatch.GetElapsedTime(start, stepped).TotalMilliseconds;
            drawing[i] = Stopwatch.GetElapsedTime(stepped).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        // The middle of all frames: other programs disturb some.
        Array.Sort(rules);
        Array.Sort(drawing);
        print($"Frame with {Enemies} enemies, {Projectiles} projectiles, {particles} particles: rules {rules[Frames / 2]:0.00} ms, "
            + $"filling the queue and calling OpenGL {drawing[Frames / 2]:0.00} ms, {calls} draw calls, {bytes / Frames} bytes allocated");
        world.Clear();
    }

    static void MeasureHeadless(Action<string> print)
    {
        var world = Crowd(projectiles: 0);
        world.Run(10);
        const int rounds = 10, seconds = 10;
        double best = double.MaxValue;
        for (int i = 0; i < rounds; i++)
        {
            var watch = Stopwatch.StartNew();
            world.Run(seconds);
            best = Math.Min(best, watch.Elapsed.TotalSeconds);
        }
        print($"Without a window, {Enemies} enemies: {seconds / best:0} game seconds a second");
        world.Clear();
    }

    static void MeasureScenes(Action<string> print, GlDevice device, Presenter presenter, int width, int height)
    {
        var world = new World(seed: 1);
        GameScenes.Register(world);
        foreach (string round in (ReadOnlySpan<string>)["first", "second"])
        {
            var watch = Stopwatch.StartNew();
            var load = world.Scenes.Load("FightRoom");
            while (load.IsRunning) world.Step(Step);
            double rules = watch.Elapsed.TotalMilliseconds;
            foreach (var chamber in world.Single<VisibleChambers>()) chamber.Plan.Mesh.Wait();
            print($"Fight room, {round} load: {rules:0} ms, its stones {watch.Elapsed.TotalMilliseconds - rules:0} ms");
        }
        int calls = 0;
        for (int i = 0; i < 300; i++)
        {
            world.Step(Step);
            Presenter.Step(world);
            presenter.Draw(world, width, height);
            calls = Math.Max(calls, device.DrawCalls);
        }
        print($"Fight room: at most {calls} draw calls, {presenter.Renderer.Triangles / 1000} thousand triangles in all passes");
        world.Clear();
    }

    /// <summary>Enemies that chase a player in circles, things that fly, and a cloud of sparks.</summary>
    static World Crowd(int projectiles)
    {
        string[] kinds = ["spicy_dog", "flame_fiend", "enigma", "cherry_assassin", "ember_pear", "firemelon_specter", "pepper_elemental", "tanngrisnirpep"];
        var world = new World(seed: 1);
        world.Add(ChamberView.Build(new("Arena", 1, Footprint.Circle(0, 0, 30))));
        var target = world.Add(new SceneObject("Target", Layers.Player));
        target.Add(new Collider(Shape.Capsule(0.5f, 1.8f)));
        target.Add(new Orbit(radius: 6, speed: 0.5f, phase: 0));
        for (int i = 0; i < Enemies; i++)
        {
            var enemy = new SceneObject("Enemy", Layers.Enemy) { LocalPosition = Maths.Forward(i * 37) * (8 + i * 0.15f) };
            enemy.Add(new ModelView(kinds[i % kinds.Length])).Animator.Play("Run");
            enemy.Add(new Collider(Shape.Capsule(0.5f, 1.6f)));
            enemy.Add(new NavAgent { StoppingDistance = 2 });
            enemy.Add(new Chase(target));
            world.Add(enemy);
        }
        for (int i = 0; i < projectiles; i++)
        {
            var shot = new SceneObject("Projectile") { LocalScale = new(0.2f) };
            shot.Add(new ModelView("sphere") { Outline = 0 });
            shot.Add(new Collider(Shape.Sphere(1)) { IsTrigger = true });
            shot.Add(new Orbit(radius: 4 + i * 0.05f, speed: 1.5f, phase: i * 0.7f));
            world.Add(shot);
        }
        var rig = world.Add(new SceneObject("Camera") { LocalPosition = new(0, 12, -8), LocalRotation = Maths.Euler(55, 0, 0) });
        rig.Add(new GameCamera());
        for (int i = 0; i < Particles / 100; i++) world.Add(new SceneObject("Sparks") { LocalPosition = Maths.Forward(i * 36) * 5 }).Add(new ParticleEffect("embers"));
        world.Navigation.Rebuild();
        return world;
    }

    sealed class Chase(SceneObject target) : Component
    {
        NavAgent agent = null!;

        protected override void OnCreate() => agent = Object.Require<NavAgent>();
        protected override void OnFrame() => agent.Destination = target.Position;
    }

    sealed class Orbit(float radius, float speed, float phase) : Component
    {
        protected override void OnFrame()
        {
            var (sin, cos) = MathF.SinCos((float)Time.Now * speed + phase);
            Object.Position = new(sin * radius, 1, cos * radius);
        }
    }
}
