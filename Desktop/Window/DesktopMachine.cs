using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>Implements display settings, clipboard, links and hardware information with SDL.</summary>
sealed unsafe class DesktopMachine(GameWindow window, GlDevice device) : Machine
{
    Resolution? chosen;

    /// <summary>Ignores resolution changes, so that screenshots keep the requested size.</summary>
    public bool KeepsSize { get; init; }

    public override FullScreenMode FullScreenMode => window.Mode;
    public override Resolution Resolution => new(window.Width, window.Height, Monitor.Hertz);
    public override Resolution Monitor => window.Monitor;
    public override IReadOnlyList<Resolution> Resolutions => window.Resolutions();

    public override bool Vsync
    {
        get => base.Vsync;
        set
        {
            base.Vsync = value;
            window.SetVsync(value);
        }
    }

    public override string Clipboard { get => SDL_GetClipboardText() ?? ""; set => SDL_SetClipboardText(value); }
    public override string GraphicsName => device.Renderer;
    public override string GraphicsVendor => device.Vendor;
    public override string GraphicsVersion => device.Version;
    public override int MemoryMegabytes => SDL_GetSystemRAM();

    public override IReadOnlyList<string> SoundDrivers => [.. Enumerable.Range(0, SDL_GetNumAudioDrivers()).Select(static i => SDL_GetAudioDriver(i) ?? "")];

    public override int BatteryPercent
    {
        get
        {
            int seconds, percent;
            SDL_GetPowerInfo(&seconds, &percent);
            return percent;
        }
    }

    // The scene keeps the window's aspect ratio, so only the heights are compared. The chosen one is in window units, not in pixels.
    public override float ResolutionScale =>
        window.Mode == FullScreenMode.FullScreenWindow && chosen is { } size ? MathF.Min(1, size.Height * window.PixelDensity / Math.Max(1, window.Height)) : 1;

    public override bool SetResolution(Resolution resolution, FullScreenMode mode)
    {
        if (KeepsSize) return true;
        if (!window.SetMode(mode, resolution)) return false;
        chosen = resolution;
        return true;
    }

    /// <summary>Returns the folder for saves and settings, creating it if necessary.</summary>
    public static string FindUserFolder()
    {
        // SDL would take an empty value for the root folder, but it means the usual place.
        if (Environment.GetEnvironmentVariable("XDG_DATA_HOME") == "") SDL_UnsetEnvironmentVariable(SDL_GetEnvironment(), "XDG_DATA_HOME");
        if (SDL_GetPrefPath("", "Kelvara") is { } folder) return folder;
        string other = Path.Combine(Path.GetTempPath(), $"Kelvara-{Environment.UserName}");
        if (!TryOwn(other)) other = Directory.CreateTempSubdirectory("Kelvara-").FullName;
        Log.Warning($"[DesktopMachine] This user has no folder for saves ({SDL_GetError()}), so they go to {other}.");
        return other;
    }

    /// <summary>Creates a folder that only this user can open. Returns false if another user has put something in its place.</summary>
    static bool TryOwn(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            if (OperatingSystem.IsWindows()) return true;    // Temporary files belong to one user there.
            if (new DirectoryInfo(folder).LinkTarget != null) return false;
            File.SetUnixFileMode(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);    // This fails if the folder belongs to another user.
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    protected override bool Open(string link)
    {
        if (SDL_OpenURL(link)) return true;
        Log.Warning($"[DesktopMachine] The link could not be opened: {SDL_GetError()}");
        return false;
    }
}
