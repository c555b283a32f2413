using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Kelvara.Core;
using Json = System.Text.Json.JsonSerializer;

namespace Kelvara.Persistence;

/// <summary>Turns save documents into text and back.</summary>
public interface ISerializer
{
    string Serialize<T>(T value);
    T? Deserialize<T>(string text);
}

/// <summary>The JSON format of save files and cloud copies. Existing saves depend on every detail of it.</summary>
public sealed class JsonSerializer : ISerializer
{
    static readonly JsonSerializerOptions form = new()
    {
        WriteIndented = true,
        NewLine = "\n",
        PropertyNameCaseInsensitive = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new FloatConverter(), new DoubleConverter(), new EnumConverter(), new StatTableConverter() },
        TypeInfoResolver = new PrivateContractResolver(),
    };

    public string Serialize<T>(T value) => Json.Serialize(value, form);
    public T? Deserialize<T>(string text) => string.IsNullOrEmpty(text) ? default : Json.Deserialize<T>(text, form);

    /// <summary>Writes a formatted number so that it always has a decimal point or an exponent. NaN and infinity are written as strings.</summary>
    static void Write(Utf8JsonWriter writer, string number, bool isFinite)
    {
        if (!isFinite) writer.WriteStringValue(number);
        else writer.WriteRawValue(number.AsSpan().ContainsAny('.', 'E') ? number : number + ".0");
    }

    sealed class FloatConverter : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String ? float.Parse(reader.GetString()!, CultureInfo.InvariantCulture) : reader.GetSingle();

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) =>
            JsonSerializer.Write(writer, value.ToString("R", CultureInfo.InvariantCulture), float.IsFinite(value));
    }

    sealed class DoubleConverter : JsonConverter<double>
    {
        public override double Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.String ? double.Parse(reader.GetString()!, CultureInfo.InvariantCulture) : reader.GetDouble();

        public override void Write(Utf8JsonWriter writer, double value, JsonSerializerOptions options) =>
            JsonSerializer.Write(writer, value.ToString("R", CultureInfo.InvariantCulture), double.IsFinite(value));
    }

    /// <summary>Stores stat values keyed by stat name. Names that this version does not know are skipped.</summary>
    sealed class StatTableConverter : JsonConverter<Dictionary<CharacterStatType, float>>
    {
        public override Dictionary<CharacterStatType, float> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var stats = new Dictionary<CharacterStatType, float>();
            foreach (var (name, value) in Json.Deserialize<Dictionary<string, float>>(ref reader, options)!)
            {
                if (Enum.TryParse(name, out CharacterStatType stat) && Enum.IsDefined(stat)) stats[stat] = value;
            }

            return stats;
        }

        public override void Write(Utf8JsonWriter writer, Dictionary<CharacterStatType, float> stats, JsonSerializerOptions options) =>
            Json.Serialize(writer, stats.ToDictionary(stat => stat.Key.ToString(), stat => stat.Value), options);
    }

    /// <summary>Writes enums as numbers, but as names when they are dictionary keys. Both forms can be read.</summary>
    sealed class EnumConverter : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsEnum;

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type))!;

        sealed class Of<T> : JsonConverter<T> where T : struct, Enum
        {
            public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
                reader.TokenType == JsonTokenType.String ? Parse(reader.GetString()!) : (T)Enum.ToObject(type, reader.GetInt32());

            public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Parse(reader.GetString()!);
            public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteNumberValue(Convert.ToInt32(value));
            public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
                writer.WritePropertyName(value.ToString());

            static T Parse(string name) => Enum.TryParse<T>(name, out var value) ? value : throw new JsonException($"There is no {typeof(T).Name} '{name}'.");
        }
    }
}

/// <summary>Serialises the game's own types by their public and private fields, in declaration order.</summary>
public sealed class PrivateContractResolver : DefaultJsonTypeInfoResolver
{
    public override JsonTypeInfo GetTypeInfo(Type type, JsonSerializerOptions options)
    {
        // Types from other assemblies and enums use the default contract.
        if (type.Assembly != typeof(GameData).Assembly || type.IsEnum) return base.GetTypeInfo(type, options);

        var info = JsonTypeInfo.CreateJsonTypeInfo(type, options);
        info.CreateObject = () => CreateEmpty(type);
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            if (field.IsDefined(typeof(NotStoredAttribute))) continue;
            var member = info.CreateJsonPropertyInfo(field.FieldType, field.Name);
            member.Get = field.GetValue;
            member.Set = field.SetValue;
            info.Properties.Add(member);
        }

        return info;
    }

    /// <summary>Creates an object without running its constructor. Fields missing from the save stay empty until the document is validated.</summary>
    static object CreateEmpty(Type type)
    {
        object empty = RuntimeHelpers.GetUninitializedObject(type);
        if (empty is AllTimeProgressionData statistics) statistics.LowestDamageTaken = float.MaxValue;
        return empty;
    }
}
