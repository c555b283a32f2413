using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>The extra remarks that the stat info panel shows for extreme values.</summary>
public static class StatRemarks
{
    readonly record struct Remark(Func<float, bool> Fits, string Key);

    // The first matching remark of a stat is used.
    static readonly Dictionary<CharacterStatType, Remark[]> remarks = new()
    {
        [CharacterStatType.HP_REGENERATION] =
        [
            AtMost(-50, "statsdesc.hpRegen_extra_negative50"),
            AtLeast(50, "statsdesc.hpRegen_extra_positive50"),
        ],
        [CharacterStatType.ARMOR] =
        [
            AtLeast(30, "statsdesc.armor_extra_positive30"),
            AtLeast(20, "statsdesc.armor_extra_positive20"),
            AtMost(-50, "statsdesc.armor_extra_negative50"),
            AtMost(-30, "statsdesc.armor_extra_negative30"),
        ],
        [CharacterStatType.EVASION] =
        [
            AtLeast(90, "statsdesc.evasion_extra_positive90"),
            AtLeast(60, "statsdesc.evasion_extra_positive60"),
            AtMost(-40, "statsdesc.evasion_extra_negative40"),
            AtMost(-20, "statsdesc.evasion_extra_negative20"),
        ],
        [CharacterStatType.LIFE_STEAL] =
        [
            AtLeast(101, "statsdesc.lifeSteal_extra_positive101"),
            AtLeast(100, "statsdesc.lifeSteal_extra_positive100"),
            AtMost(-100, "statsdesc.lifeSteal_extra_negative100"),
        ],
        [CharacterStatType.PHYSICAL_DAMAGE] =
        [
            AtLeast(300, "statsdesc.physical_extra_positive300"),
            AtMost(-50, "statsdesc.physical_extra_negative50"),
        ],
        [CharacterStatType.CRIT_CHANCE] =
        [
            AtLeast(100, "statsdesc.critChance_extra_positive100"),
            AtMost(-1, "statsdesc.critChance_extra_negative1"),
        ],
        [CharacterStatType.CRIT_DAMAGE] =
        [
            AtLeast(200, "statsdesc.critDamage_extra_positive200"),
            AtMost(-70, "statsdesc.critDamage_extra_negative70"),
        ],
        [CharacterStatType.IGNORE_ARMOR] =
        [
            AtLeast(50, "statsdesc.ignoreArmor_extra_positive50"),
        ],
        [CharacterStatType.SPELL_DAMAGE] =
        [
            AtLeast(300, "statsdesc.spell_extra_positive300"),
            AtMost(-100, "statsdesc.spell_extra_negative100"),
            AtMost(-50, "statsdesc.spell_extra_negative50"),
        ],
        [CharacterStatType.TRAIL_PRAY] =
        [
            AtLeast(100, "statsdesc.trailPray_extra_positive100"),
            AtMost(-50, "statsdesc.trailPray_extra_negative50"),
        ],
        [CharacterStatType.TRAIL_ECHO] =
        [
            AtLeast(500, "statsdesc.trailEcho_extra_positive500"),
            AtLeast(300, "statsdesc.trailEcho_extra_positive300"),
            AtLeast(200, "statsdesc.trailEcho_extra_positive200"),
            AtLeast(100, "statsdesc.trailEcho_extra_positive100"),
        ],
        [CharacterStatType.ATTACK_SPEED] =
        [
            AtLeast(500, "statsdesc.attackSpeed_extra_positive500"),
            AtLeast(300, "statsdesc.attackSpeed_extra_positive300"),
            AtLeast(200, "statsdesc.attackSpeed_extra_positive200"),
            AtLeast(100, "statsdesc.attackSpeed_extra_positive100"),
            AtMost(-50, "statsdesc.attackSpeed_extra_negative50"),
        ],
        [CharacterStatType.ATTACK_RANGE] =
        [
            AtLeast(100, "statsdesc.attackRange_extra_positive100"),
            AtMost(-50, "statsdesc.attackRange_extra_negative50"),
        ],
        [CharacterStatType.BOUNCE] =
        [
            AtLeast(4, "statsdesc.bounce_extra_positive4"),
            AtLeast(2, "statsdesc.bounce_extra_positive2"),
        ],
        [CharacterStatType.MOVEMENT_SPEED] =
        [
            AtLeast(100, "statsdesc.movementSpeed_extra_positive100"),
            AtMost(-50, "statsdesc.movementSpeed_extra_negative50"),
        ],
        [CharacterStatType.DASH_COOLDOWN] =
        [
            AtLeast(50, "statsdesc.dashCooldown_extra_positive50"),
            AtMost(-50, "statsdesc.dashCooldown_extra_negative50"),
        ],
        [CharacterStatType.DASH_CHARGE] =
        [
            AtLeast(3, "statsdesc.dashCharge_extra_positive3"),
        ],
        [CharacterStatType.DASH_RANGE] =
        [
            AtLeast(10, "statsdesc.dashRange_extra_positive10"),
            AtMost(3, "statsdesc.dashRange_extra_lessthan3"),
        ],
        [CharacterStatType.EXP_GAIN_RATE] =
        [
            AtLeast(50, "statsdesc.exp_extra_positive50"),
            AtMost(-50, "statsdesc.exp_extra_negative50"),
        ],
        [CharacterStatType.NORSE_COIN_GAIN_RATE] =
        [
            AtLeast(50, "statsdesc.norseCoin_extra_positive50"),
            AtMost(-20, "statsdesc.norseCoin_extra_negative20"),
        ],
        [CharacterStatType.LUCK] =
        [
            AtLeast(100, "statsdesc.luck_extra_positive100"),
            AtMost(-100, "statsdesc.luck_extra_negative100"),
        ],
        [CharacterStatType.REVIVALS] =
        [
            AtLeast(4, "statsdesc.revival_extra_positive4"),
            AtLeast(3, "statsdesc.revival_extra_positive3"),
            AtLeast(2, "statsdesc.revival_extra_positive2"),
            AtLeast(1, "statsdesc.revival_extra_positive1"),
        ],
        [CharacterStatType.KNOCKBACK_FORCE] =
        [
            AtLeast(10, "statsdesc.knockback_extra_positive10"),
        ],
        [CharacterStatType.ENEMY_AMOUNT] =
        [
            AtMost(-30, "statsdesc.enemyAmount_extra_negative30"),
            AtLeast(30, "statsdesc.enemyAmount_extra_positive30"),
        ],
        [CharacterStatType.ENEMY_SPEED] =
        [
            AtMost(-20, "statsdesc.enemySpeed_extra_negative20"),
            AtLeast(20, "statsdesc.enemySpeed_extra_positive20"),
        ],
        [CharacterStatType.PICKUP_RANGE] =
        [
            AtMost(2, "statsdesc.pickupRange_extra_lessthan2"),
            AtLeast(7, "statsdesc.pickupRange_extra_positive7"),
        ],
        [CharacterStatType.DISCOUNT_ITEM_SHOP] =
        [
            AtMost(-20, "statsdesc.discount_extra_negative20"),
            AtLeast(40, "statsdesc.discount_extra_positive40"),
        ],
        [CharacterStatType.HEAL_AMPLIFICATION] =
        [
            AtMost(-99, "statsdesc.healAmp_extra_negative99"),
            AtLeast(99, "statsdesc.healAmp_extra_positive99"),
        ],
        [CharacterStatType.DAMAGE_NULLIFIER] =
        [
            AtLeast(3, "statsdesc.damageNull_extra_positive3"),
            Exactly(2, "statsdesc.damageNull_extra_positive2"),
            Exactly(1, "statsdesc.damageNull_extra_positive1"),
        ],
        [CharacterStatType.THORN] =
        [
            AtLeast(1000, "statsdesc.thorn_extra_positive1000"),
            AtLeast(700, "statsdesc.thorn_extra_positive700"),
            AtLeast(500, "statsdesc.thorn_extra_positive500"),
            AtLeast(300, "statsdesc.thorn_extra_positive300"),
        ],
        [CharacterStatType.EXTRA_DAMAGE] =
        [
            AtLeast(90, "statsdesc.extraDamage_extra_positive90"),
            AtLeast(50, "statsdesc.extraDamage_extra_positive50"),
            AtMost(-99, "statsdesc.extraDamage_extra_negative99"),
        ],
        [CharacterStatType.SPLIT_SHOT] =
        [
            AtLeast(6, "statsdesc.splitShot_extra_positive6"),
            AtLeast(4, "statsdesc.splitShot_extra_positive4"),
            AtLeast(2, "statsdesc.splitShot_extra_positive2"),
        ],
        [CharacterStatType.ENEMY_HEALTH] =
        [
            AtLeast(50, "statsdesc.enemyHealth_extra_positive50"),
            AtMost(-50, "statsdesc.enemyHealth_extra_negative50"),
        ],
    };

    /// <summary>Returns the text id of the first matching remark, or the default id if none matches.</summary>
    public static string Find(CharacterStatType type, float value, string defaultKey)
    {
        foreach (var remark in remarks.GetValueOrDefault(type) ?? []) if (remark.Fits(value)) return remark.Key;
        return defaultKey;
    }

    static Remark AtLeast(float limit, string key) => new(value => value >= limit, key);
    static Remark AtMost(float limit, string key) => new(value => value <= limit, key);
    static Remark Exactly(float number, string key) => new(value => value == number, key);
}
