using System.Diagnostics;
using Kelvara.Core;
using Kelvara.Desktop;

namespace Kelvara.DevTools;

/// <summary>Prints what the game costs: the start, the frames of a late fight, a change of scene.</summary>
static class Benchmark
{
    const float Step = 1 / 60f;

    public static void Run(Action<string> print, Func<string, nint> load, Task content, RunOptions options)
    {
        int width = options.Width, height = options.Height;
        var device = new GlDevice(EmptyDraws.Wrap(load));
        var presenter = new Presenter(device) { Painter = { WaitsForChambers = true } };
        print($"{device.Renderer}, {Environment.ProcessorCount} cores, {width} x {height}");
        content.GetAwaiter().GetResult();
        MeasureStart(print, presenter, width, height);
        var preparing = Stopwatch.StartNew();
        StartupPreload.PrepareFights().Wait();
        print($"Preparing the fights, which a player's game does behind the menus: {preparing.Elapsed.TotalSeconds:0.0} s");
        LateFightBenchmark.Run(device, presenter, options);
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
            + $"{process.TotalProcessorTime.TotalSeconds:0.00} s of it computing on all cores; "
            + $"{world.Time.Now:0.00} s of waits that the rules ask for are left out");
        world.Clear();
    }

    static void MeasureScenes(Action<string> print, GlDevice device, Presenter presenter, int width, int height)
    {
        var world = new World(seed: 1);
        GameScenes.Register(world);
        world.Scenes.Register("FightRoom", FightRoomScene.Build);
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
}
