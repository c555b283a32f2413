namespace Kelvara.Engine.Drawing;

/// <summary>The forms of a sign. The shaders know them as numbers 19 to 24, and <see cref="ParticleKind"/> has taken the next ones.</summary>
public enum SignShape : byte { Circle, Ring, Arc, Strip, Arrow, Dash }

/// <summary>A shape on the ground that telegraphs an attack and fills up until it hits. It takes position, heading and scale from its object. Circle,
/// ring and arc are centred on the object; strip and arrow start there and extend forward. A dash is the way of a round body that
/// rushes forward: it surrounds the object, too.</summary>
public sealed class GroundIndicator(SignShape shape) : Component
{
    public static readonly Color Danger = Color.Hex(0xd6122a), Friendly = Color.Hex(0x2f9fe8);

    public SignShape Shape { get; set; } = shape;
    /// <summary>The radius of a circle, ring or arc.</summary>
    public float Radius { get; set; } = 1;
    /// <summary>The width of a strip, arrow or dash.</summary>
    public float Width { get; set; } = 1;
    public float Length { get; set; } = 1;
    /// <summary>The full opening angle of an arc, in degrees.</summary>
    public float Angle { get; set; } = 90;
    /// <summary>How far the shape is filled, from 0 to 1.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); }
    /// <summary>The inner radius of a ring as a fraction of its outer radius.</summary>
    public float Hole { get; set => field = Math.Clamp(value, 0, 1); }
    public Color Color { get; set; } = Danger;
    /// <summary>How strong the colour is. A danger sign keeps its full edge, and only its fill gets weaker.</summary>
    public float Alpha { get; set; } = 1;

    protected override void OnEnable() => World.Single<Drawables>().Indicators.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Indicators.Remove(this);
}
