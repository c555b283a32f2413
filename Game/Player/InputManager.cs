using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.Player;

/// <summary>The family of devices that the player used last.</summary>
public enum Device { Keyboard = 0, Pointer = 1, XboxController = 2, Ps4Controller = 3 }

/// <summary>Forwards input actions as gameplay events and UI events. Gameplay input is off while a screen has the focus.</summary>
public sealed class InputManager : IDisposable
{
    readonly record struct Forward(InputAction Action, Action<InputContext> Hear);

    // On screens the arrow keys navigate like W, A, S and D, but up and down scroll a long text if there is one.
    const string Arrows = """
        {"maps": [{"name": "Arrows", "actions": [{"name": "Arrows", "type": "PassThrough"}], "bindings": [
          {"path": "2DVector", "action": "Arrows", "isComposite": true},
          {"name": "up", "path": "<Keyboard>/upArrow", "action": "Arrows", "isPartOfComposite": true},
          {"name": "down", "path": "<Keyboard>/downArrow", "action": "Arrows", "isPartOfComposite": true},
          {"name": "left", "path": "<Keyboard>/leftArrow", "action": "Arrows", "isPartOfComposite": true},
          {"name": "right", "path": "<Keyboard>/rightArrow", "action": "Arrows", "isPartOfComposite": true}]}]}
        """;

    readonly World world = World.Current;
    readonly PlayerControls _controls = new();
    readonly InputActions arrows = InputActions.Parse(Arrows);
    readonly Forward[] gameplayForwards, uiForwards;
    InputDevice? _lastDevice;
    bool _cachePlayerGameplayActionsActivation, _haveNonPointerEventThisFrame, _havePointerEventThisFrame, _ignoreNextPointerEvent;
    Vector2 _lastMousePosBeforeLock;
    float _cursorToggleDelay;

    public InputManager()
    {
        var play = _controls.Gameplay;
        gameplayForwards =
        [
            InPlay(play.Click, c => OnClickAction?.Invoke(c)),
            InPlay(play.Pause, c => OnPauseAction?.Invoke(c)),
            InPlay(play.Move, c => OnMoveAction?.Invoke(c)),
            InPlay(play.Dash, c => OnDashAction?.Invoke(c)),
            InPlay(play.UseSkill, c => OnUseSkillAction?.Invoke(c)),
            InPlay(play.ManualFocus, c => OnManualFocusAction?.Invoke(c)),
            InPlay(play.SpeedMultiplier, c => OnSpeedMultiplierAction?.Invoke(c)),
            InPlay(play.AutoUseSkill, c => OnAutoUseSkillAction?.Invoke(c)),
        ];
        var ui = _controls.UI;
        uiForwards =
        [
            OnScreen(ui.Click, c => OnClickActionUI?.Invoke(c)),
            OnScreen(ui.Submit, c => OnSubmitActionUI?.Invoke(c)),
            OnScreen(ui.Cancel, c => OnCancelActionUI?.Invoke(c)),
            OnScreen(ui.Rotate, c => OnRotateActionUI?.Invoke(c)),
            OnScreen(ui.Drag, c => OnDragActionUI?.Invoke(c)),
            OnScreen(ui.FocusLoadoutMenu, c => OnFocusLoadoutMenuActionUI?.Invoke(c)),
            OnScreen(ui.FocusLoadoutElement, c => OnFocusLoadoutElementActionUI?.Invoke(c)),
            OnScreen(ui.VerticalScrolling, c => OnVerticalScrollingActionUI?.Invoke(c)),
            OnScreen(ui.Pause, c => OnPauseActionUI?.Invoke(c)),
            OnScreen(ui.Reset, c => OnResetActionUI?.Invoke(c)),
            OnScreen(ui.Reroll, c => OnRerollActionUI?.Invoke(c)),
            OnScreen(ui.ToggleLockState, c => OnToggleLockStateActionUI?.Invoke(c)),
            OnScreen(ui.ToggleStatMenu, c => OnToggleStatMenuActionUI?.Invoke(c)),
            OnScreen(ui.Confirm, c => OnConfirmActionUI?.Invoke(c)),
        ];
        world.Input.OnEvent += NoteDevice;
        world.Input.OnActionPerformed += FollowDevice;
    }

    public Action<Device>? OnDeviceChange;

    public Action<InputContext>? OnClickAction;
    public Action<InputContext>? OnPauseAction;
    public Action<InputContext>? OnMoveAction;
    public Action<InputContext>? OnDashAction;
    public Action<InputContext>? OnUseSkillAction;
    public Action<InputContext>? OnManualFocusAction;
    public Action<InputContext>? OnSpeedMultiplierAction;
    public Action<InputContext>? OnAutoUseSkillAction;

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

    public bool IsCursorVisible => world.Input.Cursor.IsVisible;
    public Device CurrentDevice { get; private set; }
    /// <summary>True while the last device used is a touch screen, which counts as a pointer.</summary>
    public bool UsesTouch => _lastDevice is { Layout: DeviceLayout.Touchscreen };

    /// <summary>False while a scene loads or a screen has the focus.</summary>
    public bool TakesMovement => !IsLoading && _controls.Gameplay.enabled;
    /// <summary>The current movement input of keyboard and gamepad. It is polled every frame, so that a missed release cannot leave a key stuck.</summary>
    public Vector2 MoveInput => TakesMovement ? _controls.Gameplay.Move.Value : Vector2.Zero;

    static bool IsLoading => SceneLoader.hasInstance && SceneLoader.Instance.IsLoading;
    static bool IsPaused => CoreGameManager.hasInstance && GameCore.PauseManager.IsPaused;

    /// <summary>Hides the cursor while the keyboard or a gamepad is used, and restores it at its old position when the pointer moves.</summary>
    public void Tick()
    {
        var cursor = world.Input.Cursor;
        if (_cursorToggleDelay > 0) _cursorToggleDelay -= world.Time.RealDelta;
        if (_havePointerEventThisFrame)
        {
            _cursorToggleDelay = 0.3f;
            if (!cursor.IsVisible)
            {
                cursor.IsLocked = false;
                cursor.MoveTo = _lastMousePosBeforeLock;
                cursor.IsVisible = true;
            }
        }
        else if (_haveNonPointerEventThisFrame && cursor.IsVisible && _cursorToggleDelay <= 0)
        {
            _lastMousePosBeforeLock = world.Input.Find(DeviceLayout.Mouse)?.Get("position") ?? _lastMousePosBeforeLock;
            cursor.IsLocked = true;
            cursor.IsVisible = false;
            _ignoreNextPointerEvent = true;
        }

        _havePointerEventThisFrame = _haveNonPointerEventThisFrame = false;
    }

    /// <summary>Enables gameplay input unless UI input is active. The player controller's
    /// request is remembered and applied when the last screen closes.</summary>
    public void EnableGameplayActions(bool isSetByPlayerController)
    {
        if (isSetByPlayerController) _cachePlayerGameplayActionsActivation = true;
        if (!_controls.UI.enabled) Enable(_controls.Gameplay.Get(), gameplayForwards);
    }

    public void DisableGameplayActions(bool isSetByPlayerController)
    {
        if (isSetByPlayerController) _cachePlayerGameplayActionsActivation = false;
        if (!_controls.UI.enabled) Disable(_controls.Gameplay.Get(), gameplayForwards);
    }

    public void ActiveCurrentStateOfPlayerGameplayActions()
    {
        if (_cachePlayerGameplayActionsActivation) EnableGameplayActions(isSetByPlayerController: false);
        else DisableGameplayActions(isSetByPlayerController: false);
    }

    public void EnableUIActions()
    {
        Enable(_controls.UI.Get(), uiForwards);
        arrows.Enable();
    }

    public void DisableUIActions()
    {
        arrows.Disable();
        Disable(_controls.UI.Get(), uiForwards);
    }

    /// <summary>Unsubscribes from the input system. It is safe to call twice, as happens on quit and on destruction.</summary>
    public void Dispose()
    {
        world.Input.OnEvent -= NoteDevice;
        world.Input.OnActionPerformed -= FollowDevice;
    }

    /// <summary>Forwards a gameplay action, ignoring presses while loading or paused. Releases are always forwarded.</summary>
    static Forward InPlay(InputAction action, Action<InputContext> raise) => new(action, context =>
    {
        if (context.Phase == InputPhase.Canceled || !(IsLoading || IsPaused)) raise(context);
    });

    /// <summary>Forwards a UI action, but no presses while a new screen ignores them. Releases are always forwarded.</summary>
    static Forward OnScreen(InputAction action, Action<InputContext> raise) => new(action, context =>
    {
        bool isRelease = context.Phase == InputPhase.Canceled || context.Value == default;
        if (isRelease || !(UICanvasManager.hasInstance && UICanvasManager.Instance.Canvas.Events.IgnoresPresses)) raise(context);
    });

    static void Enable(InputMap map, Forward[] forwards)
    {
        if (map.Enabled) return;
        foreach (var (action, hear) in forwards)
        {
            action.Started += hear;
            action.Performed += hear;
            action.Canceled += hear;
        }
        map.Enable();
    }

    // ORDER: disable the map before unsubscribing, so that listeners receive the cancel events of held controls.
    static void Disable(InputMap map, Forward[] forwards)
    {
        if (!map.Enabled) return;
        map.Disable();
        foreach (var (action, hear) in forwards)
        {
            action.Started -= hear;
            action.Performed -= hear;
            action.Canceled -= hear;
        }
    }

    void NoteDevice(InputDevice device)
    {
        if (device.Layout == DeviceLayout.Touchscreen) return;    // FollowDevice knows which touches are new.
        if (!device.IsPointer)
        {
            _haveNonPointerEventThisFrame = true;
        }
        else if (_ignoreNextPointerEvent)    // Locking the cursor causes one pointer event.
        {
            _ignoreNextPointerEvent = false;
        }
        else
        {
            _havePointerEventThisFrame = true;
        }
    }

    void FollowDevice(InputAction action, InputContext context)
    {
        if (context.Device is not { } device || context.Value == default) return;    // Letting go of a control is no use of it.
        if (device.Layout == DeviceLayout.Touchscreen)
        {
            // A hand that rests on the screen is never quite still. Only a new touch counts, and not one that the action finds when it is enabled.
            if (action.Name != "Click" || context.Control == "") return;
            _havePointerEventThisFrame = true;
            world.Input.Cursor.IsLocked = false;
            world.Input.Cursor.IsVisible = true;
        }

        if (device == _lastDevice || (device.IsPointer && world.Input.Cursor.IsLocked)) return;
        _lastDevice = device;
        CurrentDevice = device.Layout switch
        {
            _ when device.IsPointer => Device.Pointer,
            DeviceLayout.Keyboard => Device.Keyboard,
            DeviceLayout.XInputController => Device.XboxController,
            _ when device.IsGamepad => Device.Ps4Controller,
            _ => CurrentDevice,
        };
        OnDeviceChange?.Invoke(CurrentDevice);
    }
}
