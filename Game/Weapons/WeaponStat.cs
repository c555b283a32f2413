using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Weapons;

/// <summary>The stats of a weapon including its augments. The first modifier of each stat type becomes that stat's base value.</summary>
public sealed class WeaponStat
{
    public WeaponStat(WeaponConfigSO weapon) => InitializeStats(weapon);

    public float BaseAttackSpeed { get; set; }
    public float CritChance { get; set; }
    public float CritDamage { get; set; }
    public float IgnoreDef { get; set; }
    public float BaseRange { get; set; }
    public float Knockback { get; set; }
    public float Bounce { get; set; }
    public float LifeSteal { get; set; }

    public List<CharacterStat> WeaponStats { get; } = [];

    /// <summary>The current value of each stat.</summary>
    public Dictionary<CharacterStatType, float> LocalStatDic { get; } = [];

    public void InitializeStats(WeaponConfigSO weapon)
    {
        WeaponStats.Clear();
        LocalStatDic.Clear();
        foreach (var modifier in weapon.StatModifiers) AddStatModifier(modifier);
        UpdateBaseFigures();
    }

    public void AddStatModifier(StatModifier modifier)
    {
        if (GetStat(modifier.statType) is { } stat)
        {
            stat.AddModifierStat(modifier);
            LocalStatDic[modifier.statType] = stat.CalculateFinalValue();
            return;
        }

        WeaponStats.Add(new(modifier.statType, modifier.statModifierType, modifier.value));
        LocalStatDic[modifier.statType] = modifier.value;
    }

    /// <summary>Removes a modifier from its stat. A modifier that became the base value cannot be removed.</summary>
    public void RemoveStatModifier(StatModifier modifier)
    {
        if (GetStat(modifier.statType) is not { } stat) return;
        stat.RemoveModifierStat(modifier);
        LocalStatDic[modifier.statType] = stat.CalculateFinalValue();
    }

    public CharacterStat? GetStat(CharacterStatType type)
    {
        foreach (var stat in WeaponStats)
        {
            if (stat.statType == type) return stat;
        }
        return null;
    }

    /// <summary>Returns the value of a stat, or 0 if the weapon does not have that stat.</summary>
    public float GetStatValue(CharacterStatType type) => LocalStatDic.GetValueOrDefault(type);

    public void SetStatValue(CharacterStatType type, float value) => LocalStatDic[type] = value;

    public void UpdateAugmentStat(WeaponAugmentSO augment)
    {
        foreach (var modifier in augment.StatModifiers) AddStatModifier(modifier);
        UpdateBaseFigures();
    }

    public void RemoveAugmentStat(WeaponAugmentSO augment)
    {
        foreach (var modifier in augment.StatModifiers) RemoveStatModifier(modifier);
        UpdateBaseFigures();
    }

    void UpdateBaseFigures()
    {
        BaseAttackSpeed = GetStatValue(CharacterStatType.BASE_ATTACK_SPEED);
        CritChance = GetStatValue(CharacterStatType.CRIT_CHANCE);
        CritDamage = GetStatValue(CharacterStatType.CRIT_DAMAGE);
        IgnoreDef = GetStatValue(CharacterStatType.IGNORE_ARMOR);
        BaseRange = GetStatValue(CharacterStatType.BASE_ATTACK_RANGE);
        Knockback = GetStatValue(CharacterStatType.KNOCKBACK_FORCE);
        Bounce = GetStatValue(CharacterStatType.BOUNCE);
        LifeSteal = GetStatValue(CharacterStatType.LIFE_STEAL);
    }
}
