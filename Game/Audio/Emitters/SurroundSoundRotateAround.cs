namespace Kelvara.Audio;

/// <summary>Lets what sounds on an object circle round the listener. Not placed in any scene.</summary>
public sealed class SurroundSoundRotateAround : Component
{
    public required SceneObject rotateObj { get; init; }
    /// <summary>Degrees a second.</summary>
    public float rotateSpeed { get; init; } = 45;

    protected override void OnPhysicsStep() => rotateObj.Rotation *= Maths.Turn(rotateSpeed * Time.PhysicsDelta);
}
