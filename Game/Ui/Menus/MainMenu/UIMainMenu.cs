using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The main menu screen. The scene's manager handles its events.</summary>
public sealed class UIMainMenu : UIBehaviourInputAction
{
    // The game's web pages. A button with an empty address is not shown.
    const string FEEDBACK_URL = "", DISCORD_URL = "", FACEBOOK_URL = "", X_URL = "", YOUTUBE_URL = "", INSTAGRAM_URL = "";

    readonly UIInformationPanel _informationPanel = new();
    readonly UINewsCarousel _newsCarousel = new();
    readonly MenuButton _continueBtn, _newGameBtn, _rankingBtn, _codexBtn, _optionBtn, _exitBtn;
    readonly Text _versionText = Value(Style.Small, $"v.{GameData.ProgramVersion}");
    bool isClickedCodex, isClickedOptions;

    public event Action? OnClickContinue;
    public event Action? OnClickNewGame;
    public event Action? OnClickRanking;
    public event Action? OnClickCodex;
    public event Action? OnClickOption;
    public event Action? OnClickExit;
    public event Action? OnClickSocialFeedback;
    public event Action? OnClickSocialX;
    public event Action? OnClickSocialYoutube;
    public event Action? OnClickSocialInstagram;
    public event Action? OnClickSocialFacebook;
    public event Action? OnClickSocialDiscord;

    public UIMainMenu()
    {
        _continueBtn = new("menu.continue", "g_play", () => OnClickContinue?.Invoke());
        _newGameBtn = new("menu.newGame", "g_crossed", () => OnClickNewGame?.Invoke());
        _rankingBtn = new("menu.ranked", "g_crown", OnButtonClickRanking);
        _codexBtn = new("menu.codex", "g_book", OnButtonClickCodex);
        _optionBtn = new("menu.options", "g_gear", OnButtonClickOption);
        _exitBtn = new("menu.exit", "g_cross", OnButtonClickExit);
        var links = Row(20,
            Link("g_mail", FEEDBACK_URL, () => OnClickSocialFeedback?.Invoke()), Link("g_people", DISCORD_URL, () => OnClickSocialDiscord?.Invoke()),
            Link("g_flag", FACEBOOK_URL, () => OnClickSocialFacebook?.Invoke()), Link("g_cross", X_URL, () => OnClickSocialX?.Invoke()),
            Link("g_play", YOUTUBE_URL, () => OnClickSocialYoutube?.Invoke()), Link("g_eye", INSTAGRAM_URL, () => OnClickSocialInstagram?.Invoke()));
        Add(new SideShade().Stretch(),
            new Logo().Size(640, 240).Pin(TopLeft, 64, 56),
            Lines(14, _continueBtn, _newGameBtn, _rankingBtn, _codexBtn, _optionBtn, _exitBtn).Pin(TopLeft, 80, 336),
            _newsCarousel.Size(560, 300).Pin(BottomRight, 60, 70 + 84),
            links.Pin(BottomRight, 60, 52),
            _versionText.Pin(BottomLeft, 84, 40),
            new UIGameService().Size(700, 36).Pin(TopRight, 60, 44),
            _informationPanel);
        Object.Add(new UIMainMenuAnalytics(this));
        Object.Add(new UIMainMenuReminders());
        _informationPanel.Stretch().StartHidden();
        Transition.Duration = 0.35f;
    }

    protected override float ReactionSeconds => 0;

    IEnumerable<MenuButton> Buttons => [_continueBtn, _newGameBtn, _rankingBtn, _codexBtn, _optionBtn, _exitBtn];

    // ---- showing and hiding ----

    public override void Show(Action? onDone)
    {
        ChooseButtons();
        base.Show(onDone);
    }

    /// <summary>Updates the Continue button when a cloud save arrives while the menu is open.</summary>
    void RefreshButtons()
    {
        ChooseButtons();
        RegisterNavigation();
    }

    void ChooseButtons()
    {
        _exitBtn.Visible = false;
        _continueBtn.Visible = GameCore.RunProgressionData is { IsCompleted: false };
        First = _continueBtn.Visible ? _continueBtn : _newGameBtn;
        foreach (var button in Buttons) button.ShowGold(button == First);
    }

    /// <summary>For keyboard and gamepad, selects the first button at once, also after a panel above the menu has closed.</summary>
    protected override void SetDefaultEventSystemSelectedObject()
    {
        base.SetDefaultEventSystemSelectedObject();
        if (Canvas?.Events is { Input.UsesPointer: false } events && !events.IsInScope(events.Selected)) events.Select(First);
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        isClickedCodex = isClickedOptions = false;
        _newsCarousel.RegisterEvent();
        GameCore.SaveLoadSystem.OnDocumentReplaced -= RefreshButtons;
        GameCore.SaveLoadSystem.OnDocumentReplaced += RefreshButtons;
        ForgetOtherScreens();
        _informationPanel.Hide();
        PlayEntrance();
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        RegisterNavigation();
        _informationPanel.OnPerformedOpenOptionsAction += OnButtonClickOption;
        GameCore.SaveLoadSystem.OnGuestSessionStarted -= OnGuestSessionStarted;
        GameCore.SaveLoadSystem.OnGuestSessionStarted += OnGuestSessionStarted;
        _informationPanel.Show();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _newsCarousel.UnregisterEvent();
        ForgetOtherScreens();
        _informationPanel.Hide();
        StopListening();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        if (isClickedCodex) Open(UIKey.KelvaraCodex);
        else if (isClickedOptions) Open(UIKey.OptionMenu);
        isClickedCodex = isClickedOptions = false;
    }

    protected override void OnDestroy()
    {
        StopListening();
        ForgetOtherScreens();
        base.OnDestroy();
    }

    void StopListening()
    {
        _informationPanel.OnPerformedOpenOptionsAction -= OnButtonClickOption;
        if (!CoreGameManager.hasInstance) return;
        GameCore.SaveLoadSystem.OnGuestSessionStarted -= OnGuestSessionStarted;
        GameCore.SaveLoadSystem.OnDocumentReplaced -= RefreshButtons;
    }

    void OnGuestSessionStarted() => _informationPanel.Show();

    /// <summary>Fades the buttons in one after another.</summary>
    void PlayEntrance()
    {
        float delay = 0.05f;
        foreach (var button in Buttons)
        {
            if (!button.Visible) continue;
            button.SlideIn(delay);
            delay += 0.05f;
        }
    }

    // ---- codex and options lie over the menu; it comes back when they close ----

    void Open(UIKey key) => UICanvasManager.Instance.EnsureUI<UIBehaviourCanvasGroup>(key, screen =>
    {
        if (screen == null)
        {
            OnHideOtherUI();
            return;
        }

        screen.OnHide -= OnHideOtherUI;
        screen.Show();
        screen.OnHide += OnHideOtherUI;
    });

    void OnHideOtherUI()
    {
        // The other screen is also hidden when the scene is left from it. The menu must then stay closed.
        if (!SceneLoader.hasInstance || !SceneLoader.Instance.IsLoading) Show();
    }

    void ForgetOtherScreens()
    {
        if (!UICanvasManager.hasInstance) return;
        foreach (var key in (ReadOnlySpan<UIKey>)[UIKey.KelvaraCodex, UIKey.OptionMenu])
        {
            if (UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>(key) is { } screen) screen.OnHide -= OnHideOtherUI;
        }
    }

    // ---- buttons ----

    void OnButtonClickRanking()
    {
        LeaderboardFetcher.Instance.FetchLeaderboard();
        OnClickRanking?.Invoke();
    }

    void OnButtonClickCodex()
    {
        isClickedCodex = true;
        OnClickCodex?.Invoke();
        Hide();
    }

    void OnButtonClickOption()
    {
        isClickedOptions = true;
        OnClickOption?.Invoke();
        Hide();
    }

    void OnButtonClickExit()
    {
        OnClickExit?.Invoke();
        World.Quit();
    }

    Element Link(Sprite sign, string address, Action clicked)
    {
        var button = new IconButton(sign, () =>
        {
            World.Machine.OpenLink(address);
            clicked();
        }, size: 64);
        button.Visible = address.Length > 0;
        return button;
    }

    /// <summary>Makes up and down wrap around the main buttons. Left and right keep their automatic targets.</summary>
    public override void RegisterNavigation()
    {
        base.RegisterNavigation();
        _informationPanel.RegisterNavigation();
        ForgetNavigation(_informationPanel.CacheNavigation.Keys);
        var ring = Buttons.Where(b => b.Object.ActiveInHierarchy).ToList();
        foreach (var button in ring) button.Navigation = UiNavigation.Automatic;
        var sides = ring.Select(b => (Left: b.Next(new(-1, 0)), Right: b.Next(new(1, 0)))).ToList();
        for (int i = 0; i < ring.Count; i++)
        {
            ring[i].Navigation = new(NavigationMode.Explicit, Up: ring[(i + ring.Count - 1) % ring.Count], Down: ring[(i + 1) % ring.Count],
                Left: sides[i].Left, Right: sides[i].Right);
        }
    }
}
