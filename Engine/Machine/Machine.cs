using System.Runtime.InteropServices;

namespace Kelvara.Engine;

public enum FullScreenMode { ExclusiveFullScreen = 0, FullScreenWindow = 1, MaximizedWindow = 2, Windowed = 3 }

public readonly record struct Resolution(int Width, int Height, float Hertz = 60);

/// <summary>The game's interface to the computer: display, clipboard and hardware information. This base class is the headless implementation, which
/// only stores what is set.</summary>
public class Machine
{
    // ---- display ----
    public virtual FullScreenMode FullScreenMode { get; protected set; } = FullScreenMode.Windowed;
    /// <summary>The window size in pixels.</summary>
    public virtual Resolution Resolution { get; protected set; } = new(1920, 1080);
    /// <summary>The desktop resolution of the monitor.</summary>
    public virtual Resolution Monitor => new(1920, 1080);
    /// <summary>The resolutions that the monitor supports, largest first.</summary>
    public virtual IReadOnlyList<Resolution> Resolutions => [Monitor];
    public virtual bool Vsync { get; set; } = true;
    /// <summary>The frame rate limit in frames per second, or 0 for no limit.</summary>
    public virtual int TargetFrameRate { get; set; }
    /// <summary>The resolution of the 3D scene relative to the window, per axis. The UI is always drawn at full resolution.</summary>
    public virtual float RenderScale { get; set; } = 1;
    /// <summary>An extra scale for the 3D scene. It is below 1 when a borderless window is larger than the chosen resolution.</summary>
    public virtual float ResolutionScale => 1;
    /// <summary>Smoke, fire and glow fade out where they meet something solid.</summary>
    public bool SoftParticles { get; set; } = true;

    /// <summary>Sets the resolution and window mode. Returns false if the monitor does not support them.</summary>
    public virtual bool SetResolution(Resolution resolution, FullScreenMode mode)
    {
        Resolution = resolution;
        FullScreenMode = mode;
        return true;
    }

    // ---- clipboard, links and folders ----
    public virtual string Clipboard { get; set; } = "";
    /// <summary>The last web page that was opened.</summary>
    public string LastLink { get; private set; } = "";
    /// <summary>The folder for this user's saves and settings.</summary>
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

    // ---- hardware ----
    /// <summary>The operating system and processor architecture, since a desktop computer has no model name.</summary>
    public virtual string DeviceModel => $"{RuntimeInformation.OSDescription} ({RuntimeInformation.OSArchitecture})";
    public virtual string GraphicsName => "none";
    public virtual string GraphicsVendor => "";
    public virtual string GraphicsVersion => "";
    public virtual int MemoryMegabytes => 0;
    /// <summary>The names of the available audio drivers.</summary>
    public virtual IReadOnlyList<string> SoundDrivers => [];
    /// <summary>The battery charge from 0 to 100, or -1 without a battery.</summary>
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
