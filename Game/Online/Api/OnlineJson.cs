using System.Text.Json;

namespace Kelvara.Online;

/// <summary>The JSON of requests, replies and their caches: compact, with every public field under its own name. Unknown keys are ignored.</summary>
static class OnlineJson
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true, IgnoreReadOnlyProperties = true };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, options);

    /// <exception cref="JsonException">The text is not JSON of this shape.</exception>
    public static T? Read<T>(string json) => JsonSerializer.Deserialize<T>(json, options);
}
