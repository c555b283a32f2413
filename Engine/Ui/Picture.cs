namespace Kelvara.Engine.Ui;

public enum FillMode { None, Right, Left, Up, Radial, Disc }

/// <summary>An element that draws a sprite: plain, partly filled, or nine-sliced if the sprite has a border.</summary>
public class Picture : Graphic
{
    public Picture() { }
    public Picture(Sprite? sprite, float width = 0, float height = 0)
    {
        Sprite = sprite;
        if (width > 0) SizeDelta = new(width, height > 0 ? height : width);
    }

    public Sprite? Sprite { get; set; }
    /// <summary>The scale of a nine-slice border, in canvas units per texel.</summary>
    public float BorderScale { get; set; } = 1;
    /// <summary>Keeps the picture's own proportions inside the element.</summary>
    public bool PreserveAspect { get; set; }
    public FillMode FillMode { get; set; }
    public bool Clockwise { get; set; } = true;
    public float Fill { get; set; } = 1;

    protected override float MeasureContent(int axis) => axis == 0 ? Sprite?.Width ?? 0 : Sprite?.Height ?? 0;

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        if (Sprite is not { } s) return;
        uint color = (Color * Tint).Pack(alpha);
        if (color >> 24 == 0) return;
        float f = Math.Clamp(Fill, 0, 1), w = Size.X, h = Size.Y;
        switch (FillMode)
        {
            case FillMode.Right: p.Patch(s, m, 0, 0, w * f, h, 0, 0, s.Width * f, s.Height, color); break;
            case FillMode.Left: p.Patch(s, m, w * (1 - f), 0, w, h, s.Width * (1 - f), 0, s.Width, s.Height, color); break;
            case FillMode.Up: p.Patch(s, m, 0, 0, w, h * f, 0, s.Height * (1 - f), s.Width, s.Height, color); break;
            case FillMode.Radial when f < 1: p.Radial(s, m, Size, f, Clockwise, color); break;
            case FillMode.Disc: p.Disc(s, m, Size, color); break;
            default:
                if (s.Border > 0) p.Sliced(s, m, Size, BorderScale, color);
                else if (PreserveAspect) PaintWhole(p, s, m, color);
                else p.Image(s, m, Size, color);
                break;
        }
    }

    void PaintWhole(Painter p, Sprite s, in Matrix3x2 m, uint color)
    {
        float scale = MathF.Min(Size.X / s.Width, Size.Y / s.Height);
        var size = new Vector2(s.Width, s.Height) * scale;
        p.Image(s, Matrix3x2.CreateTranslation((Size - size) / 2) * m, size, color);
    }
}
