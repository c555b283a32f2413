using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A padlock that keeps an offer through a reroll.</summary>
public sealed class UILockToggleButton : Element
{
    readonly IconButton _button;
    bool _isLocked;

    public UILockToggleButton(float size = 60)
    {
        _button = new IconButton("g_unlock", null, size) { Navigation = UiNavigation.None };
        this.Size(size, size);
        Add(_button);
        ShowLock();
    }

    public MultiTargetButton.ButtonState CurrentState => _button.CurrentState;
    public bool IsLocked => _isLocked;

    /// <summary>Raised with the new lock state.</summary>
    public event Action<bool>? OnToggleButton;

    public void SetLockValue(bool isLock)
    {
        _isLocked = isLock;
        OnToggleButton?.Invoke(isLock);
        ShowLock();
    }

    public void SetInteractable(bool on) => _button.Interactable = on;

    protected override void OnEnable() => _button.OnClick += Flip;
    protected override void OnDisable() => _button.OnClick -= Flip;

    void Flip() => SetLockValue(!_isLocked);

    void ShowLock()
    {
        _button.Sign.Sprite = _isLocked ? "g_lock" : "g_unlock";
        _button.Sign.Color = _isLocked ? Style.Gold : Style.Ash;
    }
}
