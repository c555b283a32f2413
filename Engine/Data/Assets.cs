using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvara.Engine;

/// <summary>The base of all records loaded from data files. The id is the record's key in its file. Gameplay never modifies an asset.</summary>
public abstract record Asset
{
    [JsonIgnore] public string Id { get; internal set; } = "";
}

/// <summary>A reference to another asset, written as its id.</summary>
public sealed class Ref<T> : IAssetRef where T : Asset
{
    T? value;

    public T Value => value ?? throw new InvalidOperationException("The assets are still loading.");

    public static implicit operator T(Ref<T> r) => r.Value;
    public static implicit operator Ref<T>(T value) => new() { value = value };

    Type IAssetRef.Type => typeof(T);
    void IAssetRef.Set(Asset asset) => value = (T)asset;
}

interface IAssetRef
{
    Type Type { get; }
    void Set(Asset asset);
}

/// <summary>The allowed range of a number.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class BetweenAttribute(double min, double max) : Attribute
{
    public double Min => min;
    public double Max => max;
}

/// <summary>Thrown when data files are invalid. It lists every error with file, line and field.</summary>
public sealed class AssetException(IReadOnlyList<string> faults) : Exception(string.Join("\n", faults))
{
    public IReadOnlyList<string> Faults => faults;
}

/// <summary>Holds all data assets. Each type has its own folder, and each file is a JSON object of records keyed by id.</summary>
public sealed class Assets
{
    readonly Dictionary<(Type Type, string Id), Asset> all = [];

    /// <summary>The JSON options of data files: camelCase names, a "type" property for subclasses, and comments allowed.</summary>
    public static JsonSerializerOptions Options => AssetJson.Options;

    public T Get<T>(string id) where T : Asset => Find<T>(id) ?? throw new KeyNotFoundException($"There is no {typeof(T).Name} '{id}'.");
    public T? Find<T>(string id) where T : Asset => (T?)all.GetValueOrDefault((typeof(T), id));

    /// <summary>Returns all assets of a type, ordered by file name and then by position in the file.</summary>
    public IEnumerable<T> All<T>() where T : Asset => all.Values.OfType<T>();

    /// <summary>Reads every folder and resolves the references. Throws one <see cref="AssetException"/> with all errors.</summary>
    public static Assets Load(string root, params (string Folder, Type Type)[] kinds)
    {
        // PERF: the first record of each type is slow to deserialise, so the files are read in parallel.
        var files = kinds.SelectMany(kind => FilesOf(Path.Combine(root, kind.Folder)).Select(file => (Path: file, kind.Type)))
            .AsParallel().AsOrdered().Select(file => new AssetReader(root, file.Path, file.Type)).ToList();
        var assets = new Assets();
        foreach (var file in files) assets.Add(file);
        // Skip resolving after a parse error, or every reference into the broken file would be reported too.
        if (files.TrueForAll(file => file.Faults.Count == 0))
            foreach (var file in files) file.Join((type, id) => assets.all.GetValueOrDefault((type, id)));
        var faults = files.SelectMany(file => file.Faults).ToList();
        return faults.Count == 0 ? assets : throw new AssetException(faults);
    }

    static IEnumerable<string> FilesOf(string folder) => Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal) : [];

    void Add(AssetReader file)
    {
        foreach (DictionaryEntry entry in file.Records)
        {
            var asset = (Asset)entry.Value!;
            asset.Id = (string)entry.Key;
            if (!all.TryAdd((file.Type, asset.Id), asset)) file.ReportTaken(asset.Id);
        }
    }
}
