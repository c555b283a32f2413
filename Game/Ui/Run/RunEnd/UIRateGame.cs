using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>Asks for a review after a long run, if <see cref="RateUsManager"/> allows it.</summary>
public sealed class UIRateGame : UIBehaviourInputAction
{
    readonly TextButton rateButton = new("general.rate", gold: true), laterButton = new("general.later");
    readonly RateUsManager rateUsManager;

    public UIRateGame()
    {
        rateUsManager = Object.Add(new RateUsManager());
        First = rateButton;
        this.Stretch();
        Add(new Picture(Art.White) { Color = Style.Ink.Fade(0.72f), IsTarget = true }.Stretch(),
            new KnotPanel(
                "general.rate_title",
                Label("general.rate_body", Style.Large).Wrapped().Aligned(TextAlign.Centre).Grow(),
                Row(20, laterButton, rateButton))
                .Roomy().Size(760, 420));
        StartHidden();
    }

    public override void Show(Action? onDone)
    {
        if (rateUsManager.CanShowReviewPrompt()) base.Show(onDone);
        else Hide();
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        rateButton.OnClick += Rate;
        laterButton.OnClick += Later;
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        rateButton.OnClick -= Rate;
        laterButton.OnClick -= Later;
    }

    void Rate()
    {
        rateUsManager.OnUserAcceptedReview();
        Hide();
    }

    void Later()
    {
        rateUsManager.OnUserDeclinedReview();
        Hide();
    }
}
