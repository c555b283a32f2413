namespace Kelvara.Presentation;

/// <summary>Lets the picture's tint run through all hues. Not placed in any scene.</summary>
public sealed class GammaColorSpinner : Component
{
    public PostVolume? volume { get; init; }
    public float speed { get; init; } = 0.5f;
    public float saturation { get; init; } = 1;
    public float brightness { get; init; }

    protected override void OnEnable()
    {
        if (volume.IsAlive()) volume.Gamma ??= Vector4.Zero; else Enabled = false;
    }

    protected override void OnFrame()
    {
        if (!volume.IsAlive()) return;
        float hue = (float)(Time.Now * speed % 1);
        volume.Gamma = new Vector4(Hue(hue) + new Vector3(brightness), volume.Gamma?.W ?? 0);
    }

    Vector3 Hue(float hue)
    {
        float Part(float shift) => 1 - saturation * (1 - Math.Clamp(MathF.Abs((hue + shift) % 1 * 6 - 3) - 1, 0, 1));
        return new(Part(1), Part(2 / 3f), Part(1 / 3f));
    }
}
