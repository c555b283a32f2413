using System.Text.Json.Serialization;

namespace Kelvara.Core;

public enum StatModifierType { FLAT = 0, PERCENT = 1 }

/// <summary>A flat or percent change to a stat, where PERCENT 10 means 10%. One
/// loaded from content has no id, so it cannot be removed once added.</summary>
public struct StatModifier
{
    Guid _id;
    [JsonInclude] public CharacterStatType statType;
    [JsonInclude] public StatModifierType statModifierType;
    [JsonInclude] public float value;

    public StatModifier(CharacterStatType statType, StatModifierType statModifierType, float value)
    {
        _id = Guid.NewGuid();
        this.statType = statType;
        this.statModifierType = statModifierType;
        this.value = value;
    }

    /// <summary>The id by which the modifier is removed. A modifier that was loaded from content gets one on first access.</summary>
    [JsonIgnore]
    public Guid Id
    {
        get
        {
            if (_id == Guid.Empty) _id = Guid.NewGuid();
            return _id;
        }
    }

    /// <summary>Returns the modifiers with ids assigned, so that their copies can be added and later removed.</summary>
    public static IReadOnlyList<StatModifier> Identify(IReadOnlyList<StatModifier> written)
    {
        var known = written.ToArray();
        for (int i = 0; i < known.Length; i++) _ = known[i].Id;
        return known;
    }

    /// <summary>Adds another modifier's value to this one, as a flat amount or a percentage depending on the other's type.</summary>
    public void AddStat(StatModifier stat)
    {
        if (stat.statModifierType == StatModifierType.FLAT) value += stat.value;
        else if (stat.statModifierType == StatModifierType.PERCENT) value += value * stat.value / 100;
    }

    /// <summary>Scales this modifier by a percent modification.</summary>
    public void ApplyModificationStat(StatModifier modStat)
    {
        if (modStat.statModifierType == StatModifierType.FLAT) Log.Error("Modification stat shouldn't be flat type");
        else if (modStat.statModifierType == StatModifierType.PERCENT) value += value * modStat.value / 100;
    }

    public override readonly string ToString() =>
        $"StatModifier [statType={statType}, statModifierType={statModifierType}, value={value}]";
}
