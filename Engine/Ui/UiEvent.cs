namespace Kelvara.Engine.Ui;

/// <summary>The data of a pointer event. It is valid only during the handler, because the same object is reused for the next event.</summary>
public sealed class UiEvent
{
    public Vector2 At, Moved, Wheel;
    public Element? Target;
    /// <summary>True when a release is not a click, because it ends a drag or the element no longer accepts the pointer.</summary>
    public bool IsClickCancelled;
}

// Any component of a UI object may implement these handlers. All enabled handlers on the object are called.
public interface IPointerEnter { void OnPointerEnter(UiEvent e); }

public interface IPointerExit { void OnPointerExit(UiEvent e); }

public interface IPointerDown { void OnPointerDown(UiEvent e); }

public interface IPointerUp { void OnPointerUp(UiEvent e); }

public interface IPointerClick { void OnPointerClick(UiEvent e); }

public interface IDrag { void OnBeginDrag(UiEvent e); void OnDrag(UiEvent e); void OnEndDrag(UiEvent e); }

public interface IScroll { void OnScroll(UiEvent e); }

public interface ISelect { void OnSelect(); }

public interface IDeselect { void OnDeselect(); }

public interface ISubmit { void OnSubmit(); }

/// <summary>Lets a control such as a slider consume a direction instead of moving the selection. Returns true if it did.</summary>
public interface IMove { bool OnMove(Vector2 way); }
