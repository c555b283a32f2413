using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A panel that fills an element with slots.</summary>
public abstract class BaseUIContainer<T>(Func<T> _slotTemplate, Element _container, bool _clearContainerOnAwake = true)
    : UIBehaviourCanvasGroup where T : Element
{
    protected readonly List<T> _slots = [];

    protected Func<T> SlotTemplate => _slotTemplate;
    public Element ContainerTransform => _container;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (_clearContainerOnAwake) DestroyObjectsInContainer();
    }

    public abstract void UpdateContainer();

    /// <summary>Adds a slot to the list for reuse. The caller gives it a parent.</summary>
    protected virtual void AddSlot(T slot) => _slots.Add(slot);

    protected virtual void DestroyObjectsInContainer()
    {
        foreach (var child in _container.Object.Children) child.Destroy();
    }

    protected virtual void DisableObjectsInContainer()
    {
        foreach (var child in _container.Object.Children) child.Active = false;
    }
}
