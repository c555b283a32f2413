using System.Runtime.ExceptionServices;
using Kelvara.Core;
using Kelvara.Online;
using Kelvara.Persistence;
using SDL;
using static SDL.SDL3;

namespace Kelvara.Desktop;

#pragma warning disable RS0030 // The log ends here, in the console.

/// <summary>Parses the command line, starts the game and reports crashes. Both the game and the developer tools start here.</summary>
static class Launcher
{
    static string? userFolder;    // Null until the game has locked its user folder and opened the log file in it.

    /// <summary>Returns the exit code: 0 for success, 1 for a failure, 2 for a wrong command line.</summary>
    public static int Run(string[] args, string help, Action<RunOptions> run)
    {
        if (args is ["--help"])
        {
            Console.WriteLine(help);
            return 0;
        }

        if (args is ["--version"])
        {
            Console.WriteLine($"Kelvara {GameData.ProgramVersion}");
            return 0;
        }

        RunOptions options;
        try { options = RunOptions.Parse(args); }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}\n{help}");
            return 2;
        }

        // Only developers start the game with options. Others find the log in its file.
        bool isForDevelopers = args.Length > 0;
#if DEBUG
        isForDevelopers = true;
#endif
        bool failed = false;
        Log.OnWrite += entry =>
        {
            failed |= entry.Level == LogLevel.Error;
            if (isForDevelopers || userFolder == null) Console.Error.WriteLine($"{entry.Level}: {entry.Message}");
        };
        if (options.IsOffscreen) DrawWithoutDisplay();

        try { run(options); }
        catch (AlreadyRunningException e) { return Stop(options, new("Kelvara", e.Message), e.Message); }
        catch (Exception e) { return Crash(options, e); }
        return options.IsScripted && failed ? 1 : 0;
    }

    /// <summary>Opens the window and runs the game until it ends. <paramref name="start"/> loads the first scene.</summary>
    public static void Play(RunOptions options, Action<World> start)
    {
        string folder = options.UserFolder ?? (options.IsScripted ? Directory.CreateTempSubdirectory("kelvara-").FullName : DesktopMachine.FindUserFolder());
        using var folderLock = FolderLock.TryTake(folder) ?? throw new AlreadyRunningException(SayAlreadyRunning(folder));
        StartReports(options, folder);    // ORDER: after the lock, or a second instance would rotate the first one's log.
        Exception? bootFault = null;
        using var host = new GameHost(options with { UserFolder = folder }, BeginLoading(), world =>
        {
            world.OnError += (source, e) =>
            {
                bool isBooting = source is SceneManagerInit || (source == world.Scenes && world.Time.Frame <= 1);
                if (!isBooting)
                {
                    CrashReporter.Record(e);
                    return;
                }

                bootFault = e;    // Without its first scenes, the game would be an empty window.
                world.Quit();
            };
            start(world);
        });
        host.Run();
        if (bootFault != null) ExceptionDispatchInfo.Throw(bootFault);
    }

    /// <summary>Returns the "already running" message in the language that the player chose.</summary>
    static string SayAlreadyRunning(string folder)
    {
        CrashBox.SelectLanguageOf(folder);
        return Locales.Get("general.msg_alreadyRunning");
    }

    /// <summary>Opens the log file and the crash report folder. Both stay open until the program ends.</summary>
    static void StartReports(RunOptions options, string folder)
    {
        var log = new LogFile(folder, TimeProvider.System);
        userFolder = folder;
        CrashReportFolder.Current = new(Path.Combine(folder, "crashes"), log, TimeProvider.System);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Crash(options, (Exception)e.ExceptionObject);    // Catches crashes on other threads.
    }

    /// <summary>Loads the content on other threads while the window opens.</summary>
    public static Task BeginLoading()
    {
        var content = Task.Run(GameDataCenter.Load);
        StartupPreload.Begin();
        return content;
    }

    /// <summary>Lets Linux draw without a display. This needs EGL; other systems have none, and draw into a hidden window instead.</summary>
    public static void DrawWithoutDisplay()
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("SDL_VIDEO_DRIVER") == null) SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
    }

    static int Crash(RunOptions options, Exception fault)
    {
        string? report = CrashReportFolder.Current?.WriteCrash(fault);
        try
        {
            if (userFolder != null) CrashBox.SelectLanguageOf(userFolder);
        }
        catch (Exception e)    // Catch everything: the message box must still be shown.
        {
            Log.Warning($"[Kelvara] The player's language cannot be selected: {e.Message}");
        }

        bool isExpected = fault is GraphicsUnavailableException or AssetException;
        return Stop(options, CrashBox.For(fault, report), isExpected ? fault.Message : fault.ToString());
    }

    static unsafe int Stop(RunOptions options, CrashBox box, string details)
    {
        Log.Error($"[Kelvara] {box.Title}: {details}");
        if (options.IsScripted) return 1;
        if (userFolder != null) Console.Error.WriteLine($"{box.Title}\n{box.Message}");    // The log may go to its file only, and the box needs a display.
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, box.Title, box.Message, null);
        return 1;
    }
}

/// <summary>Thrown when another instance of the game uses the same user folder, since the two would overwrite each other's saves.</summary>
sealed class AlreadyRunningException(string message) : Exception(message);
