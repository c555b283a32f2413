namespace Kelvara.Presentation;

/// <summary>Shows a still picture instead of a video on graphics processors that may fail to play it. Properties that are null are skipped.</summary>
public sealed class GPUGuard : Component
{
    /// <summary>The component that animates the picture while it is enabled.</summary>
    public Component? videoPlayer { get; init; }
    public SceneObject? videoRawImage { get; init; }
    public SceneObject? fallbackImage { get; init; }

    static Machine Computer => World.Current.Machine;

    public static bool IsMaliGpu => Has(Computer.GraphicsName, "Mali") || Has(Computer.GraphicsName, "Immortalis") || Has(Computer.GraphicsVendor, "ARM");

    /// <summary>Returns true for every graphics processor except the Adreno family.</summary>
    public static bool IsRiskyGPU() => !Has(Computer.GraphicsName, "Adreno");

    public static void ShowDeviceInfo()
    {
        Log.Info($"Model: {Computer.DeviceModel}");
        Log.Info($"GPU: {Computer.GraphicsName}");
    }

    protected override void OnEnable()
    {
        bool moves = !IsRiskyGPU();
        if (videoPlayer != null) videoPlayer.Enabled = moves;
        if (videoRawImage != null) videoRawImage.Active = moves;
        if (fallbackImage != null) fallbackImage.Active = !moves;
    }

    static bool Has(string name, string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
}
