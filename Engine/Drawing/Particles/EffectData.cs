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
            catch (Exception e) when (e is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                faults.Add($"line {number}: {line.Trim()}: {e.Message}");
            }
        }
        return faults;
    }

    static float Number(string s) => float.Parse(s, CultureInfo.InvariantCulture);
    static Vector3 Linear(string hex)
    {
        var c = VertexPacking.Hex(Convert.ToUInt32(hex, 16));
        return new(MathF.Pow(c.X, 2.2f), MathF.Pow(c.Y, 2.2f), MathF.Pow(c.Z, 2.2f));
    }

    static Range Span(string s) => s.Split('~') is [var a, var b] ? new(Number(a), Number(b)) : new(Number(s), Number(s));

    void ReadPart(string[] words)
    {
        if (words[0] == "light")
        {
            Light = Linear(words[1]) * 5;
            LightRadius = Number(words[2]);
            LightSeconds = Number(words[3]);
            return;
        }
        var e = new Emitter { Kind = Enum.Parse<ParticleKind>(words[0], ignoreCase: true) };
        for (int i = 1; i < words.Length; i += 2)
        {
            if (words[i] == "follow")
            {
                e.Follows = true;
                i--;
                continue;
            }
            Set(e, words[i], words[i + 1]);
        }
        Emitters.Add(e);
        Duration = MathF.Max(Duration, e.Delay + e.For < 1e6f ? e.Delay + e.For : float.PositiveInfinity);
        LongestLife = MathF.Max(LongestLife, e.Life.To);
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
            case "shape": e.Shape = Enum.Parse<EmblemShape>(value, ignoreCase: true); break;
            case "length": e.Length = Number(value); break;
            default: throw new FormatException($"'{word}' is unknown.");
        }
    }
#pragma warning restore CA1502
}
