namespace Kelvara.Presentation;

/// <summary>Shows a still picture in place of a moving one where the graphics processor may fail at it. What is not set is left alone.</summary>
public sealed class GPUGuard : Component
{
    /// <summary>Moves the picture while it is enabled.</summary>
    public Component? videoPlayer { get; init; }
    public SceneObject? videoRawImage { get; init; }
    public SceneObject? fallbackImage { get; init; }

    static Machine Computer => World.Current.Machine;

    public static bool IsMaliGpu => Has(Computer.GraphicsName, "Mali") || Has(Computer.GraphicsName, "Immortalis") || Has(Computer.GraphicsVendor, "ARM");

    /// <summary>Every processor but those of the Adreno family.</summary>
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
