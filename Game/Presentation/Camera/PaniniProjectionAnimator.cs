namespace Kelvara.Presentation;

/// <summary>Oscillates the Panini lens distortion, which makes the picture look dizzy.</summary>
public sealed class PaniniProjectionAnimator : Component
{
    public required PostVolume volume { get; init; }
    public float speed { get; init; } = 2;
    public float centerValue { get; init; } = 0.5f;
    public float amplitude { get; init; } = 0.3f;

    protected override void OnFrame() => volume.Panini = centerValue + MathF.Sin((float)Time.Now * speed) * amplitude;
}
