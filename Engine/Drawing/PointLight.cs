namespace Kelvara.Engine.Drawing;

/// <summary>A point light that casts no shadow. The renderer uses the twelve lights nearest to the camera's focus.</summary>
public sealed class PointLight : Component
{
    public Color Color { get; set; } = Color.White;
    public float Radius { get; set; } = 6;
    public float Intensity { get; set; } = 1;
    /// <summary>How strongly the light flickers. 0 is steady, and a fire uses about 0.1.</summary>
    public float Flicker { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Lights.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Lights.Remove(this);
}
