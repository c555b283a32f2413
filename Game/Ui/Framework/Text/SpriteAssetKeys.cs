using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>The tags that put icons of money and stats into a text.</summary>
public static class SpriteAssetKeys
{
    public const string Damage_Ignore = "<sprite name=ignore>";
    public const string Damage_Crit = "<sprite name=crit>";
    public const string Damage_IgnoreCrit = "<sprite name=ignore_crit>";
    public const string GameInfo_NorseCoin = "<sprite name=GameInfo_NorseCoin>";
    public const string GameInfo_LevelUp = "<sprite name=GameInfo_LevelUp>";
    public const string GameInfo_CoinBag = "<sprite name=GameInfo_CoinBag>";
    public const string GameInfo_ExpBag = "<sprite name=GameInfo_ExpBag>";
    public const string GameInfo_TreasureBox = "<sprite name=GameInfo_TreasureBox>";
    public const string GameInfo_Fertilizer = "<sprite name=GameInfo_Fertilizer>";
    public const string GameInfo_Reroll = "<sprite name=GameInfo_Reroll>";
    public const string GameInfo_Exp = "<sprite name=GameInfo_Exp>";
    public const string GameInfo_MaxHp = "<sprite name=GameInfo_MaxHp>";
    public const string GameInfo_HpRegen = "<sprite name=GameInfo_HpRegen>";
    public const string GameInfo_LifeSteal = "<sprite name=GameInfo_LifeSteal>";
    public const string GameInfo_ExtraDamage = "<sprite name=GameInfo_ExtraDamage>";
    public const string GameInfo_PhysicalDamage = "<sprite name=GameInfo_PhysicalDamage>";
    public const string GameInfo_SpellDamage = "<sprite name=GameInfo_SpellDamage>";
    public const string GameInfo_AttackSpeed = "<sprite name=GameInfo_AttackSpeed>";
    public const string GameInfo_Armor = "<sprite name=GameInfo_Armor>";
    public const string GameInfo_Thorn = "<sprite name=GameInfo_Thorn>";
    public const string GameInfo_Evasion = "<sprite name=GameInfo_Evasion>";
    public const string GameInfo_MovementSpeed = "<sprite name=GameInfo_MovementSpeed>";
    public const string GameInfo_DashCharge = "<sprite name=GameInfo_DashCharge>";
    public const string GameInfo_CritChance = "<sprite name=GameInfo_CritChance>";
    public const string GameInfo_CritDamage = "<sprite name=GameInfo_CritDamage>";
    public const string GameInfo_IgnoreArmor = "<sprite name=GameInfo_IgnoreArmor>";
    public const string GameInfo_TrailPray = "<sprite name=GameInfo_TrailPray>";
    public const string GameInfo_TrailEcho = "<sprite name=GameInfo_TrailEcho>";
    public const string GameInfo_Luck = "<sprite name=GameInfo_Luck>";
    public const string GameInfo_Revivals = "<sprite name=GameInfo_Revivals>";
    public const string GameInfo_EnemyAmount = "<sprite name=GameInfo_EnemyAmount>";
    public const string GameInfo_EnemySpeed = "<sprite name=GameInfo_EnemySpeed>";
    public const string GameInfo_EnemyHealth = "<sprite name=GameInfo_EnemyHealth>";
    public const string GameInfo_KnockbackForce = "<sprite name=GameInfo_KnockbackForce>";
    public const string GameInfo_AttackRange = "<sprite name=GameInfo_AttackRange>";
    public const string GameInfo_Bounce = "<sprite name=GameInfo_Bounce>";
    public const string GameInfo_SplitShot = "<sprite name=GameInfo_SplitShot>";
    public const string GameInfo_DamageNullifier = "<sprite name=GameInfo_DamageNullifier>";
    public const string GameInfo_DashCooldown = "<sprite name=GameInfo_DashCooldown>";
    public const string GameInfo_DashRange = "<sprite name=GameInfo_DashRange>";
    public const string GameInfo_PickupRange = "<sprite name=GameInfo_PickupRange>";
    public const string GameInfo_ExpGainRate = "<sprite name=GameInfo_ExpGainRate>";
    public const string GameInfo_NorseCoinGainRate = "<sprite name=GameInfo_NorseCoinGainRate>";
    public const string GameInfo_Discount = "<sprite name=GameInfo_Discount>";
    public const string GameInfo_HealAmp = "<sprite name=GameInfo_HealAmp>";
    public const string GameInfo_Shield = "<sprite name=GameInfo_Shield>";

    public static readonly IReadOnlyDictionary<UICurrencyType, string> CurrencyIconLookUp = new Dictionary<UICurrencyType, string>
    {
        [UICurrencyType.NORSE_COIN] = GameInfo_NorseCoin,
        [UICurrencyType.LEVELUP] = GameInfo_LevelUp,
        [UICurrencyType.STORE_COIN] = GameInfo_CoinBag,
        [UICurrencyType.STORE_EXP] = GameInfo_ExpBag,
        [UICurrencyType.TREASURE_BOX] = GameInfo_TreasureBox,
        [UICurrencyType.FERTILIZER] = GameInfo_Fertilizer,
        [UICurrencyType.REROLL] = GameInfo_Reroll,
        [UICurrencyType.EXP] = GameInfo_Exp,
    };

    /// <summary>The icon tag of each stat. Some stats have no icon, so use TryGetValue.</summary>
    public static readonly IReadOnlyDictionary<CharacterStatType, string> StatIcon = new Dictionary<CharacterStatType, string>
    {
        [CharacterStatType.MAX_HP] = GameInfo_MaxHp,
        [CharacterStatType.HP_REGENERATION] = GameInfo_HpRegen,
        [CharacterStatType.LIFE_STEAL] = GameInfo_LifeSteal,
        [CharacterStatType.EXTRA_DAMAGE] = GameInfo_ExtraDamage,
        [CharacterStatType.PHYSICAL_DAMAGE] = GameInfo_PhysicalDamage,
        [CharacterStatType.SPELL_DAMAGE] = GameInfo_SpellDamage,
        [CharacterStatType.ATTACK_SPEED] = GameInfo_AttackSpeed,
        [CharacterStatType.ARMOR] = GameInfo_Armor,
        [CharacterStatType.THORN] = GameInfo_Thorn,
        [CharacterStatType.EVASION] = GameInfo_Evasion,
        [CharacterStatType.MOVEMENT_SPEED] = GameInfo_MovementSpeed,
        [CharacterStatType.DASH_CHARGE] = GameInfo_DashCharge,
        [CharacterStatType.CRIT_CHANCE] = GameInfo_CritChance,
        [CharacterStatType.CRIT_DAMAGE] = GameInfo_CritDamage,
        [CharacterStatType.IGNORE_ARMOR] = GameInfo_IgnoreArmor,
        [CharacterStatType.TRAIL_PRAY] = GameInfo_TrailPray,
        [CharacterStatType.SHIELD] = GameInfo_Shield,
        [CharacterStatType.TRAIL_ECHO] = GameInfo_TrailEcho,
        [CharacterStatType.LUCK] = GameInfo_Luck,
        [CharacterStatType.REVIVALS] = GameInfo_Revivals,
        [CharacterStatType.ENEMY_AMOUNT] = GameInfo_EnemyAmount,
        [CharacterStatType.ENEMY_SPEED] = GameInfo_EnemySpeed,
        [CharacterStatType.ENEMY_HEALTH] = GameInfo_EnemyHealth,
        [CharacterStatType.KNOCKBACK_FORCE] = GameInfo_KnockbackForce,
        [CharacterStatType.ATTACK_RANGE] = GameInfo_AttackRange,
        [CharacterStatType.BOUNCE] = GameInfo_Bounce,
        [CharacterStatType.SPLIT_SHOT] = GameInfo_SplitShot,
        [CharacterStatType.DAMAGE_NULLIFIER] = GameInfo_DamageNullifier,
        [CharacterStatType.DASH_COOLDOWN] = GameInfo_DashCooldown,
        [CharacterStatType.DASH_RANGE] = GameInfo_DashRange,
        [CharacterStatType.PICKUP_RANGE] = GameInfo_PickupRange,
        [CharacterStatType.EXP_GAIN_RATE] = GameInfo_ExpGainRate,
        [CharacterStatType.NORSE_COIN_GAIN_RATE] = GameInfo_NorseCoinGainRate,
        [CharacterStatType.DISCOUNT_ITEM_SHOP] = GameInfo_Discount,
        [CharacterStatType.HEAL_AMPLIFICATION] = GameInfo_HealAmp,
    };
}
