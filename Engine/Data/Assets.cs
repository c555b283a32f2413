using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Kelvara.Engine;

/// <summary>A record of designers' data. Its id is its key in the file.</summary>
public abstract record Asset { [JsonIgnore] public string Id { get; internal set; } = ""; }

/// <summary>A reference to another asset, written as its id.</summary>
public sealed class Ref<T> : Assets.IRef where T : Asset
{
    T? _value;
    public T Value => _value ?? throw new InvalidOperationException("The assets are still loading.");
    public static implicit operator T(Ref<T> r) => r.Value;
    public static implicit operator Ref<T>(T value) => new() { _value = value };
    Type Assets.IRef.Type => typeof(T);
    void Assets.IRef.Set(Asset value) => _value = (T)value;
}

/// <summary>The allowed range of a number.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class BetweenAttribute(double min, double max) : Attribute { public double Min => min; public double Max => max; }

public sealed class AssetException(string message) : Exception(message);

/// <summary>All data assets: one folder for each type, in each file an object of records by id.</summary>
public sealed class Assets
{
    internal interface IRef { Type Type { get; } void Set(Asset value); }
    sealed record Source(string File, byte[] Text);
    sealed record Wanted(IRef Ref, string Id, Source Source, long Offset);

    [ThreadStatic] static Source? _reading;
    [ThreadStatic] static List<Wanted>? _wanted;
    readonly Dictionary<(Type, string), Asset> _all = [];

    public static JsonSerializerOptions Options { get; } = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        AllowOutOfOrderMetadataProperties = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectNullableAnnotations = true,
        WriteIndented = true,
        Converters = { new JsonStringEnumConverter(), new RefConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { Families, Ranges } },
    };

    public T Get<T>(string id) where T : Asset => (T)_all[(typeof(T), id)];
    public IEnumerable<T> All<T>() where T : Asset => _all.Values.OfType<T>();

    /// <summary>Reads every folder, then joins the references. All faults come in one exception.</summary>
    public static Assets Load(string root, params (string Folder, Type Type)[] kinds) => Load(root, Options, kinds);

    internal static Assets Load(string root, JsonSerializerOptions options, params (string Folder, Type Type)[] kinds)
    {
        var assets = new Assets();
        var faults = new List<string>();
        _wanted = [];
        foreach (var (folder, type) in kinds)
        {
            foreach (var file in Directory.GetFiles(Path.Combine(root, folder), "*.json").Order(StringComparer.Ordinal))
            {
                _reading = new(Path.GetRelativePath(root, file), File.ReadAllBytes(file));
                try
                {
                    var records = (System.Collections.IDictionary)JsonSerializer.Deserialize(_reading.Text, typeof(Dictionary<,>).MakeGenericType(typeof(string), type), options)!;
                    foreach (System.Collections.DictionaryEntry e in records)
                    {
                        var a = (Asset)e.Value!;
                        a.Id = (string)e.Key;
                        if (!assets._all.TryAdd((type, a.Id), a)) faults.Add($"{_reading.File}: the id '{a.Id}' is taken.");
                    }
                }
                catch (JsonException e) { faults.Add($"{_reading.File}({e.LineNumber + 1}) {e.Path}: {e.Message.Split(" Path:")[0]}"); }
            }
        }

        if (faults.Count == 0)
        {
            foreach (var w in _wanted)     // a file that failed would make each reference into it a fault
            {
                if (assets._all.TryGetValue((w.Ref.Type, w.Id), out var a)) w.Ref.Set(a);
                else faults.Add($"{w.Source.File}{Place(w.Source.Text, w.Offset)}: there is no {w.Ref.Type.Name} '{w.Id}'.");
            }
        }

        (_wanted, _reading) = (null, null);
        return faults.Count == 0 ? assets : throw new AssetException(string.Join("\n", faults));
    }

    /// <summary>Line and path of a byte offset; only needed for a fault.</summary>
    static string Place(byte[] text, long offset)
    {
        var reader = new Utf8JsonReader(text, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var path = new Stack<(string? Name, int Index)>();
        string? name = null;
        while (reader.Read())
        {
            bool value = reader.TokenType is not (JsonTokenType.PropertyName or JsonTokenType.EndObject or JsonTokenType.EndArray);
            if (value && path.Count > 0 && path.Peek() is { Index: >= 0 } list) { path.Pop(); path.Push(list with { Index = list.Index + 1 }); }
            if (reader.TokenStartIndex >= offset) break;
            if (value && reader.TokenType is not (JsonTokenType.StartObject or JsonTokenType.StartArray)) name = null;
            switch (reader.TokenType)
            {
                case JsonTokenType.PropertyName: name = reader.GetString(); break;
                case JsonTokenType.StartObject: path.Push((name, -1)); name = null; break;
                case JsonTokenType.StartArray: path.Push((name, 0)); name = null; break;
                case JsonTokenType.EndObject or JsonTokenType.EndArray: path.Pop(); break;
            }
        }
        var s = new StringBuilder($"({text.AsSpan(0, (int)offset).Count((byte)'\n') + 1}) $");
        foreach (var (n, i) in path.Reverse()) { if (n != null) s.Append('.').Append(n); if (i > 0) s.Append($"[{i - 1}]"); }
        return (name == null ? s : s.Append('.').Append(name)).ToString();
    }

    /// <summary>Every subclass of an abstract record can stand for it; "type" holds the class name.</summary>
    static void Families(JsonTypeInfo info)
    {
        if (!info.Type.IsAbstract || info.Kind != JsonTypeInfoKind.Object) return;
        info.PolymorphismOptions = new() { TypeDiscriminatorPropertyName = "type", UnknownDerivedTypeHandling = JsonUnknownDerivedTypeHandling.FailSerialization };
        foreach (var t in info.Type.Assembly.GetTypes())
            if (!t.IsAbstract && t.IsSubclassOf(info.Type)) info.PolymorphismOptions.DerivedTypes.Add(new(t, t.Name));
    }

    static void Ranges(JsonTypeInfo info)
    {
        foreach (var p in info.Properties)
        {
            if (p.AttributeProvider?.GetCustomAttributes(typeof(BetweenAttribute), true) is [BetweenAttribute b] && p.Set is { } set)
            {
                p.Set = (o, v) =>
                {
                    if (Convert.ToDouble(v) is var d && (d < b.Min || d > b.Max)) throw new JsonException($"{d} is not between {b.Min} and {b.Max}.");
                    set(o, v);
                };
            }
        }
    }

    sealed class RefConverter : JsonConverterFactory
    {
        public override bool CanConvert(Type t) => t.IsGenericType && t.GetGenericTypeDefinition() == typeof(Ref<>);
        public override JsonConverter CreateConverter(Type t, JsonSerializerOptions o) => (JsonConverter)Activator.CreateInstance(typeof(One<>).MakeGenericType(t.GetGenericArguments()))!;
        sealed class One<T> : JsonConverter<Ref<T>> where T : Asset
        {
            public override Ref<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
            {
                if (reader.TokenType != JsonTokenType.String) throw new JsonException($"An id of {typeof(T).Name} was expected.");
                var r = new Ref<T>();
                _wanted!.Add(new(r, reader.GetString()!, _reading!, reader.TokenStartIndex));
                return r;
            }
            public override void Write(Utf8JsonWriter writer, Ref<T> value, JsonSerializerOptions options) => writer.WriteStringValue(value.Value.Id);
        }
    }
}
