namespace Kelvara.Engine.Ui;

/// <summary>On or off.</summary>
public class Toggle : Button
{
    public Toggle(Action<bool>? changed = null) => OnChanged += changed;

    public event Action<bool>? OnChanged;
    public bool IsOn { get; private set; }

    /// <summary>Without telling the listeners.</summary>
    public void Set(bool on)
    {
        IsOn = on;
        ShowOn();
    }
    protected virtual void ShowOn() { }

    /// <summary>Tells the listeners when it is another state.</summary>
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
