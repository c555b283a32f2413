namespace Kelvara.Weapons;

/// <summary>A weapon's stats for display in a panel. Not placed in any scene.</summary>
public sealed class WeaponShowStat(float damage, float attackSpeed, float critChance, float critDamage,
    float ignoreDef, float range, float knockback, float lifeSteal)
{
    public float Damage { get; set; } = damage;
    public float AttackSpeed { get; set; } = attackSpeed;
    public float CritChance { get; set; } = critChance;
    public float CritDamage { get; set; } = critDamage;
    public float IgnoreDef { get; set; } = ignoreDef;
    public float Range { get; set; } = range;
    public float Knockback { get; set; } = knockback;
    public float LifeSteal { get; set; } = lifeSteal;
}

/// <summary>Bonuses that are added to a weapon's stats. Not placed in any scene.</summary>
public sealed class AddtionWeaponStatData
{
    public float addAtkSpd, addCritChance, addCritDmg, addIgnoreDef, addRange, addBounce, addLifeSteal;

    public AddtionWeaponStatData() { }

    public AddtionWeaponStatData(AddtionWeaponStatData other)
    {
        addAtkSpd = other.addAtkSpd;
        addCritChance = other.addCritChance;
        addCritDmg = other.addCritDmg;
        addIgnoreDef = other.addIgnoreDef;
        addRange = other.addRange;
        addBounce = other.addBounce;
        addLifeSteal = other.addLifeSteal;
    }
}
