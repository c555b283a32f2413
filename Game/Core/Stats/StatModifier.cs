using System.Text.Json.Serialization;

namespace Kelvara.Core;

public enum StatModifierType { FLAT = 0, PERCENT = 1 }

/// <summary>One change of a stat. PERCENT 10 means 10 %. Read from content it has no identity: what it adds stays.</summary>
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

    /// <summary>By this it is found again and removed. One that was never built gets its identity when first asked.</summary>
    [JsonIgnore]
    public Guid Id
    {
        get
        {
            if (_id == Guid.Empty) _id = Guid.NewGuid();
            return _id;
        }
    }

    /// <summary>For definitions whose modifiers come and go: each gets an identity that its copies share.</summary>
    public static IReadOnlyList<StatModifier> Identify(IReadOnlyList<StatModifier> written)
    {
        var known = written.ToArray();
        for (int i = 0; i < known.Length; i++) _ = known[i].Id;
        return known;
    }

    /// <summary>Folds another modifier into this one, by the other's own type.</summary>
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
