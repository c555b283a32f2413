using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Presentation;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>The elements of a panel that show a name, description, stats and special effect.</summary>
public sealed class UINormalInfoComponents
{
    public Text? NameText { get; set; }
    public Text? DescriptionText { get; set; }
    public Element? StatContainer { get; set; }
    public Element? SpecialEffectHeader { get; set; }
    public Text? SpecialEffectDescText { get; set; }
}

public sealed class UIDamageInfoComponents
{
    public Text? DamageInfoText { get; set; }
}

public sealed class UIGodInfoComponents
{
    public Text? NameText { get; set; }
    public Text? BonusStatText { get; set; }
    public List<UIResonanceInfo> ResonanceInfos { get; set; } = [];
}

/// <summary>What a god's skill does at one level, and how many fates that takes.</summary>
public sealed class UIResonanceInfo : Element
{
    readonly Text levelText = Value(Style.Caption), detailText = Value(Style.Small);
    readonly Text descriptionText = Value(Style.Detail).Wrapped();

    public UIResonanceInfo()
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 2) { Stretch = true, Spread = Spread.Start };
        Add(Row(10, levelText, detailText, Gap()), descriptionText);
    }

    public void SetData(int level, int fateCount, string description)
    {
        levelText.Value = LocalizeManager.Get("general.level").Fill(level);
        detailText.Value = LocalizeManager.Get("general.level_detail").Fill(fateCount);
        descriptionText.Value = description;
    }
}

/// <summary>Fills info panels with the descriptions of characters, items, weapons, augments and gods. All panels use it.</summary>
public static class UserInterfaceInfoCreator
{
    const int FatesPerLevel = 3;

    // ---- characters ----
    public static void UpdateCharacterInfoUI(PlayerCharacterConfigSO? character, UINormalInfoComponents? components)
    {
        if (!Has(character, "No player data to show.") || !Has(components, "Character info components are null, cannot update character info UI.")) return;
        if (Has(components.NameText, "Name text is null, cannot update character info UI."))
        {
            components.NameText.Color = Color.White;
            components.NameText.Value = character.LoadoutHeader;
        }
        if (Has(components.DescriptionText, "Description text is null, cannot update character info UI."))
        {
            ShowText(components.DescriptionText, character.LoadoutDescriptionText);
        }
        if (Has(components.StatContainer, "Stat container is null, cannot update character stats.") && character.CharacterStats.Count > 0)
        {
            // Stats that differ from the usual value come first.
            foreach (var stat in character.CharacterStats.OrderBy(static stat => stat.CalculateFinalValue() == UsualValueOf(stat.statType)))
            {
                float value = stat.CalculateFinalValue(), usual = UsualValueOf(stat.statType);
                if (value != 0 || usual != 0) BorrowRow(components.StatContainer)?.SetStartingValue(stat.statType, value, usual);
            }
            components.StatContainer.Visible = true;
        }

        ShowSpecialEffect(components, character.SpecialEffectDescription, "Special effect text is null, cannot update character special effect.");
    }

    static float UsualValueOf(CharacterStatType type) => GameCore.GameConfig.StatConfigs.GetValueOrDefault(type)?.BaseValue ?? 0;

    // ---- items, weapons, augments ----
    public static void UpdateItemOrWeaponInfoUI(BaseItemConfigSO? item, UINormalInfoComponents? normal, UIDamageInfoComponents? damage)
    {
        if (!Has(item, "No item or weapon data to show.")) return;
        if (normal == null || damage == null)
        {
            Log.Error("Item or weapon info components are null, cannot update item or weapon info UI.");
            return;
        }

        if (item is WeaponConfigSO weapon) UpdateDamageInfo(weapon, weapon.BaseDamage, weapon.DamageModifiers, damage);
        else if (item is WeaponAugmentSO augment) UpdateDamageInfo(augment, augment.BaseDamage, augment.DamageModifiers, damage);
        UpdateItemOrWeaponNormalInfo(item, normal);
    }

    /// <summary>Shows base damage and amplifiers. The values of the player's own weapon include its augments.</summary>
    public static void UpdateDamageInfo(BaseItemConfigSO? item, float baseDamage, IReadOnlyList<StatModifier> amplifiers, UIDamageInfoComponents? components)
    {
        if (!Has(item, "No damage data to show.") || !Has(components, "Damage components are null, cannot update damage info UI.")) return;
        if (components.DamageInfoText is not { } text) return;
        bool isWeapon = item is WeaponConfigSO;
        if (IsHeld(item)) (baseDamage, amplifiers) = WithAugments(baseDamage, amplifiers);
        string sign = isWeapon ? "" : "+", bonus = isWeapon ? "general.damageAmp" : "general.weaponAmp";
        text.Value = $"<b>{sign}{LocalizeManager.GetLabelled("general.weaponDamage")}</b>  {Write(baseDamage)}\n" +
            $"<b>{sign}{LocalizeManager.GetLabelled(bonus)}</b>  {WriteAmplifiers(amplifiers, withNames: false)}";
        text.Visible = true;
    }

    /// <summary>True for the player's own weapon, whose values include its augments and what it has earned.</summary>
    public static bool IsHeld(BaseItemConfigSO item) => item is WeaponConfigSO && item.ItemID == GameCore.AbilityManager.CurrentWeaponData?.ItemID;

    static (float Damage, List<StatModifier> Amplifiers) WithAugments(float damage, IReadOnlyList<StatModifier> own)
    {
        var sum = own.ToList();
        foreach (var augment in GameCore.AbilityManager.ActiveAugment)
        {
            damage += augment.BaseDamage;
            foreach (var modifier in augment.DamageModifiers)
            {
                int i = sum.FindIndex(m => m.statType == modifier.statType);
                if (i < 0) sum.Add(modifier);
                else sum[i] = new(sum[i].statType, sum[i].statModifierType, sum[i].value + modifier.value);
            }
        }

        return (damage, sum);
    }

    /// <summary>Lists the stats that amplify a weapon's damage, each with its percentage.</summary>
    public static string WriteAmplifiers(IReadOnlyList<StatModifier> amplifiers, bool withNames)
    {
        if (amplifiers.Count == 0) return "-";
        return LocalizeManager.MakeList(amplifiers.Select(
            m => $"{Write(m.value)}{Locales.Selected.PercentSign} {UIItemStat.SignOf(m.statType)}{(withNames ? UIItemStat.NameOf(m.statType) : "")}"));
    }

    public static string Write(float number) => number.ToString(Locales.Selected.Culture);

    public static void UpdateItemOrWeaponNormalInfo(BaseItemConfigSO? item, UINormalInfoComponents? components)
    {
        if (!Has(item, "No item or weapon data to show.") || !Has(components, "Item or weapon info components are null, cannot update item or weapon info UI."))
        {
            return;
        }
        if (Has(components.NameText, "Name text is null, cannot update item or weapon info UI."))
        {
            components.NameText.Color = GameCore.GameConfig.GetTextColorItemTier(item.ItemTier);
            components.NameText.Value = CreateItemOrWeaponName(item);
        }
        if (Has(components.DescriptionText, "Description text is null, cannot update item or weapon info UI."))
        {
            ShowText(components.DescriptionText, item.ItemDescription);
        }
        if (Has(components.StatContainer, "Stat container is null, cannot update item or weapon stats.")) ShowStats(item, components.StatContainer);
        ShowSpecialEffect(components, item.SpecialEffectDescription, "Special effect text is null, cannot update item or weapon special effect.");
    }

    static void ShowStats(BaseItemConfigSO item, Element container)
    {
        bool any = false;
        if (IsHeld(item) && item.StatModifiers.Count > 0)
        {
            foreach (var stat in GameCore.AbilityManager.GetSumOfWeaponAndAugmentsStatList())
                if (stat.CalculateFinalValue() != 0) any |= CreateAndInitializeUIItemStat(stat, container);
        }
        else
        {
            foreach (var modifier in item.StatModifiers)
            {
                if (modifier.value == 0) continue;
                any |= CreateAndInitializeUIItemStat(item is WeaponConfigSO ? new(modifier.statType, StatModifierType.FLAT, modifier.value) : modifier,
                    container);
            }
        }

        if (any) container.Visible = true;
    }

    /// <summary>Returns the name, followed by the weapon type or the augment label in grey and in the plain font, whose capitals are easier to read.</summary>
    public static string CreateItemOrWeaponName(BaseItemConfigSO item) => $"{item.ItemName}<b><size=65%>{Style.Secondary(KindOf(item))}</size></b>";

    /// <summary>Returns the suffix of a weapon's or augment's name, or an empty string for an item.</summary>
    public static string KindOf(BaseItemConfigSO item) => item switch
    {
        // A type of two words, such as "Jarak dekat", stays on one line.
        WeaponConfigSO weapon =>
            LocalizeManager.GetInBrackets(weapon.GetWeaponTypeDescription().ToUpper(Locales.Selected.Culture).Replace(' ', '\u00A0')),
        WeaponAugmentSO => $" / {LocalizeManager.Get("general.augments")}",
        _ => "",
    };

    // ---- gods ----
    public static void UpdateGodsTrailsInfoUI(GodsTrailsSO? god, UIGodInfoComponents? components)
    {
        if (!Has(god, "No god data to show.") || !Has(components, "God info components are null, cannot update god info UI.")) return;
        if (Has(components.NameText, "Name text is null, cannot update god info UI."))
        {
            components.NameText.Color = god.PrimaryColor;
            components.NameText.Value = god.GodName;
        }
        if (Has(components.BonusStatText, "Bonus stat text is null, cannot update god info UI."))
        {
            components.BonusStatText.Value = WriteGodBonus(god, share: 1);
        }

        if (components.ResonanceInfos is not { Count: > 0 } rows)
        {
            Log.Error("Resonance infos are null or empty, cannot update god info UI.");
            return;
        }

        string[] levels = god.ResonanceDescription;
        for (int i = 0; i < Math.Min(levels.Length, rows.Count); i++) rows[i].SetData(i + 1, FatesPerLevel * (i + 1), Tools.ApplyDescriptionColors(levels[i]));
    }

    /// <summary>Lists the given share of the stats that each fate of the god adds, one a line.</summary>
    public static string WriteGodBonus(GodsTrailsSO god, float share) =>
        string.Join("\n", god.BonusStat.Select(m => $"+{Write(m.value * share)} {UIItemStat.SignOf(m.statType)}{UIItemStat.NameOf(m.statType)}"));

    // ---- stat rows ----
    public static bool CreateAndInitializeUIItemStat(CharacterStat stat, Element container) =>
        CreateAndInitializeUIItemStat(new StatModifier(stat.statType, StatModifierType.FLAT, stat.CalculateFinalValue()), container);

    public static bool CreateAndInitializeUIItemStat(StatModifier modifier, Element container)
    {
        if (BorrowRow(container) is not { } row) return false;
        var type = modifier.statType;
        if (type is CharacterStatType.BASE_ATTACK_SPEED or CharacterStatType.BASE_ATTACK_RANGE)
        {
            row.SetStartingValue(type, modifier.value, usual: modifier.value);
        }
        else
        {
            row.SetData(type, modifier.value, modifier.statModifierType, showClampedValue: false, isShowDecimal: true, UIItemStat.DisplayTypeOf(type));
        }

        return true;
    }

    /// <summary>Adds a pooled stat row to the end of a list. Deactivating the row returns it to the pool.</summary>
    static UIItemStat? BorrowRow(Element container)
    {
        if (!UICanvasManager.hasInstance || UICanvasManager.Instance.PoolingManager.GetPoolingObject(ElementType.ItemStat) is not UIItemStat row)
        {
            Log.Error("Failed to get UIItemStat from pooling manager.");
            return null;
        }
        container.Add(row);
        row.Object.SiblingIndex = int.MaxValue;
        row.Visible = true;
        return row;
    }

    /// <summary>Deactivates all children, which returns pooled ones to their pool.</summary>
    public static void ReturnChildren(Element container)
    {
        foreach (var child in container.Object.Children) child.Active = false;
    }

    // ---- helpers ----
    static void ShowSpecialEffect(UINormalInfoComponents components, string effect, string missing)
    {
        if (components.SpecialEffectHeader == null || !Has(components.SpecialEffectDescText, missing)) return;
        ShowText(components.SpecialEffectDescText, effect);
        components.SpecialEffectHeader.Visible = effect.Length > 0;
    }

    static void ShowText(Text text, string value)
    {
        text.Value = Tools.ApplyDescriptionColors(value);
        text.Visible = value.Length > 0;
    }

    static bool Has([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] object? part, string missing)
    {
        if (part == null) Log.Error(missing);
        return part != null;
    }
}
