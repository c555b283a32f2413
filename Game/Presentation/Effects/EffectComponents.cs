using Kelvara.Core;
using Kelvara.Engine.Drawing;

namespace Kelvara.Presentation;

/// <summary>Switches its object off some time after it was switched on, which gives it back to its pool.</summary>
public class AutoHide : Component
{
    /// <summary>Negative: never.</summary>
    public float lifetime { get; set; } = 1;

    public virtual void HideDelay(float time) => After(time, () => Object.Active = false);

    protected override void OnEnable() { if (lifetime >= 0) HideDelay(lifetime); }
    protected override void OnDisable() => StopRoutines();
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

    public void SetUpLifeTime(float lifetime, float particleLifeTime) => (this.lifetime, this.particleLifeTime) = (lifetime, particleLifeTime);

    public override void HideDelay(float time)
    {
        base.HideDelay(time);
        After(particleLifeTime, () => particle.Alive()?.Stop());
    }
}

/// <summary>Destroys its object some time after it was switched on.</summary>
public sealed class AutoDestroy : Component
{
    /// <summary>Negative: never.</summary>
    public float lifetime { get; set; } = 1;

    public void DestroyDelay(float time) => After(time, Object.Destroy);

    protected override void OnEnable() { if (lifetime >= 0) DestroyDelay(lifetime); }
    protected override void OnDisable() => StopRoutines();
}

/// <summary>Switches its children on one after another.</summary>
public sealed class ActivateChildrenSequentially : Component
{
    public float delay { get; set; } = 0.5f;
    public bool activateOnStart { get; set; } = true;
    public bool disableAllChildrenOnStart { get; set; } = true;

    public void StartActivation() => Run(Activate());

    protected override void OnEnable()
    {
        if (disableAllChildrenOnStart) foreach (var child in Object.Children.ToArray()) child.Active = false;
        if (activateOnStart) StartActivation();
    }

    protected override void OnDisable() => StopRoutines();

    IEnumerator<Wait> Activate()
    {
        foreach (var child in Object.Children.ToArray())
        {
            if (child.IsAlive()) child.Active = true;
            yield return Wait.RealSeconds(delay);
        }
    }
}

/// <summary>Stops its particles and hides its object once it was on for so long.</summary>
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

/// <summary>Lets a control or an animation event play and stop particles.</summary>
public sealed class ParticleControl : Component
{
    public ParticleEffect? particle { get; set; }

    public void PlayParticle() => particle.Alive()?.Play();
    public void StopParticle() => particle.Alive()?.Stop();

    protected override void OnStart() => particle ??= Object.Get<ParticleEffect>();
}

/// <summary>Tells ten times a second how far its object has moved, as a squared distance.</summary>
public sealed class DistanceChangeTracker : Component
{
    Vector3 previousPosition;
    float timeCounter;

    public float timeToSkip { get; set; } = 0.1f;

    protected override void OnStart() => previousPosition = Object.Position;

    protected override void OnFrame()
    {
        timeCounter += Time.Delta;
        if (timeCounter < timeToSkip) return;
        float moved = Vector3.DistanceSquared(Object.Position, previousPosition);
        previousPosition = Object.Position;
        timeCounter = 0;
        ActionManager.OnUpdateMoveDistance?.Invoke(moved < 0.000001f ? 0 : moved);
    }
}

/// <summary>Hands on what touches its object.</summary>
public sealed class ColliderComponent : Component
{
    public event Action<SceneObject>? onColliderEnter;
    public event Action<SceneObject>? onColliderExit;

    protected override void OnTriggerEnter(Collider other) => onColliderEnter?.Invoke(other.Object);
    protected override void OnTriggerExit(Collider other) => onColliderExit?.Invoke(other.Object);
}

/// <summary>Names a second object of an effect, such as the explosion of a projectile.</summary>
public sealed class SupObject : Component
{
    public ObjectTemplate? supObject { get; set; }
}

/// <summary>The bounds of a field that holds a range.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class MinMaxSliderAttribute(float min, float max) : Attribute
{
    public float min { get; } = min;
    public float max { get; } = max;
}
