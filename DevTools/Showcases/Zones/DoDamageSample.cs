using Kelvara.Combat;
using Kelvara.DebugTools;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>Casts damage zones at the mouse: Q a box, W an arrow and E a sphere that follows the mouse.</summary>
sealed class DoDamageSample(SceneObject target) : Component
{
    const float Damage = 5, RayLength = 200;

    public Vector3 bound { get; init; } = Vector3.One;
    public float radius { get; init; } = 3;
    public float cooldown { get; init; } = 0.1f;
    public float startDelay { get; init; } = 0.1f;
    public float duration { get; init; } = 2;
    public float indicatorTime { get; init; } = 2;
    public int count { get; init; } = 2;
    public ObjectTemplate? particle { get; init; }
    public ObjectTemplate? missParticle { get; init; }

    protected override void OnPhysicsStep()
    {
        if (FindMousePoint() is { } point) target.Position = point;
    }

    protected override void OnFrame()
    {
        if (DebugKeys.IsPressed("q")) Cast(CreateBox);
        if (DebugKeys.IsPressed("w")) Cast(CreateArrow);
        if (DebugKeys.IsPressed("e")) Cast(CreateSphere);
    }

    void Cast(Func<Vector3, DoDamageInstance> create)
    {
        if (FindMousePoint() is { } point) create(point).SetHitParticle(particle).ShowDamageIndicator(indicatorTime);
    }

    DoDamageInstance CreateBox(Vector3 at) => DoDamageExtension.DoAreaDamage(null, duration, Damage, at, bound).SetNoHitParticle(missParticle);

    DoDamageInstance CreateArrow(Vector3 at) => DoDamageExtension.DoArrowDamage(null, duration, Damage, at, bound);

    DoDamageInstance CreateSphere(Vector3 at) => DoDamageExtension.DoSphereDamage(null, duration, Damage, at, radius)
        .SetNoHitParticle(missParticle)
        .SetDamageCount(count)
        .SetFollowTransform(target);

    Vector3? FindMousePoint()
    {
        var mouse = World.Input.Devices.FirstOrDefault(static device => device.Layout == DeviceLayout.Mouse);
        if (mouse == null || World.Single<Drawables>().Camera is not { } camera) return null;
        var (from, direction) = camera.Ray(mouse.Get("position"));
        return World.Physics.Raycast(from, direction, RayLength, out var hit, Layers.Mask(Layers.Ground)) ? hit.Point : null;
    }
}
