namespace Kelvara.Presentation;

/// <summary>A shock wave whose ring on the ground and whose trigger grow together. Not placed in any scene.</summary>
public sealed class SurtrShockWaveVFX(GroundIndicator shockWaveObject, Collider shockWaveCollider) : Component
{
    public GroundIndicator ShockWaveObject => shockWaveObject;

    /// <summary>The radius of both the ring and the trigger.</summary>
    public float ShockWaveValue
    {
        get;
        set
        {
            field = value;
            shockWaveObject.Radius = value;
            shockWaveCollider.Shape = Shape.Sphere(value);
        }
    }

    /// <summary>Enables or disables the trigger. Disabling it also hides the ring until the next radius is set.</summary>
    public void SetActive(bool active)
    {
        shockWaveCollider.Enabled = active;
        if (!active) shockWaveObject.Radius = 0;
    }
}
