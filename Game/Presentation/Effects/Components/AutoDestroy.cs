namespace Kelvara.Presentation;

/// <summary>Destroys its object some time after it was switched on. Not placed in any scene.</summary>
public sealed class AutoDestroy : Component
{
    /// <summary>The delay in seconds. A negative value means never.</summary>
    public float lifetime { get; set; } = 1;

    public void DestroyDelay(float time) => After(time, Object.Destroy);

    protected override void OnEnable() { if (lifetime >= 0) DestroyDelay(lifetime); }
    protected override void OnDisable() => StopRoutines();
}
