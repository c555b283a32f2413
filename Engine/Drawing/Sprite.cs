using System.Collections.Concurrent;

namespace Kelvara.Engine.Drawing;

/// <summary>A picture identified by its file name. The renderer fills in its size and atlas position; without a renderer it is only a name.</summary>
public sealed class Sprite
{
    static readonly ConcurrentDictionary<string, Sprite> known = new();

    Sprite(string name) => Name = name;

    public string Name { get; }
    /// <summary>Corner size of a nine-slice in texels; 0 for a plain picture.</summary>
    public float Border { get; private set; }
    /// <summary>The length of the repeating edge pattern of a nine-slice, or 0 to stretch the edges.</summary>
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

/// <summary>A set of icons that texts can show inline. It consists of the pictures whose file names share a prefix.</summary>
public sealed class SpriteAsset(string prefix)
{
    public string Prefix => prefix;

    /// <summary>Finds an inline icon in the style's own set, then among all pictures. Returns null if it is unknown, and the text omits it.</summary>
    public static Sprite? Find(in TextStyle style, string sign)
    {
        if (sign.Length == 0) return null;
        if (style.Sprites?.Get(sign) is { IsLoaded: true } own) return own;
        return Sprite.Get(sign) is { IsLoaded: true } sprite ? sprite : null;
    }

    public Sprite Get(string sign) => Sprite.Get(prefix + sign);
}
