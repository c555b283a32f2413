using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>A glyph's rectangle on the atlas, and the offset of its upper left corner from the pen position.</summary>
readonly record struct GlyphMask(short X, short Y, short Width, short Height, short Left, short Top);

/// <summary>Caches rasterised glyphs on one 8-bit image that grows downwards. The renderer uploads the rows that changed.</summary>
sealed class GlyphAtlas
{
    public const int Width = 2048;
    const int FirstHeight = 512, MaxHeight = 4096;

    /// <summary>The opacity of a pixel by the part of it that a letter covers. Light text on dark ground would look thin if both were the same.</summary>
    static readonly byte[] opacity = [.. Enumerable.Range(0, 256).Select(static cover => (byte)MathF.Round(255 * MathF.Pow(cover / 255f, 1 / 2.2f)))];

    readonly Dictionary<ulong, GlyphMask> masks = [];
    readonly SKPaint fill = new() { Color = SKColors.White, IsAntialias = true };
    readonly SKPaint edge = new() { Color = SKColors.White, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeJoin = SKStrokeJoin.Round };
    SKBitmap scratch = new(256, 256, SKColorType.Alpha8, SKAlphaType.Premul);
    SKCanvas canvas;
    byte[] pixels = new byte[Width * FirstHeight];
    int x = 1, y = 1, shelf;

    public GlyphAtlas() => canvas = new(scratch);

    /// <summary>Raised just before the full atlas is cleared. Listeners must draw their pending glyph quads at once.</summary>
    public event Action? OnReset;

    public int Height { get; private set; } = FirstHeight;
    /// <summary>Incremented whenever the atlas is cleared. Masks from an earlier generation are invalid.</summary>
    public int Generation { get; private set; }
    public ReadOnlySpan<byte> Pixels => pixels;
    public int ChangedFrom { get; private set; } = int.MaxValue;
    public int ChangedTo { get; private set; }

    public void Uploaded()
    {
        ChangedFrom = int.MaxValue;
        ChangedTo = 0;
    }

    /// <summary>Returns a glyph's mask, rasterising it on first use. Phase is the subpixel offset to the right and stroke is the outline width (0 for
    /// none), both in quarter pixels.</summary>
    public GlyphMask Get(FontFace face, ushort glyph, float size, int phase, int stroke)
    {
        ulong key = glyph | (ulong)face.Number << 16 | (ulong)(size * 4) << 24 | (ulong)phase << 40 | (ulong)stroke << 44;
        return masks.TryGetValue(key, out var m) ? m : Make(face, glyph, size, phase, stroke, key);
    }

    GlyphMask Make(FontFace face, ushort glyph, float size, int phase, int stroke, ulong key)
    {
        using var font = new SKFont(face.Typeface, size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
        };
        var paint = stroke > 0 ? edge : fill;
        if (stroke > 0) paint.StrokeWidth = stroke * 0.5f;
        Span<float> advance = stackalloc float[1];
        Span<SKRect> bounds = stackalloc SKRect[1];
        font.GetGlyphWidths([glyph], advance, bounds, paint);
        var b = bounds[0];
        if (b.Width <= 0 || b.Height <= 0) return masks[key] = default;

        int left = (int)MathF.Floor(b.Left) - 1, top = (int)MathF.Floor(b.Top) - 1;
        int width = (int)MathF.Ceiling(b.Right) + 2 - left, height = (int)MathF.Ceiling(b.Bottom) + 1 - top;
        if (width > scratch.Width || height > scratch.Height) GrowScratch(width, height);
        if (x + width + 1 > Width)
        {
            x = 1;
            y = y + shelf + 1;
            shelf = 0;
        }
        if (y + height + 1 > Height) Grow(height);

        Draw(font, paint, glyph, phase * 0.25f - left, -top);
        var from = scratch.GetPixelSpan();
        for (int row = 0; row < height; row++)
        {
            for (int column = 0; column < width; column++) pixels[(y + row) * Width + x + column] = opacity[from[row * scratch.RowBytes + column]];
        }

        var mask = new GlyphMask((short)x, (short)y, (short)width, (short)height, (short)left, (short)top);
        ChangedFrom = Math.Min(ChangedFrom, y);
        ChangedTo = Math.Max(ChangedTo, y + height);
        x += width + 1;
        shelf = Math.Max(shelf, height);
        return masks[key] = mask;
    }

    /// <summary>Draws the letter's outline. Skia's own text drawing puts letters on whole pixels under Wine, which tears words apart.</summary>
    void Draw(SKFont font, SKPaint paint, ushort glyph, float atX, float atY)
    {
        using var outline = font.GetGlyphPath(glyph);
        outline.Transform(SKMatrix.CreateTranslation(atX, atY));
        canvas.Clear();
        canvas.DrawPath(outline, paint);
        canvas.Flush();
    }

    void GrowScratch(int width, int height)
    {
        canvas.Dispose();
        scratch.Dispose();
        scratch = new(Math.Max(width, scratch.Width), Math.Max(height, scratch.Height), SKColorType.Alpha8, SKAlphaType.Premul);
        canvas = new(scratch);
    }

    void Grow(int need)
    {
        while (y + need + 1 > Height && Height < MaxHeight) Height *= 2;
        Array.Resize(ref pixels, Width * Height);
        if (y + need + 1 <= Height) return;
        OnReset?.Invoke();
        masks.Clear();
        Array.Clear(pixels);
        x = 1;
        y = 1;
        shelf = 0;
        ChangedFrom = 0;
        ChangedTo = Height;
        Generation++;
    }
}
