using Kelvara.Core;
using Kelvara.Desktop;

namespace Kelvara.DevTools;

/// <summary>The game together with the developer scenes, benchmarks and reports. <c>./play</c> starts it when it is given options.</summary>
static class Program
{
    const string Commands = """
        For developers:
          --scene NAME               starts with one of the scenes below
          --benchmark                measures frames, the start and runs without a window
          --curves                   prints how time, enemies and rewards grow from floor to floor
          --balance WEAPONS SEEDS FLOORS
                                     prints how the first floors play with each weapon
          --random-players FIRST_SEED PLAYERS MINUTES
                                     presses random keys everywhere and prints errors and dead ends
          --whole-run SECONDS        plays a whole run by script, with fights of this length
        """;

    static string Help => string.Join('\n', [RunOptions.Help, Commands, "Scenes:", .. DevScenes.All.Select(scene => $"  {scene.Name,-26} {scene.Description}")]);

    static int Main(string[] args)
    {
        switch (args)
        {
            case ["--benchmark", .. var options]:
                return Launcher.Run(options, Help, RunBenchmarks);
            case ["--curves"]:
                Terminal.Print(DesignCurve.Describe());
                return 0;
            case ["--balance", var weapons, var seeds, var floors, .. var how]:
                BalanceReport.Run(weapons.Split(','), int.Parse(seeds), int.Parse(floors), how is ["idle"]);
                return 0;
            case ["--random-players", var firstSeed, var players, var minutes]:
                return RandomPlayReport.Run(int.Parse(firstSeed), int.Parse(players), int.Parse(minutes)) ? 0 : 1;
            case ["--whole-run", var seconds, .. var options]:
                return WindowRun.Play(int.Parse(seconds), options) ? 0 : 1;
            default:
                string? scene = TakeOption(ref args, "--scene");
                return Launcher.Run(args, Help, options => Launcher.Play(options, world => DevScenes.Start(world, scene)));
        }
    }

    /// <summary>Removes an option and its value from the arguments and returns the value.</summary>
    static string? TakeOption(ref string[] args, string name)
    {
        int index = Array.IndexOf(args, name);
        if (index < 0 || index + 1 == args.Length) return null;
        string value = args[index + 1];
        args = [.. args[..index], .. args[(index + 2)..]];
        return value;
    }

    static void RunBenchmarks(RunOptions options)
    {
        Launcher.DrawWithoutDisplay();
        var content = Launcher.BeginLoading();
        using var window = new GameWindow("Kelvara", options.Width, options.Height, vsync: false);
        Benchmark.Run(Terminal.Print, window.GetProcAddress, content, options.Width, options.Height);
        EngineBenchmark.Run();
        ScreenBenchmark.Run();
    }
}
