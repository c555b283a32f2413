using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>Describes an offered item, weapon or augment: its damage, each stat
/// with the player's value before and after, and its special effect.</summary>
public sealed class UIOfferInfo : Element
{
    const string ItemStatKey = "UI_SaleItem_ItemStat";

    readonly PoolingObject poolingItemStat = new();
    readonly Element damageInfo, statContainer = List(0), specialEffectObject;
    readonly Text baseDamageText = Value(Style.Number), amplificationText = Value(Style.Body).Wrapped();
    readonly Element baseDamageRow;
    readonly bool isNarrow;
    readonly Text specialEffectDescription = Value(Style.Effect).Wrapped();

    public UIOfferInfo(bool isNarrow = false)
    {
        this.isNarrow = isNarrow;
        Layout = new LineLayout(Axis.Vertical, spacing: isNarrow ? 10 : 6) { Stretch = true, Spread = Spread.Start };
        baseDamageRow = Row(6, Icon("g_sword", 24, Style.Flame), Label("general.weaponDamage", Style.Body with { Color = Style.Good }).Grow(), baseDamageText);
        baseDamageText.Color = Style.Good;
        damageInfo = new Element(new LineLayout(Axis.Vertical, spacing: 2) { Padding = new(8, 0, 10, 0), Stretch = true }, baseDamageRow, amplificationText);
        specialEffectObject = new Element(new LineLayout(Axis.Vertical, spacing: 0) { Padding = new(8, 0, 8, 0), Stretch = true }, specialEffectDescription);
        Add(damageInfo, statContainer, specialEffectObject);
    }

    public void Show(BaseItemConfigSO item)
    {
        damageInfo.Visible = false;
        if (item is WeaponAugmentSO augment) ShowDamage(augment);

        foreach (var row in statContainer.Object.Children) row.Active = false;
        foreach (var modifier in item.StatModifiers) if (modifier.value != 0) AddRow(modifier, isOfWeapon: item is WeaponConfigSO);
        specialEffectDescription.Value = Tools.ApplyDescriptionColors(item.SpecialEffectDescription);
        specialEffectObject.Visible = specialEffectDescription.Value.Length > 0;
    }

    void ShowDamage(WeaponAugmentSO augment)
    {
        baseDamageText.Value = augment.BaseDamage.ToString("+0.##;-0.##", Locales.Selected.Culture);
        string scaling = UserInterfaceInfoCreator.WriteAmplifiers(augment.DamageModifiers, withNames: true);
        amplificationText.Value = LocalizeManager.GetLabelled("general.weaponAmp", "+" + scaling);
        // Most augments do their damage by their special effect alone.
        baseDamageRow.Visible = augment.BaseDamage != 0;
        amplificationText.Visible = augment.DamageModifiers.Count > 0;
        damageInfo.Visible = baseDamageRow.Visible || amplificationText.Visible;
    }

    void AddRow(StatModifier modifier, bool isOfWeapon)
    {
        var row = poolingItemStat.GetPoolingObject(() => isNarrow ? new UIItemStat().OnTwoLines() : new UIItemStat(), ItemStatKey);
        // A weapon replaces the current one, so its stats are not shown as a gain.
        if (isOfWeapon)
        {
            row.SetData(
                modifier.statType, modifier.value, modifier.statModifierType,
                showClampedValue: false, isShowDecimal: true, UIItemStat.DisplayTypeOf(modifier.statType));
        }
        else
        {
            row.SetOffer(modifier);
        }

        statContainer.Add(row);
        row.Object.SiblingIndex = int.MaxValue;
        row.Visible = true;
    }

    protected override void OnDestroy() => poolingItemStat.ClearPool<UIItemStat>(ItemStatKey);
}
