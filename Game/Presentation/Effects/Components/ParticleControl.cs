namespace Kelvara.Presentation;

/// <summary>Lets a control or an animation event play and stop particles. Not placed in any scene.</summary>
public sealed class ParticleControl : Component
{
    public ParticleEffect? particle { get; set; }

    public void PlayParticle() => particle.Alive()?.Play();
    public void StopParticle() => particle.Alive()?.Stop();

    protected override void OnStart() => particle ??= Object.Get<ParticleEffect>();
}
