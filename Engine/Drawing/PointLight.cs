namespace Kelvara.Engine.Drawing;

/// <summary>A lamp without a shadow. The renderer takes the twelve that matter most to the picture.</summary>
public sealed class PointLight : Component
{
    public Color Color { get; set; } = Color.White;
    public float Radius { get; set; } = 6;
    public float Intensity { get; set; } = 1;
    /// <summary>0 steady; a fire has about 0.1.</summary>
    public float Flicker { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Lights.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Lights.Remove(this);
}
