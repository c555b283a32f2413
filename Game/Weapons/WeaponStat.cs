using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Weapons;

/// <summary>The stats of a weapon with its augments: one of each kind, the first modifier of a kind being its base.</summary>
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

    /// <summary>The value of each stat now.</summary>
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

    /// <summary>A modifier that has become a base stays.</summary>
    public void RemoveStatModifier(StatModifier modifier)
    {
        if (GetStat(modifier.statType) is not { } stat) return;
        stat.RemoveModifierStat(modifier);
        LocalStatDic[modifier.statType] = stat.CalculateFinalValue();
    }

    public CharacterStat? GetStat(CharacterStatType type)
    {
        foreach (var stat in WeaponStats) if (stat.statType == type) return stat;
        return null;
    }

    /// <summary>0 for a stat that the weapon lacks.</summary>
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
