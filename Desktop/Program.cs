using Kelvara.Core;
using Kelvara.Desktop;
using SDL;
using static SDL.SDL3;

#pragma warning disable RS0030 // the log ends here: in the console
if (args is ["--help"])
{
    Console.WriteLine(RunOptions.Help);
    return 0;
}
RunOptions options;
try { options = RunOptions.Parse(args); }
catch (FormatException e)
{
    Console.Error.WriteLine($"{e.Message}\n{RunOptions.Help}");
    return 2;
}

bool failed = false;
Log.OnWrite += entry =>
{
    failed |= entry.Level == LogLevel.Error;
    Console.Error.WriteLine($"{entry.Level}: {entry.Message}");
};
if ((options.IsOffscreen || options.IsBenchmark) && Environment.GetEnvironmentVariable("SDL_VIDEO_DRIVER") == null) SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");

try
{
    if (options.ShowsCurves)
    {
        Console.Write(DesignCurve.Describe());
        return 0;
    }
    var content = Task.Run(GameDataCenter.Load);      // while the window opens
    Preparation.Begin();
    if (options.IsBenchmark)
    {
        using var window = new GameWindow("Kelvara", options.Width, options.Height, vsync: false);
        Benchmark.Run(Console.WriteLine, window.GetProcAddress, content, options.Width, options.Height);
        return 0;
    }
    using var host = new GameHost(options, content);
    host.Run();
}
catch (GraphicsUnavailableException e) { return Stop("Kelvara cannot start", e.Message, e.Message); }
catch (AssetException e) { return Stop("The game's files are damaged", e.Message, e.Message); }
catch (Exception e) { return Stop("Kelvara had to stop", e.Message, e.ToString()); }
return options.IsScripted && failed ? 1 : 0;

int Stop(string title, string message, string details)
{
    Log.Error($"[Kelvara] {title}: {details}");
    unsafe { if (!options.IsScripted) SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null); }
    return 1;
}
