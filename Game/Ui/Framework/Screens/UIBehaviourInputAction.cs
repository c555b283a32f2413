using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>Base of the screens that take the player's input. The one shown last has the focus: keys, pad and the back action reach it alone.
/// A screen that the <see cref="InputGate"/> shuts out gets the focus only when the pause or the load is over.</summary>
public class UIBehaviourInputAction : UIBehaviourCanvasGroup
{
    const float DoublePressSeconds = 0.25f;    // A screen that comes back ignores only the end of a double press.

    static readonly List<UIBehaviourInputAction> _enableList = [];
    static UIBehaviourInputAction? _currentListener;
    protected InputManager? _input;
    Element? remembered;
    bool awaitsFirstFocus;    // it was shown under a pause or a load
    bool isNew;    // it has not had the focus since it was shown

    /// <summary>How long the screen ignores keys and clicks when it opens. They were meant for the fight or the screen before.
    /// Only menus that the player opens himself react at once.</summary>
    protected virtual float ReactionSeconds => 0.5f;

    public override void Show(Action? onDone)
    {
        remembered = null;
        isNew = true;
        RegisterEnableUI();
        base.Show(onDone);
        awaitsFirstFocus = !InputGate.IsOpenFor(this);
        SelectFirst();
    }

    public override void Hide(Action? onDone)
    {
        UnregisterEnableUI();
        base.Hide(onDone);
    }

    /// <summary>Passes the focus on even when the screen is deactivated or destroyed without being hidden.</summary>
    protected override void OnDisable() => UnregisterEnableUI();

    /// <summary>Called when the screen gains the focus. Subscribe input handlers here, after calling the base.</summary>
    protected virtual void EnableUIAction()
    {
        if (_input == null && CoreGameManager.hasInstance) _input = GameCore.InputManager;
        _input?.DisableGameplayActions(isSetByPlayerController: false);
        _input?.EnableUIActions();
        if (IsShowing) SetDefaultEventSystemSelectedObject();
    }

    /// <summary>Called when the screen loses the focus. Unsubscribe the input handlers here.</summary>
    protected virtual void DisableUIAction()
    {
        _input?.DisableUIActions();
        _input?.ActiveCurrentStateOfPlayerGameplayActions();
        if (_selfControlNavigation) SwitchNavigationOff();
    }

    /// <summary>The handler for <see cref="InputManager.OnCancelActionUI"/>. One press closes an open dropdown, or else only this screen.</summary>
    protected virtual void BackActionProcess(InputContext context)
    {
        if (!context.IsPerformed) return;
        if (Canvas?.Events.Scope?.Parent is Dropdown { IsOpen: true } list) list.Close();
        else BackActionProcess();
    }

    /// <summary>Selects the control that was last selected in this screen, or else the default control.</summary>
    protected override void SetDefaultEventSystemSelectedObject()
    {
        if (remembered.IsAlive() && remembered!.Object.ActiveInHierarchy) Canvas?.Events.Select(remembered);
        else base.SetDefaultEventSystemSelectedObject();
    }

    /// <summary>Call it when a new choice appears in a screen that was already open. It then ignores presses as a new screen does, but the
    /// selection can be moved: whoever turns to "no" at once must not say "yes" a moment later.</summary>
    protected void AwaitReaction() => Canvas?.Events.IgnorePresses(ReactionSeconds, isQuestion: true);

    void RegisterEnableUI()
    {
        if (_enableList.Count == 0) Singletons.Forget += ForgetAll;
        _enableList.Remove(this);
        _enableList.Add(this);
        UpdateInputListener();
    }

    void UnregisterEnableUI()
    {
        if (_enableList.Remove(this)) UpdateInputListener();
    }

    /// <summary>Gives the focus to the screen that should have it now. Call it when a pause or a load begins or ends.</summary>
    public static void UpdateInputListener()
    {
        _enableList.RemoveAll(static screen => !screen.IsAlive());
        var top = _enableList.FindLast(static screen => !screen.Object.IsPendingDestroy && InputGate.IsOpenFor(screen));
        if (top == _currentListener) return;
        if (_currentListener.IsAlive())
        {
            _currentListener!.remembered = _currentListener.Canvas?.Events.Selected;
            _currentListener.DisableUIAction();
        }

        _currentListener = top;
        var canvas = top?.Canvas ?? (UICanvasManager.hasInstance ? UICanvasManager.Instance.Canvas : null);
        canvas?.Events.Focus(top, top?.First);
        float reaction = top == null ? 0 : top.isNew ? top.ReactionSeconds : MathF.Min(top.ReactionSeconds, DoublePressSeconds);
        canvas?.Events.IgnorePresses(reaction);
        if (top == null) canvas?.Events.Select(null);
        else top.TakeFocus();
    }

    void TakeFocus()
    {
        isNew = false;
        EnableUIAction();
        if (!awaitsFirstFocus) return;

        awaitsFirstFocus = false;
        SelectFirst();
    }

    /// <summary>Keeps a selection that a hook has already made. Otherwise selects the first control, or nothing when the mouse is in use.</summary>
    void SelectFirst()
    {
        if (Canvas?.Events is not { } events || events.Scope != this) return;

        events.Focus(this, First);
        if (!events.IsInScope(events.Selected)) events.Select(events.Input.UsesPointer ? null : First);
    }

    static void ForgetAll()
    {
        _enableList.Clear();
        _currentListener = null;
    }
}
