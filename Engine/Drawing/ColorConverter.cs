using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvara.Engine.Drawing;

/// <summary>Reads and writes colours in JSON as "#FF8A1F", or with alpha as "#FF8A1F80".</summary>
sealed class ColorConverter : JsonConverter<Color>
{
    public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        string text = reader.TokenType == JsonTokenType.String ? reader.GetString()! : "";
        if (text.Length is not (7 or 9) || text[0] != '#'
            || !uint.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
        {
            throw new JsonException("A colour such as \"#FF8A1F\" was expected.");
        }

        return text.Length == 7 ? Color.Hex(value) : Color.Hex(value >> 8, (value & 255) / 255f);
    }

    public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.A < 1 ? $"{value.ToHex()}{Color.Byte(value.A):X2}" : value.ToHex());
}
