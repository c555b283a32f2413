using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelvara.Engine;

/// <summary>Reads a data file and collects its errors. After each error it removes the bad value and parses the record again, so that designers see
/// all errors at once.</summary>
sealed class AssetReader
{
    const int MostFaults = 100;

    readonly record struct Wanted(IAssetRef Reference, string Id, long Offset);

    [ThreadStatic] static AssetReader? active;

    static readonly JsonDocumentOptions loose = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly List<Wanted> wanted = [];
    readonly string file;
    readonly byte[] text;

    public AssetReader(string root, string path, Type type)
    {
        file = Path.GetRelativePath(root, path);
        text = File.ReadAllBytes(path);
        Type = type;
        active = this;
        try
        {
            var records = typeof(Dictionary<,>).MakeGenericType(typeof(string), type);
            Records = (IDictionary?)JsonSerializer.Deserialize(text, records, AssetJson.Options) ?? Records;
        }
        catch (Exception e) when (e is JsonException or NotSupportedException) { CollectFaults(type, e); }
        finally { active = null; }
    }

    public Type Type { get; }
    /// <summary>The records by id. Empty when the file could not be parsed.</summary>
    public IDictionary Records { get; } = new Hashtable();
    public List<string> Faults { get; } = [];

    public void ReportTaken(string id) => Faults.Add($"{file}: the id '{id}' is taken.");

    public void Join(Func<Type, string, Asset?> find)
    {
        foreach (var w in wanted)
        {
            if (find(w.Reference.Type, w.Id) is { } asset)
            {
                w.Reference.Set(asset);
                continue;
            }
            var (line, path) = new JsonPlaces(text).At(w.Offset);
            Faults.Add($"{file}({line}) {path}: there is no {w.Reference.Type.Name} '{w.Id}'.");
        }
    }

    internal static void Note(IAssetRef reference, string id, long offset) => active?.wanted.Add(new(reference, id, offset));

    void CollectFaults(Type type, Exception first)
    {
        int before = Faults.Count;
        JsonObject? records = null;
        try { records = JsonNode.Parse(text, documentOptions: loose) as JsonObject; }
        catch (JsonException) { }    // Not valid JSON; the first exception has the position.
        var places = new JsonPlaces(text);
        if (records != null && !HasDuplicates(records))
            foreach (var (id, record) in records.ToArray()) CollectFaults(records, id, type, places);
        if (Faults.Count == before) Add(places, PathOf(first), first, (first as JsonException)?.LineNumber + 1);
    }

    void CollectFaults(JsonObject records, string id, Type type, JsonPlaces places)
    {
        var taken = new Dictionary<string, int>();    // Counts the items removed from each list, to recover original indexes.
        while (Faults.Count < MostFaults && records.ContainsKey(id))
        {
            try
            {
                if (records[id].Deserialize(type, AssetJson.Options) == null) throw new JsonException("The record is empty.");
                return;
            }
            catch (Exception e) when (e is JsonException or NotSupportedException)
            {
                var path = PathOf(e);
                path.Insert(0, id);
                Add(places, Original(path, taken), e);
                if (!TakeOut(records, path, taken)) return;
            }
        }
    }

    void Add(JsonPlaces places, List<string> path, Exception e, long? line = null) =>
        Faults.Add($"{file}({line ?? places.LineOf(path)}) {JsonPlaces.Write(path)}: {e.Message.Split(" Path:")[0]}");

    /// <summary>Removes the value at the path and returns whether it could. A bad "type" removes the whole object that it belongs to.</summary>
    static bool TakeOut(JsonObject records, List<string> path, Dictionary<string, int> taken)
    {
        if (path[^1] == "type") path.RemoveAt(path.Count - 1);
        JsonNode? parent = records;
        foreach (string step in path.SkipLast(1)) parent = parent is JsonArray list ? list[int.Parse(step)] : parent?[step];
        if (parent is JsonObject o) return o.Remove(path[^1]);
        if (parent is not JsonArray array) return false;
        array.RemoveAt(int.Parse(path[^1]));
        string place = JsonPlaces.Write(Original(path.SkipLast(1), taken));
        taken[place] = taken.GetValueOrDefault(place) + 1;
        return true;
    }

    /// <summary>Converts a path to the list indexes of the original file, before any items were removed.</summary>
    static List<string> Original(IEnumerable<string> path, Dictionary<string, int> taken)
    {
        var original = new List<string>();
        foreach (string step in path) original.Add(taken.TryGetValue(JsonPlaces.Write(original), out int before) ? $"{int.Parse(step) + before}" : step);
        return original;
    }

    static bool HasDuplicates(JsonObject records)
    {
        try
        {
            _ = records.Count;
            return false;
        }
        catch (ArgumentException) { return true; }
    }

    static List<string> PathOf(Exception e)
    {
        string path = (e as JsonException)?.Path ?? "$";
        int said = e.Message.IndexOf(" Path: ", StringComparison.Ordinal);
        if (e is NotSupportedException && said >= 0) path = e.Message[(said + 7)..].Split(" |")[0];
        return JsonPlaces.Read(path);
    }
}
