using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelvara.Persistence;

/// <summary>Stores and loads save documents.</summary>
public interface IDataService
{
    void Save(GameData data, bool overwrite);
    GameData Load(string name);
    void Delete(string name);
    void DeleteAll();
    bool IsSaveExist(string name);
    IEnumerable<string> ListSaves();
}

/// <summary>Stores each save slot in its own file, as JSON obfuscated by XOR with a repeating key.</summary>
public sealed class FileDataService(ISerializer serializer, string folder, string key) : IDataService
{
    const string Extension = ".json";

    /// <summary>Writes the document to the slot that it names. The write is atomic, so a crash leaves either the old or the new file.</summary>
    public void Save(GameData data, bool overwrite)
    {
        string path = PathOf(data.SaveName);
        if (!overwrite && File.Exists(path)) throw new IOException($"The save '{data.SaveName}' exists already.");
        SafeFile.Write(path, XorString(serializer.Serialize(data)));
    }

    /// <summary>Loads a save slot. A plain JSON file is also accepted and is rewritten in encoded form.</summary>
    public GameData Load(string name)
    {
        string path = PathOf(name);
        if (!File.Exists(path)) throw new ArgumentException($"No persisted GameData with name '{name}'");
        string text = SafeFile.ReadText(path);
        JsonException encodedError;
        try
        {
            return Parse(XorString(text));
        }
        catch (JsonException e)
        {
            Log.Warning("Could not parse as encoded, attempting plain text fallback...");
            encodedError = e;
        }

        GameData data;
        try
        {
            data = Parse(text);
        }
        catch (JsonException e)
        {
            Log.Error($"Failed to load save file '{name}'. The file is corrupt or invalid.");
            throw new JsonException($"As an encoded file: {encodedError.Message} As plain text: {e.Message}", encodedError);
        }

        Log.Info("Fallback successful. Migrating save file to encoded format.");
        data.SaveName = name;    // A copied file may name another slot, which must not be overwritten.
        try
        {
            Save(data, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{name}' stays plain text until it can be written: {e.Message}");    // Loading still succeeds.
        }

        return data;
    }

    public void Delete(string name) => File.Delete(PathOf(name));

    /// <summary>Deletes all save files but keeps the folder's other files.</summary>
    public void DeleteAll()
    {
        foreach (string name in ListSaves().ToList()) Delete(name);
    }

    public bool IsSaveExist(string name) => File.Exists(PathOf(name));

    public IEnumerable<string> ListSaves() =>
        Directory.Exists(folder)
            ? Directory.EnumerateFiles(folder, SaveLoadSystem.DefaultSaveName + "*")
                .Where(file => Path.GetExtension(file) == Extension)
                .Select(file => Path.GetFileNameWithoutExtension(file))
            : [];

    /// <summary>Renames an unreadable save to an unused ".broken" name, so that nothing overwrites it.</summary>
    public void SetAside(string name)
    {
        string path = PathOf(name), aside = path + ".broken";
        for (int i = 2; File.Exists(aside); i++) aside = $"{path}.broken{i}";
        File.Move(path, aside);
    }

    /// <summary>Parses a save document. If only the saved run is unreadable, it is dropped so that the player keeps upgrades and unlocks.</summary>
    GameData Parse(string json)
    {
        try
        {
            return ParseWhole(json);
        }
        catch (JsonException e)
        {
            if (JsonNode.Parse(json) is not JsonObject document || !document.Remove(nameof(GameData.RunProgressionData))) throw;

            var data = ParseWhole(document.ToJsonString());
            data.HasLostRun = true;
            Log.Error($"[FileDataService] The saved run cannot be read and is dropped: {e.Message}");
            return data;
        }
    }

    GameData ParseWhole(string json)
    {
        try
        {
            return serializer.Deserialize<GameData>(json) ?? throw new JsonException("The save file is empty.");
        }
        catch (Exception e) when (e is not JsonException)
        {
            throw new JsonException(e.Message, e);
        }
    }

    string PathOf(string name) =>
        IsSlotName(name) ? Path.Combine(folder, name + Extension) : throw new ArgumentException($"'{name}' is no name of a save.");

    static bool IsSlotName(string? name) => !string.IsNullOrEmpty(name) && name.All(c => char.IsLetterOrDigit(c) || c is '_' or '-');

    /// <summary>Encodes or decodes a text. The key is ASCII, so each character keeps its length in UTF-8.</summary>
    string XorString(string text)
    {
        var result = new StringBuilder(text.Length);
        for (int i = 0; i < text.Length; i++) result.Append((char)(text[i] ^ key[i % key.Length]));
        return result.ToString();
    }
}
