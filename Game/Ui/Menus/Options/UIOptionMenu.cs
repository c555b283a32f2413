using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The options screen: a list of pages, which each replace the list while they are open.</summary>
public sealed class UIOptionMenu : UIBehaviourCanvasGroup
{
    public readonly UIMenuAudio uiAudio = new();
    public readonly UIMenuSettings uiSettings = new();
    public readonly UIMenuRedeem uiRedeem = new();
    readonly UIMenuOptions _uiOptions = new();
    readonly Text userIdText = Value(Style.Small);
    bool _isShowSubMenu;    // a page is open or being opened

    public event Action? OnClickSettings;
    public event Action? OnClickDisplay;
    public event Action? OnClickRedeem;

    public UIOptionMenu()
    {
        Add(new Backdrop(0.5f), _uiOptions, uiAudio, uiSettings, uiRedeem, userIdText.Pin(Bottom, 0, 40));
        foreach (var page in (ReadOnlySpan<UIBehaviourCanvasGroup>)[_uiOptions, uiAudio, uiSettings, uiRedeem]) page.Stretch().StartHidden();
    }

    public UIMenuOptions MenuOptions => _uiOptions;
    public UIMenuAudio MenuAudio => uiAudio;
    public UIMenuSettings MenuSettings => uiSettings;
    public UIMenuRedeem MenuRedeem => uiRedeem;

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        _uiOptions.OnHide += OnListHidden;
        uiAudio.Hide();
        uiSettings.Hide();
        uiRedeem.Hide();
        ShowList();
        userIdText.Value = $"UID: {GameCore.SaveLoadSystem.GetCurrentGameData().PlayerUid}";
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _uiOptions.OnHide -= OnListHidden;
        ForgetPages();
        ForgetList();
        _isShowSubMenu = false;
        uiAudio.Hide();
        uiSettings.Hide();
        uiRedeem.Hide();
        _uiOptions.Hide();
    }

    void ShowList()
    {
        _isShowSubMenu = false;
        ForgetList();
        _uiOptions.OnClickAudio += OpenAudio;
        _uiOptions.OnClickSettings += OpenSettings;
        _uiOptions.OnClickRedeem += OpenRedeem;
        _uiOptions.OnClickCopyUid += CopyUid;
        _uiOptions.Show();
    }

    void ForgetList()
    {
        _uiOptions.OnClickAudio -= OpenAudio;
        _uiOptions.OnClickSettings -= OpenSettings;
        _uiOptions.OnClickRedeem -= OpenRedeem;
        _uiOptions.OnClickCopyUid -= CopyUid;
    }

    // Despite its name, OnClickSettings is the event of the audio page, and OnClickDisplay is that of the settings page.
    void OpenAudio() => Open(uiAudio, OnClickSettings);
    void OpenSettings() => Open(uiSettings, OnClickDisplay);
    void OpenRedeem() => Open(uiRedeem, OnClickRedeem);

    void Open(UIBehaviourCanvasGroup page, Action? listeners)
    {
        _isShowSubMenu = true;
        listeners?.Invoke();
        _uiOptions.Hide();
        page.Show();
        page.OnHide += OnPageHidden;
    }

    /// <summary>Closes the whole menu when the list is hidden, unless a page is replacing it.</summary>
    void OnListHidden()
    {
        ForgetList();
        if (!_isShowSubMenu) Hide();
    }

    void OnPageHidden()
    {
        ForgetPages();
        ShowList();
    }

    void ForgetPages()
    {
        uiAudio.OnHide -= OnPageHidden;
        uiSettings.OnHide -= OnPageHidden;
        uiRedeem.OnHide -= OnPageHidden;
    }

    void CopyUid()
    {
        string uid = GameCore.SaveLoadSystem.GetCurrentGameData().PlayerUid;
        if (uid.Length == 0) return;
        World.Machine.Clipboard = uid;
        _uiOptions.ShowCopyUidFeedback();
    }
}

/// <summary>The list of the option menu.</summary>
public sealed class UIMenuOptions : UICancelScreen
{
    const float CopyFeedbackSeconds = 3;

    readonly Picture _copyUidIcon = Icon("g_copy", 36, Style.Gold);
    readonly MenuButton giftCode, exit;
    Routine? _copyUidFeedbackRoutine;

    public event Action? OnClickAudio;
    public event Action? OnClickSettings;
    public event Action? OnClickRedeem;
    public event Action? OnClickCopyUid;

    public UIMenuOptions()
    {
        var audio = new MenuButton("menu.audio", "g_sound", () => OnClickAudio?.Invoke());
        First = audio;
        Add(new KnotPanel("menu.options", Column(14,
            audio,
            new MenuButton("menu.settings", "g_gear", () => OnClickSettings?.Invoke()),
            giftCode = new MenuButton("menu.giftCode", "g_chest", () => OnClickRedeem?.Invoke()),
            new MenuButton("menu.copyUid", _copyUidIcon, () => OnClickCopyUid?.Invoke()),
            new MenuButton("menu.back", "g_arrow_left", BackActionProcess),
            exit = new MenuButton("menu.exit", "g_cross", AskToLeave)), Gap(4)).Width(560).Pin(Centre));
    }

    /// <summary>True during a ranked run. Such a run is never saved, so quitting loses it.</summary>
    static bool IsInRankedRun =>
        CoreGameManager.Instance is { CurrentGameMode: GameMode.Rank, GameplaySceneManager.GameplayStage: not GameplayStage.END_RUN };

    /// <summary>The id of the text that says what is lost by quitting. A ranked victory was reported before its endless part began.</summary>
    static string ExitQuestion
    {
        get
        {
            if (!IsInRankedRun) return "menu.exit_question";
            return GameCore.RunProgressionData is { IsEndless: true } ? "ranked.exitEndless_question" : "ranked.exit_question";
        }
    }

    /// <summary>Shows a tick on the copy button for a few seconds.</summary>
    public void ShowCopyUidFeedback()
    {
        ResetCopyFeedback();
        _copyUidFeedbackRoutine = Run(Feedback());

        IEnumerator<Wait> Feedback()
        {
            _copyUidIcon.Sprite = "g_check";
            yield return Wait.RealSeconds(CopyFeedbackSeconds);    // the game may be paused behind the menu
            _copyUidIcon.Sprite = "g_copy";
        }
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        giftCode.Visible = ServiceSettings.Current.HasApi;
        exit.Visible = !World.Machine.IsMobile;
        ResetCopyFeedback();
    }

    /// <summary>Asks for confirmation and quits the game. In fullscreen there is no window button for that.</summary>
    void AskToLeave() => UICanvasManager.Instance.EnsureUI<UIConfirmationPopup>(UIKey.ConfirmationPopup, popup =>
    {
        if (popup == null)
        {
            World.Quit();
            return;
        }

        popup.SetMessage("menu.exit", ExitQuestion);
        popup.SetActiveButton(cancel: true, confirm: true);
        popup.SetPanelHeight(UIConfirmationPopup.Size.Normal);
        popup.OnClickConfirm -= World.Quit;    // a second click must not subscribe twice
        popup.OnClickConfirm += World.Quit;
        popup.Show();
    });

    void ResetCopyFeedback()
    {
        _copyUidFeedbackRoutine?.Stop();
        _copyUidIcon.Sprite = "g_copy";
    }
}
