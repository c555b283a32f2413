using System.Text;
using System.Text.RegularExpressions;

namespace Kelvara.Engine;

/// <summary>Named variables that texts can include. A variable may be a function, which is called each time the text is formatted.</summary>
public sealed class VariableGroup
{
    readonly Dictionary<string, Func<string?, string>> values = [];

    public int Count => values.Count;

    public string? this[string name] { get => values.GetValueOrDefault(name)?.Invoke(null); set => values[name] = _ => value ?? ""; }

    /// <summary>Sets a computed variable. The function receives the format given in the text, as in {date.now:HH:mm}.</summary>
    public void Set(string name, Func<string?, string> value) => values[name] = value;

    internal string? Get(string name, string? format) => values.GetValueOrDefault(name)?.Invoke(format);
}

/// <summary>Puts variables into texts: {group.variable} or {group.variable:format}. Braces that name no variable stay as they are,
/// because screens fill in "{0}" and "&lt;value&gt;" themselves.</summary>
public static partial class SmartText
{
    public static string Format(string text, IReadOnlyDictionary<string, VariableGroup> groups)
    {
        int open = text.IndexOf('{');
        if (open < 0) return text;
        var result = new StringBuilder(text.Length + 16);
        int from = 0;
        for (; open >= 0; open = text.IndexOf('{', open + 1))
        {
            int close = text.IndexOf('}', open);
            if (close < 0) break;
            if (Value(text.AsSpan(open + 1, close - open - 1), groups) is not { } value) continue;
            result.Append(text, from, open - from).Append(value);
            from = close + 1;
        }
        return result.Append(text, from, text.Length - from).ToString();
    }

    /// <summary>Tells whether a formatted text still holds a {group.variable}.</summary>
    public static bool HasUnknownVariable(string formatted) => Variable().IsMatch(formatted);

    [GeneratedRegex(@"\{\w+\.\w+")]
    private static partial Regex Variable();

    static string? Value(ReadOnlySpan<char> name, IReadOnlyDictionary<string, VariableGroup> groups)
    {
        int colon = name.IndexOf(':');
        string? format = colon < 0 ? null : name[(colon + 1)..].ToString();
        if (colon >= 0) name = name[..colon];
        int dot = name.IndexOf('.');
        return dot > 0 ? groups.GetValueOrDefault(name[..dot].ToString())?.Get(name[(dot + 1)..].ToString(), format) : null;
    }
}
