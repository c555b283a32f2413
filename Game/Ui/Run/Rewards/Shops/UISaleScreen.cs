using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The base of the shop and the blacksmith: cards for sale that can be locked, rerolled and bought.</summary>
public abstract class UISaleScreen : UIInterlude
{
    readonly UISaleItem[] uiSaleItems;
    readonly Element[] soldMarks;
    readonly UIRerollButton rerollButton = new();
    readonly TextButton continueButton;
    readonly UIConfirmBuying uiConfirmBuyingPanel = new();
    Routine? purchase;

    protected UISaleScreen(string titleKey, UISaleItem[] cards, Element cardContainer) : base(titleKey)
    {
        uiSaleItems = cards;
        soldMarks = [.. cards.Select(AddSoldMark)];
        continueButton = new TextButton("general.continue", action: "Confirm", gold: true).Size(340, 72);
        Body.Add(cardContainer, Row(24, rerollButton, continueButton).Pin(Bottom, 0, 40));
        Add(uiConfirmBuyingPanel);
    }

    public event Action? OnClickedContinue;
    public event Action? OnClickedReroll;
    public event Action<PurchaseResult>? OnPurchaseItem;

    /// <summary>If true, no augments are offered. One of the player's items sets this.</summary>
    public bool IsNotShowAugment { get; set; }

    public IReadOnlyList<UISaleItem> UISaleItems => uiSaleItems;

    protected override UICurrencyType Counters => UICurrencyType.NORSE_COIN;

    protected static int CurrentFloor => GameCore.CurrentFloor;
    protected static float PlayerLuck => PlayerData.GetFinalStatByType(CharacterStatType.LUCK, isClamped: true);
    protected static ItemCollector ItemCollector => GameCore.ItemCollector;

    /// <summary>The locked cards in the run's save, by card index.</summary>
    protected abstract Dictionary<int, SaleItemDTO>? LockedItems { get; set; }

    /// <summary>True while the replace-weapon question is open. Buying, locking, rerolling and leaving are blocked then.</summary>
    bool IsAsking => purchase is { IsRunning: true };

    /// <summary>Adds the "sold" mark behind a card. It is shown after the card is bought.</summary>
    static Element AddSoldMark(UISaleItem card)
    {
        var words = Column(8, Icon("g_check", 72, Style.Ash), Label("general.sold", Style.Heading with { Color = Style.Ash }));
        var mark = Layered(new Picture(Art.Card) { Alpha = 0.55f }.Stretch(), words.Stretch(24, 24, 24, 24)).Stretch().Hidden();
        card.Parent!.Add(mark);
        mark.Object.SiblingIndex = 0;
        return mark;
    }

    // ---- dealing ----

    /// <summary>Draws new offers for all cards that are not locked.</summary>
    public void SetupSaleItems()
    {
        ReturnUnlockedItems();
        foreach (var mark in soldMarks) mark.Visible = false;
        DealItems();
        MarkFresh();
        UpdateNavigation();
        FinishSetup();
    }

    protected abstract void DealItems();
    protected virtual void FinishSetup() { }

    /// <summary>Puts an offer on a card. A locked card keeps its own, and the new one goes back to its pool.</summary>
    public void TrySetDataToSaleItem(UISaleItem card, BaseItemConfigSO? item)
    {
        if (card.IsLock)
        {
            if (item != null) ItemCollector.ReturnPoolsByItemId(item.ItemID);
            card.UpdatePriceColor();
            card.CheckIsItemAvailable();
            card.Show();
        }
        else if (item != null)
        {
            card.SetDisplayData(item);
            card.Show();
        }
        else
        {
            card.Hide();
        }
    }

    void ReturnUnlockedItems()
    {
        foreach (var card in uiSaleItems) if (!card.IsLock) ReturnItem(card);
    }

    static void ReturnItem(UISaleItem card)
    {
        if (card.ItemData is { } item && CoreGameManager.hasInstance) ItemCollector.ReturnPoolsByItemId(item.ItemID);
        card.ClearData();
    }

    void UpdateNavigation()
    {
        var last = uiSaleItems.LastOrDefault(card => card.IsShowing)?.Button;
        rerollButton.Button.UpSelectable = last;
        continueButton.UpSelectable = last;
        First = uiSaleItems.FirstOrDefault(card => card.IsShowing)?.Button ?? continueButton;
        // Move the focus to a remaining card, so that keyboard and gamepad keep a selection after a purchase.
        if (Canvas?.Events is { } events && events.Scope == this) events.Focus(this, First);
    }

    protected void SetActiveRerollButton(bool on) => rerollButton.SetButtonActive(on);

    // ---- showing and hiding ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        purchase?.Stop();
        Body.Interactable = true;
        rerollButton.Initialize();
        SetupSaleItems();
        foreach (var card in uiSaleItems) card.UpdateDataOnLocaleChange();    // locked cards may show outdated texts
        RegisterEvents();
        SetDefaultEventSystemSelectedObject();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        uiConfirmBuyingPanel.Hide();
        UnregisterEvents();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        foreach (var card in uiSaleItems) card.Visible = false;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        UnregisterEvents();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ClearData();
    }

    void RegisterEvents()
    {
        UnregisterEvents();
        PlayerData.OnNorseCoinChange += UpdatePriceColors;
        rerollButton.OnReroll += Reroll;
        rerollButton.RegisterEvent();
        continueButton.OnClick += Continue;
        foreach (var card in uiSaleItems) card.OnClickItemToBuy += BuyItem;
    }

    void UnregisterEvents()
    {
        if (CoreGameManager.hasInstance) PlayerData.OnNorseCoinChange -= UpdatePriceColors;
        rerollButton.OnReroll -= Reroll;
        rerollButton.UnregisterEvent();
        continueButton.OnClick -= Continue;
        foreach (var card in uiSaleItems) card.OnClickItemToBuy -= BuyItem;
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null)
        {
            _input.OnConfirmActionUI += ConfirmAction;
            _input.OnCancelActionUI += CancelAction;
        }

        rerollButton.EnableUIAction();
        foreach (var card in uiSaleItems) card.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnConfirmActionUI -= ConfirmAction;
            _input.OnCancelActionUI -= CancelAction;
        }

        rerollButton.DisableUIAction();
        foreach (var card in uiSaleItems) card.DisableUIAction();
        base.DisableUIAction();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        foreach (var card in uiSaleItems) card.UpdateDataOnLocaleChange();
    }

    /// <summary>Returns all offers to the pools. Called before a new run and before a saved run is restored.</summary>
    public virtual void ClearData()
    {
        IsNotShowAugment = false;
        foreach (var card in uiSaleItems) ReturnItem(card);
    }

    // ---- buying ----

    void UpdatePriceColors(float coins)
    {
        foreach (var card in uiSaleItems) card.UpdatePriceColor();
    }

    void BuyItem(UISaleItem card, int price)
    {
        if (IsAsking || IsFresh) return;
        if (PlayerData.CurrentNorseCoin < price)
        {
            Refuse("general.msg_notEnoughCoin");
            OnPurchaseItem?.Invoke(new(IsSuccess: false));
            card.ForceSelectButton();
            return;
        }

        purchase = Run(PurchaseItem(card, price));
    }

    IEnumerator<Wait> PurchaseItem(UISaleItem card, int price)
    {
        switch (card.ItemData)
        {
            case ItemConfigSO item:
                PlayerData.AddItem(item);
                break;
            case WeaponConfigSO weapon:
                bool? answer = null;
                Ask(weapon, price, yes => answer = yes);
                yield return Wait.Until(() => answer != null);
                Body.Interactable = true;
                card.ForceSelectButton();
                if (answer == false) yield break;
                GameCore.AbilityManager.AddWeapon(weapon);
                break;
            case WeaponAugmentSO augment when GameCore.AbilityManager.AddAugment(augment):
                break;
            case WeaponAugmentSO augment:
                Refuse(augment.BelongsTo(GameCore.AbilityManager.CurrentWeaponData?.ItemID ?? "") ? "general.msg_augmentFull" : "general.otherWeapon");
                yield break;
            default:
                Log.Error("No item data to buy.");
                yield break;
        }

        FinishPurchase(card, card.ItemData, price);
    }

    void FinishPurchase(UISaleItem card, BaseItemConfigSO item, int price)
    {
        InventoryPanel!.UpdateInventoryUI();
        InventoryPanel.UpdateWeaponUI();
        InventoryPanel.UpdateAugmentUI();
        PlayerData.DecreaseCoin(price);
        ActionManager.OnBuyItem?.Invoke(item, price);
        OnPurchaseItem?.Invoke(new(IsSuccess: true));
        card.Hide();
        card.ClearData();
        soldMarks[Array.IndexOf(uiSaleItems, card)].Visible = true;
        foreach (var other in uiSaleItems)
        {
            other.UpdatePrice();
            other.UpdateDataOnLocaleChange();
        }

        if (Array.TrueForAll(uiSaleItems, static c => !c.IsShowing)) SetupSaleItems();
        else UpdateNavigation();
        if (Canvas?.Events is not { Input.UsesPointer: false } events) return;
        events.Select(First);
        MarkFresh();    // a repeated key press must not buy the next card
    }

    void Ask(WeaponConfigSO weapon, int price, Action<bool> answer)
    {
        Body.Interactable = false;
        uiConfirmBuyingPanel.SetQuestion(weapon.ItemName, GameCore.AbilityManager.CurrentWeaponData?.ItemName ?? "", price);
        uiConfirmBuyingPanel.OnClickConfirm += Confirm;
        uiConfirmBuyingPanel.OnClickCancel += Cancel;
        uiConfirmBuyingPanel.Show();
        AwaitReaction();

        void Confirm() => Close(true);
        void Cancel() => Close(false);
        void Close(bool yes)
        {
            uiConfirmBuyingPanel.OnClickConfirm -= Confirm;
            uiConfirmBuyingPanel.OnClickCancel -= Cancel;
            uiConfirmBuyingPanel.Hide();
            answer(yes);
        }
    }

    static void Refuse(string reason) => UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get(reason), UIPopupMessage.MessageType.Error);

    // ---- rerolling and leaving ----

    void Reroll(bool isPaid)
    {
        if (isPaid) SetupSaleItems();
        OnClickedReroll?.Invoke();
    }

    void Continue()
    {
        if (IsAsking || !IsShowing) return;
        SaveLockedState();
        ReturnUnlockedItems();
        OnClickedContinue?.Invoke();
        Leave();
    }

    /// <summary>Called when the player continues, after the unlocked offers were returned to the pools.</summary>
    protected virtual void Leave() { }

    protected void DropListeners()
    {
        OnClickedContinue = null;
        OnClickedReroll = null;
    }

    void ConfirmAction(InputContext context)
    {
        if (context.IsPerformed && continueButton.IsInteractable()) Continue();
    }

    void CancelAction(InputContext context)
    {
        if (context.IsPerformed && IsAsking) uiConfirmBuyingPanel.Cancel();
    }

    /// <summary>Does not pause while the question is open, because the pause key also cancels it.</summary>
    protected override void Pause(InputContext context)
    {
        if (!IsAsking) base.Pause(context);
    }

    // ---- saving and loading ----

    void SaveLockedState()
    {
        var locked = new Dictionary<int, SaleItemDTO>();
        for (int i = 0; i < uiSaleItems.Length; i++) if (uiSaleItems[i] is { IsLock: true, ItemData: not null } card) locked[i] = card.ToDTO();
        LockedItems = locked;
    }

    /// <summary>Restores the locked cards of a resumed run.</summary>
    public void LoadLockedState()
    {
        foreach (var (index, item) in LockedItems ?? [])
        {
            if (index >= 0 && index < uiSaleItems.Length && item != null) uiSaleItems[index].FromDTO(item);
            else Log.Error($"[{GetType().Name}] No card {index} for a locked offer.");
        }
    }
}
