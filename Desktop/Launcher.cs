using Kelvara.Core;
using Kelvara.Ui;
using SDL;
using static SDL.SDL3;

namespace Kelvara.Desktop;

#pragma warning disable RS0030 // The log ends here, in the console.

/// <summary>Reads the command line, starts the game and reports what stops it. The game and the developer tools both start here.</summary>
static class Launcher
{
    /// <summary>Returns the exit code: 0 for success, 1 for a failure, 2 for a wrong command line.</summary>
    public static int Run(string[] args, string help, Action<RunOptions> run)
    {
        if (args is ["--help"])
        {
            Console.WriteLine(help);
            return 0;
        }

        RunOptions options;
        try { options = RunOptions.Parse(args); }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}\n{help}");
            return 2;
        }

        bool failed = false;
        Log.OnWrite += entry =>
        {
            failed |= entry.Level == LogLevel.Error;
            Console.Error.WriteLine($"{entry.Level}: {entry.Message}");
        };
        if (options.IsOffscreen) DrawWithoutDisplay();

        try { run(options); }
        catch (GraphicsUnavailableException e) { return Stop(options, "Kelvara cannot start", e.Message, e.Message); }
        catch (AlreadyRunningException e) { return Stop(options, "Kelvara", e.Message, e.Message); }
        catch (AssetException e) { return Stop(options, "The game's files are damaged", e.Message, e.Message); }
        catch (Exception e) { return Stop(options, "Kelvara had to stop", e.Message, e.ToString()); }
        return options.IsScripted && failed ? 1 : 0;
    }

    /// <summary>Opens the window and runs the game until it ends. <paramref name="start"/> loads the first scene.</summary>
    public static void Play(RunOptions options, Action<World> start)
    {
        // A script without a folder of its own gets a new one, which nobody else can hold.
        string? folder = options.UserFolder ?? (options.IsScripted ? null : DesktopMachine.FindUserFolder());
        using var folderLock = folder == null ? null : FolderLock.TryTake(folder) ?? throw new AlreadyRunningException(SayAlreadyRunning(folder));
        using var host = new GameHost(options, BeginLoading(), start);
        host.Run();
    }

    /// <summary>In the language that the player chose in the running copy.</summary>
    static string SayAlreadyRunning(string folder)
    {
        int language = new Preferences(Path.Combine(folder, "preferences.json")).GetInt(UIMenuSettings.LanguageKey, 0);
        Locales.Select(Locales.Available.ElementAtOrDefault(language) ?? Locales.Available[0]);
        return Locales.Get("general.msg_alreadyRunning");
    }

    /// <summary>Loads the content on other threads while the window opens.</summary>
    public static Task BeginLoading()
    {
        var content = Task.Run(GameDataCenter.Load);
        StartupPreload.Begin();
        return content;
    }

    public static void DrawWithoutDisplay()
    {
        if (Environment.GetEnvironmentVariable("SDL_VIDEO_DRIVER") == null) SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
    }

    static unsafe int Stop(RunOptions options, string title, string message, string details)
    {
        Log.Error($"[Kelvara] {title}: {details}");
        if (!options.IsScripted) SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);
        return 1;
    }
}

/// <summary>Another copy of the game uses the same user folder. Both would write over each other's saves.</summary>
sealed class AlreadyRunningException(string message) : Exception(message);
