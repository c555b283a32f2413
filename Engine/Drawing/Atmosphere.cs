namespace Kelvara.Engine.Drawing;

/// <summary>The lighting, fog and exposure of a scene. Colours are linear, not sRGB.</summary>
public sealed record Lighting
{
    /// <summary>The direction pointing towards the sun.</summary>
    public Vector3 SunDirection { get; init; } = Vector3.Normalize(new(-0.56f, 0.76f, -0.44f));
    public Vector3 Sun { get; init; } = new(1.55f, 1.18f, 0.90f);
    /// <summary>The ambient light from above; <see cref="Ground"/> is the ambient light from below.</summary>
    public Vector3 Sky { get; init; } = new(0.34f, 0.33f, 0.62f);
    public Vector3 Ground { get; init; } = new(0.42f, 0.17f, 0.15f);
    public Vector3 Fog { get; init; } = new(0.085f, 0.024f, 0.040f);
    public Vector3 LavaGlow { get; init; } = new(1.0f, 0.26f, 0.05f);
    public float FogFrom { get; init; } = 24;
    public float FogTo { get; init; } = 62;
    public float Exposure { get; init; } = 1.12f;
    public float Bloom { get; init; } = 0.16f;
}

/// <summary>Sets the world's lighting while it is enabled. If there are several, the last one enabled wins.</summary>
public sealed class Atmosphere(Lighting lighting) : Component
{
    public Lighting Lighting { get; set; } = lighting;

    protected override void OnEnable() => World.Single<Drawables>().Atmospheres.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Atmospheres.Remove(this);
}
