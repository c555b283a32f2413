using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The result screen at the end of a run: the floor reached, the loadout and the fertilizer earned.</summary>
public sealed class UIGameResult : UIBehaviourInputAction
{
    const int FloorsBeforeReview = 10;

    public static readonly Color
        COLOR_GRADIENT_VICTORY = new(0.68f, 0.53f, 0.32f, 0.40f), COLOR_GRADIENT_LOSE = new(0.46f, 0.44f, 0.58f, 0.40f),
        COLOR_TEXT_VICTORY = new(0.87f, 0.75f, 0.58f), COLOR_TEXT_LOSE = new(0.57f, 0.13f, 0.13f);

    static readonly Sprite _victoryTitleImage = "banner_victory", _loseTitleImage = "banner_fallen", _endlessTitleImage = "banner_escape";

    static readonly TextStyle titleStyle = Style.Ribbon;

    readonly UIRateGame _rateGame = new();
    readonly Picture _titleImage = new(null, 900, 210), _backgroundGradientImage = new Picture("fade_up").Stretch();
    readonly Text _titleText = Value(titleStyle), _mapInfo = Value(Style.Strong), _playTime = Value(Style.Strong), _fertilizerAmount = Value(Style.Price);
    readonly TextButton _mainMenuButton = new("general.mainMenu");
    readonly TextButton _restartButton = new("general.newRun");
    readonly TextButton _endlessButton = new TextButton("general.goOnEndless", gold: true).Width(360).Hidden();
    readonly Element _popupContainer = new Element().Stretch();
    readonly UIStatPanel _statPanel;
    readonly UIGameResultLoadoutInfo _loadoutInfo;
    readonly UIGameResultItemContainer _itemContainer;
    readonly UIGameResultCharacterContainer character;
    readonly UIGameResultGodTrailContainer gods;
    readonly UIGameResultDetailContainer details;
    readonly UIInfoPanelController _infoPanelController;
    bool isWin, isLeaving;
    string _currentTitle = "";

    public UIGameResult()
    {
        _infoPanelController = new(_popupContainer);
        _statPanel = new(_popupContainer);
        _statPanel.StartHidden();
        var numbers = Row(28, new UIGameResultInfoSlot("g_skull"), new UIGameResultInfoSlot("g_broken"), new UIGameResultInfoSlot("coin"));
        var godRow = new Element(new GridLayout(4, 52, 52, 14) { RowSpacing = 4 });
        var characterPlace = new Element();
        var items = Widgets.Scroll(new Element(new GridLayout(14, 72, 72, 8) { Padding = new(6, 6, 6, 6) }).Width(1130));
        details = new(numbers);
        character = new(characterPlace);
        gods = new(godRow);
        _itemContainer = new(items.Content);
        _loadoutInfo = new(godRow);

        Add(new Backdrop(0.8f), _backgroundGradientImage, new Element().Size(1840, 1060).Pin(Centre).With(
                Column(14,
                    _titleImage.With(_titleText.Aligned(TextAlign.Centre).Size(640, 60).Pin(Centre, 0, -20)),
                    Row(36, _mapInfo, _playTime, numbers),
                    _loadoutInfo,
                    new Picture(Art.Card) { BorderScale = 0.8f }.Size(1396, 182)
                        .With(characterPlace.Size(150, 150).Pin(Left, 18), items.Stretch(180, 12, 18, 12)),
                    Row(10, Label("general.fertilizerEarned", Style.Strong), _fertilizerAmount, Icon("GameInfo_Fertilizer", 40)),
                    Row(24, _mainMenuButton, _restartButton, _endlessButton)).Pin(TopLeft),
                _statPanel.Pin(TopRight, 0, 110)),
            _popupContainer, _rateGame);
    }

    public event Action? OnClickedMainMenu;
    public event Action? OnClickedRestart;
    public event Action? OnClickedEndless;

    /// <summary>Longer than usual, because the player may still be turning the pages before this screen.</summary>
    protected override float ReactionSeconds => 1.25f;

    static ResultGameData Result => GameCore.PlayerData.ResultGameData;

    // ---- the end of a run ----

    /// <summary>Pays the fertilizer, closes the run and picks the title. Call it once when a run ends, before the screen is shown.</summary>
    public void SetGameResult(IChamberController.ChamberEndData data)
    {
        isWin = !data.IsFailed;
        GameCore.PlayerData.AddFertilizer(new(GameCore.CurrentFloor * GameCore.CurrentFloor));
        CloseRun();
        ShowFertilizer();
        ChooseTitle();
    }

    /// <summary>Marks the run as completed and pays its fertilizer. ORDER: both go into one save, so that a crash cannot lose the earnings.</summary>
    static void CloseRun()
    {
        var received = Result.ReceivedFertilizer;
        if (GameCore.RunProgressionData is { } run)
        {
            run.IsCompleted = true;
            run.IsCompletedChamber = true;
            run.CurrentFloor = GameCore.CurrentFloor;
            run.PlayerData = GameCore.PlayerData.ToDTO();
            // An endless run that continued after a victory has already been paid up to that point.
            received -= new Fertilizer(run.BankedFertilizer);
            run.BankedFertilizer = Result.ReceivedFertilizer.Value;
        }

        GameCore.CurrencyData.AddFertilizer(received);
        GameCore.AllTimeProgressionData.TotalFertilizerReceived += received;
        GameCore.SaveLoadSystem.SaveGame(true);
    }

    void ShowFertilizer() => _fertilizerAmount.Value = LocalizeManager.Get("general.times").Fill(Result.ReceivedFertilizer.Value);

    void ChooseTitle()
    {
        bool isEndless = GameCore.RunProgressionData?.IsEndless == true, isBright = isWin || isEndless;
        _titleImage.Sprite = isWin ? _victoryTitleImage : isEndless ? _endlessTitleImage : _loseTitleImage;
        _titleText.Style = isBright ? titleStyle : titleStyle with { Outline = 0 };    // the dark red title needs no outline
        _titleText.Color = isBright ? COLOR_TEXT_VICTORY : COLOR_TEXT_LOSE;
        _backgroundGradientImage.Color = isBright ? COLOR_GRADIENT_VICTORY : COLOR_GRADIENT_LOSE;
        _currentTitle = isWin
            ? Effects.Random.Pick(LocalizeKeys.General_ResultVictorys)
            : isEndless ? EndlessTitle() : Effects.Random.Pick(LocalizeKeys.General_ResultLoses);
        _titleText.Value = isWin || !isEndless ? LocalizeManager.Get(_currentTitle) : _currentTitle;
    }

    static string EndlessTitle() => LocalizeManager.GetLabelled("general.resultEndless", GameConfigSO.GetTimeFormat(Result.EndlessTime));

    // ---- showing and hiding ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        isLeaving = false;
        _statPanel.Show();
        _rateGame.Hide();
        UpdateGameResult();
        RegisterEvent();
        First = isWin ? _endlessButton : _restartButton;    // endless mode is offered nowhere else
        _restartButton.Sprite = isWin ? Art.Button : Art.ButtonGold;
        SetDefaultEventSystemSelectedObject();
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        if (GameCore.CurrentFloor > FloorsBeforeReview) Run(AskForReview());
    }

    IEnumerator<Wait> AskForReview()
    {
        yield return Wait.RealSeconds(1);
        if (!isLeaving) _rateGame.Show();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _rateGame.Hide();
        _statPanel.Hide();
        _loadoutInfo.ClearData();
        UnregisterEvent();
        _itemContainer.Clear();
        gods.Clear();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        UnregisterEvent();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        _statPanel.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        _statPanel.DisableUIAction();
        base.DisableUIAction();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        _statPanel.Hide(_statPanel.Show);
        ShowTexts();
        bool isEndlessLine = !isWin && GameCore.RunProgressionData?.IsEndless == true;
        _titleText.Value = isEndlessLine ? _currentTitle = EndlessTitle() : LocalizeManager.Get(_currentTitle);
    }

    void UpdateGameResult()
    {
        ShowTexts();
        _itemContainer.UpdateContainer();
        character.UpdateContainer();
        gods.UpdateContainer();
        details.UpdateContainer();
        AnalyticsInitializer.SendResultToAnalytics();
    }

    void ShowTexts()
    {
        _mapInfo.Value = LocalizeManager.Get("general.realmAndFloor").Fill("realm", GameCore.CurrentGameplayData?.MapName ?? "").Fill(GameCore.CurrentFloor);
        _playTime.Value = LocalizeManager.GetLabelled("general.totalPlayTime", GameConfigSO.GetTimeFormat(GameCore.RunProgressionData?.TimeElapsed ?? 0));
        ShowFertilizer();
        _loadoutInfo.SetData(Result, _infoPanelController);
    }

    void RegisterEvent()
    {
        UnregisterEvent();
        _loadoutInfo.RegisterEvent();
        _mainMenuButton.OnClick += ClickMainMenu;
        _restartButton.OnClick += ClickRestart;
        _endlessButton.OnClick += ClickEndless;
        _endlessButton.Visible = isWin;
        _infoPanelController.RegisterInfoDisplayableObject(character.Shown);
        foreach (var slot in _itemContainer.Shown) _infoPanelController.RegisterInfoDisplayableObject(slot);
    }

    void UnregisterEvent()
    {
        _loadoutInfo.UnregisterEvent();
        _mainMenuButton.OnClick -= ClickMainMenu;
        _restartButton.OnClick -= ClickRestart;
        _endlessButton.OnClick -= ClickEndless;
        _endlessButton.Visible = false;
        _infoPanelController.UnregisterInfoDisplayableObject(character.Shown);
        foreach (var slot in _itemContainer.Shown) _infoPanelController.UnregisterInfoDisplayableObject(slot);
    }

    // ---- leaving ----

    void ClickMainMenu() => LeaveTo(GameScenes.MainMenu, OnClickedMainMenu);
    void ClickRestart() => LeaveTo(LoadoutScene.Name, OnClickedRestart);

    /// <summary>The result stays until the loading screen covers it.</summary>
    void LeaveTo(string scene, Action? clicked)
    {
        if (isLeaving) return;
        isLeaving = true;
        UICanvasManager.Instance.EnsureUI<UISceneLoading>(UIKey.SceneLoading, loading =>
        {
            if (loading != null) loading.OnShow += LoadingShowProcess;
            ActionManager.OnExitGameplay?.Invoke();
            SceneLoader.Instance.LoadScene(scene);
            clicked?.Invoke();
        });
    }

    void LoadingShowProcess()
    {
        if (UICanvasManager.Instance.GetUI<UISceneLoading>(UIKey.SceneLoading) is { } loading) loading.OnShow -= LoadingShowProcess;
        Hide();
    }

    void ClickEndless()
    {
        if (isLeaving || GameCore.GameplaySceneManager is not { } run) return;
        isLeaving = true;
        run.LoadEndless();
        OnClickedEndless?.Invoke();
    }
}
