using Kelvara.Engine.Ui;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The blacksmith, who sells augments for the player's weapon below their price. The chamber's controller closes the screen.</summary>
public sealed class UIBlacksmith : UISaleScreen
{
    public const float CardWidth = 328, CardHeight = 700;

    const int Cards = 3, LeastDiscount = 5, MostDiscount = 39;

    readonly UITransitionController blacksmithController;
    readonly Element soldoutImage = Column(10, new Picture("sold_out", 260, 260) { PreserveAspect = true }, Label("general.soldOut", Style.Heading)).Hidden();

    public UIBlacksmith() : this(Make(Cards, static () => new UISaleItem(isTall: true))) { }

    UIBlacksmith(UISaleItem[] cards) : base("general.blacksmith", cards, Grid(Cards, CardWidth, CardHeight, 14, PlaceEach(cards)).Pin(Top, 0, 146))
    {
        // The smithy itself is seen behind the screen; what lights up is its sign.
        var sign = new Picture("Icon_chamber_blacksmith", 72, 72) { Alpha = 0 };
        blacksmithController = sign.Object.Add(new UITransitionController { Duration = 0.3f });
        TitleRow.Add(sign);
        sign.Object.SiblingIndex = 0;
        Body.Add(soldoutImage.Pin(Centre));
    }

    protected override Dictionary<int, SaleItemDTO>? LockedItems
    {
        get => Core.RunProgressionData?.LockedBlacksmithSaleItems;
        set { if (Core.RunProgressionData is { } run) run.LockedBlacksmithSaleItems = value!; }
    }

    protected override void DealItems()
    {
        foreach (var card in UISaleItems) TrySetDataToSaleItem(card, IsNotShowAugment ? null : ItemCollector.GetRandomAugmentFromPools(CurrentFloor, PlayerLuck, includeZeroChanceItem: true));
        foreach (var card in UISaleItems) if (card.IsShowing) card.ApplyDiscount(GetDiscount(PlayerLuck, World.Random.Range(LeastDiscount, MostDiscount + 1)));
        SetActiveRerollButton(ItemCollector.IsHaveAugmentLeftInPool());
        SetDisplayAugmentsOutOfStock(UISaleItems.All(static card => !card.IsShowing));
    }

    internal static float GetDiscount(float luck, int roll) => Math.Clamp(luck / 10 + roll, 1, 70);

    public void SetDisplayAugmentsOutOfStock(bool on) => soldoutImage.Visible = on;

    /// <summary>Whoever listens for the end of the visit has to subscribe again.</summary>
    public override void ClearData()
    {
        DropListeners();
        base.ClearData();
    }

    protected override IEnumerator<Wait> PlayTransitionRoutine(bool forward, float customDuration)
    {
        yield return Wait.For(base.PlayTransitionRoutine(forward, -1));
        yield return Wait.For(blacksmithController.Play(forward, -1));
    }
}
