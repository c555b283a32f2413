using System.Collections.Concurrent;
using System.Text.Json.Serialization;

namespace Kelvara.Engine.Ui;

/// <summary>A colour with straight alpha, 0 to 1 each.</summary>
[JsonConverter(typeof(ColorConverter))]
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);

    public static Color Hex(uint rgb, float a = 1) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, a);
    public Color Fade(float a) => this with { A = A * a };
    public static Color operator *(Color x, Color y) => new(x.R * y.R, x.G * y.G, x.B * y.B, x.A * y.A);
    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);
    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>0xAABBGGRR for the vertex buffer.</summary>
    public uint Pack(float alpha = 1) => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A * alpha) << 24;
    static uint Byte(float v) => (uint)(Math.Clamp(v, 0, 1) * 255 + 0.5f);
}

/// <summary>A picture on the sprite sheet, by file name. The renderer fills in where it lies; without one it stays a name.</summary>
public sealed class Sprite
{
    static readonly ConcurrentDictionary<string, Sprite> known = new();

    Sprite(string name) => Name = name;

    public string Name { get; }
    /// <summary>Corner size of a nine-slice in texels; 0 for a plain picture.</summary>
    public float Border { get; private set; }
    /// <summary>Length of one edge pattern that is repeated, not stretched; 0 to stretch.</summary>
    public float Period { get; private set; }
    public float X, Y, Width = 64, Height = 64;
    public int Texture;
    public bool IsLoaded;

    public static IEnumerable<Sprite> All => known.Values;
    public static Sprite Get(string name) => known.GetOrAdd(name, n => new(n));
    public static Sprite Sliced(string name, float border, float period = 0)
    {
        var s = Get(name);
        (s.Border, s.Period) = (border, period);
        return s;
    }

    public static implicit operator Sprite(string name) => Get(name);
}

/// <summary>Corner, edge or middle of the parent that an element is pinned to.</summary>
public static class Pin
{
    public static readonly Vector2 TopLeft = new(0, 1), Top = new(0.5f, 1), TopRight = new(1, 1);
    public static readonly Vector2 Left = new(0, 0.5f), Centre = new(0.5f, 0.5f), Right = new(1, 0.5f);
    public static readonly Vector2 BottomLeft = new(0, 0), Bottom = new(0.5f, 0), BottomRight = new(1, 0);
}

/// <summary>What a font is for (titles, names, text, numbers). Each language fills it with a font file of its own.</summary>
public sealed class FontRole(string name)
{
    public string Name => name;
    /// <summary>File name in Content/fonts without ending; null for the default font.</summary>
    public string? Font { get; set; }
}

/// <summary>How a text looks. The outline and shadow are in the same units as the size.</summary>
public readonly record struct TextStyle(float Size, Color Color, FontRole? Role = null, float Outline = 0, float Shadow = 0)
{
    /// <summary>The font file. What the painter gets has it filled in from the role.</summary>
    public string? Font { get; init; }
    /// <summary>Where the inline signs of the text are looked up first.</summary>
    public SpriteAsset? Sprites { get; init; }
}

public enum TextAlign { Left, Centre, Right }

/// <summary>A family of signs that texts can show in line: pictures whose file names begin the same.</summary>
public sealed class SpriteAsset(string prefix)
{
    public string Prefix => prefix;

    /// <summary>The text's own family first, then any picture of that name. Null for an unknown one: the text then shows nothing in its place.</summary>
    public static Sprite? Find(in TextStyle style, string sign)
    {
        if (sign.Length == 0) return null;
        if (style.Sprites?.Get(sign) is { IsLoaded: true } own) return own;
        return Sprite.Get(sign) is { IsLoaded: true } sprite ? sprite : null;
    }

    public Sprite Get(string sign) => Sprite.Get(prefix + sign);
}
