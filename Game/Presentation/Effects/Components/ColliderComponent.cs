namespace Kelvara.Presentation;

/// <summary>Raises events when a collider enters or leaves its object's trigger. Not placed in any scene.</summary>
public sealed class ColliderComponent : Component
{
    public event Action<SceneObject>? onColliderEnter;
    public event Action<SceneObject>? onColliderExit;

    protected override void OnTriggerEnter(Collider other) => onColliderEnter?.Invoke(other.Object);
    protected override void OnTriggerExit(Collider other) => onColliderExit?.Invoke(other.Object);
}
