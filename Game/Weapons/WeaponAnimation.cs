using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Plays a thrown weapon's swing animation. It enables the hit collider
/// when the swing lands and returns the weapon to its pool afterwards.</summary>
public sealed class WeaponAnimation : Component
{
    static readonly int atk = Animator.Hash("Attack"), end = Animator.Hash("End"), hide = Animator.Hash("HideState");

    public required ModelView view { get; init; }

    /// <summary>The hit collider to enable when the swing lands, or null if the weapon manages its own hits.</summary>
    public Collider? edge { get; init; }

    /// <summary>The name of the particle effect that is shown where the swing lands, or empty for none.</summary>
    public string impact { get; init; } = "";
    public float impactSize { get; init; } = 1;
    public float shakeSeconds { get; init; }
    public float shakeMagnitude { get; init; }

    public Animator animator => view.Animator;

    public void Attack() => animator.Trigger(atk);
    public void End() => animator.Trigger(end);

    protected override void OnEnable()
    {
        animator.OnEvent += Land;
        if (edge != null) edge.Enabled = false;
    }

    protected override void OnFrame() { if (animator.StateHash == hide) Object.Active = false; }

    protected override void OnDisable() => animator.OnEvent -= Land;

    void Land(string name, float number)
    {
        if (name != "Strike") return;
        if (edge != null) edge.Enabled = true;
        if (impact != "") World.Single<Drawables>().Burst(impact, Object.Position, Object.Forward, impactSize);
        if (shakeSeconds > 0) ShakeController.CameraShake(shakeSeconds, shakeMagnitude);
    }
}
