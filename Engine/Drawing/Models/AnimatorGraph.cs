using System.Collections.Concurrent;
using System.Globalization;

namespace Kelvara.Engine.Drawing;

/// <summary>The states and transitions of an animator, shared by all models that use it. Parsed from Content/animators/NAME.anim:
/// <code>
/// Run loop speed=Pace              a state plays the clip of its name; clip=Other and seconds=1.5 override; speed= takes a number or a parameter
/// Attack event .5 Strike           raises the event halfway through the state; "event .5 Strike 3" adds a value
/// Idle -> Run  Speed > .1  fade .12
/// * -> Attack  Attack              a trigger, or a bool that is true; * is any other state
/// Attack -> Idle  end              when the clip is over
/// </code></summary>
public sealed class AnimatorGraph
{
    internal sealed class State(string name)
    {
        public readonly string Name = name;
        public readonly int Hash = Animator.Hash(name);
        public readonly List<(float At, string Name, float Value)> Events = [];
        public readonly List<Way> Ways = [];
        public string Clip = name;
        public bool Loops;
        public float Speed = 1, Seconds;
        public int SpeedParameter = -1;
    }

    internal readonly record struct Way(State To, int Parameter, char Test, float Value, bool AtEnd, float Fade);

    static readonly ConcurrentDictionary<string, AnimatorGraph> known = new(StringComparer.Ordinal);
    static readonly string[] tests = [">", "<", "="];

    internal readonly List<State> States = [];
    readonly List<int> parameters = [];

    public AnimatorGraph(string text)
    {
        var ways = new List<string[]>();
        int number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            try
            {
                if (words.Length == 0) continue;
                if (words.Length > 2 && words[1] == "->") ways.Add(words); else States.Add(ReadState(words));
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException)
            {
                throw new FormatException($"line {number}, {line.Trim()}: {e.Message}");
            }
        }
        if (States.Count == 0) States.Add(new("Idle") { Loops = true });
        foreach (var w in ways) ReadWay(w);
    }

    internal int ParameterCount => parameters.Count;

    /// <summary>Returns the cached graph with this name. If it cannot be loaded,
    /// logs a warning and returns a graph with a single idle state.</summary>
    public static AnimatorGraph Find(string name) => known.GetOrAdd(name, static n =>
    {
        try { return new(File.ReadAllText(Path.Combine(ContentFolder.Path, "animators", n + ".anim"))); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException)
        {
            Log.Warning($"[AnimatorGraph] No animator '{n}': {e.Message}");
            return new("");
        }
    });

    internal State? Find(int hash)
    {
        foreach (var state in States) if (state.Hash == hash) return state;
        return null;
    }

    /// <summary>Returns a parameter's index, or -1 if the graph does not use it.</summary>
    internal int Parameter(int hash) => parameters.IndexOf(hash);

    int Declare(string name)
    {
        int hash = Animator.Hash(name), i = parameters.IndexOf(hash);
        if (i >= 0) return i;
        parameters.Add(hash);
        return parameters.Count - 1;
    }

    static float Number(string s) => float.Parse(s, CultureInfo.InvariantCulture);

    State ReadState(string[] words)
    {
        var s = new State(words[0]);
        for (int i = 1; i < words.Length; i++)
        {
            var (key, value) = words[i].IndexOf('=') is > 0 and var at ? (words[i][..at], words[i][(at + 1)..]) : (words[i], "");
            switch (key)
            {
                case "loop": s.Loops = true; break;
                case "clip": s.Clip = value; break;
                case "seconds": s.Seconds = Number(value); break;
                case "speed" when char.IsLetter(value[0]): s.SpeedParameter = Declare(value); break;
                case "speed": s.Speed = Number(value); break;
                case "event":
                    bool hasValue = i + 3 < words.Length && float.TryParse(words[i + 3], CultureInfo.InvariantCulture, out _);
                    s.Events.Add((Number(words[i + 1]), words[i + 2], hasValue ? Number(words[i + 3]) : 0));
                    i += hasValue ? 3 : 2;
                    break;
                default: throw new FormatException($"'{words[i]}' is unknown.");
            }
        }
        return s;
    }

    void ReadWay(string[] words)
    {
        var to = Find(Animator.Hash(words[2])) ?? throw new FormatException($"There is no state '{words[2]}'.");
        var way = new Way(to, -1, '!', 0, false, 0.12f);
        for (int i = 3; i < words.Length; i++)
        {
            if (words[i] == "end") way = way with { AtEnd = true };
            else if (words[i] == "fade") way = way with { Fade = Number(words[++i]) };
            else if (tests.Contains(words[i])) way = way with { Test = words[i][0], Value = Number(words[++i]) };
            else way = way with { Parameter = Declare(words[i]) };
        }
        foreach (var s in States) if (words[0] == s.Name || (words[0] == "*" && s != to)) s.Ways.Add(way);
    }
}
