using System.Collections.Concurrent;

namespace Kelvara.Engine.Drawing;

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
        s.Border = border;
        s.Period = period;
        return s;
    }

    public static implicit operator Sprite(string name) => Get(name);
}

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
