namespace Kelvara.Engine.Drawing;

/// <summary>Draws a ribbon along the recent path of its object.</summary>
public sealed class Trail : Component
{
    internal readonly List<(Vector3 At, double Born)> Points = [];

    public bool Emitting { get; set; } = true;
    /// <summary>The lifetime of each point of the ribbon.</summary>
    public float Seconds { get; set; } = 0.3f;
    public float Width { get; set; } = 0.2f;
    public Color Color { get; set; } = Color.White;
    /// <summary>Brightness; above 1 it blooms.</summary>
    public float Glow { get; set; } = 1.5f;

    public void Clear() => Points.Clear();

    protected override void OnEnable() => World.Single<Drawables>().Trails.Add(this);
    protected override void OnDisable()
    {
        Clear();
        World.Single<Drawables>().Trails.Remove(this);
    }
}
