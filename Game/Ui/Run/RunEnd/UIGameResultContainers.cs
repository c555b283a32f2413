using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>All that the player carried.</summary>
public sealed class UIGameResultItemContainer(Element container) : BaseUIContainer<UISlot>(static () => new(), container)
{
    public override void UpdateContainer()
    {
        DisableObjectsInContainer();
        foreach (var item in CoreGameManager.Instance.PlayerData.GetInventoryItemSlots())
        {
            if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(ElementType.SlotButton) is not UISlotButton slot) return;
            slot.SetSlotDataWithAmount(item.ItemData, item.Amount, "x", null);
            ContainerTransform.Add(slot);
            slot.Object.SiblingIndex = int.MaxValue;
            slot.Visible = true;
        }
    }

    public IEnumerable<UISlotButton> Shown => ContainerTransform.Object.Children.Where(static child => child.Active).Select(static child => child.Placed).OfType<UISlotButton>();

    /// <summary>Gives the borrowed slots back.</summary>
    public void Clear() => DisableObjectsInContainer();
}

/// <summary>The gods whose fates were taken, the run's own first; it alone when there are none.</summary>
public sealed class UIGameResultGodTrailContainer(Element container) : BaseUIContainer<UISlot>(static () => new(), container)
{
    public override void UpdateContainer()
    {
        DisableObjectsInContainer();
        var own = GodTrailsManager.GodActiveType;
        if (FateManager.GetFateActive.Count == 0 && own != GodType.None) AddGod(own, count: 0);
        foreach (var (god, fates) in FateManager.GetFateActive) AddGod(god, fates.Count);

        void AddGod(GodType type, int count)
        {
            if (GodTrailsManager.GetGodsTrailData(type) is not { } god) return;
            if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(ElementType.SlotButtonGodsTrail) is not UISlotButton slot) return;
            if (count > 0) slot.SetSlotDataWithAmount(god, count, null, null);
            else slot.SetSlotData(god);
            ContainerTransform.Add(slot);
            slot.Object.SiblingIndex = type == own ? 0 : int.MaxValue;
            slot.Visible = true;
        }
    }

    public void Clear() => DisableObjectsInContainer();
}

/// <summary>The three numbers that everybody asks for first.</summary>
public sealed class UIGameResultDetailContainer(Element container) : BaseUIContainer<UIGameResultInfoSlot>(static () => new("g_skull"), container, false)
{
    public const int ENEMY_DEFEATED_INDEX = 0, DAMAGE_RECEIVED_INDEX = 1, COINS_RECEIVED_INDEX = 2;

    public override void UpdateContainer()
    {
        if (_slots.Count == 0) foreach (var child in ContainerTransform.Object.Children) if (child.Placed is UIGameResultInfoSlot slot) AddSlot(slot);
        var result = CoreGameManager.Instance.PlayerData.ResultGameData;
        _slots[ENEMY_DEFEATED_INDEX].SetValue(result.EnemyKilledData.GetTotalKilledData());
        _slots[DAMAGE_RECEIVED_INDEX].SetValue(result.PlayerTakeDamage);
        _slots[COINS_RECEIVED_INDEX].SetValue(result.ReceivedNorseCoin);
    }
}

/// <summary>A sign with a whole number.</summary>
public sealed class UIGameResultInfoSlot : Element
{
    readonly Text _valueText = Value(Style.Strong);

    public UIGameResultInfoSlot(Sprite sign)
    {
        Layout = new LineLayout(0, 8);
        Add(Icon(sign, 34), _valueText);
    }

    public void SetValue(float value) => _valueText.Value = Maths.WholePart(value).ToString(Locales.Selected.Culture);
}
