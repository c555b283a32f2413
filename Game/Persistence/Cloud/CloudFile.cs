using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Json = System.Text.Json.JsonSerializer;

namespace Kelvara.Persistence;

/// <summary>One computer's file in the cloud folder: a version of the saved game, and which versions it descends from.</summary>
sealed record CloudFile
{
    const int MaxBytes = 16 * 1024 * 1024;

    static readonly JsonSerializerOptions format = new() { WriteIndented = true, RespectNullableAnnotations = true };

    /// <summary>Represents a game that was never saved. Every version descends from it.</summary>
    public static CloudFile None { get; } = Of(new("", "", TimeSpan.Zero, []), history: []);

    /// <summary>The version of the game that wrote the file.</summary>
    public required string Build { get; init; }
    public required string Description { get; init; }
    public required TimeSpan TotalTimePlayed { get; init; }

    /// <summary>A version vector: for each computer, how many of its writes this version includes.</summary>
    public required Dictionary<string, int> History { get; init; }

    /// <summary>The checksum of <see cref="Data"/>. A sync tool that copies block by block can leave valid JSON with wrong content.</summary>
    public required string Checksum { get; init; }
    public required string Data { get; init; }

    public static CloudFile Of(SavedGame game, Dictionary<string, int> history)
    {
        string data = Encoding.UTF8.GetString(game.Data);
        return new()
        {
            Build = GameData.ProgramVersion,
            Description = game.Description,
            TotalTimePlayed = game.TotalTimePlayed,
            History = history,
            Checksum = ChecksumOf(data),
            Data = data,
        };
    }

    /// <summary>Returns null for a file that is damaged, half written or locked, and throws for one from a newer build.</summary>
    public static CloudFile? Read(string path)
    {
        CloudFile? file;
        try
        {
            file = new FileInfo(path).Length > MaxBytes ? null : Json.Deserialize<CloudFile>(SafeFile.ReadText(path), format);
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            file = null;
        }

        if (file == null || file.Checksum != ChecksumOf(file.Data) || !Version.TryParse(file.Build, out var build)) return null;
        if (build > Version.Parse(GameData.ProgramVersion)) throw new InvalidDataException($"{path} is from the newer version {build} of the game.");
        return file;
    }

    public void Write(string path) => SafeFile.Write(path, Json.Serialize(this, format));

    public SavedGame ToSavedGame(string name) => new(name, Description, TotalTimePlayed, Encoding.UTF8.GetBytes(Data));

    /// <summary>True when this version is the other one or descends from it.</summary>
    public bool Includes(CloudFile other) => HasAllWritesOf(other) && (!other.HasAllWritesOf(this) || Checksum == other.Checksum);

    bool HasAllWritesOf(CloudFile other) => other.History.All(writes => History.GetValueOrDefault(writes.Key) >= writes.Value);

    static string ChecksumOf(string data) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(data)));
}
