namespace Kelvara.Presentation;

/// <summary>Switches its object off some time after it was switched on, which gives it back to its pool.</summary>
public class AutoHide : Component
{
    /// <summary>The delay in seconds. A negative value means never.</summary>
    public float lifetime { get; set; } = 1;

    public virtual void HideDelay(float time) => RunAndForget(Hide(time));

    protected override void OnEnable() { if (lifetime >= 0) HideDelay(lifetime); }
    protected override void OnDisable() => StopRoutines();

    IEnumerator<Wait> Hide(float delay)
    {
        yield return Wait.Seconds(delay);
        Object.Active = false;
    }
}

/// <summary>Stops its particles a while before it hides, so that they can fade.</summary>
public sealed class AutoStopParticleAndHide : AutoHide
{
    public ParticleEffect? particle { get; set; }
    public float particleLifeTime { get; set; }

    public void SetParticle(SceneObject? source)
    {
        if (source.Alive() is { } found) particle = found.GetInChildren<ParticleEffect>().FirstOrDefault();
        else Log.Warning("No particle found within game object.");
    }

    public void SetUpLifeTime(float lifetime, float particleLifeTime)
    {
        this.lifetime = lifetime;
        this.particleLifeTime = particleLifeTime;
    }

    public override void HideDelay(float time) => RunAndForget(StopAndHide(time));

    IEnumerator<Wait> StopAndHide(float delay)
    {
        double end = Time.Now + delay;
        if (particleLifeTime < delay)
        {
            yield return Wait.Seconds(particleLifeTime);
            particle.Alive()?.Stop();
        }

        yield return Wait.Seconds((float)(end - Time.Now));
        Object.Active = false;
    }
}
