using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Lends elements that many screens show for a moment: info panels, slot buttons and stat rows.</summary>
public sealed class UIPoolingManager : Element
{
    public enum ElementType
    {
        NormalSlotInfo = 0,
        GodSlotInfo = 1,
        StatInfo = 2,
        SlotButton = 3,
        SlotButtonGodsTrail = 4,
        UnlockSlotInfo = 5,
        ChamberInfo = 6,
        ItemStat = 7,
    }

    public const string SLOT_INFO_NORMAL_POOLING_KEY = "UIPanel_NormalSlotInfo";
    public const string SLOT_INFO_GOD_POOLING_KEY = "UIPanel_GodSlotInfo";
    public const string STAT_INFO_POOLING_KEY = "UIPanel_StatInfo";
    public const string SLOT_BTN_POOLING_KEY = "UISlotButton_NotSubmitable";
    public const string SLOT_BTN_GODSTRAILS_POOLING_KEY = "UISlotButtonGodsTrails_NotSubmitable";
    public const string SLOT_INFO_UNLOCK_POOLING_KEY = "UIPanel_UnlockSlotInfo";
    public const string CHAMBER_INFO_POOLING_KEY = "UIPanel_ChamberInfo";
    public const string ITEM_STAT_POOLING_KEY = "UI_ItemStat";

    readonly PoolingObject _poolingObject = new();
    readonly Dictionary<ElementType, (string Key, Func<Element> Template)> templates = [];

    /// <summary>Says once how an element of a type is built.</summary>
    public void SetTemplate(ElementType type, string key, Func<Element> template) => templates[type] = (key, template);

    /// <summary>An inactive element without listeners: give it a parent and show it. Null for an unknown type.</summary>
    public Element? GetPoolingObject(ElementType type)
    {
        if (!templates.TryGetValue(type, out var t)) return null;
        var element = _poolingObject.GetPoolingObject(t.Template, t.Key);
        if (element is Selectable s) s.Navigation = UiNavigation.Automatic;
        return element;
    }

    public void ReturnToPool(Element item)
    {
        item.Visible = false;
        Add(item);
    }

    public void ClearAllPooling() => _poolingObject.WipePool();

    protected override void OnDestroy() => ClearAllPooling();
}
