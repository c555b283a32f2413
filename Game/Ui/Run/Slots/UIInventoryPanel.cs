using Kelvara.Engine.Ui;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>The inventory panel: the player's weapon, augments, character and items.</summary>
public sealed class UIInventoryPanel : UIBehaviourCanvasGroup
{
    const int Columns = 4;
    const float SlotSize = 72, Gap = 8;

    readonly ScrollView scrollRect;
    readonly UIWeaponContainer uiWeaponContainer;
    readonly UIInfoPanelController infoPanelController;

    /// <param name="popupContainer">The screen's layer for tooltips, above all its panels.</param>
    public UIInventoryPanel(Element popupContainer)
    {
        infoPanelController = new(popupContainer);
        uiWeaponContainer = new(infoPanelController);
        scrollRect = Widgets.Scroll(new Element(new GridLayout(Columns, SlotSize, SlotSize, Gap) { Padding = new(0, 6, 0, 6) })
            .Width(Columns * (SlotSize + Gap) - Gap));
        this.Size(400, 820);
        Add(new KnotPanel("general.inventory", uiWeaponContainer, new Picture("divider") { Alpha = 0.7f }.Height(24), scrollRect.Grow()).Stretch());
    }

    /// <summary>The control at which keyboard and gamepad navigation enters the panel.</summary>
    public Selectable FirstSelectable => uiWeaponContainer.WeaponSlot.Area;

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        UpdateInventoryUI();
        uiWeaponContainer.Show();
    }

    /// <summary>Rebuilds the item slots. Call it after the player gains or loses an item.</summary>
    public void UpdateInventoryUI()
    {
        ReturnSlots();
        var player = GameCore.PlayerData;
        if (player.GetCharacterConfig() is { } character) AddSlot(slot => slot.SetSlotData(character));
        foreach (var item in player.GetInventoryItemSlots()) AddSlot(slot => slot.SetSlotDataWithAmount(item.ItemData, item.Amount, "x", null));
    }

    public void UpdateWeaponUI() => uiWeaponContainer.UpdateWeaponUI();
    public void UpdateAugmentUI() => uiWeaponContainer.UpdateAugmentUI();

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        uiWeaponContainer.Hide();
        ReturnSlots();
    }

    void AddSlot(Action<UISlotButton> fill)
    {
        if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(ElementType.SlotButton) is not UISlotButton slot) return;
        fill(slot);
        infoPanelController.RegisterInfoDisplayableObject(slot);
        scrollRect.Content.Add(slot);
        slot.Object.SiblingIndex = int.MaxValue;
        slot.Visible = true;
    }

    void ReturnSlots()
    {
        foreach (var child in scrollRect.Content.Object.Children)
        {
            if (child is { Active: true, Placed: UISlotButton slot }) infoPanelController.UnregisterInfoDisplayableObject(slot);
            child.Active = false;
        }
    }
}

/// <summary>Shows the weapon, its name and its augment slots.</summary>
public sealed class UIWeaponContainer : UIBehaviourCanvasGroup
{
    readonly UISlotButton uiWeaponSlot = new(92) { IsCanSubmit = false };
    readonly UISlotButton[] uiAugmentsSlots = Make(
        Weapons.AbilityManager.MAX_AUGMENT,
        static () => new UISlotButton(42) { IsCanSubmit = false, AutoResize = false });
    readonly Text weaponNameText = Value(Style.Name), weaponTypeNameText = Value(Style.Small);
    UIInfoPanelController infoPanelController;

    public UIWeaponContainer(UIInfoPanelController infoPanelController)
    {
        this.infoPanelController = infoPanelController;
        Layout = new LineLayout(Axis.Vertical, spacing: 12) { Stretch = true };
        Add(
            Row(14, uiWeaponSlot, List(2, weaponNameText.Wrapped(), weaponTypeNameText).Grow()).Height(104),
            new Element(new LineLayout(Axis.Horizontal, spacing: 6), uiAugmentsSlots));
    }

    public UISlotButton WeaponSlot => uiWeaponSlot;

    static Weapons.AbilityManager Abilities => GameCore.AbilityManager;

    public void SetInfoPanelController(UIInfoPanelController controller) => infoPanelController = controller;

    // These development aids show and hide the container by hand.
    public void TestShow() => Show();
    public void TestHide() => Hide();

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        UpdateWeaponUI();
        UpdateAugmentUI();
        UnregisterEvent();
        RegisterEvent();
        weaponNameText.Visible = weaponTypeNameText.Visible = true;
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        UnregisterEvent();
        weaponNameText.Visible = weaponTypeNameText.Visible = false;
    }

    protected override void SelectedLocaleChangedProcess(Locale locale) => UpdateWeaponUI();

    public void UpdateWeaponUI()
    {
        if (Abilities.CurrentWeaponData is not { } weapon)
        {
            uiWeaponSlot.ClearSlot();
            weaponNameText.Value = weaponTypeNameText.Value = "";
            return;
        }

        uiWeaponSlot.SetSlotData(weapon);
        weaponNameText.Value = weapon.ItemName;
        weaponNameText.Color = GameCore.GameConfig.GetTextColorItemTier(weapon.Tier);
        weaponTypeNameText.Value = UserInterfaceInfoCreator.KindOf(weapon).TrimStart();
    }

    public void UpdateAugmentUI()
    {
        ClearAugmentUI();
        var augments = Abilities.ActiveAugment;
        for (int i = 0; i < Math.Min(augments.Count, uiAugmentsSlots.Length); i++) uiAugmentsSlots[i].SetSlotData(augments[i]);
    }

    public void ClearAugmentUI()
    {
        foreach (var slot in uiAugmentsSlots) slot.ClearSlot();
    }

    public void RegisterEvent()
    {
        infoPanelController.RegisterInfoDisplayableObject(uiWeaponSlot);
        foreach (var slot in uiAugmentsSlots) infoPanelController.RegisterInfoDisplayableObject(slot);
    }

    public void UnregisterEvent()
    {
        infoPanelController.UnregisterInfoDisplayableObject(uiWeaponSlot);
        foreach (var slot in uiAugmentsSlots) infoPanelController.UnregisterInfoDisplayableObject(slot);
    }
}
