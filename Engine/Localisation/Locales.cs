using System.Collections.Frozen;
using System.Globalization;
using System.Text.Json;

namespace Kelvara.Engine;

/// <summary>A language of the game, with its own way to write numbers.</summary>
public sealed class Locale(string code, string name, string numbers = ",.")
{
    public string Code => code;
    /// <summary>In the language's own script.</summary>
    public string Name => name;
    /// <summary>For numbers that a player reads; files are always written the invariant way.</summary>
    public CultureInfo Culture { get; } = MakeCulture(numbers);

    public override string ToString() => code;

    static CultureInfo MakeCulture(string marks)
    {
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        var n = culture.NumberFormat;
        (n.NumberGroupSeparator, n.PercentGroupSeparator) = (marks[..1], marks[..1]);
        (n.NumberDecimalSeparator, n.PercentDecimalSeparator) = (marks[1..], marks[1..]);
        (n.PercentPositivePattern, n.PercentNegativePattern) = (1, 1);      // 81.0%, without a blank
        return culture;
    }
}

/// <summary>All texts of the selected language: tables of entries, one file each in texts/LOCALE/TABLE.json.
/// What a language lacks is shown in English, what English lacks by its id.</summary>
public static class Locales
{
    static readonly Dictionary<(string Locale, string Table), FrozenDictionary<string, string>?> tables = [];
    static string folder = Path.Combine(ContentFolder.Path, "texts");

    public static IReadOnlyList<Locale> Available { get; } =
    [
        new("en", "English"), new("th", "ไทย"), new("zh", "简体中文"), new("my", "မြန်မာ"), new("zh-TW", "繁體中文"), new("fil-PH", "Filipino"),
        new("fr-FR", "Français", "\u00A0,"), new("de", "Deutsch", ".,"), new("hi", "हिन्दी"), new("id", "Indonesia", ".,"), new("ja", "日本語"), new("ko", "한국어"),
        new("pt-BR", "Português", ".,"), new("ru", "Русский", "\u00A0,"), new("es-ES", "Español", ".,"), new("vi", "Tiếng Việt", ".,"),
    ];

    public static Locale Selected { get; private set; } = Available[0];
    /// <summary>Variables that texts name as {group.variable}.</summary>
    public static Dictionary<string, VariableGroup> Groups { get; } = [];

    /// <summary>A locale was selected. Its texts can be read already.</summary>
    public static event Action<Locale>? OnSelected;
    /// <summary>Every shown text reads itself again.</summary>
    public static event Action? OnChanged;

    /// <summary>Where the tables lie. Forgets what was read before.</summary>
    public static void Load(string textsFolder)
    {
        folder = textsFolder;
        tables.Clear();
        Refresh();
    }

    public static void Select(Locale locale)
    {
        Selected = locale;
        OnSelected?.Invoke(locale);
        Refresh();
    }

    /// <summary>Lets every shown text read itself again.</summary>
    public static void Refresh() => OnChanged?.Invoke();

    /// <summary>The text of "table.entry".</summary>
    public static string Get(string id)
    {
        var parts = id.Split('.');
        return parts.Length < 2 ? "" : Get(parts[0], parts[1]);
    }

    public static string Get(string table, string entry) => Find(table, entry) is { } text ? SmartText.Format(text, Groups) : $"{table}.{entry}";

    public static bool Has(string id) => id.Split('.') is { Length: > 1 } parts && Find(parts[0], parts[1]) != null;

    static string? Find(string table, string entry) =>
        Table(Selected, table)?.GetValueOrDefault(entry) ?? Table(Available[0], table)?.GetValueOrDefault(entry);

    /// <summary>A whole table in one language; null when that language has none.</summary>
    public static IReadOnlyDictionary<string, string>? Table(Locale locale, string name)
    {
        if (tables.TryGetValue((locale.Code, name), out var known)) return known;
        return tables[(locale.Code, name)] = Read(locale, name);
    }

    static FrozenDictionary<string, string>? Read(Locale locale, string name)
    {
        if (name.AsSpan().ContainsAny('/', '\\')) return null;
        string file = Path.Combine(folder, locale.Code, name + ".json");
        if (!File.Exists(file)) return null;
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file), Assets.Options)?.ToFrozenDictionary();
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Locales] {file}: {e.Message}");
            return null;
        }
    }
}
