namespace Kelvara.Presentation;

/// <summary>Hands on what touches its object. Not placed in any scene.</summary>
public sealed class ColliderComponent : Component
{
    public event Action<SceneObject>? onColliderEnter;
    public event Action<SceneObject>? onColliderExit;

    protected override void OnTriggerEnter(Collider other) => onColliderEnter?.Invoke(other.Object);
    protected override void OnTriggerExit(Collider other) => onColliderExit?.Invoke(other.Object);
}
