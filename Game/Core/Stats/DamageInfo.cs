using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Core;

public enum DamageCauseType { DEFAULT = 0, LAVA = 1, ROCK = 2, TRAP = 3 }

/// <summary>Describes one hit: its damage, attacker and flags. It is a struct, so a listener that modifies it changes only its own copy.</summary>
public struct DamageInfo
{
    public BaseCharacter? character;    // the attacker
    public Vector3 damagePosition;    // the origin of the knockback; if zero, the enemy's own target is used
    public float damage;
    public float knockback;
    public float lifeStealChance;    // chance in percent; -1 disables life steal
    public float ignoreArmor;           // chance in percent
    public float critChance;
    public float critDamage;            // extra damage in percent
    public bool isGodSkill;
    public bool isWeapon;
    public bool isCriticalHit;
    public bool isIgnoreArmor;
    public bool isEvadable;
    public bool isBlockable;
    public bool isIgnoreInvulnerability;    // also bypasses the shield
    public bool isGiveInvulnerability;
    public bool isFixedDamageValue;
    public HitVFXInfo? hitVFXInfo;
    public BaseStatusEffectSO? statusEffectSO;
    public float statusEffectTime;
    public bool isIgnoreNulltifier;
    public DamageCauseType damageCauseType;

    /// <summary>Creates a hit. By default it can be evaded and blocked, and makes the player briefly invulnerable.</summary>
    public DamageInfo(BaseCharacter? character = null, float damage = 0, float knockback = 0, float lifeStealChance = -1,
        float ignoreArmor = 0, bool isGodSkill = false, float critChance = 0, float critDamage = 0, bool isCriticalHit = false,
        HitVFXInfo? hitVFXInfo = null, bool isIgnoreArmor = false, Vector3 damagePosition = default, bool isEvadable = true,
        bool isBlockable = true, bool isIgnoreInvulnerability = false, bool isGiveInvulnerability = true,
        bool isFixedDamageValue = false, BaseStatusEffectSO? statusEffectSO = null, float statusEffectTime = 0,
        bool isWeapon = false, bool isIgnoreNulltifier = false, DamageCauseType damageCauseType = DamageCauseType.DEFAULT)
    {
        this.character = character;
        this.damagePosition = damagePosition;
        this.damage = damage;
        this.knockback = knockback;
        this.lifeStealChance = lifeStealChance;
        this.ignoreArmor = ignoreArmor;
        this.critChance = critChance;
        this.critDamage = critDamage;
        this.isGodSkill = isGodSkill;
        this.isWeapon = isWeapon;
        this.isCriticalHit = isCriticalHit;
        this.isIgnoreArmor = isIgnoreArmor;
        this.isEvadable = isEvadable;
        this.isBlockable = isBlockable;
        this.isIgnoreInvulnerability = isIgnoreInvulnerability;
        this.isGiveInvulnerability = isGiveInvulnerability;
        this.isFixedDamageValue = isFixedDamageValue;
        this.hitVFXInfo = hitVFXInfo;
        this.statusEffectSO = statusEffectSO;
        this.statusEffectTime = statusEffectTime;
        this.isIgnoreNulltifier = isIgnoreNulltifier;
        this.damageCauseType = damageCauseType;
    }

    // Without this constructor, `new DamageInfo()` would zero all fields instead of using the defaults above.
    public DamageInfo() : this(character: null) { }

    /// <summary>Copies a hit but resets its cause to DEFAULT. Use plain assignment to keep the cause.</summary>
    public DamageInfo(DamageInfo other)
    {
        this = other;
        damageCauseType = DamageCauseType.DEFAULT;
    }

    public void AddStat(DamageInfo other)
    {
        damage += other.damage;
        knockback += other.knockback;
        lifeStealChance += other.lifeStealChance;
        ignoreArmor += other.ignoreArmor;
    }

    public override readonly string ToString() =>
        "DamageInfo(\n" +
        $"  Character: {character.Alive()?.Object.Name ?? "null"},\n" +
        $"  Damage: {damage},\n" +
        $"  Knockback: {knockback},\n" +
        $"  LifeStealChance: {lifeStealChance},\n" +
        $"  IgnoreArmor: {ignoreArmor},\n" +
        $"  IsGodSkill: {isGodSkill},\n" +
        $"  CritChance: {critChance},\n" +
        $"  CritDamage: {critDamage},\n" +
        $"  IsCriticalHit: {isCriticalHit},\n" +
        $"  IsIgnoreArmor: {isIgnoreArmor},\n" +
        $"  DamagePosition: {damagePosition},\n" +
        $"  IsEvadable: {isEvadable},\n" +
        $"  IsBlockable: {isBlockable},\n" +
        $"  IsIgnoreInvulnerability: {isIgnoreInvulnerability},\n" +
        $"  IsGiveInvulnerability: {isGiveInvulnerability},\n" +
        $"  IsFixedDamageValue: {isFixedDamageValue},\n" +
        $"  StatusEffect: {statusEffectSO?.Id ?? "null"},\n" +
        $"  StatusEffectTime: {statusEffectTime},\n" +
        $"  IsWeapon: {isWeapon},\n" +
        $"  HitVFX: {hitVFXInfo?.ToString() ?? "null"}\n" +
        $"  DamageCauseType: {damageCauseType}\n)";
}

/// <summary>A damage modifier attached to an enemy. The result of <paramref name="func"/> is added to each hit that the enemy takes.</summary>
public readonly struct ModifierDamageInfo(bool isOnceTime, Func<DamageInfo, EnemyCharacter, DamageInfo> func)
{
    public readonly bool isOnceTime = isOnceTime;
    public readonly Func<DamageInfo, EnemyCharacter, DamageInfo> func = func;
}
