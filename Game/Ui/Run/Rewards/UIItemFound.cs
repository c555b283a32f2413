using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>Shows the items found in treasure boxes one by one. The player takes or sells each.</summary>
public sealed class UIItemFound : UIInterlude, IUIQueueable
{
    const float ScaleSeconds = 0.25f, SmallScale = 0.5f;

    readonly Element itemFoundContainer;
    readonly UISlot uiSlot = new(170);
    readonly Text itemName = Value(Style.Subtitle).Aligned(TextAlign.Centre), itemTier = Value(Style.Strong), sellPrice = Value(Style.Price);
    readonly UIOfferInfo itemDescription = new();
    readonly TextButton takeButton = new TextButton("general.take", gold: true).Size(270, 72);
    readonly FramedButton sellButton;
    readonly List<ItemConfigSO> itemFounds = [], tempItemFounds = [], sellItem = [];
    ItemConfigSO? currentItem;
    int currentFloor, currentIndex;

    public UIItemFound() : base("general.itemFound")
    {
        sellButton = new FramedButton(Art.Button) { Layout = new LineLayout(Axis.Horizontal, spacing: 10) { Padding = new(20, 0, 20, 6) } }.Size(270, 72)
            .With(Label("general.sell", Style.Button), sellPrice, Icon("coin", 32));
        itemFoundContainer = new Picture(Art.Card)
        {
            Layout = new LineLayout(Axis.Vertical, spacing: 12) { Padding = new(40, 36, 40, 36), Spread = Spread.Start }
        }.Size(640, 640)
            .With(uiSlot, itemName, itemTier, itemDescription.Width(540), Gap(), Row(20, sellButton, takeButton));
        Body.Add(itemFoundContainer.Pin(Top, 0, 170));
        First = takeButton;
    }

    public event Action? OnShowedItem;
    public event Action? OnClickedSellItem;
    public event Action? OnClickedTakeItem;

    /// <summary>The ids of the items that are still waiting to be shown.</summary>
    public List<string> ItemFounds => itemFounds.ConvertAll(static item => item.ItemID);

    public bool IsUIActive { get; set; }
    public bool IsCanActive() => itemFounds.Count > 0;
    public void QueueShow() => Show();

    protected override UICurrencyType Counters => UICurrencyType.NORSE_COIN | UICurrencyType.TREASURE_BOX;

    // ---- the queue ----

    /// <summary>Queues an item that was already taken from its pool.</summary>
    public void AddItemFound(ItemConfigSO itemConfig) => itemFounds.Add(itemConfig);

    /// <summary>Takes an item from the pools by id and queues it. A resumed run uses this.</summary>
    public void AddItemFound(string itemId)
    {
        if (GameCore.ItemCollector.RequestItemInPoolsByItemId(itemId) is { } item) itemFounds.Add(item);
        else Log.Error($"[UIItemFound] The pools have no item '{itemId}'.");
    }

    public void ClearData() => itemFounds.Clear();

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        IsUIActive = true;
        currentIndex = 0;
        currentFloor = GameCore.CurrentFloor;
        tempItemFounds.Clear();
        tempItemFounds.AddRange(itemFounds);
        sellItem.Clear();
        takeButton.OnClick += OnTakeButtonClicked;
        sellButton.OnClick += OnSellButtonClicked;
        SetDefaultEventSystemSelectedObject();
        ShowNext();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        foreach (var item in sellItem) GameCore.ItemCollector.ReturnItemPoolsByItemId(item.ItemID);
        tempItemFounds.Clear();
        sellItem.Clear();
        currentItem = null;
        IsUIActive = false;
        takeButton.OnClick -= OnTakeButtonClicked;
        sellButton.OnClick -= OnSellButtonClicked;
    }

    void ShowNext()
    {
        if (currentIndex < tempItemFounds.Count) ShowItemFound(tempItemFounds[currentIndex]);
        else Run(DelayBeforeHide());
    }

    void ShowItemFound(ItemConfigSO item)
    {
        itemFounds.RemoveAt(0);
        currentItem = item;
        sellButton.Visible = item.Tier != ItemTier.TIER_CURSE;    // curses cannot be sold
        itemFoundContainer.Scale = new(SmallScale);
        itemFoundContainer.ScaleTo(1, ScaleSeconds).Ease(Ease.InOutBack).Unscaled();
        SetItemFoundData(item);
        MarkFresh();
        if (Canvas?.Events is { Input.UsesPointer: false } events && events.Scope == this) events.Select(takeButton);
        OnShowedItem?.Invoke();
    }

    void SetItemFoundData(ItemConfigSO item)
    {
        uiSlot.SetSlotData(item);
        itemName.Value = item.ItemName;
        itemName.Color = GameCore.GameConfig.GetTextColorItemTier(item.Tier);
        itemTier.Value = GameCore.GameConfig.GetNameItemTier(item.Tier);
        itemTier.Color = itemName.Color;
        itemDescription.Show(item);
        sellPrice.Value = PriceOf(item).ToString(Locales.Selected.Culture);
    }

    /// <summary>Returns the sell price: the shop price without the player's discount.</summary>
    int PriceOf(ItemConfigSO item) => item.GetFinalPrice(currentFloor, isCalculateWithDiscount: false);

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        if (currentItem != null) SetItemFoundData(currentItem);
    }

    // ---- what the player does ----

    void OnTakeButtonClicked()
    {
        if (ConsumeCurrentItem() is not { } item) return;
        PlayerData.AddItem(item);
        InventoryPanel!.UpdateInventoryUI();
        ShowNext();
        OnClickedTakeItem?.Invoke();
    }

    void OnSellButtonClicked()
    {
        if (currentItem?.Tier == ItemTier.TIER_CURSE || ConsumeCurrentItem() is not { } item) return;
        PlayerData.IncreaseCoin(PriceOf(item));
        sellItem.Add(item);
        ShowNext();
        OnClickedSellItem?.Invoke();
    }

    /// <summary>Consumes the displayed item and returns it. Returns null if there is none or it has only just appeared.</summary>
    ItemConfigSO? ConsumeCurrentItem()
    {
        if (IsFresh || currentItem is not { } item) return null;
        currentItem = null;
        currentIndex++;
        PlayerData.CurrentTreasureBox--;
        return item;
    }

    IEnumerator<Wait> DelayBeforeHide()
    {
        itemFoundContainer.ScaleTo(0, ScaleSeconds).Ease(Ease.InOutBack).Unscaled();
        yield return Wait.Seconds(ScaleSeconds);
        Hide();
    }
}
