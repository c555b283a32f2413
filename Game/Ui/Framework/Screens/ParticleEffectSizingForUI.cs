using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Scales UI particles for the screen's aspect ratio. Not placed in any scene.</summary>
public sealed class ParticleEffectSizingForUI(UiParticles _particle) : Component
{
    public Vector2 SizeFor16to9 { get; init; } = Vector2.One;
    public Vector2 SizeFor16to10 { get; init; } = Vector2.One;
    public Vector2 SizeFor21to9 { get; init; } = Vector2.One;

    protected override void OnEnable() => AdjustParticlesToScreenSize();

    public void AdjustParticlesToScreenSize()
    {
        foreach (var (ratio, size) in ((float, Vector2)[])[(16 / 9f, SizeFor16to9), (16 / 10f, SizeFor16to10), (21 / 9f, SizeFor21to9)])
        {
            if (MathF.Abs(ratio - SafeArea.SyncRatio) > 0.1f) continue;
            _particle.SizeMultiplier = size;
            return;
        }
    }
}
