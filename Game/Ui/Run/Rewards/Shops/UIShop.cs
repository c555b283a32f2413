using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Weapons;

namespace Kelvara.Ui;

/// <summary>The shop after each fight: items, and an augment while the weapon has few.</summary>
public sealed class UIShop : UISaleScreen, IUIQueueable
{
    public const float CardWidth = 496, CardHeight = 356;

    const int Cards = 4;

    public UIShop() : this(Engine.Ui.Build.Make(Cards, static () => new UISaleItem())) { }

    UIShop(UISaleItem[] cards) : base("general.shop", cards, Grid(2, CardWidth, CardHeight, 16, PlaceEach(cards)).Pin(Top, 0, 128)) { }

    /// <summary>Raised after the cards were filled, so that an item effect can change an offer.</summary>
    public event Action? OnSetUpItemDone;

    public bool IsUIActive { get; set; }
    public bool IsCanActive() => true;
    public void QueueShow() => Show();

    protected override Dictionary<int, SaleItemDTO>? LockedItems
    {
        get => GameCore.RunProgressionData?.LockedShopSaleItems;
        set { if (GameCore.RunProgressionData is { } run) run.LockedShopSaleItems = value!; }
    }

    protected override void DealItems()
    {
        // ORDER: the roll, the augment, then the items card by card. A resumed run repeats these draws.
        TrySetDataToSaleItem(UISaleItems[0], DrawAugment() ?? DrawItem());
        for (int i = 1; i < UISaleItems.Count; i++) TrySetDataToSaleItem(UISaleItems[i], DrawItem());
    }

    /// <summary>Returns a random augment, or null. One is always drawn while the player has none; the chance falls with each augment owned.</summary>
    BaseItemConfigSO? DrawAugment()
    {
        int owned = GameCore.AbilityManager.ActiveAugment.Count;
        float roll = World.Random.Range(0f, 1f);
        if (owned >= AbilityManager.MAX_AUGMENT || IsNotShowAugment || (owned > 0 && roll > GetAugmentChance(owned, CurrentFloor))) return null;
        return ItemCollector.GetRandomAugmentFromPools(CurrentFloor, PlayerLuck, includeZeroChanceItem: false);
    }

    internal static float GetAugmentChance(int owned, int floor) =>
        (MathF.Pow((AbilityManager.MAX_AUGMENT - owned) / (float)AbilityManager.MAX_AUGMENT, 2.5f) + floor / 200) * 0.8f;

    static BaseItemConfigSO? DrawItem() => ItemCollector.GetRandomItemShopFromPools(CurrentFloor, PlayerLuck);

    protected override void FinishSetup() => OnSetUpItemDone?.Invoke();

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        IsUIActive = true;
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        IsUIActive = false;
    }

    protected override void Leave()
    {
        IsUIActive = false;
        Hide();
    }
}
