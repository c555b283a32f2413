using System.Text.Json.Serialization;
using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>The definition of a fate, and also an offer of it. Saved runs store locked offers in this form.</summary>
public sealed class FateDetails
{
    [JsonInclude] public string Name = "";
    [JsonInclude] public string Id = "";
    [JsonInclude] public bool Repeatable;
    [JsonInclude] public List<string> Description = [];    // One text id for each level.

    /// <summary>The god that offers this copy.</summary>
    [JsonIgnore] public GodType Type { get; set; }

    /// <summary>0 for a new fate, 1 for the upgrade of an owned one.</summary>
    [JsonIgnore] public int Level { get; set; }

    [JsonIgnore] public string LocalizedName => Locales.Get(Name);
    [JsonIgnore] public List<string> LocalizedDescription => Description.ConvertAll(Locales.Get);

    public string LevelToString() => Tools.NumberToRomanNumeral(Level);

    public FateDetails DeepClone()
    {
        var copy = (FateDetails)MemberwiseClone();
        copy.Description = [.. Description ?? []];
        return copy;
    }
}
