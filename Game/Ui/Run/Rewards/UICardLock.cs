using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using static Kelvara.Ui.MultiTargetButton;

namespace Kelvara.Ui;

/// <summary>The padlock of an offered card. The mouse clicks it; keyboard and gamepad toggle it while its card is selected.</summary>
public sealed class UICardLock : Element
{
    readonly MultiTargetButton card;
    readonly UILockToggleButton lockToggle = new(56);
    readonly KeyHint hint = new KeyHint("Toggle Lock State", 34).Hidden();
    InputManager? deviceInput, lockInput;

    public UICardLock(MultiTargetButton card, Action<bool> changed)
    {
        this.card = card;
        lockToggle.OnToggleButton += changed;
        Layout = new LineLayout(Axis.Horizontal, spacing: 10);
        Add(hint, lockToggle);
    }

    static InputManager Input => GameCore.InputManager;

    /// <summary>Sets the lock and notifies the card.</summary>
    public void Set(bool isLocked) => lockToggle.SetLockValue(isLocked);

    /// <summary>Subscribes to the lock action. The owning screen calls this when it gains the focus.</summary>
    public void EnableUIAction()
    {
        DisableUIAction();
        lockInput = Input;
        lockInput.OnToggleLockStateActionUI += Toggle;
    }

    public void DisableUIAction()
    {
        if (lockInput != null) lockInput.OnToggleLockStateActionUI -= Toggle;
        lockInput = null;
    }

    protected override void OnEnable()
    {
        card.OnButtonStateChange += ShowHint;
        if (!CoreGameManager.hasInstance) return;
        deviceInput = Input;
        deviceInput.OnDeviceChange += FollowDevice;
        FollowDevice(deviceInput.CurrentDevice);
    }

    protected override void OnDisable()
    {
        card.OnButtonStateChange -= ShowHint;
        if (deviceInput != null) deviceInput.OnDeviceChange -= FollowDevice;
        deviceInput = null;
    }

    protected override void OnDestroy() => DisableUIAction();

    void FollowDevice(Device device)
    {
        lockToggle.SetInteractable(device == Device.Pointer);
        ShowHint(card.CurrentState, card.CurrentState);
    }

    void ShowHint(ButtonState before, ButtonState now) => hint.Visible = now == ButtonState.Selected && deviceInput?.CurrentDevice != Device.Pointer;

    void Toggle(InputContext context)
    {
        if (context.IsPerformed && card.CurrentState == ButtonState.Selected) Set(!lockToggle.IsLocked);
    }
}
