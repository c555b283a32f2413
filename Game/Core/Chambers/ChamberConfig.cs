using System.Text.Json.Serialization;

namespace Kelvara.Core;

/// <summary>The localised name, description and colour of a chamber type.</summary>
public readonly record struct ChamberConfig(MapType Type, Color MainColor)
{
    [JsonIgnore] string TextId => Enum.IsDefined(Type) ? "chamber." + Type.ToString().ToLowerInvariant() : "";

    public string GetLocalizeName() => TextId == "" ? "" : Locales.Get(TextId);
    public string GetLocalizeDescription() => TextId == "" ? "" : Locales.Get(TextId + "_desc");
}
