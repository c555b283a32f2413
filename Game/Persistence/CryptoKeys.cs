namespace Kelvara.Persistence;

/// <summary>The keys of save files and stored texts. Settings of a build, never logged.
/// A file keys.private.json beside keys.json replaces single ones and stays out of the repository.</summary>
public sealed class CryptoKeys
{
    static CryptoKeys? current;

    /// <summary>25 characters. Saves written under one key open under no other.</summary>
    public string SaveKey { get; private set; } = "";

    /// <summary>16 characters.</summary>
    public string TextKey { get; private set; } = "";

    /// <summary>16 characters.</summary>
    public string TextVector { get; private set; } = "";

    public static CryptoKeys Current { get => current ??= Load(ContentFolder.Path); set => current = value; }

    /// <summary>Throws when a key that saves need is missing: a game that went on would set the player's saves aside.</summary>
    public static CryptoKeys Load(string folder)
    {
        var keys = new CryptoKeys();
        keys.Read(Path.Combine(folder, "keys.json"));
        string own = Path.Combine(folder, "keys.private.json");
        if (File.Exists(own)) keys.Read(own);

        Check(nameof(SaveKey), keys.SaveKey, 25);
        Check(nameof(TextKey), keys.TextKey, 16);
        Check(nameof(TextVector), keys.TextVector, 16);
        return keys;
    }

    void Read(string file)
    {
        var stored = System.Text.Json.JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file))!;
        SaveKey = stored.GetValueOrDefault("saveKey", SaveKey);
        TextKey = stored.GetValueOrDefault("textKey", TextKey);
        TextVector = stored.GetValueOrDefault("textVector", TextVector);
    }

    static void Check(string name, string key, int length)
    {
        if (key.Length != length || !key.All(c => c is > ' ' and <= '~'))
        {
            throw new InvalidDataException($"keys.json: {name} must be {length} plain characters.");
        }
    }
}
