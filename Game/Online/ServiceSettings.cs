using System.Text.Json;

namespace Kelvara.Online;

/// <summary>
/// The addresses and keys of the online services, from the optional file services.json. The publisher's file lies beside the program;
/// the one in the player's folder wins key by key. A setting that is not there is empty, and its service stays off.
/// </summary>
public sealed class ServiceSettings
{
    public const string FileName = "services.json";

    static readonly JsonDocumentOptions lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>The settings of the running game, read on first use. Tests may put their own here.</summary>
    public static ServiceSettings Current
    {
        get => World.Current.Single<Slot>().Settings ??= Load(AppContext.BaseDirectory, World.Current.Machine.UserFolder);
        set => World.Current.Single<Slot>().Settings = value;
    }

    /// <summary>The base address of the web API, without a trailing slash.</summary>
    public string ApiUrl { get; init; } = "";
    /// <summary>Signs the requests that write. Never log it.</summary>
    public string RequestSigningKey { get; init; } = "";
    /// <summary>The web socket that counts the players online.</summary>
    public string PresenceUrl { get; init; } = "";
    /// <summary>The key for the presence socket. Never log it.</summary>
    public string PresenceKey { get; init; } = "";
    /// <summary>Where the remote configuration is fetched.</summary>
    public string ConfigUrl { get; init; } = "";
    /// <summary>The game's page in a store.</summary>
    public string StoreUrl { get; init; } = "";
    /// <summary>A folder that the player keeps in step between computers.</summary>
    public string CloudFolder { get; init; } = "";
    /// <summary>The account whose saves are used in that folder.</summary>
    public string Account { get; init; } = "";

    public bool HasApi => ApiUrl != "";
    public bool HasPresence => PresenceUrl != "";

    /// <summary>Reads the file of each folder; later folders win. A broken file costs one log line and is left out whole.</summary>
    public static ServiceSettings Load(params ReadOnlySpan<string> folders)
    {
        var values = new Dictionary<string, string>();
        foreach (string folder in folders)
        {
            string path = Path.Combine(folder, FileName);
            if (!File.Exists(path)) continue;
            try
            {
                foreach (var (key, value) in Read(path)) values[key] = value;
            }
            catch (JsonException e)
            {
                // The parser's own message quotes the file, which holds keys.
                Log.Warning($"[ServiceSettings] {path} is ignored: it is not valid JSON (line {e.LineNumber + 1}).");
            }
            catch (Exception e) when (e is FormatException or InvalidOperationException or IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[ServiceSettings] {path} is ignored: {e.Message}");
            }
        }

        return new()
        {
            ApiUrl = values.GetValueOrDefault("apiUrl", "").TrimEnd('/'),
            RequestSigningKey = values.GetValueOrDefault("requestSigningKey", ""),
            PresenceUrl = values.GetValueOrDefault("presenceUrl", ""),
            PresenceKey = values.GetValueOrDefault("presenceKey", ""),
            ConfigUrl = values.GetValueOrDefault("configUrl", ""),
            StoreUrl = values.GetValueOrDefault("storeUrl", ""),
            CloudFolder = values.GetValueOrDefault("cloudFolder", ""),
            Account = values.GetValueOrDefault("account", ""),
        };
    }

    static Dictionary<string, string> Read(string path)
    {
        using var document = JsonDocument.Parse(File.ReadAllText(path), lenient);
        if (document.RootElement.ValueKind != JsonValueKind.Object) throw new FormatException("it must hold one JSON object.");

        var values = new Dictionary<string, string>();
        foreach (var setting in document.RootElement.EnumerateObject())
        {
            if (setting.Value.ValueKind is not (JsonValueKind.String or JsonValueKind.Null))
            {
                throw new FormatException($"\"{setting.Name}\" must be a text in quotes.");
            }

            string value = setting.Value.GetString()?.Trim() ?? "";
            if (setting.Name is "apiUrl" or "configUrl" or "storeUrl") CheckAddress(setting.Name, value, secure: "https", plain: "http");
            if (setting.Name is "presenceUrl") CheckAddress(setting.Name, value, secure: "wss", plain: "ws");
            values[setting.Name] = value;
        }
        return values;
    }

    static void CheckAddress(string key, string address, string secure, string plain)
    {
        if (address == "") return;
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == secure || (uri.Scheme == plain && uri.IsLoopback))) return;
        throw new FormatException($"\"{key}\" must begin with {secure}:// ({plain}:// is allowed only for this computer).");
    }

    sealed class Slot
    {
        public ServiceSettings? Settings { get; set; }
    }
}
