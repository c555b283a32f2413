namespace Kelvara.Enemies;

/// <summary>Drives an enemy by named states over its navigation agent.</summary>
public class StateController : Component
{
    /// <summary>Where the states go instead of to the player; null: to the player.</summary>
    public Vector3? targetPosition;

    /// <summary>True: the enemy does nothing at all.</summary>
    public virtual bool IsStopState { get; set; }

    public virtual void ResetPath() { }
    public virtual void RestoreTarget() => targetPosition = null;
}
