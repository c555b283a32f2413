namespace Kelvara.Engine.Ui;

/// <summary>A control that raises <see cref="OnClick"/> when it is clicked or submitted.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    public Button(Action? click = null) => OnClick += click;

    /// <summary>If true, the pointer clicks as soon as it is pressed, and not when it is released.</summary>
    public bool ClicksWhenPressed { get; init; }

    public event Action? OnClick;

    public override void OnPointerDown(UiEvent e)
    {
        base.OnPointerDown(e);
        if (ClicksWhenPressed) Click();
    }

    public virtual void OnPointerClick(UiEvent e)
    {
        if (!ClicksWhenPressed) Click();
    }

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
