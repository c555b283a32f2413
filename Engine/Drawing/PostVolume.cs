namespace Kelvara.Engine.Drawing;

/// <summary>Changes the finished picture by its weight: the looks of death and victory, the blur behind a menu.
/// What is null stays as it is; several volumes add up.</summary>
public sealed class PostVolume : Component
{
    /// <summary>0 none, 1 all of it.</summary>
    public float Weight { get; set => field = Math.Clamp(value, 0, 1); }
    public bool? Bloom { get; set; }
    /// <summary>1 is as painted, 0 grey.</summary>
    public float? Saturation { get; set; }
    /// <summary>Multiplies the brightness.</summary>
    public float? Exposure { get; set; }
    /// <summary>Red, green, blue and overall; 0 changes nothing, -1 black, 1 bright.</summary>
    public Vector4? Gamma { get; set; }
    /// <summary>Laid over the edges of the picture.</summary>
    public Color? Edge { get; set; }
    /// <summary>0 to 1: how blurred the world is.</summary>
    public float? Blur { get; set; }
    /// <summary>0 to 1: how far the lens bends.</summary>
    public float? Panini { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Volumes.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Volumes.Remove(this);
}
