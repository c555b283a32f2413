using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A voice in the dark writes its message; the first press completes it, the second goes on.</summary>
public sealed class UIBlackRoom : UIBehaviourInputAction
{
    readonly Element _continueTextPc = Row(12, new KeyHint("Confirm", 44), Label("general.continue", Style.Strong)).Hidden();
    readonly Button _continueButton;
    readonly TextWritingEffect _textWritting;
    readonly Text text = Value(Style.Story).Wrapped(1000);
    bool _isTextWrittingDone;

    /// <summary>The player has read the whole text and goes on.</summary>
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

    /// <summary>Every key that submits goes on as well.</summary>
    protected override void SetDefaultEventSystemSelectedObject() => Canvas?.Events.Select(_continueButton);

    void Confirm(InputContext context)
    {
        if (context.IsPerformed) Continue();
    }

    void Continue()
    {
        if (_isTextWrittingDone)
        {
            OnContinue?.Invoke();
            return;
        }

        _textWritting.SkipEffect();
        OnTextWrittingDone();
    }

    void OnTextWrittingDone() => _isTextWrittingDone = _continueTextPc.Visible = true;
}
