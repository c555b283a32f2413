using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>A shop card: the item, its effects and its price. A locked card keeps its
/// offer and price for the next visit. Its screen handles the purchase.</summary>
public sealed class UISaleItem : UIBehaviourCanvasGroup, IConvertibleDTO<SaleItemDTO>
{
    const int WeaponIdLength = 4;
    const int MostStatsWithFlavour = 2;

    readonly UISlot uiSlot, uiSlotWeapon = new(110);
    readonly Text itemNameText = Value(Style.Name), tierText = Value(Style.Detail);
    readonly UIOfferInfo offerInfo;
    readonly Text flavourText = Value(Style.Flavour).Wrapped();
    readonly Text priceText = Value(Style.Price), saleText = Value(Style.Strong);
    readonly Element flavour, itemNotAvailableFrame, saleTag;
    readonly Picture lockFrame, selectionImage;
    readonly FramedButton itemButton;
    readonly UICardLock lockToggle;
    BaseItemConfigSO? itemData;
    bool isLock, isFree;
    int price, priceWhenLock;
    float currentDiscountPercentage;
    bool isDiscountInLockPrice;    // locked during this visit, so the price already includes the discount
    Tween? saleTagTween;

    /// <param name="isTall">If true, the picture is above the name, for narrow cards in one row.</param>
    public UISaleItem(bool isTall = false)
    {
        offerInfo = new(isNarrow: isTall);
        uiSlot = new(isTall ? 156 : 112);
        itemNameText.Wraps = tierText.Wraps = isTall;
        var head = isTall
            ? new Element(
                new LineLayout(Axis.Vertical, spacing: 8),
                uiSlot,
                List(2, itemNameText.Aligned(TextAlign.Centre), tierText.Aligned(TextAlign.Centre)).Width(280))
            : new Element(new LineLayout(Axis.Horizontal, spacing: 16), uiSlot, List(2, itemNameText, tierText).Grow());
        selectionImage = new Picture("glow") { Alpha = 0.16f, Floats = true }.Size(isTall ? 300 : 240, isTall ? 280 : 190);
        selectionImage = isTall ? selectionImage.Pin(Top, 0, -20) : selectionImage.Pin(TopLeft, -50, -35);
        flavour = new Element(new LineLayout(Axis.Vertical, spacing: 0) { Padding = new(8, 0, 8, 0), Stretch = true }, flavourText);
        itemButton = new FramedButton(Art.Card, AskToBuy)
        {
            HoldableByTouch = true,
            Layout = new LineLayout(Axis.Vertical, spacing: 10) { Padding = new(20, isTall ? 30 : 20, 20, 80), Stretch = true, Spread = Spread.Start },
        };
        itemButton.Add(
            selectionImage,
            head,
            offerInfo,
            flavour,
            new Element { Floats = true, Layout = new LineLayout(Axis.Horizontal, spacing: 8) }.With(Icon("coin", 36), priceText).Pin(BottomLeft, 26, 24));
        lockFrame = new Picture(Art.CardHot) { Color = Style.Gold }.Stretch().Hidden();
        itemNotAvailableFrame = new Picture(Art.Card) { Color = Style.Ink.Fade(0.82f) }.Stretch()
            .With(Column(12, uiSlotWeapon, Label("general.otherWeapon", Style.Strong with { Color = Style.Bad }).Wrapped().Aligned(TextAlign.Centre))
                .Stretch(24, 24, 24, 24)).Hidden();
        saleTag = new Picture(Art.Ribbon) { Color = Style.Danger }.Size(120, 46).With(saleText.Pin(Centre, 0, 2)).Pin(TopRight, -14, -12).Hidden();
        saleTag.Turn = 6;
        lockToggle = new(itemButton, ApplyLock);
        Add(itemButton.Stretch(), lockFrame, itemNotAvailableFrame, lockToggle.Pin(BottomRight, 16, 16), saleTag);
        itemButton.OnLongPress += ForceSelectButton;
        StartHidden();
    }

    /// <summary>Raised when the card is pressed, with the price that it shows.</summary>
    public event Action<UISaleItem, int>? OnClickItemToBuy;

    public bool IsLock => isLock;
    public bool IsFree => isFree;
    public int Price => price;
    public BaseItemConfigSO? ItemData => itemData;
    public MultiTargetButton Button => itemButton;

    // ---- the offer ----

    public void SetDisplayData(BaseItemConfigSO? data)
    {
        itemData = data;
        RemoveSaleTag();
        if (data == null)
        {
            Log.Error($"No item data for display in {Object.Name}");
            return;
        }

        DrawOffer(data);
        UpdatePrice();
    }

    /// <summary>Draws the offer again, in the selected language and against the player's stats as they are now. The price stays.</summary>
    public void UpdateDataOnLocaleChange()
    {
        if (itemData != null) DrawOffer(itemData);
    }

    void DrawOffer(BaseItemConfigSO data)
    {
        var config = GameCore.GameConfig;
        uiSlot.SetSlotData(data as ISlotInfo);
        uiSlotWeapon.Visible = false;
        selectionImage.Color = config.GetSelectionColorItemTier(data.Tier);
        itemNameText.Color = tierText.Color = config.GetTextColorItemTier(data.Tier);
        itemNameText.Value = data.ItemName;
        tierText.Value = $"{config.GetNameItemTier(data.Tier)}{Style.Secondary(UserInterfaceInfoCreator.KindOf(data))}";
        offerInfo.Show(data);
        flavourText.Value = data.ItemDescription;
        flavour.Visible = HasRoomForFlavour(data);
        CheckIsItemAvailable();
    }

    static bool HasRoomForFlavour(BaseItemConfigSO data) =>
        data is ItemConfigSO && data.SpecialEffectDescription.Length == 0
        && data.StatModifiers.Count(static modifier => modifier.value != 0) <= MostStatsWithFlavour;

    /// <summary>Empties and unlocks the card.</summary>
    public void ClearData()
    {
        itemData = null;
        isFree = false;
        priceWhenLock = 0;
        currentDiscountPercentage = 0;
        itemNotAvailableFrame.Visible = false;
        SetLock(false);
        RemoveSaleTag();
    }

    /// <summary>Marks an augment of a weapon that the player does not hold, and shows which one that is.</summary>
    public void CheckIsItemAvailable()
    {
        itemNotAvailableFrame.Visible = false;
        if (itemData is not WeaponAugmentSO augment) return;
        string weaponId = augment.ItemID[..Math.Min(WeaponIdLength, augment.ItemID.Length)];
        if (GameCore.AbilityManager.CurrentWeaponData?.ItemID == weaponId) return;
        itemNotAvailableFrame.Visible = true;
        if (GameDataCenter.WeaponConfigDatabase.GetById(weaponId) is { } weapon) DisplayWeaponSlot(weapon);
    }

    public void DisplayWeaponSlot(WeaponConfigSO weapon)
    {
        uiSlotWeapon.SetWeaponSlotData(weapon, level: -1);
        uiSlotWeapon.Visible = true;
    }

    // ---- the price ----

    public void ApplyDiscount(float percentage)
    {
        if (itemData == null) return;
        currentDiscountPercentage = percentage;
        isDiscountInLockPrice = false;
        UpdatePrice();
    }

    /// <summary>Recalculates the price with the card's current discount.</summary>
    public void UpdatePrice()
    {
        if (itemData == null) return;
        float percentage = currentDiscountPercentage;
        int full = isLock ? priceWhenLock : itemData.GetFinalPrice(GameCore.CurrentFloor, isCalculateWithDiscount: true);
        if (percentage > 0)
        {
            ShowPrice(isLock && isDiscountInLockPrice ? full : Maths.Round((1 - percentage / 100) * full));
            ShowSaleTag(Maths.WholePart(percentage));
        }
        else
        {
            ShowPrice(isFree ? 0 : full);
        }
    }

    public void ForceUpdatePrice(int value)
    {
        if (itemData == null) Log.Error($"No item data for price update in {Object.Name}");
        else ShowPrice(value);
    }

    public void ChangeFreeStatus(bool free)
    {
        isFree = free;
        UpdatePrice();
    }

    public void UpdatePriceColor() => priceText.Color = Maths.WholePart(GameCore.PlayerData.CurrentNorseCoin) < price ? Style.Unaffordable : Style.Price.Color;

    void ShowPrice(int value)
    {
        price = value;
        priceText.Value = value.ToString(Locales.Selected.Culture);
        itemButton.Sprite = value <= 0 ? Art.CardHot : Art.Card;
        UpdatePriceColor();
    }

    void ShowSaleTag(int percentage)
    {
        RemoveSaleTag();
        saleText.Value = $"-{percentage}{Locales.Selected.PercentSign}";
        saleTag.Scale = new(0.85f);
        saleTag.Visible = true;
        saleTagTween = saleTag.Punch(0.1f, 1.2f, 1).Ease(Ease.OutQuad).Loop(-1);
    }

    void RemoveSaleTag()
    {
        saleTagTween?.Rewind();
        saleTagTween?.Stop();
        saleTagTween = null;
        saleTag.Scale = Vector2.One;
        saleTag.Visible = false;
    }

    // ---- the lock ----

    public void SetLock(bool on) => lockToggle.Set(on);
    public void EnableUIAction() => lockToggle.EnableUIAction();
    public void DisableUIAction() => lockToggle.DisableUIAction();

    /// <summary>Locks or unlocks the card. Locking stores the displayed price, to which later discounts apply.</summary>
    void ApplyLock(bool on)
    {
        if (on && !isLock)
        {
            priceWhenLock = isFree ? itemData?.GetFinalPrice(GameCore.CurrentFloor, isCalculateWithDiscount: true) ?? 0 : price;
            isDiscountInLockPrice = true;
        }
        isLock = lockFrame.Visible = on;
    }

    // ---- saving and loading ----

    public SaleItemDTO ToDTO() => new() { ItemId = itemData?.ItemID ?? "", IsLock = isLock, Price = isFree ? priceWhenLock : price };

    public void FromDTO(SaleItemDTO data)
    {
        if (data.Price < 0 || GameCore.ItemCollector.RequestPoolsByItemId(data.ItemId ?? "") is not { } item)
        {
            Log.Error("Cannot convert sale item data into UISaleItem.");
            return;
        }

        SetDisplayData(item);
        ForceUpdatePrice(data.Price);
        SetLock(data.IsLock);
    }

    // ---- the button ----

    public void ForceSelectButton() => Canvas?.Events.Select(itemButton);

    void AskToBuy() => OnClickItemToBuy?.Invoke(this, price);
}
