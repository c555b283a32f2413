/*
 * Fills one panel with either an item layout or a fate layout, depending on the type of the
 * reward. TrySetData first blanks everything through DisableInfoDetails, then makes visible the
 * parts it has data for; showing and hiding the panel itself is left to the caller. Stat rows come
 * from a pool: AddRow takes them and DisableInfoDetails gives them back. The last reward is
 * remembered so that a locale change can fill the panel again.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>Describes the selected reward in the prophet's summary. Unlike other tooltips it has a fixed position.</summary>
public sealed class UIProphetInfoPanel : UIBehaviourCanvasGroup
{
    const string ItemStatKey = "UI_ItemStat";
    /// <summary>
    /// Number of leading characters in an augment's ItemID that form the id of its weapon.
    /// </summary>
    const int WeaponIdLength = 4;

    readonly Element layoutGroupRectTransform, statContainer = List(0), specialEffect, fateLayoutRectTransform;
    readonly Text itemNameText = Value(Style.Name).Wrapped(), descriptionText = Value(Style.Flavour).Wrapped();
    readonly Text weaponInfoText = Value(Style.Body).Wrapped(), specialEffectDescText = Value(Style.Effect).Wrapped();
    readonly Text godNameText = Value(Style.Heading).Aligned(TextAlign.Centre);
    readonly UISelectedFateInfo selectedFateInfo = new();
    readonly PoolingObject poolingObject = new();
    /// <summary>
    /// Set even when the reward turns out to have no details; null until the first call of
    /// TrySetData with a reward.
    /// </summary>
    BaseProphetReward? currentReward;

    public UIProphetInfoPanel()
    {
        specialEffect = List(4, Label("general.specialEffect", Style.Caption), specialEffectDescText);
        layoutGroupRectTransform = List(10, itemNameText, descriptionText, weaponInfoText, statContainer, specialEffect);
        fateLayoutRectTransform = List(10, godNameText, selectedFateInfo);
        this.Width(400);
        Layout = new LineLayout(Axis.Vertical, spacing: 0) { Stretch = true };
        Add(new Picture(Art.Card)
        {
            IsTarget = true,
            BorderScale = 0.7f,
            Layout = new LineLayout(Axis.Vertical, spacing: 0) { Padding = new(24, 20, 24, 22), Stretch = true }
        }.With(layoutGroupRectTransform, fateLayoutRectTransform));
        // Runs last because it needs the layouts created above. Both stay hidden until TrySetData
        // chooses one.
        DisableInfoDetails();
    }

    /// <summary>Fills the panel. Returns false if the reward has no details to show.</summary>
    public bool TrySetData(BaseProphetReward? reward)
    {
        // Must come before the switch: the cases turn parts on but never off, so text or rows of
        // the previous reward would stay visible.
        DisableInfoDetails();
        currentReward = reward;
        switch (reward)
        {
            case BaseItemConfigProphetReward item:
                ShowItem(item.GetRewardData());
                break;
            // Fate data that is null, or a god without trail data, fails this case and falls to
            // the default, which returns false with both layouts hidden.
            case BaseFateFlavorProphetReward { fateFlavorData: { } fate } when GodTrailsManager.GetGodsTrailData(fate.Type) is { } god:
                // The gods' secondary colours are dark, so the name is lightened.
                godNameText.Value = god.GodName;
                // Moves the colour 40 percent of the way to white: a channel of 0.2 becomes 0.2 +
                // 0.4 × 0.8 = 0.52.
                godNameText.Color = Vector4.Lerp(god.SecondaryColor, Color.White, 0.4f);
                selectedFateInfo.SetData(fate, god.PrimaryColor);
                fateLayoutRectTransform.Visible = true;
                break;
            default:
                return false;
        }

        Rebuild();
        return true;
    }

    public void DisableInfoDetails()
    {
        layoutGroupRectTransform.Visible = fateLayoutRectTransform.Visible = descriptionText.Visible = weaponInfoText.Visible = false;
        statContainer.Visible = specialEffect.Visible = false;
        // Takes the old rows out of the container; otherwise AddRow would append the new item's
        // stats below them.
        UserInterfaceInfoCreator.ReturnChildren(statContainer);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        // The result is ignored, since a change of language does not decide whether the panel is
        // shown.
        if (currentReward != null) TrySetData(currentReward);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        poolingObject.WipePool();
    }

    void ShowItem(BaseItemConfigSO? item)
    {
        layoutGroupRectTransform.Visible = true;
        // Blanked before the null check so that a missing item does not appear under the previous
        // item's name. TrySetData still returns true in that case, and the panel shows an empty
        // name.
        itemNameText.Value = "";
        if (item == null)
        {
            Log.Error("No item data to show.");
            return;
        }

        // An augment's numbers are additions to a weapon, hence the plus sign and the other
        // labels. For other items the damage text stays hidden, as DisableInfoDetails left it.
        if (item is WeaponConfigSO weapon)
        {
            UpdateDamageInfo("", "general.baseDamage", "general.damageAmp", weapon.BaseDamage, weapon.DamageModifiers);
        }
        else if (item is WeaponAugmentSO augment)
        {
            UpdateDamageInfo("+", "general.weaponDamage", "general.weaponAmp", augment.BaseDamage, augment.DamageModifiers);
        }

        itemNameText.Value = CreateItemOrWeaponName(item);
        itemNameText.Color = GameCore.GameConfig.GetTextColorItemTier(item.ItemTier);
        ShowText(descriptionText, item.ItemDescription);
        ShowStats(item);
        specialEffectDescText.Value = Tools.ApplyDescriptionColors(item.SpecialEffectDescription);
        // Without effect text the caption is hidden together with the description.
        specialEffect.Visible = specialEffectDescText.Value.Length > 0;
    }

    /// <summary>Shows the reward's own damage values, without the player's augments.</summary>
    void UpdateDamageInfo(string sign, string damageKey, string bonusKey, float baseDamage, IReadOnlyList<StatModifier> amplifiers) =>
        ShowText(weaponInfoText, $"<b>{sign}{LocalizeManager.GetLabelled(damageKey)}</b>  {UserInterfaceInfoCreator.Write(baseDamage)}\n" +
            $"<b>{sign}{LocalizeManager.GetLabelled(bonusKey)}</b>  {UserInterfaceInfoCreator.WriteAmplifiers(amplifiers, withNames: true)}");

    void ShowStats(BaseItemConfigSO item)
    {
        // The container was hidden by DisableInfoDetails and becomes visible with the first row
        // added, so an item without stats leaves it hidden.
        if (item.StatModifiers.Count == 0) return;
        // For an item the player holds, the rows come from the AbilityManager's sum over weapon
        // and augments, and may therefore differ from the item's own modifiers. Other items list
        // just their own.
        if (UserInterfaceInfoCreator.IsHeld(item))
        {
            foreach (var stat in GameCore.AbilityManager.GetSumOfWeaponAndAugmentsStatList())
            {
                AddRow(new(stat.statType, stat.modifierType, stat.CalculateFinalValue()));
            }
        }
        else
        {
            foreach (var modifier in item.StatModifiers) AddRow(modifier);
        }
    }

    void AddRow(StatModifier modifier)
    {
        // A zero value gets no row. If all values are zero, the container stays hidden as well.
        if (modifier.value == 0) return;
        var row = poolingObject.GetPoolingObject(static () => new UIItemStat { UseSingleTextFormat = true }, ItemStatKey);
        row.SetData(modifier.statType, modifier.value, modifier.statModifierType, showClampedValue: false,
            isShowDecimal: true, UIItemStat.DisplayTypeOf(modifier.statType));
        statContainer.Add(row);
        // Moves the row to the end. A pooled row may bring an old position with it, and the rows
        // should follow the order of the modifiers.
        row.Object.SiblingIndex = int.MaxValue;
        row.Visible = statContainer.Visible = true;
    }

    /// <summary>Returns the display name. An augment also names its weapon, because the player may not have that one.</summary>
    static string CreateItemOrWeaponName(BaseItemConfigSO item)
    {
        // The length check protects the slice below, which would throw for an id shorter than four
        // characters. Such an augment gets the common name, as do items that are not augments.
        if (item is not WeaponAugmentSO || item.ItemID.Length < WeaponIdLength) return UserInterfaceInfoCreator.CreateItemOrWeaponName(item);
        // For an id of seven characters the first four are looked up. If no weapon has that id,
        // the name after the slash is empty.
        string weapon = GameDataCenter.WeaponConfigDatabase.GetById(item.ItemID[..WeaponIdLength])?.ItemName ?? "";
        return $"{item.ItemName} {Style.Secondary($"/ {weapon}")}";
    }

    static void ShowText(Text text, string value)
    {
        text.Value = Tools.ApplyDescriptionColors(value);
        // An empty value hides the text, so callers can pass a missing description without a check
        // for its length.
        text.Visible = value.Length > 0;
    }
}
