using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>The pause menu: resume, view stats and inventory, or leave. The pause manager stops time, not this screen.</summary>
public sealed class UIPauseMenu : UIBehaviourInputAction
{
    readonly TextButton _resumeBtn, _optionBtn, _codexBtn, _mainMenuBtn, _giveUpBtn;
    readonly Element _shortcutKey;
    readonly UIStatPanel _uiStatPanel;
    readonly UIInventoryPanel _uiInventoryPanel;
    InputManager? input;
    bool _isShowOptions, _isShowCodex;    // the screen opens after this menu has closed

    public UIPauseMenu()
    {
        var popups = new Element().Stretch();
        _resumeBtn = Choice("general.resume", OnButtonClickResume, gold: true);
        _optionBtn = Choice("general.options", OnButtonClickOption);
        _codexBtn = Choice("general.codex", OnButtonClickCodex);
        _mainMenuBtn = Choice("general.mainMenu", OnButtonClickMainMenu);
        _giveUpBtn = Choice("general.giveUp", OnButtonClickGiveUp);
        _uiInventoryPanel = new(popups);
        _uiStatPanel = new(popups);
        _uiInventoryPanel.StartHidden();
        _uiStatPanel.StartHidden();
        Text switchStats = Label("general.switchStats", Style.Strong), resume = Label("general.resume", Style.Strong);
        _shortcutKey = Row(10, new KeyHint("Toggle Stat Menu", 40, switchStats), switchStats,
            Gap(30), new KeyHint("Cancel", 40, resume), resume).Pin(Bottom, 0, 30).Hidden();
        First = _resumeBtn;
        Add(new Backdrop(0.88f), new TitleShade(solid: 200, fading: 200),
            new ScreenFrame(
                Column(0, Label("general.paused", Style.Title), new Picture("divider", 512, 40)).Pin(Top, 0, 14),
                Row(64, Column(16, _resumeBtn, _optionBtn, _codexBtn, _mainMenuBtn, _giveUpBtn), _uiInventoryPanel, _uiStatPanel).Pin(Centre, 0, -20),
                _shortcutKey),
            popups);
    }

    public event Action? OnClickPause;
    public event Action? OnClickResume;
    public event Action? OnClickOption;
    public event Action? OnClickMainMenu;
    public event Action? OnClickGiveUp;
    /// <summary>Raised when the player gives up outside a fight, where no death animation plays.</summary>
    public event Action? OnGiveUpWithoutDeathAnimation;
    public event Action? OnClickCodex;

    public UIStatPanel StatPanel => _uiStatPanel;
    public UIInventoryPanel InventoryPanel => _uiInventoryPanel;

    protected override float ReactionSeconds => 0;

    static UICanvasManager Screens => UICanvasManager.Instance;
    static TextButton Choice(string key, Action click, bool gold = false) => new TextButton(key, click, gold: gold).Size(360, 72);

    // ---- showing and hiding ----
    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        _isShowOptions = _isShowCodex = false;
        SetupPauseMenuComponent();
        OnClickPause?.Invoke();
        HideOptionsAndCodex();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _uiStatPanel.Hide();
        _uiInventoryPanel.Hide();
        HideOptionsAndCodex();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        if (_isShowOptions) Open(UIKey.OptionMenu, OnHideOptionMenu);
        if (_isShowCodex) Open(UIKey.KelvaraCodex, OnHideKelvaraCodex);
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        input = GameCore.InputManager;
        input.OnPauseActionUI += BackActionProcess;
        input.OnCancelActionUI += BackActionProcess;
        _uiStatPanel.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        if (input != null)
        {
            input.OnPauseActionUI -= BackActionProcess;
            input.OnCancelActionUI -= BackActionProcess;
        }

        _uiStatPanel.DisableUIAction();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        SetupPauseMenuComponent();
    }

    // ---- which parts are shown ----
    void SetupPauseMenuComponent()
    {
        _uiStatPanel.Hide();
        _uiInventoryPanel.Hide();
        _shortcutKey.Visible = _giveUpBtn.Visible = false;
        _mainMenuBtn.Visible = GameCore.CurrentGameMode != GameMode.Rank;
        if (GameCore.GameplaySceneManager is not { } run) return;

        var chamber = GameCore.CurrentChamberController;
        bool isFighting = chamber is GameController { IsInGameplay: true };
        if (isFighting && IsShown(UIKey.Gameplay))
        {
            _uiStatPanel.Show();
            _uiInventoryPanel.Show();
            _shortcutKey.Visible = true;
        }

        bool isVisiting = chamber is BlacksmithController { IsInGameplay: true } && IsShown(UIKey.Blacksmith)
            || chamber is ProphetController { IsInGameplay: true } && IsShown(UIKey.Prophet);
        bool isOnMap = run.GameplayStage == GameplayStage.SELECT_CHAMBER && IsShown(UIKey.ChamberSelection);
        bool hasRewards = IsActive(UIKey.Shop) || IsActive(UIKey.LevelUpFate) || IsActive(UIKey.ItemFound);
        _giveUpBtn.Visible = GameCore.CurrentGameMode == GameMode.Rank && (isFighting || isVisiting || isOnMap || hasRewards);
    }

    static bool IsShown(UIKey key) => Screens.GetUI<UIBehaviourCanvasGroup>(key) is { IsShowing: true };
    static bool IsActive(UIKey key) => Screens.GetUI<IUIQueueable>(key) is { IsUIActive: true };

    // ---- resume ----
    void OnButtonClickResume() => BackActionProcess();

    protected override void BackActionProcess()
    {
        base.BackActionProcess();
        OnClickResume?.Invoke();
        GameCore.PauseManager.Resume();
    }

    // ---- options and codex, which replace the menu while they are open ----
    void OnButtonClickOption()
    {
        _isShowOptions = true;
        OnClickOption?.Invoke();
        Hide();
    }

    void OnButtonClickCodex()
    {
        _isShowCodex = true;
        OnClickCodex?.Invoke();
        Hide();
    }

    static void Open(UIKey key, Action onHide) => Screens.EnsureUI<UIBehaviourCanvasGroup>(key, screen =>
    {
        if (screen == null) return;
        screen.OnHide -= onHide;
        screen.OnHide += onHide;
        screen.Show();
    });

    void OnHideOptionMenu() => ComeBack(UIKey.OptionMenu, OnHideOptionMenu);
    void OnHideKelvaraCodex() => ComeBack(UIKey.KelvaraCodex, OnHideKelvaraCodex);

    void ComeBack(UIKey from, Action onHide)
    {
        if (Screens.GetUI<UIBehaviourCanvasGroup>(from) is { } screen) screen.OnHide -= onHide;
        _isShowOptions = _isShowCodex = false;
        if (GameCore.PauseManager.IsPaused) Show();
    }

    static void HideOptionsAndCodex()
    {
        Screens.GetUI<UIBehaviourCanvasGroup>(UIKey.OptionMenu)?.Hide();
        Screens.GetUI<UIBehaviourCanvasGroup>(UIKey.KelvaraCodex)?.Hide();
    }

    // ---- leaving ----
    void OnButtonClickMainMenu()
    {
        Hide();
        if (GameCore.CurrentGameController is { IsInGameplay: true }) GameCore.CurrentEnemySpawner?.SetEnemyInactive(false);
        OnClickMainMenu?.Invoke();
        ActionManager.OnExitGameplay?.Invoke();
        SceneLoader.Instance.LoadScene(GameScenes.MainMenu);
    }

    void OnButtonClickGiveUp() => Screens.EnsureUI<UIConfirmationPopup>(UIKey.ConfirmationPopup, popup =>
    {
        if (!IsShowing) return;    // It was closed while the question was being loaded.
        if (popup == null)
        {
            GiveUp();
            return;
        }

        popup.SetMessage("general.giveUp_title", "general.giveUp_body");
        popup.SetActiveButton(cancel: true, confirm: true);
        popup.SetPanelHeight(UIConfirmationPopup.Size.Normal);
        popup.OnClickConfirm -= GiveUp;    // a second press must not subscribe twice
        popup.OnClickConfirm += GiveUp;
        popup.Show();
    });

    /// <summary>Ends the run. Outside a fight the chamber or the map may refuse, and then nothing changes.</summary>
    void GiveUp()
    {
        if (GameCore.GameplaySceneManager is not { } run) return;
        if (GameCore.CurrentGameController is { IsInGameplay: true } fight)
        {
            OnClickGiveUp?.Invoke();
            GameCore.PauseManager.Resume();
            GameCore.PlayerData.ResultGameData.PlayerDead = true;
            fight.HandleEndGame(new() { IsFailed = true });
            return;
        }

        bool isGivenUp = GameCore.CurrentChamberController switch
        {
            GameController ended => ended.TryGiveUpFromPostState(),
            VisitController visit => visit.TryGiveUp(),
            _ => run.TryGiveUpFromChamberSelection(),
        };
        if (!isGivenUp) return;
        OnClickGiveUp?.Invoke();
        OnGiveUpWithoutDeathAnimation?.Invoke();
        GameCore.PauseManager.Resume();
    }
}
