using System.Text.Json;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>The few values that can change without a new build: the oldest version that may still play, the store page, this week's free content.
/// Without an address the built-in values hold, and are there at once.</summary>
public static class RemoteConfigService
{
    public const string KEY_MIN_REQUIRED_VERSION = "min_required_version";
    public const string KEY_STORE_URL = "store_url";
    public const string KEY_WEEKLY_FREE_IDS = "weekly_free_ids";
    public const string DEFAULT_STORE_URL = "";

    static readonly HashSet<string> _weeklyFreeIds = new(StringComparer.OrdinalIgnoreCase);
    static string _storeUrl = "";

    public static bool IsReady { get; private set; }
    public static string MinRequiredVersion { get; private set; } = "";
    public static string StoreUrl => string.IsNullOrEmpty(_storeUrl) ? DEFAULT_STORE_URL : _storeUrl;
    public static IReadOnlyCollection<string> WeeklyFreeIds => _weeklyFreeIds;

    /// <summary>The values were applied.</summary>
    public static event Action? OnUpdated;

    /// <summary>Takes the values that the fetch brings: pairs of key and text. Whatever fails leaves the built-in ones.</summary>
    public static async Task InitializeAsync(Func<Task<IReadOnlyDictionary<string, string>>>? fetch = null)
    {
        Apply(new Dictionary<string, string>());
        if (fetch == null) return;
        IsReady = false;
        var world = World.Current;
        try
        {
            var values = await fetch();
            world.Post(() => Apply(values));
        }
        catch (Exception e) when (e is IOException or HttpRequestException or JsonException or OperationCanceledException)
        {
            Log.Warning($"[RemoteConfig] Fetch failed, using defaults. {e.Message}");
        }
    }

    static void Apply(IReadOnlyDictionary<string, string> values)
    {
        MinRequiredVersion = values.GetValueOrDefault(KEY_MIN_REQUIRED_VERSION, "");
        _storeUrl = values.GetValueOrDefault(KEY_STORE_URL, "");
        ParseIdList(values.GetValueOrDefault(KEY_WEEKLY_FREE_IDS, ""), _weeklyFreeIds);
        IsReady = true;
        OnUpdated?.Invoke();
    }

    public static bool IsWeeklyFree(string? id) => !string.IsNullOrEmpty(id) && _weeklyFreeIds.Contains(id);

    /// <summary>False for a version that cannot be read.</summary>
    public static bool IsUpdateRequired() => IsReady
        && TryParseVersion(GameData.ProgramVersion, out var own) && TryParseVersion(MinRequiredVersion, out var required) && own < required;

    /// <summary>Reads "1.4.0-beta" as 1.4.0.</summary>
    public static bool TryParseVersion(string? raw, out Version version)
    {
        string digits = string.Concat((raw ?? "").TakeWhile(c => char.IsAsciiDigit(c) || c == '.')).Trim('.');
        bool isVersion = Version.TryParse(digits, out var parsed);
        version = parsed ?? new();
        return isVersion;
    }

    public static void ParseIdList(string raw, ISet<string> target)
    {
        target.Clear();
        target.UnionWith(raw.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries));
    }
}
