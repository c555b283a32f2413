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
    GameDataCenter.Load();
    if (options.IsBenchmark)
    {
        using var window = new GameWindow("Kelvara", options.Width, options.Height, vsync: false);
        Benchmark.Run(Console.WriteLine, window.GetProcAddress, options.Width, options.Height);
        return 0;
    }
    using var host = new GameHost(options);
    host.Run();
}
catch (GraphicsUnavailableException e)
{
    Log.Error($"[Kelvara] {e.Message}");
    unsafe { if (!options.IsScripted) SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, "Kelvara cannot start", e.Message, null); }
    return 1;
}
catch (AssetException e)
{
    Log.Error($"[Kelvara] The content has faults:\n{e.Message}");
    return 1;
}
return options.IsScripted && failed ? 1 : 0;
