namespace Kelvara.Engine.Ui;

/// <summary>A control that raises <see cref="OnClick"/> when it is clicked or submitted.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    public Button(Action? click = null) => OnClick += click;

    public event Action? OnClick;

    public virtual void OnPointerClick(UiEvent e) => Click();

    /// <summary>Clicks the button by keyboard or gamepad, briefly showing the pressed state.</summary>
    public virtual void OnSubmit()
    {
        if (!IsInteractable()) return;
        ShowState(UiState.Pressed, instant: true);
        RefreshState();
        Click();
    }

    protected virtual void Click()
    {
        if (IsInteractable()) OnClick?.Invoke();
    }
}
