using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>The few values that can change without a new build: the oldest version that may still play, the store page, this week's free content.
/// Without an address the built-in values hold, and are there at once.</summary>
public static class RemoteConfigService
{
    public const string KEY_MIN_REQUIRED_VERSION = "min_required_version";
    public const string KEY_STORE_URL = "store_url";
    public const string KEY_WEEKLY_FREE_IDS = "weekly_free_ids";

    static readonly HashSet<string> _weeklyFreeIds = new(StringComparer.OrdinalIgnoreCase);
    static string _storeUrl = "";

    public static string DEFAULT_STORE_URL => ServiceSettings.Current.StoreUrl;
    public static bool IsReady { get; private set; }

    /// <summary>The fetch has failed, so there is no point in waiting for <see cref="IsReady"/>.</summary>
    public static bool HasFailed { get; private set; }

    public static string MinRequiredVersion { get; private set; } = "";

    /// <summary>Empty when the game has no store page.</summary>
    public static string StoreUrl => string.IsNullOrEmpty(_storeUrl) ? DEFAULT_STORE_URL : _storeUrl;
    public static IReadOnlyCollection<string> WeeklyFreeIds => _weeklyFreeIds;

    /// <summary>Raised after new values were applied.</summary>
    public static event Action? OnUpdated;

    /// <summary>Starts the fetch. The defaults hold until it is done, and for good when it fails.</summary>
    public static void InitializeAsync()
    {
        Apply(new Dictionary<string, string>());
        IsReady = false;
        HasFailed = false;
        var world = World.Current;
        var minimumAge = world.Machine.IsDevelopmentBuild ? TimeSpan.Zero : TimeSpan.FromHours(1);
        new RemoteConfigSource(world, ServiceSettings.Current.ConfigUrl).Fetch(minimumAge, Activate, static reason =>
        {
            HasFailed = true;
            Log.Warning($"[RemoteConfig] Fetch failed, using defaults. {reason}");
        });
    }

    static void Activate(RemoteConfigSource.Result fetched)
    {
        Apply(fetched.Values);
        IsReady = true;
        Log.Info($"[RemoteConfig] From {fetched.Source} (changed: {fetched.HasChanged}): version {GameData.ProgramVersion}, required '{MinRequiredVersion}', "
            + $"update required: {IsUpdateRequired()}, store '{StoreUrl}', weekly free '{string.Join(",", _weeklyFreeIds)}'.");
        OnUpdated?.Invoke();
    }

    static void Apply(IReadOnlyDictionary<string, string> values)
    {
        MinRequiredVersion = values.GetValueOrDefault(KEY_MIN_REQUIRED_VERSION, "");
        string storeUrl = values.GetValueOrDefault(KEY_STORE_URL, "");
        _storeUrl = Machine.IsWebLink(storeUrl) ? storeUrl : "";
        ParseIdList(values.GetValueOrDefault(KEY_WEEKLY_FREE_IDS, ""), _weeklyFreeIds);
    }

    public static bool IsWeeklyFree(string? id) => !string.IsNullOrEmpty(id) && _weeklyFreeIds.Contains(id);

    /// <summary>Returns whether this version is too old to play. A version that cannot be parsed gives false.</summary>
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
