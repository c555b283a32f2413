using Kelvara.Engine.Ui;

namespace Kelvara.Desktop;

/// <summary>Draws UI screens and measures their text. Text is laid out at its final pixel size, so it stays sharp at any resolution.</summary>
sealed class ScreenPainter(InterfaceBatch batch, TextRenderer text) : Painter
{
    readonly Stack<PixelArea> clips = new();

    /// <summary>Pixels for each canvas unit.</summary>
    public float Scale { get; set; } = 1;

    public override float Dissolve
    {
        get;
        set
        {
            field = value;
            batch.Burnt = (uint)((1 - Math.Clamp(value, 0, 1)) * 255);
        }
    } = 1;

    public Vector2 Measure(string s, in TextStyle style, float maxWidth) => text.Measure(s, style, Scale, maxWidth);

    public override void Quad(Sprite s, in Corner a, in Corner b, in Corner c, in Corner d, uint color)
    {
        if (s.IsLoaded) batch.Quad(a, b, c, d, color, s);
    }

    public override void Text(string s, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha)
    {
        var block = text.Layout(s, style, Scale, wrap ? TextRenderer.WrapWidth(size.X, style, Scale) : float.PositiveInfinity, align);
        float free = wrap ? 0 : size.X * Scale - block.Width;
        var offset = new Vector2(align == TextAlign.Left ? 0 : align == TextAlign.Centre ? free / 2 : free, (size.Y * Scale - block.Height) / 2);
        // Maps text pixels (y down from the upper left of the text) to window pixels.
        var toWindow = new Matrix3x2(m.M11 / Scale, m.M12 / Scale, -m.M21 / Scale, -m.M22 / Scale, 0, 0);
        toWindow.Translation = Vector2.Transform(new(0, size.Y), m) + Vector2.TransformNormal(offset, toWindow);
        text.Draw(batch, block, toWindow, tint.Pack(), alpha);
    }

    public override bool PushClip(in Matrix3x2 m, Vector2 size)
    {
        Vector2 a = Vector2.Transform(default, m), b = Vector2.Transform(size, m), min = Vector2.Min(a, b), max = Vector2.Max(a, b);
        if (clips.TryPeek(out var outer))
        {
            min = Vector2.Max(min, new(outer.X, outer.Y));
            max = Vector2.Min(max, new(outer.X + outer.Width, outer.Y + outer.Height));
        }
        if (max.X <= min.X || max.Y <= min.Y) return false;
        clips.Push(new(MathF.Round(min.X), MathF.Round(min.Y), MathF.Round(max.X - min.X), MathF.Round(max.Y - min.Y)));
        batch.Clip(clips.Peek());
        return true;
    }

    public override void PopClip()
    {
        clips.Pop();
        batch.Clip(clips.TryPeek(out var area) ? area : null);
    }
}

/// <summary>Measures texts with the fonts that draw them.</summary>
sealed class FontMeasure(ScreenPainter painter) : TextMeasure
{
    public override Vector2 Measure(string text, in TextStyle style, float maxWidth) => painter.Measure(text, style, maxWidth);
}
