using System.Text.Json.Serialization;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>How a kind of chamber is named and coloured.</summary>
public readonly record struct ChamberConfig(MapType Type, Color MainColor)
{
    [JsonIgnore] string TextId => Enum.IsDefined(Type) ? "chamber." + Type.ToString().ToLowerInvariant() : "";

    public string GetLocalizeName() => TextId == "" ? "" : LocalizeManager.Get(TextId);
    public string GetLocalizeDescription() => TextId == "" ? "" : LocalizeManager.Get(TextId + "_desc");
}
