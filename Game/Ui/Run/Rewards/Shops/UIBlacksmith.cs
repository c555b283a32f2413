using Kelvara.Engine.Ui;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The blacksmith's screen, which sells augments for the player's weapon at a discount. The chamber's controller closes it.</summary>
public sealed class UIBlacksmith : UISaleScreen
{
    public const float CardWidth = 328, CardHeight = 636;

    const int Cards = 3, LeastDiscount = 5, MostDiscount = 39;

    readonly UITransitionController blacksmithController;
    readonly Element soldoutImage = Column(10, new Picture("sold_out", 260, 260) { PreserveAspect = true }, Label("general.soldOut", Style.Heading)).Hidden();

    public UIBlacksmith() : this(Make(Cards, static () => new UISaleItem(isTall: true))) { }

    UIBlacksmith(UISaleItem[] cards) : base("general.blacksmith", cards, Grid(Cards, CardWidth, CardHeight, 14, PlaceEach(cards)).Pin(Top, 0, 232))
    {
        var smith = new Picture("host_smith", 1012, 206) { Alpha = 0 };
        smith.Add(new Picture("glow", 860, 200) { Color = Style.Ink }.Pin(Centre));
        smith.Add(new Picture(Art.CardHot) { Color = Style.Gold }.Stretch(-6, -6, -6, -6));
        blacksmithController = smith.Object.Add(new UITransitionController { Duration = 0.3f });
        Body.Add(smith.Pin(Top, 0, 10));
        smith.Object.SiblingIndex = 0;    // behind the title
        Title.Pin(Top, 0, 48);
        Body.Add(soldoutImage.Pin(Centre));
    }

    protected override Dictionary<int, SaleItemDTO>? LockedItems
    {
        get => GameCore.RunProgressionData?.LockedBlacksmithSaleItems;
        set { if (GameCore.RunProgressionData is { } run) run.LockedBlacksmithSaleItems = value!; }
    }

    protected override void DealItems()
    {
        foreach (var card in UISaleItems)
        {
            TrySetDataToSaleItem(card, IsNotShowAugment
                ? null
                : ItemCollector.GetRandomAugmentFromPools(CurrentFloor, PlayerLuck, includeZeroChanceItem: true));
        }
        foreach (var card in UISaleItems) if (card.IsShowing) card.ApplyDiscount(GetDiscount(PlayerLuck, World.Random.Range(LeastDiscount, MostDiscount + 1)));
        SetActiveRerollButton(ItemCollector.IsHaveAugmentLeftInPool());
        SetDisplayAugmentsOutOfStock(UISaleItems.All(static card => !card.IsShowing));
    }

    internal static float GetDiscount(float luck, int roll) => Math.Clamp(luck / 10 + roll, 1, 70);

    public void SetDisplayAugmentsOutOfStock(bool on) => soldoutImage.Visible = on;

    /// <summary>Clears the offers and also removes the listeners of Continue and reroll, which must subscribe again.</summary>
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
