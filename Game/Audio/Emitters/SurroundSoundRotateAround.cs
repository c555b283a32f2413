namespace Kelvara.Audio;

/// <summary>Rotates an object, so that the sounds attached to it circle around the listener. Not placed in any scene.</summary>
public sealed class SurroundSoundRotateAround : Component
{
    public required SceneObject rotateObj { get; init; }
    /// <summary>Degrees a second.</summary>
    public float rotateSpeed { get; init; } = 45;

    protected override void OnPhysicsStep() => rotateObj.Rotation *= Maths.Turn(rotateSpeed * Time.PhysicsDelta);
}
