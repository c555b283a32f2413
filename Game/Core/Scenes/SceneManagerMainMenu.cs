using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Manages the main menu scene. It sets the game mode and loads the next scene when a menu button is clicked.</summary>
public sealed class SceneManagerMainMenu : SceneManagerBase
{
    UIMainMenu _uiMenu = null!;    // Set in OnSceneCreated.

    public string _newGameSceneName { get; init; } = LoadoutScene.Name;
    public string _continueSceneName { get; init; } = RunScene.Name;
    public string _rankingSceneName { get; init; } = RankingScene.Name;

    static UIConfirmationPopup? Popup => UICanvasManager.Instance.GetUI<UIConfirmationPopup>(UIKey.ConfirmationPopup);

    protected override void OnSceneCreated() => _uiMenu = AddScreen(new UIMainMenu());

    protected override void OnEnable()
    {
        _uiMenu.OnClickNewGame += NewGameProcess;
        _uiMenu.OnClickRanking += RankingProcess;
        _uiMenu.OnClickContinue += ContinueProcess;
    }

    protected override void OnDisable()
    {
        if (!_uiMenu.IsAlive()) return;
        _uiMenu.OnClickNewGame -= NewGameProcess;
        _uiMenu.OnClickRanking -= RankingProcess;
        _uiMenu.OnClickContinue -= ContinueProcess;
    }

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        _loadingCallback?.Invoke(0, "Initial main menu scene.");
        GameCore.CurrentGameState = GameState.None;
        GameCore.CurrentGameMode = GameMode.None;
        GameCore.SaveLoadSystem.RestoreSavedRun();
        yield return Wait.Frame;
        _onInitialDone?.Invoke();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.For(base.OnSceneStart());
        _uiMenu.Show();
        yield return Wait.Frame;
    }

    // ---- a new run ----

    void NewGameProcess()
    {
        if (GameCore.RunProgressionData is not { IsCompleted: false })
        {
            StartNewGame();
            return;
        }

        UICanvasManager.Instance.EnsureUI<UIConfirmationPopup>(UIKey.ConfirmationPopup, popup =>
        {
            if (popup == null)
            {
                StartNewGame();
                return;
            }

            ForgetPopup();    // Avoids subscribing twice after a second click.
            popup.SetMessage("general.notice", "general.newGame_caution");
            popup.SetActiveButton(cancel: true, confirm: true);
            popup.SetPanelHeight(UIConfirmationPopup.Size.Normal);
            popup.OnClickConfirm += OnConfirmNewGame;
            popup.OnClickCancel += OnCancelNewGame;
            popup.Show();
        });
    }

    void OnConfirmNewGame()
    {
        ForgetPopup();
        StartNewGame();
    }

    void OnCancelNewGame() => ForgetPopup();

    void ForgetPopup()
    {
        if (Popup is not { } popup) return;
        popup.OnClickConfirm -= OnConfirmNewGame;
        popup.OnClickCancel -= OnCancelNewGame;
    }

    void StartNewGame()
    {
        GameCore.CurrentGameMode = GameMode.Casual;
        GameCore.CurrentGameState = GameState.Playing;    // Holds back what the cloud still brings: the loadout would clear a run in it without asking.
        SceneLoader.Instance.LoadScene(_newGameSceneName);
    }

    // ---- continue and ranking ----

    /// <summary>Resumes the saved run. If it was saved inside a chamber, the loading
    /// screen stays up at 50% while the run scene loads that chamber.</summary>
    void ContinueProcess()
    {
        GameCore.CurrentGameMode = GameMode.Casual;
        GameCore.CurrentGameState = GameState.Loading;
        bool isBetweenChambers = GameCore.RunProgressionData!.IsCompletedChamber;
        SceneLoader.Instance.LoadScene(_continueSceneName, hideLoadingScreen: isBetweenChambers, endProgress: isBetweenChambers ? 1 : 0.5f);
    }

    void RankingProcess() => SceneLoader.Instance.LoadScene(_rankingSceneName);
}
