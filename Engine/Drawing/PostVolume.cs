namespace Kelvara.Engine.Drawing;

/// <summary>Applies weighted post-processing, such as the death and victory grading or the blur behind a menu. Null properties have no effect, and
/// several volumes are combined.</summary>
public sealed class PostVolume : Component
{
    /// <summary>How strongly the volume applies, from 0 to 1.</summary>
    public float Weight { get; set => field = Math.Clamp(value, 0, 1); }
    public bool? Bloom { get; set; }
    /// <summary>Multiplies the saturation. 1 is unchanged and 0 is greyscale.</summary>
    public float? Saturation { get; set; }
    /// <summary>Multiplies the brightness.</summary>
    public float? Exposure { get; set; }
    /// <summary>The gamma offset for red, green, blue and overall. 0 is unchanged, -1 is black and 1 is bright.</summary>
    public Vector4? Gamma { get; set; }
    /// <summary>The colour of the vignette at the screen's edges.</summary>
    public Color? Edge { get; set; }
    /// <summary>How blurred the scene is, from 0 to 1.</summary>
    public float? Blur { get; set; }
    /// <summary>The strength of the Panini lens distortion, from 0 to 1.</summary>
    public float? Panini { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Volumes.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Volumes.Remove(this);
}
