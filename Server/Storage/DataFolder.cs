using System.Security.AccessControl;
using System.Security.Cryptography;
using System.Security.Principal;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Kelvara.Server;

/// <summary>The two keys that server and players share.</summary>
sealed class ServerKeys
{
    const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

    public string RequestSigningKey { get; init; } = "";
    public string PresenceKey { get; init; } = "";

    public static ServerKeys CreateRandom() => new()
    {
        RequestSigningKey = RandomNumberGenerator.GetHexString(64, lowercase: true),
        PresenceKey = RandomNumberGenerator.GetString(Letters, 24),
    };
}

/// <summary>The folder with everything that the server keeps. Codes and configuration are read at each request, so edits need no restart.</summary>
sealed class DataFolder(string path)
{
    static readonly JsonSerializerOptions readable = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly string root = Directory.CreateDirectory(path).FullName;

    public string DatabasePath => Path.Combine(root, "kelvara.db");
    string CodesPath => Path.Combine(root, "codes.json");
    string ConfigPath => Path.Combine(root, "config.json");
    string ServicesPath => Path.Combine(root, "services.json");

    /// <summary>Null before the first start.</summary>
    public ServerKeys? ReadKeys()
    {
        if (!File.Exists(ServicesPath)) return null;
        var keys = Read<ServerKeys>(ServicesPath);
        if (string.IsNullOrEmpty(keys.RequestSigningKey) || string.IsNullOrEmpty(keys.PresenceKey))
        {
            throw new InvalidDataException($"{ServicesPath} needs a requestSigningKey and a presenceKey.");
        }
        return keys;
    }

    /// <summary>The fertilizer that each gift code pays.</summary>
    public Dictionary<string, int> ReadCodes() => File.Exists(CodesPath) ? Read<Dictionary<string, int>>(CodesPath) : [];

    public JsonElement ReadConfig() => File.Exists(ConfigPath) ? Read<JsonElement>(ConfigPath) : JsonElement.Parse("{}");

    public void CreateMissingFiles(Uri listening, ServerKeys keys)
    {
        if (!File.Exists(CodesPath)) File.WriteAllBytes(CodesPath, "{}\n"u8);
        if (!File.Exists(ConfigPath)) File.WriteAllBytes(ConfigPath, "{}\n"u8);
        if (File.Exists(ServicesPath)) return;

        string host = listening.Host is "0.0.0.0" or "[::]" ? $"127.0.0.1:{listening.Port}" : listening.Authority;
        var settings = new
        {
            apiUrl = $"http://{host}",
            requestSigningKey = keys.RequestSigningKey,
            presenceUrl = $"ws://{host}/socket.io/?EIO=4&transport=websocket",
            presenceKey = keys.PresenceKey,
            configUrl = $"http://{host}/config",
        };
        string unfinished = ServicesPath + ".new";
        File.Delete(unfinished);
        using (var file = CreateForOwnerOnly(unfinished))
        {
            JsonSerializer.Serialize(file, settings, readable);
            file.Flush(flushToDisk: true);
        }
        File.Move(unfinished, ServicesPath);
    }

    static FileStream CreateForOwnerOnly(string file)
    {
        if (!OperatingSystem.IsWindows())
        {
            const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            return new(file, new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, UnixCreateMode = Owner });
        }

        var access = new FileSecurity();
        access.SetAccessRuleProtection(isProtected: true, preserveInheritance: false);
        access.AddAccessRule(new(WindowsIdentity.GetCurrent().User!, FileSystemRights.FullControl, AccessControlType.Allow));
        return new FileInfo(file).Create(FileMode.CreateNew, FileSystemRights.FullControl, FileShare.None, bufferSize: 4096, FileOptions.None, access);
    }

    static T Read<T>(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), JsonSerializerOptions.Web) ?? throw new JsonException();
        }
        catch (JsonException e)
        {
            // The parser's own message quotes the file, which may hold keys.
            throw new InvalidDataException($"{file} cannot be read (line {(e.LineNumber ?? 0) + 1}).");
        }
    }
}
