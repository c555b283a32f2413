namespace Kelvara.Engine.Ui;

public readonly record struct Corner(Vector2 At, Vector2 Texel);

/// <summary>The drawing backend of the UI. Elements use canvas units with y up, and the painter outputs pixels with y down.</summary>
public abstract class Painter
{
    /// <summary>The dissolve effect on the following quads, from 1 (whole) to 0 (burnt away).</summary>
    public virtual float Dissolve { get; set; } = 1;
    /// <summary>Draws a quad whose corners are given in pixels, in order around it.</summary>
    public abstract void Quad(Sprite sprite, in Corner a, in Corner b, in Corner c, in Corner d, uint color);
    public abstract void Text(string text, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha);
    /// <summary>Pushes a clip rectangle. Returns false if nothing would be visible, in which case <see cref="PopClip"/> must not be called.</summary>
    public abstract bool PushClip(in Matrix3x2 m, Vector2 size);
    public abstract void PopClip();

    public void Image(Sprite s, in Matrix3x2 m, Vector2 size, uint color)
    {
        // Inset an enlarged sprite by half a texel, or filtering would fade out its edges.
        float x = size.X > s.Width ? 0.5f : 0, y = size.Y > s.Height ? 0.5f : 0;
        Patch(s, m, 0, 0, size.X, size.Y, x, y, s.Width - x, s.Height - y, color);
    }

    /// <summary>Draws part of a sprite (in texels from its top left) on a rectangle (in units from the lower left).</summary>
    public void Patch(Sprite s, in Matrix3x2 m, float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, uint color)
    {
        if (x1 <= x0 || y1 <= y0) return;
        u0 = s.X + u0;
        u1 = s.X + u1;
        v0 = s.Y + v0;
        v1 = s.Y + v1;
        Quad(s, new(Vector2.Transform(new(x0, y1), m), new(u0, v0)), new(Vector2.Transform(new(x0, y0), m), new(u0, v1)),
            new(Vector2.Transform(new(x1, y0), m), new(u1, v1)), new(Vector2.Transform(new(x1, y1), m), new(u1, v0)), color);
    }

    /// <summary>Draws a nine-slice sprite. Its edges stretch or repeat a whole number
    /// of times. In an area smaller than the sprite, the corners shrink.</summary>
    public void Sliced(Sprite s, in Matrix3x2 m, Vector2 size, float scale, uint color)
    {
        float b = s.Border, w = s.Width, h = s.Height;
        scale = MathF.Min(scale, MathF.Min(size.X / w, size.Y / h));
        float edge = b * scale;
        float right = size.X - edge, top = size.Y - edge;
        Patch(s, m, edge, edge, right, top, b, b, w - b, h - b, color);
        int nx = Count(right - edge), ny = Count(top - edge);
        float dx = (right - edge) / nx, dy = (top - edge) / ny, ux = s.Period > 0 ? s.Period : w - 2 * b, uy = s.Period > 0 ? s.Period : h - 2 * b;
        for (int i = 0; i < nx; i++)
        {
            float x = edge + i * dx;
            Patch(s, m, x, top, x + dx, size.Y, b, 0, b + ux, b, color);
            Patch(s, m, x, 0, x + dx, edge, b, h - b, b + ux, h, color);
        }
        for (int i = 0; i < ny; i++)
        {
            float y = edge + i * dy;
            Patch(s, m, 0, y, edge, y + dy, 0, b, b, b + uy, color);
            Patch(s, m, right, y, size.X, y + dy, w - b, b, w, b + uy, color);
        }
        Patch(s, m, 0, top, edge, size.Y, 0, 0, b, b, color);
        Patch(s, m, right, top, size.X, size.Y, w - b, 0, w, b, color);
        Patch(s, m, 0, 0, edge, edge, 0, h - b, b, h, color);
        Patch(s, m, right, 0, size.X, edge, w - b, h - b, w, h, color);

        int Count(float length) => s.Period > 0 ? Math.Max(1, (int)MathF.Round(length / (s.Period * scale))) : 1;
    }

    /// <summary>Draws a radial fill that starts at twelve o'clock.</summary>
    public void Radial(Sprite s, in Matrix3x2 m, Vector2 size, float amount, bool clockwise, uint color)
    {
        const int steps = 8;    // One step for each half edge of the square.
        var centre = At(Vector2.Zero, m);
        float end = Math.Clamp(amount, 0, 1) * steps;
        for (int i = 0; i < end; i++) Quad(s, centre, At(Border(i), m), At(Border(MathF.Min(i + 1, end)), m), centre, color);

        Vector2 Border(float t)
        {
            var (sin, cos) = MathF.SinCos(t / steps * MathF.Tau);
            var p = new Vector2(clockwise ? sin : -sin, cos);
            return p / MathF.Max(MathF.Abs(p.X), MathF.Abs(p.Y));
        }
        Corner At(Vector2 p, in Matrix3x2 m) => new(Vector2.Transform((p + Vector2.One) / 2 * size, m),
            new(s.X + (p.X + 1) / 2 * s.Width, s.Y + (1 - p.Y) / 2 * s.Height));
    }

    /// <summary>Draws a sprite cropped to a circle, so that a round portrait needs no mask.</summary>
    public void Disc(Sprite s, in Matrix3x2 m, Vector2 size, uint color)
    {
        const int steps = 24;
        Corner centre = At(0, 0, m), last = At(0, 1, m);
        for (int i = 1; i <= steps; i += 2)
        {
            Corner middle = On(i, m), next = On(i + 1, m);
            Quad(s, centre, last, middle, next, color);
            last = next;
        }
        Corner On(int i, in Matrix3x2 m)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / steps);
            return At(sin, cos, m);
        }
        Corner At(float x, float y, in Matrix3x2 m) =>
            new(Vector2.Transform(new Vector2(x + 1, y + 1) / 2 * size, m), new(s.X + (x + 1) / 2 * s.Width, s.Y + (1 - y) / 2 * s.Height));
    }
}

/// <summary>Measures text in canvas units. This base class, used in tests, estimates the size from the character count.</summary>
public class TextMeasure
{
    public static readonly TextMeasure Plain = new();
    /// <summary>The measure for canvases that are not given one. The host sets it to one that uses the real fonts.</summary>
    public static TextMeasure Default { get; set; } = Plain;

    public virtual Vector2 Measure(string text, in TextStyle style, float maxWidth)
    {
        float width = text.Length * style.Size * 0.5f;
        int lines = width <= maxWidth ? 1 : (int)MathF.Ceiling(width / MathF.Max(maxWidth, style.Size));
        return new(MathF.Min(width, maxWidth), lines * style.Size * 1.3f);
    }
}
