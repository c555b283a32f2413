/*
 * Deals up to three fate cards and spends one pending level-up for a choice or a skip.
 * ExecuteBeforeShow deals through SetupFateItems and then subscribes the buttons; OnClickFateItem
 * and OnClickContinue both end in SpendLevelUp, which deals again while PlayerData.CurrentLevelUp
 * is above zero and otherwise saves the locks and hides the screen. Locked cards keep their fate
 * through redeals and rerolls, so the card array is state shared by dealing, clicking, saving and
 * loading. For a resumed run, ClearData has to come before LoadLockedState, which fills just the
 * cards that have a saved entry.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The level-up screen: for each level gained, the player chooses one of three fates.</summary>
public sealed class UILevelUpFate : UIInterlude, IUIQueueable
{
    readonly UIFateItem[] uiFateItems = Make(3, static () => new UIFateItem());
    readonly Text noFates = Label("general.outOfStock", Style.Heading).Hidden();
    readonly UIRerollButton rerollButton = new();
    readonly TextButton continueButton = new TextButton("general.skip").Size(300, 72);

    public UILevelUpFate() : base("general.levelUpFate", hasInventory: false)
    {
        // There is no inventory panel, so the free area is centred left of the screen's centre.
        const float middle = -212;
        Title.Pin(Top, middle, 6);
        Body.Add(
            Grid(uiFateItems.Length, UIFateItem.CardWidth, UIFateItem.CardHeight, 28, PlaceEach(uiFateItems)).Pin(Top, middle, 124),
            noFates.Pin(Centre, middle),
            Row(24, rerollButton, continueButton).Pin(Bottom, middle, 34));
    }

    public event Action? OnClickedReroll;
    public event Action? OnClickedContinue;
    public event Action? OnSelectedFate;

    public IReadOnlyList<UIFateItem> FateItems => uiFateItems;
    public bool IsUIActive { get; set; }
    public bool IsCanActive() => PlayerData.CurrentLevelUp > 0;
    public void QueueShow() => Show();

    protected override UICurrencyType Counters => UICurrencyType.NORSE_COIN | UICurrencyType.LEVELUP;

    // ---- dealing ----

    /// <summary>Draws distinct new fates for all cards that are not locked.</summary>
    void SetupFateItems()
    {
        // Locked ids are collected in a pass of their own before any draw. With a single pass,
        // card 0 could draw the fate that card 2 holds locked.
        var excluded = new List<string>();
        foreach (var card in uiFateItems)
        {
            if (card is { IsLock: true, FateDetail: { } locked }) excluded.Add(locked.Id);
            card.Hide();
        }

        foreach (var card in uiFateItems)
        {
            if (!card.IsLock)
            {
                // A null draw, or a fate without id, name or description, leaves the card hidden
                // from the first pass. Its id is not added to the exclusions, so the next card may
                // draw it again.
                if (FateManager.RandomFate(excluded) is not { Id.Length: > 0, LocalizedName.Length: > 0, LocalizedDescription.Count: > 0 } fate) continue;
                excluded.Add(fate.Id);
                TrySetDataToFateItem(card, fate);
            }

            // Locked cards skip the draw and arrive here with the fate they already had.
            card.Show();
        }

        // Both click handlers return while IsFresh is true, so a press that lands right after a
        // redeal does not spend a second level-up.
        MarkFresh();
        noFates.Visible = Array.TrueForAll(uiFateItems, static card => !card.IsShowing);
        // With no card showing, the focus target falls back to the continue button, so the player
        // can still leave. Focus moves at once just when this screen already owns the event scope.
        First = uiFateItems.FirstOrDefault(static card => card.IsShowing)?.Button ?? continueButton;
        if (Canvas?.Events is { } events && events.Scope == this) events.Focus(this, First);
    }

    static void TrySetDataToFateItem(UIFateItem card, FateDetails? fate)
    {
        if (card.IsLock) return;
        if (fate != null)
        {
            card.SetDisplayData(fate);
            return;
        }

        Log.Error("There is no fate detail to apply to a fate item.");
        card.Hide();
    }

    // ---- what the player does ----

    void OnClickFateItem(UIFateItem card)
    {
        // The fate is copied to a local first, since the card is cleared further down. The stat
        // panel is refreshed after OnFateSelection, so that it can show what the listeners
        // changed. The card is cleared before SpendLevelUp, which may redeal at once or save the
        // locked cards, and a fate already chosen must not be among them.
        if (IsFresh || !IsShowing || card.FateDetail is not { } fate) return;
        OnSelectedFate?.Invoke();
        ActionManager.OnFateSelection?.Invoke(fate.Id);
        StatPanel!.UpdateAllDisplayInfo();
        StatPanel.InitializeGodContainer();
        card.ClearData();
        SpendLevelUp();
    }

    /// <summary>
    /// Skipping costs a level-up just as choosing does: with two pending, one skip leads to one
    /// more deal.
    /// </summary>
    void OnClickContinue()
    {
        if (IsFresh || !IsShowing) return;
        OnClickedContinue?.Invoke();
        SpendLevelUp();
    }

    /// <summary>
    /// From 3 pending, the count drops to 2 and a new deal follows; from 1 it drops to 0, the locks
    /// are saved and the screen hides. Math.Max keeps the count from going below zero. Between
    /// deals the locks live in the cards alone.
    /// </summary>
    void SpendLevelUp()
    {
        PlayerData.CurrentLevelUp = Math.Max(0, PlayerData.CurrentLevelUp - 1);
        if (PlayerData.CurrentLevelUp > 0)
        {
            SetupFateItems();
            return;
        }

        SaveLockedState();
        Hide();
    }

    void OnClickReroll(bool isRerollSuccess)
    {
        // A successful reroll replaces the unlocked cards and leaves CurrentLevelUp as it is. The
        // event is raised for a failed reroll too.
        if (isRerollSuccess) SetupFateItems();
        OnClickedReroll?.Invoke();
    }

    // ---- showing and hiding ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        rerollButton.Initialize();
        // The deal comes before the default selection below because it sets First.
        SetupFateItems();
        foreach (var card in uiFateItems) card.UpdateOnLocaleChanged();    // locked cards may still show another language
        IsUIActive = true;
        RegisterEvents();
        SetDefaultEventSystemSelectedObject();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        IsUIActive = false;
        UnregisterEvents();
        foreach (var card in uiFateItems) card.Hide();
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
        // Removing the handlers first keeps one subscription per button however often this runs. A
        // doubled handler would spend two level-ups on one click.
        UnregisterEvents();
        rerollButton.OnReroll += OnClickReroll;
        rerollButton.RegisterEvent();
        continueButton.OnClick += OnClickContinue;
        foreach (var card in uiFateItems) card.OnClickFateItem += OnClickFateItem;
    }

    void UnregisterEvents()
    {
        rerollButton.OnReroll -= OnClickReroll;
        rerollButton.UnregisterEvent();
        continueButton.OnClick -= OnClickContinue;
        foreach (var card in uiFateItems) card.OnClickFateItem -= OnClickFateItem;
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        rerollButton.EnableUIAction();
        foreach (var card in uiFateItems) card.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        // Reverse order of EnableUIAction: the screen's own controls go first, the base last.
        rerollButton.DisableUIAction();
        foreach (var card in uiFateItems) card.DisableUIAction();
        base.DisableUIAction();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        foreach (var card in uiFateItems) card.UpdateOnLocaleChanged();
    }

    /// <summary>Clears all cards. Called before a new run and before a saved run is restored.</summary>
    public void ClearData()
    {
        foreach (var card in uiFateItems) card.ClearData();
    }

    // ---- saving and loading ----

    void SaveLockedState()
    {
        if (GameCore.RunProgressionData is not { } run) return;
        // Keys are card positions: with cards 0 and 2 locked, the dictionary holds 0 and 2, and
        // LoadLockedState puts both back in the same places. A new dictionary replaces the old
        // one, so cards unlocked since the last save drop out.
        var locked = new Dictionary<int, FateItemDTO>();
        for (int i = 0; i < uiFateItems.Length; i++) if (uiFateItems[i] is { IsLock: true, FateDetail: not null } card) locked[i] = card.ToDTO();
        run.LockedFateItems = locked;
    }

    /// <summary>Restores the locked cards of a resumed run.</summary>
    public void LoadLockedState()
    {
        foreach (var (index, item) in GameCore.RunProgressionData?.LockedFateItems ?? [])
        {
            // An index outside the array or a null entry is logged and skipped, and the remaining
            // entries are still restored. Without a run or saved locks the loop has nothing to do.
            if (index >= 0 && index < uiFateItems.Length && item != null) uiFateItems[index].FromDTO(item);
            else Log.Error($"[UILevelUpFate] No card {index} for a locked fate.");
        }
    }
}
