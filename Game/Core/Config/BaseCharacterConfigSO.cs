using System.Text.Json.Serialization;

namespace Kelvara.Core;

/// <summary>The config data shared by player characters and enemies.</summary>
public abstract record BaseCharacterConfigSO : Asset
{
    [JsonIgnore] public string CharacterId => Id;

    /// <summary>The name of the model.</summary>
    public string Model { get; init; } = "";

    /// <summary>Base values as written in the content.</summary>
    public IReadOnlyDictionary<CharacterStatType, float> Stats
    {
        get;
        init
        {
            field = value;
            CharacterStats = null!;    // It is made again from the new values.
        }
    } = new Dictionary<CharacterStatType, float>();

    /// <summary>The character's starting stats. They are shared, so copy them before changing anything.</summary>
    [JsonIgnore]
    public IReadOnlyList<CharacterStat> CharacterStats
    {
        get => field ??= [.. Stats.Select(stat => new CharacterStat(stat.Key, StatModifierType.FLAT, GetBaseValue(stat.Key, stat.Value)))];
        init;
    }

    /// <summary>The text id of the character's name.</summary>
    protected abstract string NameId { get; }

    [JsonIgnore] public string CharacterName => Locales.Get(NameId);

    public string GetSprite() => "Icon_" + Id;

    protected virtual float GetBaseValue(CharacterStatType type, float written) => written;
}
