using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A black screen that types out a story text. The first press shows the whole text, and the second continues.</summary>
public sealed class UIBlackRoom : UIBehaviourInputAction
{
    readonly Element _continueTextPc = Row(12, new KeyHint("Confirm", 44), Label("general.continue", Style.Strong)).Hidden();
    readonly Button _continueButton;
    readonly TextWritingEffect _textWritting;
    readonly Text text = Value(Style.Story).Wrapped(1000);
    bool _isTextWrittingDone;

    /// <summary>Raised when the player continues after the whole text is shown.</summary>
    public event Action? OnContinue;

    public UIBlackRoom()
    {
        _continueButton = new Button(Continue) { Sprite = Art.White, Color = new(0, 0, 0), Navigation = UiNavigation.None }.Stretch();
        Add(_continueButton, new Element().Size(1000, 420).Pin(Centre, 0, 30).With(text.Pin(TopLeft)), _continueTextPc.Pin(Bottom, 0, 90));
        _textWritting = Object.Add(new TextWritingEffect(text) { WritingDurationPerCharacter = 0.03f, TextCharacterColor = Style.Flame });
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        _isTextWrittingDone = false;
        _continueTextPc.Visible = false;
        _textWritting.ClearText();
        SetDefaultEventSystemSelectedObject();
    }

    protected override IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        yield return Wait.For(base.ShowRoutine(null));
        yield return Wait.Frame;
        _textWritting.PlayEffect(LocalizeManager.Get("general.blackroom_body"), OnTextWrittingDone);
        yield return Wait.Until(() => _isTextWrittingDone);
        onDone?.Invoke();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnConfirmActionUI += Confirm;
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        if (_input != null) _input.OnConfirmActionUI -= Confirm;
    }

    /// <summary>Selects the full-screen button, so that every submit key also continues.</summary>
    protected override void SetDefaultEventSystemSelectedObject() => Canvas?.Events.Select(_continueButton);

    void Confirm(InputContext context)
    {
        if (context.IsPerformed) Continue();
    }

    void Continue()
    {
        if (_isTextWrittingDone) OnContinue?.Invoke();
        else if (_textWritting.IsPlaying) _textWritting.SkipEffect(OnTextWrittingDone);    // earlier, the screen is still fading in
    }

    void OnTextWrittingDone() => _isTextWrittingDone = _continueTextPc.Visible = true;
}
