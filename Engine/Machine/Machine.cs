using System.Runtime.InteropServices;

namespace Kelvara.Engine;

public enum FullScreenMode { ExclusiveFullScreen = 0, FullScreenWindow = 1, MaximizedWindow = 2, Windowed = 3 }

public readonly record struct Resolution(int Width, int Height, float Hertz = 60);

/// <summary>What the game may ask of the computer it runs on. This one is for running without a window: it remembers what was set.</summary>
public class Machine
{
    // ---- display ----
    public virtual FullScreenMode FullScreenMode { get; protected set; } = FullScreenMode.Windowed;
    /// <summary>The window in pixels.</summary>
    public virtual Resolution Resolution { get; protected set; } = new(1920, 1080);
    /// <summary>The monitor as the system uses it.</summary>
    public virtual Resolution Monitor => new(1920, 1080);
    /// <summary>What the monitor can do, largest first.</summary>
    public virtual IReadOnlyList<Resolution> Resolutions => [Monitor];
    public virtual bool Vsync { get; set; } = true;
    /// <summary>Frames a second; 0 sets no limit.</summary>
    public virtual int TargetFrameRate { get; set; }
    /// <summary>Pixels of the 3D picture for each pixel of the window, along one edge; the interface always has all.</summary>
    public virtual float RenderScale { get; set; } = 1;
    /// <summary>Below 1 when a borderless window is larger than the chosen resolution: the 3D picture is drawn that much smaller.</summary>
    public virtual float ResolutionScale => 1;
    /// <summary>Smoke, fire and glow fade out where they meet something solid.</summary>
    public bool SoftParticles { get; set; } = true;

    /// <summary>False when the monitor refuses; then nothing changes.</summary>
    public virtual bool SetResolution(Resolution resolution, FullScreenMode mode)
    {
        Resolution = resolution;
        FullScreenMode = mode;
        return true;
    }

    // ---- the player's desk ----
    public virtual string Clipboard { get; set; } = "";
    /// <summary>The last web page that was opened.</summary>
    public string LastLink { get; private set; } = "";
    /// <summary>Where this user's saves and settings lie.</summary>
    public virtual string UserFolder { get; init; } = Path.GetTempPath();

    /// <summary>Opens a web page in the player's browser. Anything but http and https is refused.</summary>
    public bool OpenLink(string link)
    {
        if (!IsWebLink(link)) return false;
        LastLink = new Uri(link).AbsoluteUri;
        return Open(LastLink);
    }

    public static bool IsWebLink(string link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp);

    // ---- the computer ----
    /// <summary>A desktop computer has no model name: its system and kind of processor stand for it.</summary>
    public virtual string DeviceModel => $"{RuntimeInformation.OSDescription} ({RuntimeInformation.OSArchitecture})";
    public virtual string GraphicsName => "none";
    public virtual string GraphicsVendor => "";
    public virtual string GraphicsVersion => "";
    public virtual int MemoryMegabytes => 0;
    /// <summary>The ways to its loudspeakers.</summary>
    public virtual IReadOnlyList<string> SoundDrivers => [];
    /// <summary>0 to 100, or -1 without a battery.</summary>
    public virtual int BatteryPercent => -1;
    public virtual bool HasNetwork => System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable();
    public bool IsMobile { get; init; }
    /// <summary>True in the Debug configuration.</summary>
    public bool IsDevelopmentBuild { get; init; } =
#if DEBUG
        true;
#else
        false;
#endif
    public string PlatformName { get; init; } = OperatingSystem.IsWindows() ? "WindowsPlayer" : OperatingSystem.IsMacOS() ? "OSXPlayer" : "LinuxPlayer";

    protected virtual bool Open(string link) => true;
}
