namespace Kelvara.Engine.Ui;

/// <summary>A button that switches between on and off.</summary>
public class Toggle : Button
{
    public Toggle(Action<bool>? changed = null) => OnChanged += changed;

    public event Action<bool>? OnChanged;
    public bool IsOn { get; private set; }

    /// <summary>Sets the state without notifying listeners.</summary>
    public void Set(bool on)
    {
        IsOn = on;
        ShowOn();
    }
    protected virtual void ShowOn() { }

    /// <summary>Sets the state and notifies listeners if it changed.</summary>
    public void Change(bool on)
    {
        if (on == IsOn) return;
        Set(on);
        OnChanged?.Invoke(IsOn);
    }

    protected override void Click()
    {
        if (IsInteractable()) Change(!IsOn);
    }
}
