using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;
using static Kelvara.Ui.MultiTargetButton;

namespace Kelvara.Ui;

/// <summary>A slot that can be selected and, optionally, submitted by a press or by holding.</summary>
public class UISlotButton : UISlot, ISubmit, ISelect, IDeselect, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    const float ShakeAfter = 0.2f;

    readonly Picture _submitEffect, _selectionEffect, _holdIndicator;
    ButtonState _currentState;
    float _elapsedTimeFromStartSubmit;
    bool _isOnHoldProcess, _isSubmitted, _buttonSelected, _isMouseEnter;
    InputManager? heldInput;

    public UISlotButton(float size = 88) : base(size)
    {
        Area = new(this);
        Add(_holdIndicator = new Picture(Art.White) { Color = Style.Ink.Fade(0.5f), FillMode = FillMode.Radial, Fill = 0 }.Stretch(8, 8, 8, 8),
            _submitEffect = Icon("g_check", size * 0.4f, Style.Flame).Pin(TopRight, -6, -6).Hidden(),
            _selectionEffect = new Picture(Art.Select) { BorderScale = 0.8f }.Stretch(-5, -5, -5, -5).Hidden(),
            Area);
        _holdIndicator.Object.SiblingIndex = _lockObject.Object.SiblingIndex;    // draw the shade behind the lock
    }

    public event Action<UISlotButton>? OnButtonPointerEnter;
    public event Action<UISlotButton>? OnButtonPointerExit;
    public event Action<UISlotButton>? OnButtonSelect;
    public event Action<UISlotButton>? OnButtonDeselect;
    public event Action<UISlotButton>? OnButtonHoldStart;
    public event Action<UISlotButton, float>? OnButtonHoldProgress;
    public event Action<UISlotButton>? OnButtonHoldCancel;
    public event Action<UISlotButton>? OnButtonSubmit;
    /// <summary>Raised when a locked slot is submitted whose unlock condition is not met.</summary>
    public event Action<UISlotButton>? OnButtonSubmitLocked;

    /// <summary>The control that keyboard and gamepad select. Use it for a screen's <c>First</c> and for navigation.</summary>
    public SelectionArea Area { get; }

    /// <summary>If false, the slot can only be selected.</summary>
    public bool IsCanSubmit { get; init; } = true;
    public bool IsHoldToSubmit { get; set; }
    public float HoldDuration { get; init; } = 1;
    public bool IsMouseEnter => _isMouseEnter;

    // These animations are played when the button's state changes.
    public List<UITweening> TweensOnPressed { get; } = [];
    public List<UITweening> TweensOnSelected { get; } = [];
    public List<UITweening> TweensOnHolding { get; } = [];
    public UIFeedback? FeedbackOnPressed { get; init; }

    public override bool IsLock
    {
        get => base.IsLock;
        set
        {
            base.IsLock = value;
            _holdIndicator.Fill = value ? 1 : 0;
        }
    }

    /// <summary>Whether the slot is marked as chosen. The owner sets this in its submit handler.</summary>
    public bool IsSubmitted
    {
        get => _isSubmitted;
        set
        {
            if (value == _isSubmitted) return;
            if (value) SetState(ButtonState.Pressed, TweensOnPressed);
            else if (_isOnHoldProcess) SetState(ButtonState.Holding, TweensOnHolding);
            else SetState(ButtonState.Normal, TweensOnPressed);

            if (value || !_isOnHoldProcess)
            {
                _submitEffect.Visible = value;
                FeedbackOnPressed?.Play(forward: value);
            }

            _isSubmitted = value;
        }
    }

    protected override void OnStart()
    {
        _isOnHoldProcess = _buttonSelected = false;
        if (!IsCanSubmit) IsSubmitted = false;
        if (!IsCanSubmit || !_isSubmitted) SetUITweensState(TweensOnSelected, ButtonState.Normal);
    }

    protected override void OnDisable() => CancelHoldProcess();

    // ---- what the player does ----
    public virtual void OnSubmit() => TryToSubmit(isPointer: false);
    public virtual void OnPointerDown(UiEvent e) => TryToSubmit(isPointer: true);

    public virtual void OnPointerUp(UiEvent e)
    {
        if (IsHoldToSubmit && !_isSubmitted) CancelHoldProcess();
    }

    public virtual void OnSelect()
    {
        _buttonSelected = true;
        SetUITweensState(TweensOnSelected, ButtonState.Selected);
        OnButtonSelect?.Invoke(this);
        _selectionEffect.Visible = true;
    }

    public virtual void OnDeselect()
    {
        _buttonSelected = false;
        SetUITweensState(TweensOnSelected, _currentState);
        OnButtonDeselect?.Invoke(this);
        CancelHoldProcess();
        _selectionEffect.Visible = false;
    }

    public virtual void OnPointerEnter(UiEvent e)
    {
        _isMouseEnter = false;      // info panels stay beside the slot instead of following the pointer
        OnButtonPointerEnter?.Invoke(this);
    }

    public virtual void OnPointerExit(UiEvent e)
    {
        _isMouseEnter = false;
        OnButtonPointerExit?.Invoke(this);
    }

    /// <summary>Selects the slot and raises the select event, even if it was already selected.</summary>
    public void ForceSelectButton()
    {
        Canvas?.Events.Select(Area);
        OnSelect();
    }

    // ---- submitting ----
    public void TryToSubmit(bool isPointer)
    {
        if (!IsCanSubmit)
        {
            ForceSelectButton();
            return;
        }

        if (_isSubmitted) return;
        if (IsLock)
        {
            ForceSelectButton();
            if (!_buttonSelected) return;
            if (_slotData is IUnlockable { UnlockCondition: { } condition } && !condition.IsCanUnlock())
            {
                OnButtonSubmitLocked?.Invoke(this);
                return;
            }
        }

        if (IsHoldToSubmit) StartHoldProcess(isPointer);
        else SubmitProcess();
    }

    public void StartHoldProcess(bool isPointer)
    {
        if (_isOnHoldProcess) return;
        _elapsedTimeFromStartSubmit = 0;
        _isOnHoldProcess = true;
        _holdIndicator.Fill = 1;
        SetState(ButtonState.Holding, TweensOnHolding);
        if (!isPointer && CoreGameManager.hasInstance)
        {
            heldInput = GameCore.InputManager;
            heldInput.OnSubmitActionUI += OnSubmitAcitonProcess;
        }

        OnButtonHoldStart?.Invoke(this);
    }

    protected override void OnFrame()
    {
        if (!_isOnHoldProcess) return;
        float delta = Time.RealDelta;
        _elapsedTimeFromStartSubmit += delta;
        OnButtonHoldProgress?.Invoke(this, _elapsedTimeFromStartSubmit / HoldDuration);
        _holdIndicator.Fill -= delta / HoldDuration;
        if (_elapsedTimeFromStartSubmit >= ShakeAfter) ShakeController.StartDeviceShake(0.6f, 0.2f, cancelPreviousRoutine: true);
        if (_elapsedTimeFromStartSubmit < HoldDuration) return;

        OnButtonHoldProgress?.Invoke(this, 0);
        _holdIndicator.Fill = 0;
        StopHold();
        SubmitProcess();
    }

    void StopHold()
    {
        _isOnHoldProcess = false;
        _elapsedTimeFromStartSubmit = 0;
        if (heldInput != null) heldInput.OnSubmitActionUI -= OnSubmitAcitonProcess;
        heldInput = null;
    }

    void SubmitProcess()
    {
        if (IsLock && _slotData is IUnlockable content) content.TryToUnlock();
        ShakeController.StopDeviceShake();
        OnButtonSubmit?.Invoke(this);
        ForceSelectButton();
    }

    public void CancelHoldProcess()
    {
        if (_currentState != ButtonState.Holding) return;
        StopHold();
        _holdIndicator.Fill = IsLock ? 1 : 0;
        SetState(ButtonState.Normal, TweensOnHolding);
        ShakeController.StopDeviceShake();
        OnButtonHoldCancel?.Invoke(this);
    }

    void OnSubmitAcitonProcess(InputContext context)
    {
        if (context.Phase == InputPhase.Canceled) CancelHoldProcess();
    }

    void SetState(ButtonState state, List<UITweening> tweens)
    {
        _currentState = state;
        SetUITweensState(tweens, state);
    }

    public static void SetUITweensState(List<UITweening>? tweens, ButtonState state)
    {
        if (tweens == null) return;
        foreach (var tween in tweens) tween.Play(state);
    }

    // ---- listeners ----
    public void ClearHoldEvent()
    {
        OnButtonHoldStart = null;
        OnButtonHoldProgress = null;
        OnButtonHoldCancel = null;
    }

    public void ClearAllEvents()
    {
        OnButtonPointerEnter = OnButtonPointerExit = OnButtonSelect = OnButtonDeselect = OnButtonSubmit = OnButtonSubmitLocked = null;
        ClearHoldEvent();
    }
}

/// <summary>A round slot for a god. Its ring is gold for the run's own god.</summary>
public class UISlotButtonGodsTrail : UISlotButton
{
    static readonly Color otherGods = Style.Ash;

    public UISlotButtonGodsTrail(float size = 88) : base(size)
    {
        _frame.Sprite = "ring";
        _frame.Object.SiblingIndex = _displayImage.Object.SiblingIndex;    // draw the ring in front of the portrait
        _displayImage.FillMode = FillMode.Disc;
        _amountObject.Pin(BottomRight, -9, -3);    // keep the amount off the face, also in a small slot
        _amountObject.Object.SiblingIndex = Area.Object.SiblingIndex - 1;      // over the selection frame
        Area.Sprite = "disc";
    }

    public override void SetSlotData(ISlotInfo? data)
    {
        base.SetSlotData(data);
        if (data is GodsTrailsSO god) _frame.Color = god.GodType == GodTrailsManager.GodActive()?.GodType ? Color.White : otherGods;
    }
}
