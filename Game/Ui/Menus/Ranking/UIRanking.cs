using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The leaderboard, and the way into a ranked run. It explains the mode once, and asks for a name and a flag.</summary>
public sealed class UIRanking : UICancelScreen
{
    readonly Text localOnlyText = Label("ranked.localOnly", Style.Small);
    readonly Text lockedText = Label("ranked.locked", Style.Caption).Aligned(TextAlign.Centre);
    UIConfirmationPopup? infoPopup;
    Routine? firstShow;

    public event Action? OnContinueButtonClicked;

    /// <param name="podiumPlaces">Where the first, second and third stand in the scene.</param>
    public UIRanking(IReadOnlyList<SceneObject> podiumPlaces)
    {
        var timestamp = Value(Style.Small);
        var podium = new Top3Ranking(podiumPlaces);
        Categories = new(timestamp);
        LeaderBoard = new(Categories, podium);
        TopScore = new(Categories);
        PlayerNameInput = new(Categories);

        var continueButton = new TextButton("general.continue", OnButtonClickContinue, action: "Confirm", gold: true);
        var infoButton = new TextButton("ranked.info", ShowRankedInfoUI);
        var changeNameButton = new TextButton("ranked.changeName", PlayerNameInput.Show);
        var backButton = new TextButton("menu.back", BackActionProcess, action: "Cancel");
        First = continueButton;

        // The podium's plates must stay under the stands, so both are placed from the middle of the window.
        Add(new Picture("vignette") { Color = Style.Ink.Fade(0.6f) }.Stretch(),
            podium.Size(0, 0).Pin(Centre, -478, -250),
            new KnotPanel(null, LeaderBoard.Grow(), TopScore, Row(16, localOnlyText, timestamp)).Size(920, 916).Pin(Centre, 460, 46),
            Column(0, Label("ranked.title", Style.Title), new Picture("divider", 512, 40), new OnlineUserUI()).Pin(Centre, -478, 430),
            lockedText.Width(860).Pin(Centre, -478, -396),
            new ScreenFrame(backButton.Pin(BottomLeft, 60, 30), Row(24, infoButton, changeNameButton, continueButton).Pin(BottomRight, 40, 30)),
            PlayerNameInput.Stretch());
        PlayerNameInput.StartHidden();
    }

    public UIRankCategory Categories { get; }
    public UILeaderBoard LeaderBoard { get; }
    public UITopScore TopScore { get; }
    public UIPlayerNameInput PlayerNameInput { get; }

    static DifficultyConfig Difficulty => GameCore.GameConfig.GetDifficultyConfig(DifficultyLevel.Ranking);

    public bool RequiresPlayerIdentitySetup()
    {
        var save = GameCore.SaveLoadSystem.GetCurrentGameData();
        return !save.HasOwnName() || NationFlagDatabaseSO.IsDefaultFlag(save.NationalFlag);
    }

    public override void RegisterNavigation()
    {
        base.RegisterNavigation();
        PlayerNameInput.RegisterNavigation();
        ForgetNavigation(PlayerNameInput.CacheNavigation.Keys);
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        localOnlyText.Visible = !ServiceSettings.Current.HasApi;
        bool isKnownUnlocked = GameCore.UnlockedContentData.DifficultyIds.Contains(Difficulty.Id);
        lockedText.Visible = !isKnownUnlocked && Difficulty.UnlockCondition?.IsCanUnlock() == false;
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        firstShow = Run(FirstShow());
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        firstShow?.Stop();
        if (PlayerNameInput.FlagSelector.IsShowing) PlayerNameInput.FlagSelector.Hide();
        if (PlayerNameInput.IsShowing) PlayerNameInput.Hide();
        if (infoPopup.IsAlive()) infoPopup.OnClickConfirm -= RememberInfoWasRead;
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input == null) return;
        _input.OnConfirmActionUI += ConfirmProcess;
        _input.OnVerticalScrollingActionUI += LeaderBoard.PerformedVerticalScrollingActionProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnConfirmActionUI -= ConfirmProcess;
            _input.OnVerticalScrollingActionUI -= LeaderBoard.PerformedVerticalScrollingActionProcess;
        }

        LeaderBoard.StopScrolling();    // the key release will go to another screen
        base.DisableUIAction();
    }

    IEnumerator<Wait> FirstShow()
    {
        if (!GameCore.GeneralData.IsShownRankedInfo)
        {
            bool isOpened = false;
            ShowInfo(onOpened: () => isOpened = true);
            yield return Wait.Until(() => isOpened && infoPopup.Alive() is not { IsShowing: true });
        }

        if (RequiresPlayerIdentitySetup() && !PlayerNameInput.IsShowing) PlayerNameInput.Show();
    }

    public void ShowRankedInfoUI() => ShowInfo(onOpened: null);

    void ShowInfo(Action? onOpened) => UICanvasManager.Instance.EnsureUI<UIConfirmationPopup>(UIKey.ConfirmationPopup, popup =>
    {
        if (popup != null && IsShowing)
        {
            infoPopup = popup;
            popup.SetMessage("general.rankedInfo_header", "general.info_ranked");
            popup.SetActiveButton(cancel: false, confirm: true);
            popup.SetPanelHeight(UIConfirmationPopup.Size.Large);
            popup.Show();
            popup.OnClickConfirm -= RememberInfoWasRead;
            popup.OnClickConfirm += RememberInfoWasRead;
        }
        onOpened?.Invoke();
    });

    static void RememberInfoWasRead()
    {
        GameCore.GeneralData.IsShownRankedInfo = true;
        GameCore.SaveLoadSystem.SaveGame(false);
    }

    void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed) OnButtonClickContinue();
    }

    void OnButtonClickContinue()
    {
        if (!Difficulty.TryToUnlock()) ShowRankedInfoUI();
        else if (RequiresPlayerIdentitySetup()) PlayerNameInput.Show();
        else OnContinueButtonClicked?.Invoke();
    }
}
