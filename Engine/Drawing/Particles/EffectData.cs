using System.Globalization;

namespace Kelvara.Engine.Drawing;

/// <summary>The appearance of a particle. Kinds from 20 up lie flat on the ground.</summary>
public enum ParticleKind : byte
{
    Glow = 0, Dot = 1, Smoke = 2, Fire = 3, Star = 4, Splinter = 5, Emblem = 6, Streak = 10,
    Rune = 25, Wave = 26, Slash = 27, Scorch = 28, Pool = 29, Sigil = 31, Lava = 32
}

/// <summary>The outline of an emblem, which stands upright, or of a sigil, which lies on the ground. Drawn by shapes.glsl.</summary>
public enum EmblemShape : byte { Shield, Eye, Flower, Leaf, Moon, Sword, Wheel, Whirl, Drop, Maw }

/// <summary>The definition of a particle effect, parsed from Content/effects. Each effect is a name followed by one line for each emitter.</summary>
public sealed class EffectData
{
    internal readonly record struct Range(float From, float To) { public float Pick(Rng random) => From == To ? From : random.Range(From, To); }

    internal sealed class Emitter
    {
        public ParticleKind Kind;
        public Range Count = new(1, 1), Life = new(0.5f, 0.5f), Size = new(0.2f, 0.2f), Speed, Up, High, Ahead;
        public float Grow = 1, Alpha = 1, AlphaEnd, Glow = 1, Gravity, Drag, Spread, Delay, For, Arc = 360, Spin, Length = 0.12f;
        public float Ring, Orbit;
        public EmblemShape Shape;
        public bool Follows;
        public Vector3[] Colors = [Vector3.One];
    }

    /// <summary>Nothing grows larger than a chamber.</summary>
    const float LargestSize = 50;
    const float LongestParticle = 60, MostParticles = 1000;

    static readonly Lazy<Dictionary<string, EffectData>> all = new(LoadAll);

    internal readonly List<Emitter> Emitters = [];
    internal Vector3 Light;
    internal float LightRadius, LightSeconds;

    /// <summary>The seconds until the effect stops emitting.</summary>
    public float Duration { get; private set; }
    public float LongestLife { get; private set; }

    /// <summary>Returns the effect with this name, or null.</summary>
    public static EffectData? Find(string name) => all.Value.GetValueOrDefault(name);
    public static IEnumerable<string> Names => all.Value.Keys;

    static Dictionary<string, EffectData> LoadAll()
    {
        var found = new Dictionary<string, EffectData>(StringComparer.Ordinal);
        string folder = Path.Combine(ContentFolder.Path, "effects");
        if (!Directory.Exists(folder)) return found;
        foreach (var file in Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal))
        {
            foreach (var fault in Read(File.ReadAllText(file), found)) Log.Error($"[EffectData] {Path.GetFileName(file)}, {fault}");
        }
        return found;
    }

    /// <summary>Parses a file into the dictionary. Invalid lines are skipped and returned as error messages.</summary>
    internal static List<string> Read(string text, Dictionary<string, EffectData> into)
    {
        var faults = new List<string>();
        EffectData? effect = null;
        int number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                if (!char.IsWhiteSpace(line[0])) into.Add(words[0], effect = new());
                else (effect ?? throw new FormatException("a name must come first.")).ReadPart(words);
            }
            catch (Exception e) when (e is FormatException or ArgumentException)
            {
                faults.Add($"line {number}: {line.Trim()}: {e.Message}");
            }
        }
        return faults;
    }

    static float Number(string s) =>
        float.TryParse(s, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : throw new FormatException($"'{s}' is no number.");

    static T Named<T>(string s) where T : struct, Enum =>
        Enum.TryParse(s, ignoreCase: true, out T value) && Enum.IsDefined(value) ? value : throw new FormatException($"'{s}' is unknown.");

    static Vector3 Linear(string hex)
    {
        if (hex.Length != 6 || !uint.TryParse(hex, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint rgb))
        {
            throw new FormatException($"'{hex}' is no colour.");
        }

        var c = VertexPacking.Hex(rgb);
        return new(MathF.Pow(c.X, 2.2f), MathF.Pow(c.Y, 2.2f), MathF.Pow(c.Z, 2.2f));
    }

    static Range Span(string s) => s.Split('~') is [var a, var b] ? new(Number(a), Number(b)) : new(Number(s), Number(s));

    void ReadPart(string[] words)
    {
        if (words[0] == "light")
        {
            if (words is not [_, var color, var radius, var seconds]) throw new FormatException("a light has a colour, a radius and seconds.");
            Light = Linear(color) * 5;
            LightRadius = Number(radius);
            LightSeconds = Number(seconds);
            return;
        }
        var e = new Emitter { Kind = Named<ParticleKind>(words[0]) };
        for (int i = 1; i < words.Length; i++)
        {
            if (words[i] == "follow") e.Follows = true;
            else if (i + 1 < words.Length) Set(e, words[i], words[++i]);
            else throw new FormatException($"'{words[i]}' has no value.");
        }
        if (FindFault(e) is { } fault) throw new FormatException(fault);
        Emitters.Add(e);
        Duration = MathF.Max(Duration, e.Delay + e.For < 1e6f ? e.Delay + e.For : float.PositiveInfinity);
        LongestLife = MathF.Max(LongestLife, e.Life.To);
    }

    static string? FindFault(Emitter e)
    {
        float end = e.Size.To * e.Grow;
        if (MathF.Min(e.Size.From, e.Size.To) <= 0 || e.Grow <= 0) return "a size must be above 0, also at the end.";
        if (end > LargestSize) return $"it would grow to {end} metres. The number after > is no length, but how many times as large it becomes.";
        if (MathF.Min(e.Life.From, e.Life.To) <= 0 || e.Life.To > LongestParticle) return $"a particle lives for up to {LongestParticle} seconds.";
        if (e.Count.From < 0 || e.Count.To > MostParticles) return $"there can be up to {MostParticles} particles.";
        bool isNegative = e.Alpha < 0 || e.AlphaEnd < 0 || e.Glow < 0 || e.Drag < 0 || e.Delay < 0 || e.For < 0;
        return isNegative ? "only speeds, heights and turns can be negative." : null;
    }

#pragma warning disable CA1502 // one case for each word of the language
    static void Set(Emitter e, string word, string value)
    {
        var parts = value.Split('>');
        switch (word)
        {
            case "n": e.Count = Span(value); break;
            case "life": e.Life = Span(value); break;
            case "speed": e.Speed = Span(value); break;
            case "up": e.Up = Span(value); break;
            case "high": e.High = Span(value); break;
            case "ahead": e.Ahead = Span(value); break;
            case "size": e.Size = Span(parts[0]); if (parts.Length > 1) e.Grow = Number(parts[1]); break;
            case "alpha": e.Alpha = Number(parts[0]); if (parts.Length > 1) e.AlphaEnd = Number(parts[1]); break;
            case "color": e.Colors = [.. parts.Select(Linear)]; break;
            case "glow": e.Glow = Number(value); break;
            case "gravity": e.Gravity = Number(value); break;
            case "drag": e.Drag = Number(value); break;
            case "spread": e.Spread = Number(value); break;
            case "delay": e.Delay = Number(value); break;
            case "for": e.For = Number(value); break;
            case "arc": e.Arc = Number(value); break;
            case "spin": e.Spin = Number(value); break;
            case "ring": e.Ring = Number(value); break;
            case "orbit": e.Orbit = Number(value); break;
            case "shape": e.Shape = Named<EmblemShape>(value); break;
            case "length": e.Length = Number(value); break;
            default: throw new FormatException($"'{word}' is unknown.");
        }
    }
#pragma warning restore CA1502
}
