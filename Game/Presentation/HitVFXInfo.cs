namespace Kelvara.Presentation;

/// <summary>The effect that a hit asks to be shown.</summary>
public sealed class HitVFXInfo
{
    public bool UseVFX { get; set; }
    public ObjectTemplate? VFXObject { get; set; }
    public Vector3 Position { get; set; }
    public float LifeTime { get; set; }
}
