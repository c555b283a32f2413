using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>A stat booster with what it gives.</summary>
public class UIStatBoosterCard : UIBehaviourCanvasGroup
{
    readonly UISlot _itemSlot = new(72);
    readonly Text _itemNameText = Value(Style.Name with { Size = 22 }), _itemInfoText = Value(Style.Body with { Size = 18 }).Wrapped();

    public UIStatBoosterCard()
    {
        Layout = new LineLayout(0, 14);
        Add(_itemSlot, List(2, _itemNameText, _itemInfoText).Grow());
    }

    public virtual void SetData(ItemConfigSO item)
    {
        _itemSlot.SetSlotData(item);
        (_itemNameText.Value, _itemInfoText.Value) = (item.ItemName, item.ItemStatAndSpecialEffectText);
    }
}
