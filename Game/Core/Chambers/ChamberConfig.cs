using System.Text.Json.Serialization;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The localised name, description and colour of a chamber type.</summary>
public readonly record struct ChamberConfig(MapType Type, Color MainColor)
{
    [JsonIgnore] string TextId => Enum.IsDefined(Type) ? "chamber." + Type.ToString().ToLowerInvariant() : "";

    public string GetLocalizeName() => TextId == "" ? "" : LocalizeManager.Get(TextId);
    public string GetLocalizeDescription() => TextId == "" ? "" : LocalizeManager.Get(TextId + "_desc");
}
