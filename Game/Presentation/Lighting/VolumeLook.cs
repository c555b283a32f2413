namespace Kelvara.Presentation;

/// <summary>The post-processing settings for the end of a fight.</summary>
public sealed record VolumeLook(float Saturation, float Exposure, Color Edge, bool BendsLens)
{
    /// <summary>Grey and dim.</summary>
    public static VolumeLook Defeat { get; } = new(Saturation: 0.15f, Exposure: 0.75f, Color.Hex(0x2a0010), BendsLens: true);

    /// <summary>Bright, with a golden edge.</summary>
    public static VolumeLook Victory { get; } = new(Saturation: 1.1f, Exposure: 1.3f, Color.Hex(0xffc84a).Fade(0.6f), BendsLens: false);

    public void ApplyTo(PostVolume volume)
    {
        volume.Saturation = Saturation;
        volume.Exposure = Exposure;
        volume.Edge = Edge;
        if (volume.Object.Get<PaniniProjectionAnimator>() is { } lens) lens.Enabled = BendsLens;
        if (!BendsLens) volume.Panini = null;
    }
}
