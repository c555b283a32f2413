using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>The base of breakable props, which break once when the player dashes through them or an attack hits them.</summary>
public abstract class BaseObjectInteraction : Component
{
    bool isActivated, interactionEnabled = true;

    /// <summary>The layers that break it on contact.</summary>
    public int maskDamage { get; init; }

    /// <summary>The trigger collider that detects contact.</summary>
    public required Collider collider { get; init; }

    /// <summary>A callback that runs after each break.</summary>
    public Action? action { get; set; }

    public event Action? OnObjectInteractionActive;

    /// <summary>Breaks the prop. It does nothing if the prop is disabled or already broken, so any hit may call it.</summary>
    public void ActivateInteraction()
    {
        if (!interactionEnabled || isActivated) return;
        isActivated = true;
        Activate();
        ActionManager.OnObjectInterctivonTrigger?.Invoke();
        NavigationBaker.Bake();
        action?.Invoke();
    }

    public void SetInteractionEnabled(bool isEnabled) => collider.Enabled = interactionEnabled = isEnabled;

    /// <summary>Plays the visuals and the sound of the break.</summary>
    public abstract void Activate();

    protected void OnObjectInteractionActiveEvent() => OnObjectInteractionActive?.Invoke();

    protected void DestroyAfter(float seconds, bool isDestroyObject)
    {
        if (isDestroyObject) After(seconds, Object.Destroy);
    }

    protected override void OnEnable()
    {
        isActivated = false;
        collider.Enabled = interactionEnabled;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!collider.Enabled || isActivated) return;
        if (other.Get<DashTriggerDamage>() != null || (Layers.Mask(other.Object.Layer) & maskDamage) != 0) ActivateInteraction();
    }
}

/// <summary>A breakable prop that bursts into particles and leaves nothing behind.</summary>
public sealed class ParticleEffectInteraction : BaseObjectInteraction
{
    public required SceneObject mainObj { get; init; }
    public required ParticleEffect particleObj { get; init; }
    public bool isDestroyObject { get; init; } = true;
    public float destroyLifeTime { get; init; } = 3;

    public override void Activate()
    {
        collider.Enabled = false;
        particleObj.Play();
        mainObj.Active = false;
        DestroyAfter(destroyLifeTime, isDestroyObject);
        OnObjectInteractionActiveEvent();
    }
}

/// <summary>A breakable prop that leaves debris, which shrinks away after a while.</summary>
public sealed class PhysicsDebrisInteraction : BaseObjectInteraction
{
    const float SinkSeconds = 0.8f;

    public required SceneObject mainObj { get; init; }

    /// <summary>The debris model that is shown after the break.</summary>
    public SceneObject? crackObj { get; init; }
    public ParticleEffect? particleObj { get; init; }
    public float destroyLifeTime { get; init; } = 4;
    public bool isDestroyObject { get; init; } = true;

    public override void Activate()
    {
        particleObj?.Play();
        collider.Enabled = mainObj.Active = false;
        if (crackObj != null) ShowDebris(crackObj);
        DestroyAfter(destroyLifeTime, isDestroyObject);
        OnObjectInteractionActiveEvent();
    }

    void ShowDebris(SceneObject debris)
    {
        debris.Active = true;
        if (isDestroyObject) debris.ScaleTo(0.01f, SinkSeconds).Delay(destroyLifeTime - SinkSeconds);
    }
}
