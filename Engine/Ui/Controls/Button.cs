namespace Kelvara.Engine.Ui;

/// <summary>Does something when clicked or submitted.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    public Button(Action? click = null) => OnClick += click;

    public event Action? OnClick;

    public virtual void OnPointerClick(UiEvent e) => Click();

    /// <summary>A click from the keys: shown as a short press.</summary>
    public virtual void OnSubmit()
    {
        if (!IsInteractable()) return;
        ShowState(UiState.Pressed, instant: true);
        RefreshState();
        Click();
    }

    protected virtual void Click() { if (IsInteractable()) OnClick?.Invoke(); }
}
