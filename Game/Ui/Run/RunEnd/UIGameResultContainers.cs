using Kelvara.Engine.Ui;
using Kelvara.Gods;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>Base of the lists that borrow their slots from the common pool.</summary>
public abstract class BorrowedSlotContainer(ElementType type, Element container) : BaseUIContainer<UISlot>(static () => new(), container)
{
    public IEnumerable<UISlotButton> Shown =>
        ContainerTransform.Object.Children.Where(static child => child.Active).Select(static child => child.Placed).OfType<UISlotButton>();

    /// <summary>Returns the slots to the pool.</summary>
    public void Clear() => DisableObjectsInContainer();

    protected void Borrow(Action<UISlotButton> fill, bool isFirst = false)
    {
        if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(type) is not UISlotButton slot) return;
        fill(slot);
        ContainerTransform.Add(slot);
        slot.Object.SiblingIndex = isFirst ? 0 : int.MaxValue;
        slot.Visible = true;
    }
}

/// <summary>Lists all items in the player's inventory.</summary>
public sealed class UIGameResultItemContainer(Element container) : BorrowedSlotContainer(ElementType.SlotButton, container)
{
    public override void UpdateContainer()
    {
        DisableObjectsInContainer();
        foreach (var item in GameCore.PlayerData.GetInventoryItemSlots()) Borrow(slot => slot.SetSlotDataWithAmount(item.ItemData, item.Amount, "x", null));
    }
}

/// <summary>Lists the gods whose fates were taken, the run's own god first. Without any fates it shows only that god.</summary>
public sealed class UIGameResultGodTrailContainer(Element container) : BorrowedSlotContainer(ElementType.SlotButtonGodsTrail, container)
{
    public override void UpdateContainer()
    {
        DisableObjectsInContainer();
        var own = GodTrailsManager.GodActiveType;
        if (FateManager.GetFateActive.Count == 0 && GodTrailsManager.GodActive() is { } only) Borrow(slot => slot.SetSlotData(only));
        foreach (var (type, fates) in FateManager.GetFateActive)
        {
            if (GodTrailsManager.GetGodsTrailData(type) is { } god)
            {
                Borrow(slot => slot.SetSlotDataWithAmount(god, fates.Count, null, null), isFirst: type == own);
            }
        }
    }
}

/// <summary>Shows the player's character, with the glow of the elixir.</summary>
public sealed class UIGameResultCharacterContainer(Element container)
    : BaseUIContainer<UISlot>(static () => new UISlotButton(150) { IsCanSubmit = false }, container)
{
    public UISlotButton? Shown => _slots.FirstOrDefault() as UISlotButton;

    public override void UpdateContainer()
    {
        if (_slots.Count == 0)
        {
            AddSlot(SlotTemplate());
            ContainerTransform.Add(_slots[0]);
        }

        _slots[0].SetSlotData(GameCore.PlayerData.GetCharacterConfig());
    }
}

/// <summary>Shows the enemies defeated, the damage taken and the coins received.</summary>
public sealed class UIGameResultDetailContainer(Element container) : BaseUIContainer<UIGameResultInfoSlot>(static () => new("g_skull"), container, false)
{
    public const int ENEMY_DEFEATED_INDEX = 0, DAMAGE_RECEIVED_INDEX = 1, COINS_RECEIVED_INDEX = 2;

    public override void UpdateContainer()
    {
        if (_slots.Count == 0) foreach (var child in ContainerTransform.Object.Children) if (child.Placed is UIGameResultInfoSlot slot) AddSlot(slot);
        var result = GameCore.PlayerData.ResultGameData;
        _slots[ENEMY_DEFEATED_INDEX].SetValue(result.EnemyKilledData.GetTotalKilledData());
        _slots[DAMAGE_RECEIVED_INDEX].SetValue(result.PlayerTakeDamage);
        _slots[COINS_RECEIVED_INDEX].SetValue(result.ReceivedNorseCoin);
    }
}

/// <summary>An icon with a whole number.</summary>
public sealed class UIGameResultInfoSlot : Element
{
    readonly Text _valueText = Value(Style.Strong);

    public UIGameResultInfoSlot(Sprite sign)
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 8);
        Add(Icon(sign, 34), _valueText);
    }

    public void SetValue(float value) => _valueText.Value = Maths.WholePart(value).ToString(Locales.Selected.Culture);
}
