using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>How an attempt to buy ended.</summary>
public readonly record struct PurchaseResult(bool IsSuccess);

/// <summary>Asks whether to replace the current weapon with a new one. The shop behind it takes no input meanwhile.</summary>
public sealed class UIConfirmBuying : UIBehaviourCanvasGroup
{
    readonly Text question = Value(Style.Large).Wrapped(500).Aligned(TextAlign.Centre);
    readonly TextButton confirmBtn = new TextButton("general.buy", gold: true).Size(240, 68), cancelBtn = new TextButton("general.notNow").Size(240, 68);

    public UIConfirmBuying()
    {
        First = confirmBtn;
        this.Stretch();
        Add(new Picture(Art.White) { Color = Style.Ink.Fade(0.72f), IsTarget = true }.Stretch(),
            new KnotPanel("general.replaceWeapon", question.Grow(), Row(24, cancelBtn, confirmBtn)).Size(640, 350));
        StartHidden();
    }

    public event Action? OnClickConfirm;
    public event Action? OnClickCancel;

    /// <summary>Names both weapons and the price.</summary>
    public void SetQuestion(string newWeapon, string oldWeapon, int price) => question.Value = LocalizeManager.Get("general.replaceWeapon_body")
        .Fill("new", newWeapon).Fill("old", oldWeapon).Fill(price);

    public void Cancel() => OnClickCancel?.Invoke();

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        RemoveListeners();
        confirmBtn.OnClick += Confirm;
        cancelBtn.OnClick += Cancel;
        Canvas?.Events.Select(confirmBtn);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        SetDefaultEventSystemSelectedObject();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        RemoveListeners();
    }

    void RemoveListeners()
    {
        confirmBtn.OnClick -= Confirm;
        cancelBtn.OnClick -= Cancel;
    }

    void Confirm() => OnClickConfirm?.Invoke();
}
