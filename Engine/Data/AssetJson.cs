using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Kelvara.Engine;

/// <summary>The JSON options for data files, with support for subclasses, number ranges and references by id.</summary>
static class AssetJson
{
    public static JsonSerializerOptions Options { get; } = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        AllowOutOfOrderMetadataProperties = true,
        AllowDuplicateProperties = false,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectNullableAnnotations = true,
        WriteIndented = true,
        Converters = { new JsonStringEnumConverter(), new RefConverter(), new VectorConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { AddFamily, AddRanges } },
    };

    /// <summary>Allows any subclass in place of a record type. The "type" property names the subclass; without it the base type is used.</summary>
    static void AddFamily(JsonTypeInfo info)
    {
        bool isFamily = info.Type.IsAbstract || !info.Type.IsSealed && info.Type.IsSubclassOf(typeof(Asset));
        if (!isFamily || info.Kind != JsonTypeInfoKind.Object) return;
        var members = info.Type.Assembly.GetTypes().Where(type => !type.IsAbstract && !type.IsGenericType && type.IsSubclassOf(info.Type)).ToList();
        if (members.Count == 0 && !info.Type.IsAbstract) return;
        info.PolymorphismOptions = new()
        {
            TypeDiscriminatorPropertyName = "type",
            UnknownDerivedTypeHandling = JsonUnknownDerivedTypeHandling.FailSerialization,
        };
        foreach (var type in members) info.PolymorphismOptions.DerivedTypes.Add(new(type, type.Name));
    }

    static void AddRanges(JsonTypeInfo info)
    {
        foreach (var property in info.Properties)
        {
            if (property.AttributeProvider?.GetCustomAttributes(typeof(BetweenAttribute), true) is not [BetweenAttribute range]) continue;
            var type = typeof(RangeConverter<>).MakeGenericType(property.PropertyType);
            property.CustomConverter = (JsonConverter)Activator.CreateInstance(type, range.Min, range.Max)!;
        }
    }

    sealed class RangeConverter<T>(double min, double max) : JsonConverter<T>
    {
        public override T? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            T? value;
            try { value = JsonSerializer.Deserialize<T>(ref reader, options); }
            // Strip the inner path, so that the serializer adds the full one.
            catch (JsonException e) { throw new JsonException(e.Message.Split(" Path:")[0]); }
            if (value != null && Convert.ToDouble(value, CultureInfo.InvariantCulture) is var number && (number < min || number > max))
                throw new JsonException($"{number} is not between {min} and {max}.");
            return value;
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => JsonSerializer.Serialize(writer, value, options);
    }

    sealed class RefConverter : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Ref<>);

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(OneRef<>).MakeGenericType(type.GetGenericArguments()))!;
    }

    sealed class OneRef<T> : JsonConverter<Ref<T>> where T : Asset
    {
        public override Ref<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.String) throw new JsonException($"An id of {typeof(T).Name} was expected.");
            var reference = new Ref<T>();
            AssetReader.Note(reference, reader.GetString()!, reader.TokenStartIndex);
            return reference;
        }

        public override void Write(Utf8JsonWriter writer, Ref<T> value, JsonSerializerOptions options) => writer.WriteStringValue(value.Value.Id);
    }
}
