using System.Collections.Frozen;
using System.Text.Json;

namespace Kelvara.Engine;

/// <summary>Looks up texts in the selected language. Each table is a file texts/LOCALE/TABLE.json. A missing translation falls back to English, and a
/// missing English text to its id.</summary>
public static class Locales
{
    static readonly Dictionary<(string Locale, string Table), FrozenDictionary<string, string>?> tables = [];
    static readonly HashSet<(string Locale, string Table, string Entry)> reported = [];
    static string folder = Path.Combine(ContentFolder.Path, "texts");

    public static IReadOnlyList<Locale> Available { get; } =
    [
        new("en", "English"),
        new("th", "ไทย"),
        new("zh", "简体中文"),
        new("my", "မြန်မာ"),
        new("zh-TW", "繁體中文"),
        new("fil-PH", "Filipino"),
        new("fr-FR", "Français", "\u00A0,\u00A0", PluralRule.BelowTwo),
        new("de", "Deutsch", ".,"),
        new("hi", "हिन्दी"),
        new("id", "Indonesia", ".,"),
        new("ja", "日本語"),
        new("ko", "한국어"),
        new("pt-BR", "Português", ".,", PluralRule.BelowTwo),
        new("ru", "Русский", "\u00A0,", PluralRule.Russian),
        new("es-ES", "Español", ".,"),
        new("vi", "Tiếng Việt", ".,"),
    ];

    public static Locale English => Available[0];
    public static Locale Selected { get; private set; } = English;
    /// <summary>Variables that texts name as {group.variable}.</summary>
    public static Dictionary<string, VariableGroup> Groups { get; } = [];

    /// <summary>Raised when a locale is selected. Its texts are already available.</summary>
    public static event Action<Locale>? OnSelected;
    /// <summary>Raised when displayed texts must be reloaded.</summary>
    public static event Action? OnChanged;

    /// <summary>Sets the folder of the text tables and clears the cache.</summary>
    public static void Load(string textsFolder)
    {
        folder = textsFolder;
        tables.Clear();
        reported.Clear();
        Refresh();
    }

    public static void Select(Locale locale)
    {
        Selected = locale;
        OnSelected?.Invoke(locale);
        Refresh();
    }

    /// <summary>Makes all displayed texts reload.</summary>
    public static void Refresh() => OnChanged?.Invoke();

    /// <summary>Returns the text for an id of the form "table.entry".</summary>
    public static string Get(string id)
    {
        var parts = id.Split('.');
        return parts.Length < 2 ? "" : Get(parts[0], parts[1]);
    }

    public static string Get(string table, string entry)
    {
        if (Selected != English && Translate(table, entry) is { } translated) return translated;
        return Table(English, table)?.GetValueOrDefault(entry) is { } text ? SmartText.Format(text, Groups) : $"{table}.{entry}";
    }

    public static bool Has(string id) =>
        id.Split('.') is [var table, var entry, ..]
            && (Table(Selected, table)?.GetValueOrDefault(entry) ?? Table(English, table)?.GetValueOrDefault(entry)) != null;

    /// <summary>Returns null when the selected language lacks the text, or when the text names a variable that does not exist.</summary>
    static string? Translate(string table, string entry)
    {
        if (Table(Selected, table) is not { } entries) return null;
        string? text = entries.GetValueOrDefault(entry) is { } raw ? SmartText.Format(raw, Groups) : null;
        if (text != null && !SmartText.HasUnknownVariable(text)) return text;
        if (reported.Add((Selected.Code, table, entry)))
        {
            Log.Warning($"[Locales] '{table}.{entry}' is missing or broken in {Selected}. English is shown instead.");
        }
        return null;
    }

    /// <summary>Returns a whole table in one language, or null if that language does not have it.</summary>
    public static IReadOnlyDictionary<string, string>? Table(Locale locale, string name)
    {
        if (tables.TryGetValue((locale.Code, name), out var known)) return known;
        return tables[(locale.Code, name)] = Read(locale, name);
    }

    static FrozenDictionary<string, string>? Read(Locale locale, string name)
    {
        if (name.AsSpan().ContainsAny('/', '\\')) return null;
        string file = Path.Combine(folder, locale.Code, name + ".json");
        if (!File.Exists(file))
        {
            if (locale == English) Log.Warning($"[Locales] {file} is missing. The ids of its texts are shown instead.");
            else if (Directory.Exists(Path.GetDirectoryName(file))) Log.Warning($"[Locales] {file} is missing. English is shown instead.");
            return null;
        }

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
