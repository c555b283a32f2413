using System.Globalization;
using System.Text.Json;

namespace Kelvara.Engine;

/// <summary>A key-value store for the player's settings, saved atomically in one JSON file.</summary>
public sealed class Preferences
{
    static readonly JsonSerializerOptions form = new() { WriteIndented = true };

    readonly string? path;
    readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    readonly Dictionary<string, (int Int, float Float)> numbers = [];    // PERF: some values are read every frame.
    bool changed;

    /// <summary>Creates preferences that are never saved to disk.</summary>
    public Preferences() { }

    /// <summary>Loads the file. An unreadable file is renamed to ".broken" and the defaults apply. If it cannot be renamed either, nothing is saved.</summary>
    public Preferences(string path)
    {
        this.path = path;
        if (!File.Exists(path)) return;
        try
        {
            var stored = JsonSerializer.Deserialize<Dictionary<string, string>>(SafeFile.ReadText(path));
            foreach (var (key, value) in stored ?? []) values[key] = value ?? "";
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Preferences] {path} cannot be read, so the defaults apply: {e.Message}");
            if (!Try(() => SafeFile.SetAside(path))) this.path = null;    // Another program blocks the file, so the next start may still read it.
        }
    }

    public bool Has(string key) => values.ContainsKey(key);
    public string GetString(string key, string otherwise = "") => values.GetValueOrDefault(key, otherwise);
    public int GetInt(string key, int otherwise = 0) => Has(key) ? Number(key).Int : otherwise;
    public float GetFloat(string key, float otherwise = 0) => Has(key) ? Number(key).Float : otherwise;

    public void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));
    public void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));
    public void Set(string key, string value)
    {
        if (values.TryGetValue(key, out string? old) && old == value) return;
        values[key] = value;
        numbers.Remove(key);
        changed = true;
    }

    public void Delete(string key)
    {
        numbers.Remove(key);
        changed |= values.Remove(key);
    }

    public void DeleteAll()
    {
        numbers.Clear();
        changed |= values.Count > 0;
        values.Clear();
    }

    /// <summary>Writes the file if anything changed. The world also calls this on pause and quit.</summary>
    public void Flush()
    {
        if (!changed || path == null) return;
        changed = !Try(() => SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(values, form)));
    }

    (int Int, float Float) Number(string key)
    {
        if (numbers.TryGetValue(key, out var known)) return known;
        string text = values[key];
        float.TryParse(text, CultureInfo.InvariantCulture, out float number);
        if (!int.TryParse(text, CultureInfo.InvariantCulture, out int whole)) whole = Maths.WholePart(number);
        return numbers[key] = (whole, number);
    }

    static bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Preferences] {e.Message}");
            return false;
        }
    }
}
