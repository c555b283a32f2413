namespace Kelvara.Engine.Ui;

/// <summary>One thing the pointer or the selection did. Valid during the call only: the same object serves the next event.</summary>
public sealed class UiEvent
{
    public Vector2 At, Moved, Wheel;
    public Element? Target;
    /// <summary>This release is no click: it ends a drag, or its element has stopped taking the pointer.</summary>
    public bool IsClickCancelled;
}

// Any component on an element may implement these; all of one object are called.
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

/// <summary>Takes a direction for itself before it moves the selection: a slider. True: it was used.</summary>
public interface IMove { bool OnMove(Vector2 way); }
