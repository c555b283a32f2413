using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>One font file, ready for shaping and for drawing. Loaded once and kept.</summary>
sealed class FontFace
{
    const float MaxAscent = 1.07f, MaxDescent = 0.3f;    // in em, as the plain font has them

    static readonly Dictionary<string, FontFace> loaded = [];

    readonly Dictionary<int, bool> has = [];
    readonly string file;
    FontFace? bold;

    FontFace(string file)
    {
        this.file = file;
        // HarfBuzz and Skia read the bytes in place for as long as the program runs.
        var bytes = File.ReadAllBytes(file);
        nint at = GCHandle.Alloc(bytes, GCHandleType.Pinned).AddrOfPinnedObject();
        var face = new Face(new Blob(at, bytes.Length, MemoryMode.ReadOnly), 0);
        Shaper = new(face);
        Shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        using var data = SKData.Create(at, bytes.Length);
        Typeface = SKTypeface.FromData(data, 0) ?? throw new InvalidDataException($"{file} is no font.");
        Shaper.TryGetHorizontalFontExtents(out var extents);
        UnitsPerEm = face.UnitsPerEm;
        // Cap the line height: some fonts reserve room for their tallest stacked marks on every line, which would overflow the layouts.
        Ascent = MathF.Min(MaxAscent, extents.Ascender / UnitsPerEm);
        Descent = MathF.Min(MaxDescent, -extents.Descender / UnitsPerEm);
        Number = (byte)loaded.Count;
    }

    /// <summary>A unique id of this font file, used in glyph cache keys.</summary>
    public byte Number { get; }
    public Font Shaper { get; }
    public SKTypeface Typeface { get; }
    public float UnitsPerEm { get; }
    public float Ascent { get; }
    public float Descent { get; }
    /// <summary>The face for text in bold.</summary>
    public FontFace Bold => bold ??= Load(FontBook.FindBold(file));

    public static FontFace Load(string file) => loaded.TryGetValue(file, out var face) ? face : loaded[file] = new(file);

    public bool Has(int character) => has.TryGetValue(character, out bool known) ? known
        : has[character] = Shaper.TryGetNominalGlyph(character, out uint glyph) && glyph != 0;
}

/// <summary>A font and its fallbacks, in order. A character missing from one font is taken from the next.</summary>
sealed class FontSet(params IEnumerable<FontFace> faces)
{
    public FontFace[] Faces { get; } = [.. faces];

    /// <summary>Returns the index of the font for a character. It prefers the current font, so that a space or digit does not switch fonts.</summary>
    public int Pick(int character, int current)
    {
        if (current >= 0 && Faces[current].Has(character)) return current;
        for (int i = 0; i < Faces.Length; i++) if (Faces[i].Has(character)) return i;
        return Math.Max(current, 0);
    }
}
