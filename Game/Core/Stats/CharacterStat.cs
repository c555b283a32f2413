using System.Text.Json.Serialization;

namespace Kelvara.Core;

/// <summary>One stat of a character: a base value and its modifiers.</summary>
public sealed class CharacterStat
{
    [JsonInclude] public CharacterStatType statType;
    [JsonInclude] public StatModifierType modifierType;    // How this stat is applied to other values; it does not affect its own sum.
    [JsonInclude] public float baseValue;
    [JsonInclude] public List<StatModifier> statModifiers = [];

    public CharacterStat() { }

    public CharacterStat(CharacterStat other) : this(other.statType, other.modifierType, other.baseValue) =>
        statModifiers = [.. other.statModifiers];

    public CharacterStat(CharacterStatType statType, StatModifierType modifierType, float baseValue)
    {
        this.statType = statType;
        this.modifierType = modifierType;
        this.baseValue = baseValue;
    }

    public void AddModifierStat(StatModifier modifier)
    {
        if (modifier.statType == statType) statModifiers.Add(modifier);
        else Log.Error($"Can't Add {modifier.statType} because not found in {statType}");
    }

    public void RemoveModifierStat(StatModifier modifier)
    {
        var id = modifier.Id;
        statModifiers.RemoveAll(m => m.Id == id);
    }

    public void ClearModifierStat() => statModifiers.Clear();

    /// <summary>Takes the final value of another stat as its base, and has no modifiers of its own.</summary>
    public void ResetTo(CharacterStat other)
    {
        statType = other.statType;
        modifierType = other.modifierType;
        baseValue = other.CalculateFinalValue();
        statModifiers.Clear();
    }

    /// <summary>Returns base plus flat modifiers, changed by the summed percent modifiers as a percentage of that total's magnitude.</summary>
    public float CalculateFinalValue()
    {
        float flat = 0, percent = 0;
        foreach (var m in statModifiers)
        {
            if (m.statModifierType == StatModifierType.FLAT) flat += m.value;
            else if (m.statModifierType == StatModifierType.PERCENT) percent += m.value;
        }

        float sum = baseValue + flat;
        return sum + percent / 100 * Math.Abs(sum);
    }
}
