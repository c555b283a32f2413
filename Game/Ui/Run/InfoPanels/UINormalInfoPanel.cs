using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>Explains a character, item, weapon or augment beside its slot.</summary>
public sealed class UINormalInfoPanel : UIAnchoredInfoPanel
{
    readonly Text itemNameText = Value(Style.Name).Wrapped(), descriptionText = Value(Style.Flavour).Wrapped();
    readonly Text damageInfoText = Value(Style.Body).Wrapped(), specialEffectDescText = Value(Style.Effect).Wrapped();
    readonly Element statContainer = List(0), specialEffectHeader;
    readonly UIStatBoosterCard statBoosterCard = new(isLine: true);
    UISlotButton? slotButton;
    ISlotInfo? slotInfo;

    public UINormalInfoPanel()
    {
        specialEffectHeader = Label("general.specialEffect", Style.Caption);
        layoutGroupRectTransform.Add(itemNameText, descriptionText, damageInfoText, statContainer, specialEffectHeader, specialEffectDescText, statBoosterCard);
        DisableInfoDetails();
    }

    public void SetData(UISlotButton slot)
    {
        slotButton = slot;
        slotInfo = slot.GetSlotData();
        Anchor(slot, slot.GetInfoPanelRectTransform());
        DisableInfoDetails();
        var normal = new UINormalInfoComponents
        {
            NameText = itemNameText,
            DescriptionText = descriptionText,
            StatContainer = statContainer,
            SpecialEffectHeader = specialEffectHeader,
            SpecialEffectDescText = specialEffectDescText,
        };
        if (slotInfo is PlayerCharacterConfigSO character)
        {
            UserInterfaceInfoCreator.UpdateCharacterInfoUI(character, normal);
            // Only the player's own character has drunk the elixir.
            if (GameCore.PlayerData.StatBoosterItem is { } booster && ReferenceEquals(character, GameCore.PlayerData.GetCharacterConfig()))
            {
                statBoosterCard.SetData(booster);
                statBoosterCard.Visible = true;
            }
        }
        else if (slotInfo is BaseItemConfigSO item)
        {
            UserInterfaceInfoCreator.UpdateItemOrWeaponInfoUI(item, normal, new() { DamageInfoText = damageInfoText });
        }

        Rebuild();
    }

    /// <summary>Hides the details and returns the stat rows to the pool.</summary>
    public void DisableInfoDetails()
    {
        descriptionText.Visible = damageInfoText.Visible = statContainer.Visible = false;
        specialEffectHeader.Visible = specialEffectDescText.Visible = statBoosterCard.Visible = false;
        UserInterfaceInfoCreator.ReturnChildren(statContainer);
    }

    protected override bool Prepare() => slotInfo != null;

    public override void Hide(Action? onDone)
    {
        base.Hide(onDone);
        DisableInfoDetails();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (slotButton.IsAlive()) SetData(slotButton!);
    }
}
