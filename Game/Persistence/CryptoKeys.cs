namespace Kelvara.Persistence;

/// <summary>The encryption keys for save files and stored texts. They are build settings and are never logged. A keys.private.json next to keys.json
/// overrides individual keys and is kept out of the repository.</summary>
public sealed class CryptoKeys
{
    static CryptoKeys? current;

    /// <summary>The 25-character key for save files. A save can only be read with the key that it was written with.</summary>
    public string SaveKey { get; private set; } = "";

    /// <summary>The 16-character key for stored texts.</summary>
    public string TextKey { get; private set; } = "";

    /// <summary>The 16-character initialisation vector for stored texts.</summary>
    public string TextVector { get; private set; } = "";

    public static CryptoKeys Current { get => current ??= Load(ContentFolder.Path); set => current = value; }

    /// <summary>Loads the keys. It throws if one is missing or malformed, because
    /// the game would otherwise treat the player's saves as damaged.</summary>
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
