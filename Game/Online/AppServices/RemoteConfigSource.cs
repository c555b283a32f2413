using System.Text.Json;

namespace Kelvara.Online;

/// <summary>Fetches the remote configuration, a JSON object of texts, and caches it in the player's folder.</summary>
sealed class RemoteConfigSource(World world, string url)
{
    /// <summary>The values, where they came from, and whether they differ from the cached ones.</summary>
    public sealed record Result(IReadOnlyDictionary<string, string> Values, string Source, bool HasChanged);

    sealed record Cache(string Url, DateTime FetchedUtc, string Json);

    string CachePath => Path.Combine(world.Machine.UserFolder, "remote-config.json");

    /// <summary>Calls exactly one of the two callbacks. A cache younger than <paramref name="minimumAge"/> answers at once.</summary>
    public void Fetch(TimeSpan minimumAge, Action<Result> done, Action<string> failed)
    {
        if (url.Length == 0)
        {
            done(new(new Dictionary<string, string>(), Source: "defaults", HasChanged: false));
            return;
        }

        var cache = ReadCache();
        var age = world.Time.UtcNow - cache?.FetchedUtc;
        if (age >= TimeSpan.Zero && age < minimumAge && Parse(cache!.Json) is { } cached)
        {
            done(new(cached, Source: "cache", HasChanged: false));
            return;
        }

        world.Http.Send(new("GET", url), reply =>
        {
            if (!reply.IsSuccess || Parse(reply.Text) is not { } values)
            {
                failed(reply.Error ?? "The reply is not a JSON object.");
                return;
            }

            WriteCache(reply.Text);
            done(new(values, Source: "server", HasChanged: reply.Text != cache?.Json));
        });
    }

    /// <summary>Leaves out values that are not texts. Null when it is no JSON object.</summary>
    static Dictionary<string, string>? Parse(string? json)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(json ?? "")
                ?.Where(entry => entry.Value.ValueKind == JsonValueKind.String)
                .ToDictionary(entry => entry.Key, entry => entry.Value.GetString()!);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    Cache? ReadCache()
    {
        try
        {
            return File.Exists(CachePath) && JsonSerializer.Deserialize<Cache>(File.ReadAllText(CachePath)) is { } cache && cache.Url == url ? cache : null;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[RemoteConfig] The cache cannot be read: {e.Message}");
            return null;
        }
    }

    void WriteCache(string json)
    {
        try
        {
            SafeFile.Write(CachePath, JsonSerializer.Serialize(new Cache(url, world.Time.UtcNow, json)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[RemoteConfig] The cache was not written: {e.Message}");
        }
    }
}
