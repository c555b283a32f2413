using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Presentation;
using static Kelvara.Ui.MultiTargetButton;

namespace Kelvara.Ui;

/// <summary>Makes any element a hold-to-confirm button, for pointer and keys. Releasing it early cancels the hold.</summary>
public sealed class UIButton(Picture? _holdIndicator = null) : Component, ISubmit, ISelect, IDeselect, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    InputManager? input;
    bool _isOnHoldProcess, isListeningToSubmit;
    ButtonState _currentState;
    float _elapsedTimeFromStartSubmit;

    public List<UITweening> UiTweensOnPressed { get; } = [];
    public List<UITweening> UiTweensOnSelected { get; } = [];
    public List<UITweening> UiTweensOnHolding { get; } = [];
    public float HoldDuration { get; init; } = 1;
    /// <summary>If false, the button submits at once, without a hold.</summary>
    public bool IsHoldToSubmit { get; init; } = true;
    public bool IsMouseEnter { get; private set; }

    /// <summary>While this is true, the button ignores submits and presses.</summary>
    public bool IsSubmitted
    {
        get;
        set
        {
            if (field == value) return;
            if (value) SetState(ButtonState.Pressed, UiTweensOnPressed);
            else if (_isOnHoldProcess) SetState(ButtonState.Holding, UiTweensOnHolding);
            else SetState(ButtonState.Normal, UiTweensOnPressed);
            field = value;
        }
    }

    public event Action<UIButton>? OnButtonPointerEnter;
    public event Action<UIButton>? OnButtonPointerExit;
    public event Action<UIButton>? OnButtonSelect;
    public event Action<UIButton>? OnButtonHoldStart;
    /// <summary>Raised when a hold is cancelled, and also on the release after a finished hold, so that hold sounds can stop.</summary>
    public event Action<UIButton>? OnButtonHoldCancel;
    public event Action<UIButton>? OnButtonDeselect;
    public event Action<UIButton>? OnButtonSubmit;

    public static void SetUITweensState(IReadOnlyList<UITweening>? tweens, ButtonState state)
    {
        foreach (var tween in tweens ?? []) tween.Play(state);
    }

    protected override void OnStart()
    {
        _isOnHoldProcess = false;
        if (!IsSubmitted) SetUITweensState(UiTweensOnSelected, ButtonState.Normal);
    }

    protected override void OnFrame()
    {
        if (!_isOnHoldProcess) return;
        _elapsedTimeFromStartSubmit += Time.RealDelta;
        Fill(_elapsedTimeFromStartSubmit / HoldDuration);
        if (_elapsedTimeFromStartSubmit < HoldDuration - 1e-4f) return;
        // The state stays Holding until the release arrives.
        StopHold();
        OnButtonSubmit?.Invoke(this);
    }

    /// <summary>Cancels a running hold, so that the vibration stops and the input handler is removed.</summary>
    protected override void OnDisable() => CancelHold();

    // ---- called by the event system, or by a screen that handles keys itself ----
    public void OnSubmit()
    {
        if (IsSubmitted) return;
        if (IsHoldToSubmit)
        {
            StartHold(bySubmit: true);
            return;
        }

        ShakeController.StopDeviceShake();
        OnButtonSubmit?.Invoke(this);
    }

    public void OnPointerDown(UiEvent e)
    {
        if (IsSubmitted) return;
        if (IsHoldToSubmit) StartHold(bySubmit: false);
        else OnButtonSubmit?.Invoke(this);
    }

    public void OnPointerUp(UiEvent e)
    {
        if (IsHoldToSubmit && !IsSubmitted) CancelHold();
    }

    public void OnSelect()
    {
        SetUITweensState(UiTweensOnSelected, ButtonState.Selected);
        OnButtonSelect?.Invoke(this);
    }

    public void OnDeselect()
    {
        SetUITweensState(UiTweensOnSelected, _currentState);
        OnButtonDeselect?.Invoke(this);
        CancelHold();
    }

    public void OnPointerEnter(UiEvent e)
    {
        IsMouseEnter = true;
        OnButtonPointerEnter?.Invoke(this);
    }

    public void OnPointerExit(UiEvent e)
    {
        IsMouseEnter = false;
        OnButtonPointerExit?.Invoke(this);
    }

    // ---- the hold ----
    void StartHold(bool bySubmit)
    {
        if (_isOnHoldProcess) return;
        _isOnHoldProcess = true;
        _elapsedTimeFromStartSubmit = 0;
        SetState(ButtonState.Holding, UiTweensOnHolding);
        if (bySubmit) ListenToSubmit(true);
        ShakeController.StartDeviceShake(0.6f, 0.2f, true);
        OnButtonHoldStart?.Invoke(this);
    }

    void CancelHold()
    {
        if (_currentState != ButtonState.Holding) return;
        StopHold();
        SetState(ButtonState.Normal, UiTweensOnHolding);
        OnButtonHoldCancel?.Invoke(this);
    }

    void StopHold()
    {
        _isOnHoldProcess = false;
        _elapsedTimeFromStartSubmit = 0;
        Fill(0);
        ListenToSubmit(false);
        ShakeController.StopDeviceShake();
    }

    void ListenToSubmit(bool on)
    {
        if (input == null && CoreGameManager.hasInstance) input = GameCore.InputManager;
        if (input == null || on == isListeningToSubmit) return;
        isListeningToSubmit = on;
        if (on) input.OnSubmitActionUI += CancelOnRelease; else input.OnSubmitActionUI -= CancelOnRelease;
    }

    void CancelOnRelease(InputContext context)
    {
        if (context.Phase == InputPhase.Canceled) CancelHold();
    }

    void SetState(ButtonState state, List<UITweening> tweens)
    {
        _currentState = state;
        SetUITweensState(tweens, state);
    }

    void Fill(float share)
    {
        if (_holdIndicator is { } bar) bar.Fill = MathF.Min(1, share);
    }
}
