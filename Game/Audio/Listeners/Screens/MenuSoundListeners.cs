using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

public sealed class UIMainMenuSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var menu = Screen<UIMainMenu>();
        menu.OnShow += UnpauseAllBuses;
        menu.OnClickContinue += OnContinue;
        menu.OnClickNewGame += OnNewGame;
        menu.OnClickRanking += OnButtonClickEvent;
        menu.OnClickOption += OnButtonClickEvent;
        menu.OnClickExit += OnButtonClickEvent;
        menu.OnClickCodex += OnButtonClickEvent;
        menu.OnClickSocialFeedback += OnButtonClickEvent;
        menu.OnClickSocialX += OnButtonClickEvent;
        menu.OnClickSocialFacebook += OnButtonClickEvent;
        menu.OnClickSocialInstagram += OnButtonClickEvent;
        menu.OnClickSocialDiscord += OnButtonClickEvent;
        menu.OnClickSocialYoutube += OnButtonClickEvent;
        menu.OnBackActionUI += OnBackEvent;
        PlayMusic(LevelMusic.UI_MAIN_MENU);
    }

    public override void UnRegisterEvents()
    {
        var menu = Screen<UIMainMenu>();
        menu.OnShow -= UnpauseAllBuses;
        menu.OnClickContinue -= OnContinue;
        menu.OnClickNewGame -= OnNewGame;
        menu.OnClickRanking -= OnButtonClickEvent;
        menu.OnClickOption -= OnButtonClickEvent;
        menu.OnClickExit -= OnButtonClickEvent;
        menu.OnClickCodex -= OnButtonClickEvent;
        menu.OnClickSocialFeedback -= OnButtonClickEvent;
        menu.OnClickSocialX -= OnButtonClickEvent;
        menu.OnClickSocialFacebook -= OnButtonClickEvent;
        menu.OnClickSocialInstagram -= OnButtonClickEvent;
        menu.OnClickSocialDiscord -= OnButtonClickEvent;
        menu.OnClickSocialYoutube -= OnButtonClickEvent;
        menu.OnBackActionUI -= OnBackEvent;
        Music.StopMusic();
    }

    /// <summary>Unpauses all buses, which are still paused if a run was left from its pause menu.</summary>
    static void UnpauseAllBuses()
    {
        SoundManager.PauseSfx(false);
        SoundManager.PauseAmbience(false);
        SoundManager.PauseMusic(false);
    }

    static void OnContinue()
    {
        Music.StopMusic();
        SoundManager.PlaySound(Sounds.UI_CONTINUE_GAME);
    }

    static void OnNewGame() => SoundManager.PlaySound(Sounds.UI_START_GAME);
}

public sealed class UINewsSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var news = Screen<UINewsCarousel>();
        news.OnLeftArrowButtonClick += OnButtonClickEvent;
        news.OnRightArrowButtonClick += OnButtonClickEvent;
    }

    public override void UnRegisterEvents()
    {
        var news = Screen<UINewsCarousel>();
        news.OnLeftArrowButtonClick -= OnButtonClickEvent;
        news.OnRightArrowButtonClick -= OnButtonClickEvent;
    }
}

public sealed class UINewsItemSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UINewsItem>().OnWikiButtonClick += OnButtonClickEvent;
    public override void UnRegisterEvents() => Screen<UINewsItem>().OnWikiButtonClick -= OnButtonClickEvent;
}

public sealed class UIDifficultySelectionSoundEventListener : BaseUISoundEventListener
{
    SoundInstance? _diffLoop;

    public override void RegisterEvents()
    {
        var screen = Screen<UIDifficultySelection>();
        screen.OnExecuteBeforeShow += OnOpen;
        screen.OnExecuteBeforeHide += OnClose;
        screen.OnDifficultySelect += OnDifficultySelect;
        screen.OnDifficultyUnlock += OnDifficultyUnlock;
        screen.OnBackActionUI += OnBackEvent;
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UIDifficultySelection>();
        screen.OnExecuteBeforeShow -= OnOpen;
        screen.OnExecuteBeforeHide -= OnClose;
        screen.OnDifficultySelect -= OnDifficultySelect;
        screen.OnDifficultyUnlock -= OnDifficultyUnlock;
        screen.OnBackActionUI -= OnBackEvent;
        OnClose();
    }

    void OnOpen()
    {
        SoundManager.PlaySound(Sounds.UI_SCENE_TRANSITION_IN);
        OnClose();
        _diffLoop = SoundManager.PlayInstance(Sounds.UI_DIFFICULTY_SHOW);
    }

    void OnClose() => _diffLoop?.Stop(fadeOut: false);
    static void OnDifficultyUnlock(DifficultyLevel level) => SoundManager.PlaySound(Sounds.UI_DIFFICULTY_UNLOCK);

    static void OnDifficultySelect(DifficultyLevel level)
    {
        Music.StopMusic();
        EventReference? sound = level switch
        {
            DifficultyLevel.Normal => Sounds.UI_DIFFICULTY_NORMAL,
            DifficultyLevel.Hard => Sounds.UI_DIFFICULTY_HARD,
            DifficultyLevel.Hell => Sounds.UI_DIFFICULTY_HELL,
            DifficultyLevel.Ragnarok => Sounds.UI_DIFFICULTY_RAGNAROK,
            _ => null,
        };
        if (sound is { } gong) SoundManager.PlaySound(gong);
    }
}

public sealed class UIDifficultySelectButtonSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UIDifficultySelectButton>().OnDifficultySelect += OnHover;
    public override void UnRegisterEvents() => Screen<UIDifficultySelectButton>().OnDifficultySelect -= OnHover;

    static void OnHover(DifficultyLevel level) => SoundManager.PlaySound(Sounds.UI_DIFFICULTY_HOVER);
}

public sealed class UIUpgradePermaStatSoundEventListener : BaseUISoundEventListener
{
    readonly HoldSound reset = new(Sounds.UI_HOLD_RESET);

    public override void RegisterEvents()
    {
        var screen = Screen<UIUpgradePermaStat>();
        screen.OnUpgraded += OnUpgraded;
        screen.OnClose += OnButtonClickEvent;
        reset.Listen(screen.ResetButton, on: true);
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UIUpgradePermaStat>();
        screen.OnUpgraded -= OnUpgraded;
        screen.OnClose -= OnButtonClickEvent;
        reset.Listen(screen.ResetButton, on: false);
    }

    static void OnUpgraded() => SoundManager.PlaySound(Sounds.UI_PERMA_STAT_UPGRADED);
}

/// <summary>Plays the back sound when a page is closed.</summary>
public class UIPageSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UIBehaviourInputAction>().OnBackActionUI += OnBackEvent;
    public override void UnRegisterEvents() => Screen<UIBehaviourInputAction>().OnBackActionUI -= OnBackEvent;
}

public sealed class UICodexTopicSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UICodexTopic>().OnClick += OnButtonClickEvent;
    public override void UnRegisterEvents() => Screen<UICodexTopic>().OnClick -= OnButtonClickEvent;
}

public sealed class UIGameShopSoundEventListener : UIPageSoundEventListener;

public sealed class UIOptionMenuSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var menu = Screen<UIOptionMenu>();
        menu.OnClickDisplay += OnButtonClickEvent;
        menu.OnClickSettings += OnButtonClickEvent;
        menu.OnBackActionUI += OnBackEvent;
    }

    public override void UnRegisterEvents()
    {
        var menu = Screen<UIOptionMenu>();
        menu.OnClickDisplay -= OnButtonClickEvent;
        menu.OnClickSettings -= OnButtonClickEvent;
        menu.OnBackActionUI -= OnBackEvent;
    }
}

public sealed class UIMenuOptionSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var menu = Screen<UIMenuOptions>();
        menu.OnClickSettings += OnButtonClickEvent;
        menu.OnClickAudio += OnButtonClickEvent;
        menu.OnClickRedeem += OnButtonClickEvent;
        menu.OnClickCopyUid += OnButtonClickEvent;
        menu.OnBackActionUI += OnBackEvent;
    }

    public override void UnRegisterEvents()
    {
        var menu = Screen<UIMenuOptions>();
        menu.OnClickSettings -= OnButtonClickEvent;
        menu.OnClickAudio -= OnButtonClickEvent;
        menu.OnClickRedeem -= OnButtonClickEvent;
        menu.OnClickCopyUid -= OnButtonClickEvent;
        menu.OnBackActionUI -= OnBackEvent;
    }
}

public sealed class UIOptionSettingsSoundEventListener : BaseUISoundEventListener
{
    readonly HoldSound reset = new(Sounds.UI_HOLD_RESET);

    public override void RegisterEvents()
    {
        var page = Screen<UIMenuSettings>();
        page.OnResolutionChanged += OnResolution;
        page.OnFullscreenModeChanged += OnFullscreenMode;
        page.OnScreenShakeToggle += OnToggleEvent;
        page.OnDeviceShakeToggle += OnToggleEvent;
        page.OnAutoAimToggle += OnToggleEvent;
        page.OnAttackRangeIndicatorToggle += OnToggleEvent;
        page.OnTextDamageToggle += OnToggleEvent;
        page.OnHdrToggle += OnToggleEvent;
        page.OnDataCollectionToggle += OnToggleEvent;
        page.OnClickReset += OnButtonClickEvent;
        page.OnBackActionUI += OnBackEvent;
        reset.Listen(page.ResetButton, on: true);
    }

    public override void UnRegisterEvents()
    {
        var page = Screen<UIMenuSettings>();
        page.OnResolutionChanged -= OnResolution;
        page.OnFullscreenModeChanged -= OnFullscreenMode;
        page.OnScreenShakeToggle -= OnToggleEvent;
        page.OnDeviceShakeToggle -= OnToggleEvent;
        page.OnAutoAimToggle -= OnToggleEvent;
        page.OnAttackRangeIndicatorToggle -= OnToggleEvent;
        page.OnTextDamageToggle -= OnToggleEvent;
        page.OnHdrToggle -= OnToggleEvent;
        page.OnDataCollectionToggle -= OnToggleEvent;
        page.OnClickReset -= OnButtonClickEvent;
        page.OnBackActionUI -= OnBackEvent;
        reset.Listen(page.ResetButton, on: false);
    }

    void OnResolution(Resolution resolution) => OnButtonClickEvent();
    void OnFullscreenMode(FullScreenMode mode) => OnButtonClickEvent();
}

public sealed class UIOptionAudioSoundEventListener : BaseUISoundEventListener
{
    readonly HoldSound reset = new(Sounds.UI_HOLD_RESET);

    public override void RegisterEvents()
    {
        var page = Screen<UIMenuAudio>();
        page.OnMasterVolumeChanged += OnSliderEvent;
        page.OnMusicVolumeChanged += OnSliderEvent;
        page.OnSfxVolumeChanged += OnSliderEvent;
        page.OnWeaponOutlineToggle += OnToggleEvent;
        page.OnClickReset += OnButtonClickEvent;
        page.OnBackActionUI += OnBackEvent;
        reset.Listen(page.ResetButton, on: true);
    }

    public override void UnRegisterEvents()
    {
        var page = Screen<UIMenuAudio>();
        page.OnMasterVolumeChanged -= OnSliderEvent;
        page.OnMusicVolumeChanged -= OnSliderEvent;
        page.OnSfxVolumeChanged -= OnSliderEvent;
        page.OnWeaponOutlineToggle -= OnToggleEvent;
        page.OnClickReset -= OnButtonClickEvent;
        page.OnBackActionUI -= OnBackEvent;
        reset.Listen(page.ResetButton, on: false);
    }
}

public sealed class UIMenuRedeemSoundEventListener : UIPageSoundEventListener
{
    public override void RegisterEvents()
    {
        base.RegisterEvents();
        var page = Screen<UIMenuRedeem>();
        page.OnPlayClickExchangeSound += OnButtonClickEvent;
        page.OnPlayClickTextButtonSound += OnButtonClickEvent;
        page.OnClickStatusClose += OnButtonClickEvent;
    }

    public override void UnRegisterEvents()
    {
        base.UnRegisterEvents();
        var page = Screen<UIMenuRedeem>();
        page.OnPlayClickExchangeSound -= OnButtonClickEvent;
        page.OnPlayClickTextButtonSound -= OnButtonClickEvent;
        page.OnClickStatusClose -= OnButtonClickEvent;
    }
}

public sealed class UIRankingSoundEventListener : UIPageSoundEventListener
{
    public override void RegisterEvents()
    {
        base.RegisterEvents();
        PlayMusic(LevelMusic.CHAMBER_RANKING);
    }

    public override void UnRegisterEvents()
    {
        base.UnRegisterEvents();
        StopMusic();
    }
}

/// <summary>Plays a sound when a screen's title opens or closes, except while the loading screen is shown.</summary>
public sealed class UITitleBaseSoundEventListener(FeedbackPlayer feedbackPlayer) : BaseUISoundEventListener
{
    bool _isSceneLoading = true;

    static UISceneLoading? Loading => UICanvasManager.hasInstance ? UICanvasManager.Instance.GetUI<UISceneLoading>(UIKey.SceneLoading) : null;

    public override void RegisterEvents()
    {
        feedbackPlayer.Started += PlaySignEffect;
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.EnsureUI<UISceneLoading>(UIKey.SceneLoading, Follow);
    }

    public override void UnRegisterEvents()
    {
        feedbackPlayer.Started -= PlaySignEffect;
        if (Loading is not { } loading) return;
        loading.OnShow -= OnLoadingShown;
        loading.OnHide -= OnLoadingHidden;
    }

    void Follow(UISceneLoading? loading)
    {
        if (loading == null || !this.IsAlive()) return;
        _isSceneLoading = loading.IsShowing;
        loading.OnShow += OnLoadingShown;
        loading.OnHide += OnLoadingHidden;
    }

    void OnLoadingShown() => _isSceneLoading = true;
    void OnLoadingHidden() => _isSceneLoading = false;

    void PlaySignEffect(bool forward)
    {
        if (!_isSceneLoading) SoundManager.PlaySound(forward ? Sounds.UI_TITLE_EFFECT_OPEN : Sounds.UI_TITLE_EFFECT_CLOSE);
    }
}

/// <summary>Plays a tick when this control is selected.</summary>
public sealed class UISelectAbleSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<Selectable>().OnSelected += OnUISlideEvent;
    public override void UnRegisterEvents() => Screen<Selectable>().OnSelected -= OnUISlideEvent;
}
