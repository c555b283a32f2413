using System.Text.Json.Serialization;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>What player characters and enemies have in common as designers wrote them.</summary>
public abstract record BaseCharacterConfigSO : Asset
{
    [JsonIgnore] public string CharacterId => Id;

    /// <summary>The name of the model.</summary>
    public string Model { get; init; } = "";

    public IReadOnlyList<CharacterStat> CharacterStats { get; init; } = [];

    /// <summary>The text that is its name.</summary>
    protected abstract string NameId { get; }

    [JsonIgnore] public string CharacterName => LocalizeManager.Get(NameId);

    public string GetSprite() => "Icon_" + Id;
}
