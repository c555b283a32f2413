using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Pools the elements that many screens show briefly: info panels, slot buttons and stat rows.</summary>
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
    readonly Dictionary<ElementType, UiNavigation> navigations = [];    // each template's original navigation

    /// <summary>Returns an inactive element without listeners, or null if the
    /// type has no template. The caller gives it a parent and shows it.</summary>
    public Element? GetPoolingObject(ElementType type)
    {
        if (!ScreenTable.Elements.TryGetValue(type, out var template)) return null;
        var element = _poolingObject.GetPoolingObject(() => Build(type, template), KeyOf(type));
        template.Clear?.Invoke(element);
        if (element is Selectable s) s.Navigation = navigations[type];
        return element;
    }

    public void ReturnToPool(Element item)
    {
        foreach (var template in ScreenTable.Elements.Values) if (template.Type == item.GetType()) template.Clear?.Invoke(item);
        item.Visible = false;
        Add(item);
    }

    /// <summary>Returns a screen's pooled elements to the pool. Call it before the screen is destroyed, so that they survive.</summary>
    public void TakeBackFrom(Element screen)
    {
        foreach (var type in ScreenTable.Elements.Keys)
        {
            foreach (var item in _poolingObject.GetPoolingObjects<Element>(KeyOf(type)))
            {
                if (item.IsAlive() && IsPartOf(item.Object, screen.Object)) ReturnToPool(item);
            }
        }
    }

    static bool IsPartOf(SceneObject? part, SceneObject whole)
    {
        while (part != null && part != whole) part = part.Parent;
        return part == whole;
    }

    public void ClearAllPooling() => _poolingObject.WipePool();

    protected override void OnDestroy() => ClearAllPooling();

    Element Build(ElementType type, ElementTemplate template)
    {
        var element = template.Build();
        if (element is Selectable s) navigations[type] = s.Navigation;

        // The element joins the world at once, because a panel is filled with pooled rows before it is placed on a screen.
        element.Visible = false;
        Add(element);
        return element;
    }

    static string KeyOf(ElementType type) => type switch
    {
        ElementType.NormalSlotInfo => SLOT_INFO_NORMAL_POOLING_KEY,
        ElementType.GodSlotInfo => SLOT_INFO_GOD_POOLING_KEY,
        ElementType.StatInfo => STAT_INFO_POOLING_KEY,
        ElementType.SlotButton => SLOT_BTN_POOLING_KEY,
        ElementType.SlotButtonGodsTrail => SLOT_BTN_GODSTRAILS_POOLING_KEY,
        ElementType.UnlockSlotInfo => SLOT_INFO_UNLOCK_POOLING_KEY,
        ElementType.ChamberInfo => CHAMBER_INFO_POOLING_KEY,
        _ => ITEM_STAT_POOLING_KEY,
    };
}

/// <summary>Says how a pooled element is built and how its listeners are cleared.</summary>
public sealed record ElementTemplate(Type Type, Func<Element> Build, Action<Element>? Clear)
{
    public static ElementTemplate Of<T>(Func<T> build, Action<T>? clear = null) where T : Element =>
        new(typeof(T), build, clear == null ? null : e => clear((T)e));
}
