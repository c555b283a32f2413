using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>The base of the definitions of items, weapons and augments.</summary>
public abstract record BaseItemConfigSO : Asset, IUnlockable
{
    /// <summary>The id, whose form selects the pool: T and four digits for items, W and three digits for weapons, and the weapon's id, A and one
    /// character for augments.</summary>
    [JsonIgnore] public string ItemID => Id;

    public int BaseCoin { get; init; }
    public ItemTier ItemTier { get; init; }

    /// <summary>The name of the picture behind its icon, or null to use that of its tier.</summary>
    public string? Background { get; init; }

    public BaseUnlockCondition? UnlockCondition { get; init; }
    public virtual IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];

    /// <summary>The name of the text table that holds its texts.</summary>
    protected abstract string TextTable { get; }

    protected abstract bool HasSpecialEffect { get; }

    [JsonIgnore] public string ItemName => Locales.Get($"{TextTable}.{Id}_name");
    [JsonIgnore] public virtual string ItemDescription => Locales.Get($"{TextTable}.{Id}_desc");
    [JsonIgnore] public virtual string SpecialEffectDescription => HasSpecialEffect ? Locales.Get($"{TextTable}.{Id}_effect") : "";

    [JsonIgnore] public string? SlotBackground => Background ?? TierBackground;
    [JsonIgnore] public string? SlotDisplayImage => GetSprite();
    [JsonIgnore] public ItemTier Tier => ItemTier;

    protected virtual string? TierBackground => ItemTier switch
    {
        ItemTier.TIER_ONE => "slot_common",
        ItemTier.TIER_TWO => "slot_rare",
        ItemTier.TIER_THREE => "slot_epic",
        ItemTier.TIER_FOUR => "slot_mythic",
        ItemTier.TIER_CURSE => "slot_cursed",
        _ => null,
    };

    /// <summary>Returns the name of its icon.</summary>
    public virtual string GetSprite() => "Icon_" + Id;

    /// <summary>Returns true, because items and augments are always unlocked.</summary>
    public virtual bool TryToUnlock() => true;

    /// <summary>Returns the shop price on a floor, in whole coins.</summary>
    public int GetFinalPrice(int floor, bool isCalculateWithDiscount)
    {
        float perFloor = this is WeaponAugmentSO ? 0.20f : 0.15f;
        float price = perFloor * BaseCoin * floor + (BaseCoin + floor);
        float discount = GameCore.PlayerData.GetFinalStatByType(CharacterStatType.DISCOUNT_ITEM_SHOP, isClamped: true);
        if (isCalculateWithDiscount && float.IsFinite(discount) && discount > 0) price += price * (discount / -100);
        return Math.Max(0, Maths.WholePart(MathF.Floor(price)));    // A discount above 100 % must not give a negative price.
    }

    /// <summary>The description of its stats and special effect for info panels.</summary>
    [JsonIgnore] public string ItemStatAndSpecialEffectText => CreateItemDescriptionFromItemData(this);

    public static string CreateItemDescriptionFromItemData(BaseItemConfigSO item)
    {
        var text = new StringBuilder();
        foreach (var modifier in item.StatModifiers) text.Append(CreateStatLine(modifier)).Append('\n');
        if (item.SpecialEffectDescription is { Length: > 0 } effect) text.Append($"<color=#C2B6FF>{effect}</color>");
        return text.ToString();
    }

    static string CreateStatLine(StatModifier modifier)
    {
        var type = modifier.statType;
        string sign = modifier.value >= 0 ? "+" : "", unit = StatUnits.Of(type, modifier.statModifierType);
        string name = GameCore.GameConfig.StatConfigs.TryGetValue(type, out var config) ? Locales.Get(config.DisplayText) : type.ToString();
        string line = $"{sign}{modifier.value.ToString(Locales.Selected.Culture)}{unit} {SpriteAssetKeys.StatIcon.GetValueOrDefault(type)}{name}";
        return CreateColoredString(line, modifier.value, type);
    }

    /// <summary>Colours a text green for a change that helps the player and red for one that harms them.</summary>
    public static string CreateColoredString(string text, float value, CharacterStatType statType)
    {
        string colour = statType switch
        {
            _ when value == 0 => "DEFAULT",
            CharacterStatType.ENEMY_AMOUNT => "NEUTRAL",
            CharacterStatType.ENEMY_SPEED or CharacterStatType.ENEMY_HEALTH => value > 0 ? "NEGATIVE" : "POSITIVE",
            _ => value > 0 ? "POSITIVE" : "NEGATIVE",
        };
        return $"<color={GameCore.GameConfig.GetHexStringOfDescriptionColor(colour)}>{text}</color>";
    }

    // Weapons and augments compare by reference, so that copies differ. Items override this to compare by id.
    public virtual bool Equals(BaseItemConfigSO? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}
