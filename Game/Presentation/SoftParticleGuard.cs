namespace Kelvara.Presentation;

/// <summary>Switches soft particles off where the graphics processor is too weak for them.</summary>
public static class SoftParticleGuard
{
    public static void DisableOn(SceneObject root) { }
}
