namespace Kelvara.Engine.Drawing;

public enum SignShape : byte { Circle, Ring, Strip, Arrow, Arc }

/// <summary>A mark on the ground that fills up until the blow lands. Its object gives place and heading and scales it.
/// Circle, ring and arc lie round the object; strip and arrow begin at it and run forward.</summary>
public sealed class GroundIndicator(SignShape shape) : Component
{
    public static readonly Color Danger = Color.Hex(0xd6122a), Friendly = Color.Hex(0x2f9fe8);

    public SignShape Shape { get; set; } = shape;
    /// <summary>Of circle, ring and arc.</summary>
    public float Radius { get; set; } = 1;
    /// <summary>Of strip and arrow.</summary>
    public float Width { get; set; } = 1;
    public float Length { get; set; } = 1;
    /// <summary>Of an arc, in degrees from edge to edge.</summary>
    public float Angle { get; set; } = 90;
    /// <summary>0 empty, 1 full.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); }
    /// <summary>Of a ring: the hole's radius as a share of the whole.</summary>
    public float Hole { get; set => field = Math.Clamp(value, 0, 1); }
    public Color Color { get; set; } = Danger;
    public float Alpha { get; set; } = 1;

    protected override void OnEnable() => World.Single<Drawables>().Indicators.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Indicators.Remove(this);
}
