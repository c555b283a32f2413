using System.Text.Json.Serialization;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>What player characters and enemies have in common as designers wrote them.</summary>
public abstract record BaseCharacterConfigSO : Asset
{
    [JsonIgnore] public string CharacterId => Id;

    /// <summary>The name of the model.</summary>
    public string Model { get; init; } = "";

    /// <summary>Base values as written in the content.</summary>
    public IReadOnlyDictionary<CharacterStatType, float> Stats { get; init; } = new Dictionary<CharacterStatType, float>();

    /// <summary>The stats with which a life begins. Copy them, never change them.</summary>
    [JsonIgnore]
    public IReadOnlyList<CharacterStat> CharacterStats
    {
        get => field ??= [.. Stats.Select(stat => new CharacterStat(stat.Key, StatModifierType.FLAT, GetBaseValue(stat.Key, stat.Value)))];
        init;
    }

    /// <summary>The text that is its name.</summary>
    protected abstract string NameId { get; }

    [JsonIgnore] public string CharacterName => LocalizeManager.Get(NameId);

    public string GetSprite() => "Icon_" + Id;

    protected virtual float GetBaseValue(CharacterStatType type, float written) => written;
}
