namespace Kelvara.Combat;

/// <summary>Pushes a body away from a point and stops it a moment later. Not placed in any scene.</summary>
public sealed class KnockbackController : Component
{
    public float knockbackForce { get; init; } = 200;
    public float knockbackDuration { get; init; } = 0.3f;

    public void ApplyKnockback(SceneObject target, Vector3 source)
    {
        if (target.Get<Body>() is not { } body) return;
        body.Velocity = Vector3.Zero;
        body.Push(Maths.Normalize(target.Position - source) * knockbackForce);
        After(knockbackDuration, () => { if (body.IsAlive()) body.Velocity = Vector3.Zero; });
    }
}
