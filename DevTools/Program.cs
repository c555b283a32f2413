using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The game together with the developer scenes, benchmarks and reports. <c>./play</c> starts it when it is given options.</summary>
static class Program
{
    /// <summary>What to write in place of a language's code to see all of them, one after another.</summary>
    const string EachLanguage = "each";
    const double SecondsInEnglish = 4.1;

    const string Commands = """
        For developers:
          --dev                      as the first option of ./play: a development build, in which F3 opens the debug panel
          --scene NAME               starts with one of the scenes below, in a temporary user folder unless --user names one
          --language CODE            starts in this language; "long" is a made-up one, 40 % longer than English,
                                     and "each" shows all, a second each after 4 seconds in English
          --photos CODE FOLDER [--size WIDTHxHEIGHT]
                                     photographs the menu, the loadout, a fight and every screen in this language
          --benchmark                measures the start, the late fights of a Hard run, the engine and the screens
          --view WEAPON GOD          prints how much of each fight of a Hard run is in the picture, for example with W001 G01;
                                     --shot takes pictures
          --loudness CUE WEAPON SEED [top]
                                     prints how loud the late fights of a Hard run are, and how far a cue such as
                                     SFX_PLAYER_DAMAGE or 'SFX_WEAPON*' stands out; "top" moves
                                     all sliders to the top and prints how often the limiter works
          --server-benchmark         measures leaderboard fetches with a million runs in the month
          --curves                   prints how time, enemies and rewards grow from floor to floor
          --random-players FIRST_SEED PLAYERS MINUTES
                                     presses random keys everywhere and prints errors and dead ends
          --damaged-saves            damages each field of a save in turn and continues its run
          --balance RUNS PROCESSES [GROUPS]
                                     plays whole runs and prints win rates, deaths and boss times; see Guides/balance.md
          --whole-run SECONDS        plays a whole run by script, with fights of this length
        """;

    static string Help =>
        string.Join('\n', [RunOptions.Help, Commands, "Scenes:", .. DevScenes.All.Select(scene => $"  {scene.Name,-26} {scene.Description}")]);

    static int Main(string[] args)
    {
        switch (args)
        {
            case ["--benchmark", .. var options]:
                return Launcher.Run(options, Help, RunBenchmarks);
            case ["--photos", var code, var folder, .. var options]:
                return LanguagePhotos.Take(code, folder, options) ? 0 : 1;
            case ["--view", var weapon, var god, .. var options]:
                return Launcher.Run(options, Help, parsed => ViewReport.Run(parsed, weapon, god));
            case ["--loudness", var cue, var weapon, var seed, .. var volume]:
                LoudnessReport.Run(cue, volume is ["top"], weapon, int.Parse(seed));
                return 0;
            case ["--server-benchmark"]:
                ServerBenchmark.Run().GetAwaiter().GetResult();
                return 0;
            case ["--curves"]:
                Terminal.Print(DesignCurve.Describe());
                return 0;
            case ["--balance", var runs, var processes, .. var groups]:
                return BalanceCommand.Run(int.Parse(runs), int.Parse(processes), groups.FirstOrDefault()) ? 0 : 1;
            case [BalanceCommand.WorkerOption]:
                BalanceCommand.Work();
                return 0;
            case ["--random-players", var firstSeed, var players, var minutes]:
                return RandomPlayReport.Run(int.Parse(firstSeed), int.Parse(players), int.Parse(minutes)) ? 0 : 1;
            case ["--damaged-saves"]:
                return DamagedSaveReport.Run() ? 0 : 1;
            case ["--whole-run", var seconds, .. var options]:
                return WindowRun.Play(int.Parse(seconds), options) ? 0 : 1;
            default:
                string? scene = TakeOption(ref args, "--scene");
                string? language = TakeOption(ref args, "--language");
                if (scene == null) return Launcher.Run(args, Help, options => Play(options, scene: null, language));
                return OpenScene(args, scene, language);
        }
    }

    /// <summary>Scenes start and save runs of their own, so they get a temporary user folder unless one is named.</summary>
    static int OpenScene(string[] args, string scene, string? language)
    {
        if (!DevScenes.Names.Contains(scene))
        {
            Terminal.Print($"There is no scene '{scene}'. The scenes are: {string.Join(", ", DevScenes.Names)}.");
            return 2;
        }

        return Launcher.Run(args, Help, options =>
        {
            string folder = options.UserFolder ?? Directory.CreateTempSubdirectory("kelvara-").FullName;
            Play(options with { UserFolder = folder }, scene, language);
        });
    }

    static void Play(RunOptions options, string? scene, string? language)
    {
        PseudoLanguage? madeUp = null;
        Launcher.Play(options, world =>
        {
            if (language == PseudoLanguage.Code) madeUp = new();
            if (language == EachLanguage)
            {
                world.OnDraw += () => ChooseLanguage(world, Locales.Available[CountChanges(world.Time.RealNow)].Code);
                language = null;
            }
            if ((madeUp?.Locale.Code ?? language) is { } code)
            {
                ChooseLanguage(world, code);
                // A script starts as a new player, whose first settings go back to English.
                if (options.IsScripted) world.OnDraw += () => ChooseLanguage(world, code);
            }
            DevScenes.Start(world, scene);
        });
        madeUp?.Dispose();
    }

    static int CountChanges(double now) => Math.Clamp((int)Math.Ceiling(now - SecondsInEnglish), 0, Locales.Available.Count - 1);

    /// <summary>Selects a language as if the player had chosen it at an earlier start.</summary>
    static void ChooseLanguage(World world, string code)
    {
        if (Locales.Selected.Code == code) return;
        int index = Locales.Available.ToList().FindIndex(locale => locale.Code == code);
        if (index < 0) throw new ArgumentException($"'{code}' is none of the languages: {string.Join(", ", Locales.Available)}.");
        Locales.Select(Locales.Available[index]);
        world.Preferences.Set(UIMenuSettings.LanguageKey, index);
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
        using var window = new GameWindow("Kelvara", options.Width, options.Height, isShown: false);
        Benchmark.Run(Terminal.Print, window.GetProcAddress, content, options);
        EngineBenchmark.Run();
        ScreenBenchmark.Run();
    }
}
