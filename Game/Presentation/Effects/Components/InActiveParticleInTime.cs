namespace Kelvara.Presentation;

/// <summary>Stops its particles and deactivates its object after a duration. Not placed in any scene.</summary>
public sealed class InActiveParticleInTime : Component
{
    float timer;

    public ParticleEffect? particle { get; set; }
    public float duration { get; set; }
    public bool isActive { get; private set; }

    protected override void OnEnable() => isActive = true;
    protected override void OnDisable() => isActive = false;

    protected override void OnFrame()
    {
        timer += Time.Delta;
        if (timer < duration) return;
        timer = 0;
        particle.Alive()?.Stop();
        Object.Active = false;
    }
}
