using Kelvara.Audio;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Something that can be shown and hidden, and calls back when it has finished.</summary>
public interface IDisplayable
{
    void Show(Action? onDone);
    void Hide(Action? onDone);
}

/// <summary>Base of every panel: screens, cards, slots and info panels. Shows and hides in one fixed order of hooks, transition and events.</summary>
public class UIBehaviourCanvasGroup : Element, IDisplayable
{
    readonly Dictionary<Selectable, UiNavigation> _cacheNavigation = [];
    Routine? _showRoutine, _hideRoutine;

    public UIBehaviourCanvasGroup()
    {
        Transition = Object.Add(new UITransitionController());
        ScreenSounds.AddTo(this);
    }

    /// <summary>If true, the panel moves the selection itself, and the normal keyboard and gamepad navigation is off while it is shown.</summary>
    protected bool _selfControlNavigation { get; init; }
    protected bool _ableToSetActive { get; init; } = true;
    protected bool _preventDisableOnHide { get; set; }

    public event Action? OnBackActionUI;
    public event Action? OnShow;
    public event Action? OnExecuteBeforeShow;
    public event Action? OnHide;
    public event Action? OnExecuteBeforeHide;

    public UITransitionController Transition { get; }
    public bool IsShowing { get; private set; }
    public bool AbleToSetActive => _ableToSetActive;
    public IReadOnlyDictionary<Selectable, UiNavigation> CacheNavigation => _cacheNavigation;
    /// <summary>The control that is selected first for keyboard and gamepad.</summary>
    public Selectable? First { get; protected set; }

    protected float _alpha { get => Alpha; set => Alpha = value; }
    protected bool _interactable { get => Interactable; set => Interactable = value; }
    protected bool _blocksRaycasts { get => BlocksPointer; set => BlocksPointer = value; }
    protected bool _ignoreParentGroups { get => IgnoreParentGroups; set => IgnoreParentGroups = value; }

    /// <summary>Puts the panel into its state before the first show: inactive, and transparent if it fades in.</summary>
    public void StartHidden()
    {
        Visible = false;
        if (Transition.Type.HasFlag(TransitionType.AlphaFade)) Alpha = 0;
    }

    // ---- showing ----
    public void Show() => Show(null);

    public virtual void Show(Action? onDone)
    {
        if (_ableToSetActive) Visible = true;
        IsShowing = true;
        ExecuteBeforeShow();
        SetCanvasGroupValue(isInteractable: true, isBlocksRaycasts: true, isIgnoreParentGroups: false);
        ResetShowState();
        ResetHideState();
        _showRoutine = Run(ShowRoutine(onDone));
    }

    protected virtual IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        if (_selfControlNavigation)
        {
            RegisterNavigation();
            SwitchNavigationOff();
        }

        Rendered = true;
        yield return Wait.For(PlayTransitionRoutine(forward: true, customDuration: -1));
        ExecuteAfterShowIsFinished();
        onDone?.Invoke();
    }

    // ---- hiding ----
    public void Hide() => Hide(null);

    public virtual void Hide(Action? onDone)
    {
        IsShowing = false;    // also when the panel was already deactivated with its screen
        if (!Visible)
        {
            onDone?.Invoke();
            return;
        }

        ExecuteBeforeHide();
        SetCanvasGroupValue(isInteractable: false, isBlocksRaycasts: false, isIgnoreParentGroups: false);
        ResetShowState();
        ResetHideState();
        if (Object.ActiveInHierarchy) _hideRoutine = Run(HideRoutine(onDone));
        else FinishHide(onDone);    // an inactive panel needs no transition
    }

    protected virtual IEnumerator<Wait> HideRoutine(Action? onDone)
    {
        yield return Wait.For(PlayTransitionRoutine(forward: false, customDuration: -1));
        FinishHide(onDone);
    }

    void FinishHide(Action? onDone)
    {
        Rendered = false;
        ExecuteAfterHideIsFinished();
        if (_ableToSetActive && !_preventDisableOnHide) Visible = false;
        onDone?.Invoke();
    }

    // ---- hooks: call the base in each ----
    protected virtual void ExecuteBeforeShow() => OnExecuteBeforeShow?.Invoke();
    protected virtual void ExecuteBeforeHide() => OnExecuteBeforeHide?.Invoke();

    protected virtual void ExecuteAfterShowIsFinished()
    {
        LocalizeManager.OnTableUpdated -= SelectedLocaleChangedProcess;
        LocalizeManager.OnTableUpdated += SelectedLocaleChangedProcess;
        OnShow?.Invoke();
    }

    protected virtual void ExecuteAfterHideIsFinished()
    {
        LocalizeManager.OnTableUpdated -= SelectedLocaleChangedProcess;
        OnHide?.Invoke();
    }

    /// <summary>Called when the language changes while the panel is shown. Refresh the texts that were not set by key here.</summary>
    protected virtual void SelectedLocaleChangedProcess(Locale locale) { }

    protected virtual void SetCanvasGroupValue(bool isInteractable, bool isBlocksRaycasts, bool isIgnoreParentGroups)
    {
        _interactable = isInteractable;
        _blocksRaycasts = isBlocksRaycasts;
        _ignoreParentGroups = isIgnoreParentGroups;
    }

    protected virtual void ResetShowState()
    {
        _showRoutine?.Stop();
        _showRoutine = null;
    }

    protected virtual void ResetHideState()
    {
        _hideRoutine?.Stop();
        _hideRoutine = null;
    }

    protected virtual IEnumerator<Wait> PlayTransitionRoutine(bool forward, float customDuration) => Transition.Play(forward, customDuration);

    protected virtual void BackActionProcess()
    {
        Hide();
        OnBackActionUI?.Invoke();
    }

    protected virtual void SetDefaultEventSystemSelectedObject()
    {
        if (UICanvasManager.hasInstance) Canvas?.Events.Select(UICanvasManager.Instance.DefaultSelectable);
    }

    protected override void OnDestroy() => LocalizeManager.OnTableUpdated -= SelectedLocaleChangedProcess;

    // ---- navigation of the panel's controls ----
    public virtual void RegisterNavigation()
    {
        _cacheNavigation.Clear();
        foreach (var s in Navigables()) _cacheNavigation[s] = s.Navigation;
    }

    protected void SwitchNavigationOff()
    {
        foreach (var s in Navigables())
        {
            _cacheNavigation[s] = s.Navigation;
            s.Navigation = UiNavigation.None;
        }
    }

    protected void RestoreNavigation()
    {
        var own = Object.GetInChildren<Selectable>().ToHashSet();
        foreach (var gone in _cacheNavigation.Keys.Where(s => !own.Contains(s)).ToList()) _cacheNavigation.Remove(gone);
        foreach (var (s, navigation) in _cacheNavigation) if (s.IsAlive()) s.Navigation = navigation;
    }

    /// <summary>Removes controls from the navigation cache because a nested panel manages them itself.</summary>
    protected void ForgetNavigation(IEnumerable<Selectable> others)
    {
        foreach (var s in others) _cacheNavigation.Remove(s);
    }

    IEnumerable<Selectable> Navigables() => Object.GetInChildren<Selectable>().Where(s => s.Navigation.Mode != NavigationMode.None);
}
