using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A yes-or-no dialog. Set its texts, subscribe to its events and show it. It closes itself and then clears its listeners.</summary>
public sealed class UIConfirmationPopup : UIBehaviourInputAction
{
    public new enum Size { Normal = 0, Large = 1 }

    readonly KnotPanel _panelRectTransform;
    readonly Text _headerText = Value(Style.Heading).Aligned(TextAlign.Centre);
    readonly Text _messageText = Value(Style.Large).Wrapped(548).Aligned(TextAlign.Centre);
    readonly TextButton _confirmBtn, _cancelBtn;
    readonly ScrollView _contentScrollRect;
    readonly TickBox _dontShowAgainToggle = new();
    readonly Text _dontShowAgainText = Value(Style.Body);
    readonly Element dontShowAgain;
    int silentDays;
    int _inputScrollDirection;      // 0: not scrolling

    /// <summary>Raised before the popup hides. Listeners are dropped when it has closed.</summary>
    public event Action? OnClickConfirm;
    public event Action? OnClickCancel;

    public UIConfirmationPopup()
    {
        _cancelBtn = new TextButton("general.cancel", () => Close(OnClickCancel)).Size(250, 68);
        _confirmBtn = new TextButton("general.confirm", () => Close(OnClickConfirm), gold: true).Size(250, 68);
        First = _confirmBtn;
        dontShowAgain = Row(12, _dontShowAgainToggle, _dontShowAgainText).Hidden();
        _contentScrollRect = Widgets.Scroll(_messageText, centresShort: true).Grow();
        Add(new Picture(Art.White) { Color = Style.Ink.Fade(0.72f), IsTarget = true }.Stretch(),
            _panelRectTransform = new KnotPanel(null, _headerText, _contentScrollRect, dontShowAgain, Row(24, _cancelBtn, _confirmBtn)).Size(640, 525));
    }

    public bool IsDontShowAgainChecked => _dontShowAgainToggle.IsOn;

    /// <summary>Sets the header and the message by text id.</summary>
    public void SetMessage(string header, string message)
    {
        _headerText.Key = header;
        _messageText.Key = message;
    }

    public void SetPanelHeight(Size size) => _panelRectTransform.Height(size == Size.Large ? 900 : 525);

    public void SetActiveButton(bool cancel, bool confirm)
    {
        _cancelBtn.Visible = cancel;
        _confirmBtn.Visible = confirm;
        First = confirm ? _confirmBtn : _cancelBtn;
    }

    public void ShowDontShowAgainToggle(int days)
    {
        silentDays = days;
        WriteDontShowAgain();
        _dontShowAgainToggle.Set(false);
        dontShowAgain.Visible = true;
    }

    void WriteDontShowAgain() =>
        _dontShowAgainText.Value = LocalizeManager.Get("general.ignoreForDays").Fill(silentDays);

    protected override void SelectedLocaleChangedProcess(Locale locale) => WriteDontShowAgain();

    public void HideDontShowAgainToggle()
    {
        _dontShowAgainToggle.Set(false);
        dontShowAgain.Visible = false;
    }

    /// <summary>Hides the popup before it calls the handlers, so that a handler can show it again with the next question.</summary>
    void Close(Action? handlers)
    {
        OnClickConfirm = null;
        OnClickCancel = null;
        Hide();
        handlers?.Invoke();
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        _contentScrollRect.Position = 1;
        _panelRectTransform.Scale = new(0.85f);
        _panelRectTransform.ScaleTo(1, 0.25f).Ease(Ease.OutBack).Unscaled();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _inputScrollDirection = 0;
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        OnClickConfirm = null;
        OnClickCancel = null;
        HideDontShowAgainToggle();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        AwaitReaction();
        if (_input != null) _input.OnVerticalScrollingActionUI += Scroll;
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        if (_input != null) _input.OnVerticalScrollingActionUI -= Scroll;
    }

    void Scroll(InputContext context)
    {
        if (context.IsPerformed) _inputScrollDirection = MathF.Sign(context.Axis);
    }

    protected override void OnFrame()
    {
        if (_inputScrollDirection != 0) _contentScrollRect.Velocity = new(0, _contentScrollRect.Sensitivity * _inputScrollDirection * 100);
    }
}
