namespace Kelvara.Player;

/// <summary>The family of devices that the player used last.</summary>
public enum Device { Keyboard = 0, Pointer = 1, XboxController = 2, Ps4Controller = 3 }

/// <summary>Turns the devices' input into what the player does in play and on screens.</summary>
public sealed class InputManager : IDisposable
{
    public Action<Device>? OnDeviceChange;
    public Action<InputContext>? OnClickAction;
    public Action<InputContext>? OnClickActionUI;
    public Action<InputContext>? OnSubmitActionUI;
    public Action<InputContext>? OnCancelActionUI;
    public Action<InputContext>? OnRotateActionUI;
    public Action<InputContext>? OnDragActionUI;
    public Action<InputContext>? OnFocusLoadoutMenuActionUI;
    public Action<InputContext>? OnFocusLoadoutElementActionUI;
    public Action<InputContext>? OnVerticalScrollingActionUI;
    public Action<InputContext>? OnPauseActionUI;
    public Action<InputContext>? OnResetActionUI;
    public Action<InputContext>? OnRerollActionUI;
    public Action<InputContext>? OnToggleLockStateActionUI;
    public Action<InputContext>? OnToggleStatMenuActionUI;
    public Action<InputContext>? OnConfirmActionUI;

    public bool IsCursorVisible { get; private set; } = true;
    public Device CurrentDevice { get; private set; }

    public void Tick() { }
    public void Dispose() { }
    public void EnableUIActions() { }
    public void DisableUIActions() { }
    public void DisableGameplayActions(bool isSetByPlayerController) { }
    public void ActiveCurrentStateOfPlayerGameplayActions() { }
}
