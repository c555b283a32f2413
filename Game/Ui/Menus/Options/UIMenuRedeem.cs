using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The page for gift codes: type or paste one, and read whether it was accepted.</summary>
public sealed class UIMenuRedeem : UICancelScreen
{
    readonly InputField _codeInputField = Widgets.Input(470, "menu.enterCode");
    readonly UILetterPad letterPad;
    readonly Picture _textButtonImage = Icon("g_copy", 32, Style.Gold);
    readonly Text _textButtonText = Label("general.paste", Style.Button);
    readonly FramedButton _textBtn;
    readonly TextButton _exchangeBtn, _backBtn;
    readonly Text loading = Label("general.loading", Style.Body).Hidden();
    readonly Text _successMessageText = Label("general.msg_succeesRedeem", Style.Body with { Color = Style.Flame }).Hidden();
    readonly Text _failedMessageText = Label("general.msg_failedToRedeem", Style.Body with { Color = Style.Bad }).Hidden();
    readonly IconButton _closeStatusButton;

    /// <summary>Raised when a code was pasted.</summary>
    public event Action? OnPlayClickTextButtonSound;
    public event Action? OnPlayClickExchangeSound;
    public event Action? OnClickStatusClose;

    public UIMenuRedeem()
    {
        _textBtn = new FramedButton(Art.Button, PasteOrClear).Size(230, 72).With(Row(12, _textButtonImage, _textButtonText).Stretch(20, 0, 20, 6));
        _exchangeBtn = new("menu.redeem", Redeem);
        _backBtn = new("menu.back", BackActionProcess, action: "Cancel");
        _closeStatusButton = new IconButton("g_cross", CloseStatus, size: 48).Hidden();
        First = _codeInputField;
        _codeInputField.OnValueChanged += _ => ShowTextButton();
        _codeInputField.OnEndEdit += _ => SelectButtonAfterEdit();
        _codeInputField.OnCancelEdit += BackActionProcess;
        _codeInputField.EditsWhenSelected = true;
        letterPad = new(_codeInputField);
        letterPad.OnChanged += ShowTextButton;
        Add(new KnotPanel("menu.giftCode",
            Row(20, _codeInputField, _textBtn),
            letterPad,
            Row(16, loading, _successMessageText, _failedMessageText, _closeStatusButton).Height(60),
            Row(30, _backBtn, _exchangeBtn)).Width(840).Pin(Centre));
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        Block(false);
        ShowTextButton();
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        if (Canvas?.Events is { } events && !events.IsInScope(events.Selected)) events.Select(_codeInputField);
    }

    void ShowTextButton()
    {
        bool isEmpty = _codeInputField.Value.Length == 0;
        _textButtonImage.Sprite = isEmpty ? "g_copy" : "g_cross";
        _textButtonText.Key = isEmpty ? "general.paste" : "general.clear";
    }

    /// <summary>Moves the selection to a button after Enter. Does nothing if the player has already selected another control.</summary>
    void SelectButtonAfterEdit()
    {
        if (Canvas?.Events is { } events && events.Selected == _codeInputField) events.Select(_exchangeBtn.Interactable ? _exchangeBtn : _backBtn);
    }

    void PasteOrClear()
    {
        string pasted = _codeInputField.Value.Length == 0 ? World.Machine.Clipboard : "";
        _codeInputField.Value = pasted;
        ShowTextButton();
        if (pasted.Length > 0) OnPlayClickTextButtonSound?.Invoke();
    }

    void Redeem()
    {
        OnPlayClickExchangeSound?.Invoke();
        if (_codeInputField.Value.Length == 0)
        {
            UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get("general.msg_failedToRedeem"), UIPopupMessage.MessageType.Error);
            return;
        }

        Block(true);
        ShowStatus(null);
        if (RedeemManager.hasInstance) RedeemManager.Instance.Redeem(_codeInputField.Value, _ => Succeed(), _ => Fail());
        else Fail();
    }

    void Succeed()
    {
        _codeInputField.Value = "";
        ShowTextButton();
        Block(false);
        ShowStatus(_successMessageText);
        if (IsShowing) Canvas?.Events.Select(_backBtn);
    }

    void Fail()
    {
        Block(false);
        ShowStatus(_failedMessageText);
        if (IsShowing) Canvas?.Events.Select(_codeInputField);
    }

    /// <summary>Disables all controls while the server's answer is awaited. The cancel key still works.</summary>
    void Block(bool on)
    {
        loading.Visible = on;
        foreach (var control in (ReadOnlySpan<Element>)[_codeInputField, _textBtn, letterPad, _exchangeBtn, _backBtn]) control.Interactable = !on;
    }

    void ShowStatus(Text? status)
    {
        _successMessageText.Visible = status == _successMessageText;
        _failedMessageText.Visible = status == _failedMessageText;
        _closeStatusButton.Visible = status != null;
    }

    void CloseStatus()
    {
        ShowStatus(null);
        Canvas?.Events.Select(_codeInputField);
        OnClickStatusClose?.Invoke();
    }
}
