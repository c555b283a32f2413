using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvara.Engine;

/// <summary>Reads and writes vectors as JSON arrays, such as [1, 0.5] and [1, 0.5, 2].</summary>
sealed class VectorConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type == typeof(Vector2) || type == typeof(Vector3);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) => type == typeof(Vector2)
        ? new OneVector<Vector2>(2, v => new(v[0], v[1]), v => [v.X, v.Y])
        : new OneVector<Vector3>(3, v => new(v[0], v[1], v[2]), v => [v.X, v.Y, v.Z]);

    sealed class OneVector<T>(int length, Func<float[], T> read, Func<T, float[]> write) : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader, options) is { } values && values.Length == length
                ? read(values)
                : throw new JsonException($"{length} numbers in brackets were expected.");

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => JsonSerializer.Serialize(writer, write(value), options);
    }
}
