using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>The HUD during a chamber. It runs the timer and the buttons itself;
/// the other widgets are updated by the systems that they show.</summary>
public sealed class UIGameplay : UIBehaviourCanvasGroup
{
    const string AUTO_GOD = PreferenceKeys.AutoGod;
    const float _autoGodRotateDuration = 1;      // seconds for a full turn

    const UICurrencyType Counters =
        UICurrencyType.NORSE_COIN | UICurrencyType.LEVELUP | UICurrencyType.TREASURE_BOX | UICurrencyType.STORE_EXP | UICurrencyType.STORE_COIN;

    readonly Text _timer = Value(Style.Clock).Aligned(TextAlign.Centre);
    readonly Picture portrait = new Picture { FillMode = FillMode.Disc }.Stretch(9, 9, 9, 9);
    readonly UIDamageFrames damageFrames = new UIDamageFrames().Stretch();
    readonly UIMobileJoystick _mobileJoystick = new UIMobileJoystick().Hidden();
    readonly UITutorial _tutorialUI = new();
    readonly UIChallengeManager _challengeManager = new UIChallengeManager().Stretch();
    readonly IconButton _speedMultiplierButton, _autoGodButton;
    readonly Text _speedMultiplierLabel = Value(Style.Strong);
    readonly Element speedControl;
    InputManager? input;
    bool _isAutoGodEnabled;
    int shownSeconds = -1;

    public UIGameplay()
    {
        UISkillManaManager = new(UIManaBar);
        _speedMultiplierButton = new("g_speed", OnSpeedMultiplierButtonClicked, ButtonSize) { Navigation = UiNavigation.None };
        _autoGodButton = new("g_auto", OnAutoGodButtonClicked, ButtonSize) { Navigation = UiNavigation.None };
        _speedMultiplierButton.Add(_speedMultiplierLabel.Pin(BottomRight, 6, 8));
        speedControl = WithKey(_speedMultiplierButton, "Speed Multiplier");
        var autoControl = WithKey(_autoGodButton, "Auto Use Skill").Hidden();
        UISkillManaManager.SkillBar.OnUnlockChanged += hasSkill => autoControl.Visible = hasSkill;
        var clock = new Element().With(_timer.Pin(Centre)).Size(200, 76);
        var topCentre = Column(0, BossUIController, clock);      // a boss bar pushes the clock down
        Add(damageFrames, GodSkillCutIn.Stretch(), _mobileJoystick.Pin(BottomLeft).Size(800, 800),
            UIGameplayInfo.BuildBand(), topCentre.Pin(Top, 0, 4), _challengeManager,
            BuildPlayerBars().Pin(Bottom, 0, 22), _tutorialUI.Pin(Bottom, 0, 250),
            Row(26, speedControl, autoControl).Pin(BottomRight, 60, 286),
            Row(24, UISkillManager, UISkillManaManager).Pin(BottomRight, 36, 44));
    }

    const float ButtonSize = 80;

    public UIManaBar UIManaBar { get; } = new();
    public UILevelBar UILevelBar { get; } = new();
    public UISkillManager UISkillManager { get; } = new();
    public UISkillManaManager UISkillManaManager { get; }
    public UIPlayerRevivals UIPlayerRevivals { get; } = new();
    public UIPlayerStatus UIPlayerStatus { get; } = new();
    public UIGodSkills GodSkillCutIn { get; } = new();
    public BossUIController BossUIController { get; } = new();
    public UIMobileJoystick MobileJoystick => _mobileJoystick;
    public UIChallengeManager ChallengeManager => _challengeManager;

    static Element WithKey(Element button, string action) =>
        new Element().With(button.Stretch(), new KeyHint(action, 40).Pin(Bottom, 0, -24)).Size(ButtonSize, ButtonSize);

    Element BuildPlayerBars()
    {
        var trail = Part(Style.Bad);
        var shield = Part(Style.Ice);
        var hp = Part(Style.Teal);
        var numbers = Value(Style.Strong).Aligned(TextAlign.Centre);
        var hpBar = new Picture(Art.Bar).With(trail, shield, hp, numbers.Pin(Centre, 0, 1));
        hpBar.Object.Add(new UIHpBar(hp, shield, trail, numbers));

        var head = new Element().With(new Picture("disc") { Color = Style.Ink }.Stretch(6, 6, 6, 6),
            portrait, new Picture("ring").Stretch(), UILevelBar.UILevelTotal.Pin(Bottom, 0, -14)).Size(132, 132);
        UILevelBar.Add(UILevelBar.UILevelExp.Stretch());
        return new Element().With(
            UIPlayerStatus.Pin(Bottom, 0, 138),
            hpBar.Size(700, 38).Pin(BottomLeft, 122, 82), UIManaBar.Size(640, 24).Pin(BottomLeft, 122, 54), UILevelBar.Size(640, 16).Pin(BottomLeft, 122, 34),
            head.Pin(BottomLeft, 0, 10), UIPlayerRevivals.Pin(BottomLeft, 836, 80)).Size(944, 200);

        static Picture Part(Color color) => new Picture("fill") { Color = color, FillMode = FillMode.Right }.Stretch(6, 6, 6, 7);
    }

    // ---- showing and hiding ----
    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        ConnectButtons(false);
        ConnectButtons(true);
        SetupSpeedMultiplier();
        SetupAutoGod();
        ShowPortrait();
        GodSkillCutIn.RegisterEvent();
        UICanvasManager.Instance.EnsureUI<UIGameplayInfo>(UIKey.GameplayInfo, ShowHeader);
        _tutorialUI.Show();
        HideTakeDamageUI();
        SetDefaultEventSystemSelectedObject();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        ConnectButtons(false);
        TimeController.instance.Alive()?.SetMultiplyTime(1);
        // The auto-skill preference stays saved for the next fight.
        GodTrailsManager.AutoGod(false);
        ShowAutoGod(false);
        GodSkillCutIn.UnregisterEvent();
        HideTakeDamageUI();
        _tutorialUI.Hide();
        _challengeManager.DeactivateChallenge();
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.GetUI<UIGameplayInfo>(UIKey.GameplayInfo)?.Hide();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        _challengeManager.SelectedLocaleChangedProcess(locale);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ConnectButtons(false);
    }

    void ConnectButtons(bool on)
    {
        UISkillManager.SkillBar.Button.OnClick -= OnDashButtonClicked;
        UISkillManaManager.SkillBar.Button.OnClick -= OnSkillButtonClicked;
        if (input != null)
        {
            input.OnSpeedMultiplierAction -= OnSpeedMultiplierActionPerformed;
            input.OnAutoUseSkillAction -= OnAutoGodToggleActionPerformed;
            input.OnDeviceChange -= ShowJoystick;
        }

        _mobileJoystick.Visible = false;
        if (!on) return;
        input = GameCore.InputManager;
        ShowJoystick(input.CurrentDevice);
        input.OnDeviceChange += ShowJoystick;
        UISkillManager.SkillBar.Button.OnClick += OnDashButtonClicked;
        UISkillManaManager.SkillBar.Button.OnClick += OnSkillButtonClicked;
        input.OnSpeedMultiplierAction += OnSpeedMultiplierActionPerformed;
        input.OnAutoUseSkillAction += OnAutoGodToggleActionPerformed;
    }

    void ShowHeader(UIGameplayInfo? header)
    {
        if (header == null || !IsShowing) return;    // the HUD may have closed while the header was built
        header.SelectGameplayInfoToBeShow(
            showFloor: true,
            Counters,
            showChamber: GameCore.RunProgressionData is not { IsEndless: true },
            showNextChamber: false);
        header.Show();
    }

    void ShowPortrait() => portrait.Sprite = GameCore.PlayerData.GetCharacterConfig() is { } character ? Sprite.Get(character.GetSprite()) : null;

    // ---- the chamber ----
    /// <summary>Shows the seconds left, or the seconds elapsed in a chamber without a time limit.</summary>
    public void UpdateTimer(float seconds)
    {
        int whole = (int)(MathF.Round(seconds * 1000) / 1000);
        if (whole == shownSeconds) return;
        shownSeconds = whole;
        var span = TimeSpan.FromSeconds(whole);
        _timer.Value = span.ToString(span.TotalHours >= 1 ? @"h\:mm\:ss" : @"mm\:ss", System.Globalization.CultureInfo.InvariantCulture);
    }

    public void SetLevel(int level) => UILevelBar.UILevelTotal.SetLevel(level);

    /// <summary>Creates and announces the chamber's challenge. Returns false if there is none.</summary>
    public bool ActivateChallenge() => _challengeManager.ActivateChallenge();
    public void ShowChallengeResult() => _challengeManager.ShowChallengeResult();

    // ---- the player's HP ----
    /// <summary>Flashes the screen edge for a shield hit, a normal hit or a heavy hit.</summary>
    public void ShowTakeDamageFrame(bool hasShield, bool isHeavy) { if (Object.ActiveInHierarchy) damageFrames.ShowTakeDamage(hasShield, isHeavy); }
    public void ShowLowHpFrame(float currentHpPercentage) { if (Object.ActiveInHierarchy) damageFrames.ShowLowHp(currentHpPercentage); }
    public void HideLowHpFrame() => damageFrames.HideLowHp();
    public void ShowVeryLowHpFrame() => damageFrames.ShowVeryLowHp(true);
    public void HideVeryLowHpFrame() => damageFrames.ShowVeryLowHp(false);

    public void HideTakeDamageUI()
    {
        HideLowHpFrame();
        HideVeryLowHpFrame();
        damageFrames.ResetDamageFlash();
    }

    // ---- buttons ----
    void ShowJoystick(Device device) => _mobileJoystick.Visible = UITextStylist.UsesTouch;
    void OnDashButtonClicked() => ActionManager.OnPerformDashButton?.Invoke();
    void OnSkillButtonClicked() => ActionManager.OnPerformSkillButton?.Invoke();

    /// <summary>Endless runs can be played faster, when an upgrade allows it.</summary>
    void SetupSpeedMultiplier()
    {
        speedControl.Visible = GameCore.RunProgressionData is { IsEndless: true } && GameCore.PlayerData.AbleToUseSpeedMultiplier;
        if (!speedControl.Visible || TimeController.instance.Alive() is not { } time) return;
        time.SetMultiplyTime(1);
        ShowSpeed(1);
    }

    void OnSpeedMultiplierButtonClicked()
    {
        if (!speedControl.Visible || TimeController.instance.Alive() is not { } time) return;
        int speed = time.GetMultiplyTime() < GameCore.PlayerData.MaxSpeedMultiplier ? time.GetMultiplyTime() + 1 : 1;
        time.SetMultiplyTime(speed);
        ShowSpeed(speed);
    }

    void ShowSpeed(int speed)
    {
        _speedMultiplierButton.Sign.Color = speed > 1 ? Style.Flame : Style.Bone;
        _speedMultiplierLabel.Value = $"<size=70%>x</size>{speed}";
    }

    void SetupAutoGod()
    {
        _isAutoGodEnabled = World.Preferences.GetInt(AUTO_GOD) == 1;
        GodTrailsManager.AutoGod(_isAutoGodEnabled);
        ShowAutoGod(_isAutoGodEnabled);
    }

    void OnAutoGodButtonClicked()
    {
        _isAutoGodEnabled = !_isAutoGodEnabled;
        GodTrailsManager.AutoGod(_isAutoGodEnabled);
        World.Preferences.Set(AUTO_GOD, _isAutoGodEnabled ? 1 : 0);
        ShowAutoGod(_isAutoGodEnabled);
    }

    void ShowAutoGod(bool on)
    {
        var sign = _autoGodButton.Sign;
        sign.StopTweens();
        sign.Turn = 0;
        sign.Color = on ? Style.Flame : Style.Bone;
        UISkillManaManager.SkillBar.AutoMark.Visible = on;
        if (on) sign.TurnTo(-360, _autoGodRotateDuration).Ease(Ease.Linear).Loop(backAndForth: false).Unscaled();
    }

    void OnSpeedMultiplierActionPerformed(InputContext context) { if (context.IsPerformed) OnSpeedMultiplierButtonClicked(); }
    void OnAutoGodToggleActionPerformed(InputContext context) { if (context.IsPerformed) OnAutoGodButtonClicked(); }
}
