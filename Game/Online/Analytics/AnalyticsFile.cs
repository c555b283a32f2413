using System.Text.Json;

namespace Kelvara.Online;

/// <summary>Appends analytics events to a file in the player's folder, one JSON line for each. Nothing is sent anywhere.
/// A full file replaces the one before it, so at most two exist.</summary>
public sealed class AnalyticsFile(string path, Clock clock)
{
    public const int MaxBytes = 512 * 1024;

    bool isFailing;

    /// <summary>Never throws: a failure is one warning, and the event is lost.</summary>
    public void Write(string name, IReadOnlyDictionary<string, object>? fields, string? user = null)
    {
        try
        {
            var line = new Dictionary<string, object> { ["time"] = clock.UtcNow, ["event"] = name };
            if (user != null) line["user"] = user;
            if (fields != null) line["fields"] = fields;
            Append(JsonSerializer.Serialize(line));
            isFailing = false;
        }
        catch (Exception e)    // of any kind: events are sent from the middle of the rules, which must go on
        {
            if (!isFailing) Log.Warning($"[AnalyticsFile] '{name}' was not written: {e.Message}");
            isFailing = true;
        }
    }

    void Append(string line)
    {
        var file = new FileInfo(path);
        file.Directory!.Create();
        if (file.Exists && file.Length + line.Length >= MaxBytes) File.Move(path, Path.ChangeExtension(path, ".previous.jsonl"), overwrite: true);
        File.AppendAllText(path, line + "\n");
    }
}
