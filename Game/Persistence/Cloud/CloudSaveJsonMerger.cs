namespace Kelvara.Persistence;

/// <summary>Merges any number of save documents in their JSON form.</summary>
public static class CloudSaveJsonMerger
{
    static readonly JsonSerializer serializer = new();

    /// <summary>Skips what is empty or cannot be read. Returns null when nothing is left, or when the merge fails.</summary>
    public static string? MergeJsonPayloads(IEnumerable<string?> payloads)
    {
        try
        {
            GameData? merged = null;
            foreach (string? payload in payloads) merged = GameDataMerger.Merge(merged, Parse(payload));
            return merged == null ? null : serializer.Serialize(merged);
        }
        catch (Exception e)    // Catch everything: a damaged document can be valid JSON and still break the merge.
        {
            Log.Error($"[CloudSaveJsonMerger] Merge failed: {e.Message}");
            return null;
        }
    }

    static GameData? Parse(string? payload)
    {
        try
        {
            return serializer.Deserialize<GameData>(payload ?? "");
        }
        catch (Exception e)
        {
            Log.Warning($"[CloudSaveJsonMerger] Skipping unparseable payload: {e.Message}");
            return null;
        }
    }
}
