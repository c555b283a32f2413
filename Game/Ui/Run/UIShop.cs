using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>The shop between chambers.</summary>
public class UIShop : UIBehaviourInputAction
{
    /// <summary>The first card offers an item instead of an augment.</summary>
    public bool isNotShowAugment;

    public List<UISaleItem> uiSaleItems = [];

    /// <summary>After the cards were filled.</summary>
    public event Action? OnSetUpItemDone;

    public void TrySetDataToSaleItem(UISaleItem card, ItemConfigSO? item) => card.itemData = item;

    public void ClearData() { }
    public void LoadLockedState() { }
    protected void FinishSetUp() => OnSetUpItemDone?.Invoke();
}

/// <summary>One card of a shop.</summary>
public class UISaleItem : UIBehaviourCanvasGroup
{
    public bool isLock;
    public BaseItemConfigSO? itemData;
}
