/*
 * Runs the display of a chamber's challenge and tells ObjectiveManager when to create, start, end
 * and remove it. ActivateChallenge creates the objective and shows the banner, and the objective
 * starts only once the banner has gone. Progress then arrives through OnProgress, which updates
 * the tab. ShowChallengeResult ends the objective and shows one of two result banners, and
 * DeactivateChallenge clears everything, which must happen before another challenge can be
 * activated.
 */
using Kelvara.Audio;
using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>An element that refreshes its texts when its screen reports a language change.</summary>
public interface ILocalizable { void SelectedLocaleChangedProcess(Locale locale); }

/// <summary>Shows the chamber's challenge: a banner at the start, a progress tab during the fight, and the result at the end.</summary>
public sealed class UIChallengeManager : Element, ILocalizable
{
    public enum Status { Default = 0, Passed = 1, Failed = 2 }

    const float BannerSeconds = 2.25f, ResultSeconds = 1;

    readonly UIChallengeTab challengeTab = new();
    readonly Picture challengeIconImage = Icon("challenge_default", 76);
    readonly Text bannerText = Value(Style.Strong).Aligned(TextAlign.Centre), rewardResultText = Value(Style.Strong).Aligned(TextAlign.Centre);
    readonly Element challengeFoundUI, completedResultObject, failedResultObject;
    readonly UITransitionController challengeFoundTransition;
    /// <summary>
    /// The running banner routine, kept because it also starts the objective and must be stoppable.
    /// </summary>
    Routine? hideChallengeFoundUIRoutine;
    /// <summary>
    /// The parts are stored separately, so that progress can be rewritten without localizing the
    /// title again. The challenge text is the title followed by the progress.
    /// </summary>
    string challengeText = "", titleText = "", progressText = "", rewardText = "";
    /// <summary>
    /// Leaves Default at most once per challenge, since OnProgress changes it only from there.
    /// </summary>
    Status currentStatus;
    bool isActive;
    /// <summary>
    /// Whole counts, although stored as floats. The target can also be BaseObjective.Forbidden,
    /// which marks a challenge without a count to reach.
    /// </summary>
    float currentProgress, targetProgress;

    public UIChallengeManager()
    {
        BlocksPointer = false;
        Object.Add(new UIChallengeManagerSoundListener());
        challengeFoundUI = Banner("banner_challenge", "general.challengeFound", challengeIconImage, bannerText);
        completedResultObject = Banner("banner_victory", "general.challengeCompleted", Icon("challenge_passed", 76), rewardResultText);
        failedResultObject = Banner("banner_defeat", "general.challengeFailed", Icon("challenge_failed", 76));
        // Only the announcement uses a transition controller. The result banners are animated by
        // their scale.
        challengeFoundTransition = challengeFoundUI.Object.Add(new UITransitionController());
        Add(challengeTab.Pin(TopLeft, 40, 180), challengeFoundUI, completedResultObject, failedResultObject);
    }

    /// <summary>The current chamber's challenge, or null if it has none.</summary>
    public ObjectiveInfo? Challenge { get; private set; }

    public event Action? OnChallengeFound;
    /// <summary>Raised with true if the challenge was completed, and with false if it failed.</summary>
    public event Action<bool>? OnChallengeResult;

    /// <summary>Builds a banner. It sits above the centre of the screen, so that it does not cover the player.</summary>
    static Element Banner(Sprite band, string titleId, Picture icon, Text? details = null)
    {
        var banner = new Element().With(
            new Picture(band, 760, 177).Pin(Centre),
            icon.Pin(Top, 0, -10),
            Label(titleId, Style.Heading).Aligned(TextAlign.Centre).Size(500, 50).Pin(Centre, 0, -2))
            .Size(760, 180).Pin(Centre, 0, 310).Hidden();
        // The banner for a failed challenge passes no details and so gets no strip for a reward.
        if (details != null)
        {
            banner.Add(new Picture(Art.Row)
            {
                Color = Style.Ink.Fade(0.8f),
                Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(18, 5, 18, 6) }
            }.With(details).Pin(Bottom, 0, -14));
        }
        return banner;
    }

    /// <summary>Creates and announces the chamber's challenge. Returns false if the chamber has none.</summary>
    public bool ActivateChallenge()
    {
        // A second call keeps the running challenge and does not announce it again.
        if (isActive) return true;
        // ORDER: restore the random state from before the chamber, so that a resumed run draws the same challenge.
        GameCore.RunProgressionData?.StateBeforeStartChamber.Restore();
        // Hands over OnProgress as the callback through which the objective reports its counts.
        Challenge = ObjectiveManager.CreateObjective(OnProgress);
        if (Challenge == null) return false;

        isActive = true;
        currentProgress = 0;
        // Must be set before ComposeTexts, which decides by the target whether there is any
        // progress to write.
        targetProgress = Challenge.Objective.GetTarget;
        ComposeTexts();
        SetStatus(Status.Default);
        challengeIconImage.Sprite = $"Icon_{Challenge.Objective.GetId}";
        ShowBanner();
        return true;
    }

    /// <summary>Shows the result and ends the challenge, which pays its reward if it was completed.</summary>
    public void ShowChallengeResult()
    {
        if (Challenge == null) return;
        // Read once before the objective is ended, so that the banner and the event below report
        // the same result.
        bool isCompleted = ObjectiveManager.IsCompleted;
        if (isCompleted) rewardResultText.Value = rewardText;
        var result = isCompleted ? completedResultObject : failedResultObject;
        result.Visible = true;
        // Starts from nothing, so that the banner grows to full size.
        result.Scale = Vector2.Zero;
        result.ScaleTo(1, ResultSeconds).Ease(isCompleted ? Ease.InOutBack : Ease.InOutSine).Late().Unscaled();
        ObjectiveManager.EndObjective();
        OnChallengeResult?.Invoke(isCompleted);
    }

    public void DeactivateChallenge()
    {
        if (!isActive) return;
        hideChallengeFoundUIRoutine?.Stop();    // otherwise it would start the removed challenge
        challengeFoundTransition.Stop();
        // With no challenge left, a language change or a call for the result does nothing.
        Challenge = null;
        isActive = false;
        SetStatus(Status.Default);
        rewardResultText.Value = "";
        challengeTab.Hide();
        challengeFoundUI.Visible = completedResultObject.Visible = failedResultObject.Visible = false;
        // Puts the result banners back to the size from which the next result grows.
        completedResultObject.Scale = failedResultObject.Scale = Vector2.Zero;
        ObjectiveManager.RemoveExistObjective();
    }

    public void SelectedLocaleChangedProcess(Locale locale)
    {
        if (Challenge == null) return;
        ComposeTexts();
        // The result banner may already be on screen, so its reward line changes language too.
        rewardResultText.Value = rewardText;
    }

    /// <summary>
    /// Takes each report from the objective. A normal challenge passes when the count reaches the
    /// target: 3 of 10 only changes the text, 10 of 10 also sets Passed. With a forbidden target,
    /// reaching it means failure, and no count is written. Later reports can still change the text
    /// but not the status.
    /// </summary>
    public void OnProgress(int current, int target)
    {
        currentProgress = current;
        targetProgress = target;
        bool isForbidden = target == BaseObjective.Forbidden;
        if (!isForbidden) progressText = WriteProgress();
        if (current >= target && currentStatus == Status.Default) SetStatus(isForbidden ? Status.Failed : Status.Passed);
        ShowChallengeText();
    }

    /// <summary>
    /// Needs a challenge and an up-to-date target and progress. It runs at activation and again
    /// after a language change.
    /// </summary>
    void ComposeTexts()
    {
        titleText = Challenge!.Objective.GetLocalizedDetails();
        rewardText = LocalizeManager.GetLabelled("general.reward", Challenge.Reward.GetLocalizedDetails());
        progressText = targetProgress == BaseObjective.Forbidden ? "" : WriteProgress();
        bannerText.Value = titleText;
        challengeTab.UpdateRewardText(rewardText);
        ShowChallengeText();
    }

    /// <summary>
    /// The non-breaking spaces keep a count such as 3 / 10 together when the tab wraps its text.
    /// </summary>
    string WriteProgress() => LocalizeManager.GetInBrackets($"{currentProgress}\u00A0/\u00A0{targetProgress}");

    void ShowChallengeText()
    {
        challengeText = titleText + progressText;
        challengeTab.UpdateChallengeText(challengeText);
    }

    void SetStatus(Status status)
    {
        currentStatus = status;
        challengeTab.UpdateStatusImage(status);
    }

    void ShowBanner()
    {
        // An earlier routine would otherwise hide this banner too soon and start the objective a
        // second time.
        hideChallengeFoundUIRoutine?.Stop();
        // Set before the banner becomes visible, so that it does not flash up before its
        // transition.
        challengeFoundUI.Alpha = 0;
        challengeFoundUI.Visible = true;
        Run(challengeFoundTransition.Play(forward: true, customDuration: -1));
        challengeTab.Show();
        // Runs alongside the opening transition, so the banner's seconds include the time it takes
        // to appear.
        hideChallengeFoundUIRoutine = Run(HideBannerAndStart());
        OnChallengeFound?.Invoke();
    }

    /// <summary>
    /// Waits 2.25 seconds, plays the transition backwards, waits for its end and hides the banner.
    /// Starting the objective comes last, so stopping the routine at any earlier point leaves the
    /// objective unstarted.
    /// </summary>
    IEnumerator<Wait> HideBannerAndStart()
    {
        yield return Wait.Seconds(BannerSeconds);
        yield return Wait.For(challengeFoundTransition.Play(forward: false, customDuration: -1));
        challengeFoundUI.Visible = false;
        ObjectiveManager.StartCreatedObjective();
    }
}

/// <summary>The tab that shows the challenge's goal, progress and reward.</summary>
public sealed class UIChallengeTab : UIBehaviourCanvasGroup
{
    const float TextWidth = 310;

    readonly Text challengeText = Value(Style.Number).Wrapped(TextWidth), rewardText = Value(Style.Detail with { Color = Style.Gold }).Wrapped(TextWidth);
    readonly Picture statusImage = Icon("challenge_default", 60);
    readonly Sprite defaultSprite = "challenge_default", passedSprite = "challenge_passed", failedSprite = "challenge_failed";

    public UIChallengeTab()
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 0);
        Add(new Picture(Art.Card) { BorderScale = 0.7f, Layout = new LineLayout(Axis.Horizontal, spacing: 14) { Padding = new(18, 14, 18, 16) } }
            .With(statusImage, Lines(2, challengeText, rewardText)));
        // The tab stays out of sight until ShowBanner calls Show.
        StartHidden();
    }

    public void UpdateChallengeText(string text) => challengeText.Value = text;
    public void UpdateRewardText(string text) => rewardText.Value = text;

    public void UpdateStatusImage(UIChallengeManager.Status status)
    {
        // Shrinks the icon first, so that each status, including the return to Default, makes it
        // spring back to full size.
        statusImage.Scale = new(0.8f);
        statusImage.ScaleTo(1, 0.5f).Ease(Ease.InOutBack).Late().Unscaled();
        // An unlisted status keeps the present picture.
        statusImage.Sprite = status switch
        {
            UIChallengeManager.Status.Default => defaultSprite,
            UIChallengeManager.Status.Passed => passedSprite,
            UIChallengeManager.Status.Failed => failedSprite,
            _ => statusImage.Sprite,
        };
    }
}
