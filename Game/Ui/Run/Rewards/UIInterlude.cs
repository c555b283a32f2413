using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The base of the screens between fights. It provides the run's header,
/// an animated title, the inventory and stat panels, and the pause key.</summary>
public abstract class UIInterlude : UIBehaviourInputAction
{
    const float FreshSeconds = 0.25f;

    readonly FeedbackPlayer _titleFeedback;
    double dealtAt;

    protected UIInterlude(string titleKey, bool hasInventory = true, bool hasStats = true)
    {
        var divider = new Picture("divider", 512, 40);
        var title = Title = Column(0, Label(titleKey, Style.Title), divider);
        _titleFeedback = title.Object.Add(new FeedbackPlayer(
            new MoveStep(share => title.Alpha = share) { Seconds = 0.15f },
            new MoveStep(share => divider.Scale = new(share, 1), Ease.OutCubic) { Seconds = 0.25f })
        { Unscaled = true });
        title.Object.Add(new UITitleBaseSoundEventListener(_titleFeedback));
        Body = Layered(title.Pin(Top, 0, 6)).Across(Centre, 992, -44);
        Add(new Backdrop(), Body, Popups);

        if (hasInventory) Body.Add(InventoryPanel = new UIInventoryPanel(Popups).Pin(TopLeft, 40, 128));
        if (hasStats) Body.Add(StatPanel = new UIStatPanel(Popups).Pin(TopRight, 40, 128));
        InventoryPanel?.StartHidden();
        StatPanel?.StartHidden();
    }

    public UIInventoryPanel? InventoryPanel { get; }
    public UIStatPanel? StatPanel { get; }

    /// <summary>The area below the header. Its height is the same in every window.</summary>
    protected Element Body { get; }

    /// <summary>The title with the ornament below it.</summary>
    protected Element Title { get; }

    /// <summary>The layer for tooltips, above all panels.</summary>
    protected Element Popups { get; } = new Element().Stretch();

    /// <summary>The counters that the header shows on this screen.</summary>
    protected abstract UICurrencyType Counters { get; }

    /// <summary>True for a moment after new offers appear, so that a double click does not choose an unread one.</summary>
    protected bool IsFresh => Time.RealNow - dealtAt < FreshSeconds;

    protected static PlayerData PlayerData => GameCore.PlayerData;

    /// <summary>Wraps each card in its own cell, so that the others do not move when one is hidden.</summary>
    protected static Element[] PlaceEach(IEnumerable<Element> cards) => [.. cards.Select(static card => new Element().With(card.Stretch()))];

    protected void MarkFresh() => dealtAt = Time.RealNow;

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        UICanvasManager.Instance.EnsureUI<UIGameplayInfo>(UIKey.GameplayInfo, ShowHeader);
        InventoryPanel?.Show();
        StatPanel?.Show();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.GetUI<UIGameplayInfo>(UIKey.GameplayInfo)?.Hide();
        InventoryPanel?.Hide();
        StatPanel?.Hide();
    }

    void ShowHeader(UIGameplayInfo? header)
    {
        if (header == null || !IsShowing) return;
        header.SelectGameplayInfoToBeShow(showFloor: true, Counters, showChamber: true, showNextChamber: GameCore.RunProgressionData?.IsEndless != true);
        header.Show();
    }

    protected override IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        _preventDisableOnHide = false;
        _titleFeedback.ResetToInitialValues();
        yield return Wait.For(base.ShowRoutine(onDone));
        _titleFeedback.Play();
    }

    protected override IEnumerator<Wait> HideRoutine(Action? onDone)
    {
        _titleFeedback.Play(forward: false);
        _preventDisableOnHide = true;
        yield return Wait.For(base.HideRoutine(null));
        yield return Wait.RealSeconds(_titleFeedback.TotalDuration);
        _preventDisableOnHide = false;
        if (AbleToSetActive) Visible = false;
        onDone?.Invoke();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnPauseActionUI += Pause;
        StatPanel?.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        if (_input != null) _input.OnPauseActionUI -= Pause;
        StatPanel?.DisableUIAction();
        base.DisableUIAction();
    }

    protected virtual void Pause(InputContext context)
    {
        if (context.IsPerformed) GameCore.PauseManager.Pause();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        InventoryPanel?.Hide(InventoryPanel.Show);
        StatPanel?.Hide(StatPanel.Show);
    }
}
