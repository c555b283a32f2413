using Kelvara.Core;
using Kelvara.Ui;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>Plays the pause menu's sounds, and pauses all buses except the UI while it is open.</summary>
public sealed class UIPauseMenuSoundEventListener : BaseUISoundEventListener
{
    const float ResumeSeconds = 1.5f, GiveUpSeconds = 0.5f;

    public override void RegisterEvents()
    {
        var menu = Screen<UIPauseMenu>();
        menu.OnExecuteBeforeShow += OnPause;
        ActionManager.OnPause += PauseGameSounds;    // The end of a fight also ends a pause, without a click.
        menu.OnClickResume += OnResume;
        menu.OnClickMainMenu += OnMainMenu;
        menu.OnClickGiveUp += OnGiveUp;
        menu.OnGiveUpWithoutDeathAnimation += OnGiveUpWithoutDeath;
        menu.OnClickOption += OnButtonClickEvent;
        menu.OnClickCodex += OnButtonClickEvent;
        menu.OnBackActionUI += OnBackEvent;
    }

    public override void UnRegisterEvents()
    {
        var menu = Screen<UIPauseMenu>();
        menu.OnExecuteBeforeShow -= OnPause;
        ActionManager.OnPause -= PauseGameSounds;
        menu.OnClickResume -= OnResume;
        menu.OnClickMainMenu -= OnMainMenu;
        menu.OnClickGiveUp -= OnGiveUp;
        menu.OnGiveUpWithoutDeathAnimation -= OnGiveUpWithoutDeath;
        menu.OnClickOption -= OnButtonClickEvent;
        menu.OnClickCodex -= OnButtonClickEvent;
        menu.OnBackActionUI -= OnBackEvent;
    }

    static void OnPause()
    {
        PauseGameSounds(true);
        SoundManager.PlaySound(Sounds.UI_MENU_PAUSED);
    }

    void OnResume() => Resume(ResumeSeconds);
    void OnGiveUp() => Resume(GiveUpSeconds);

    void OnMainMenu()
    {
        Music.StopMusic();
        OnResume();
    }

    static void OnGiveUpWithoutDeath()
    {
        Music.StopMusic();
        SoundManager.PlaySound(Sounds.UI_GAMEPLAY_DEFEAT);
    }

    void Resume(float seconds)
    {
        SoundUtils.FadeInMasterVolume(seconds);
        PauseGameSounds(false);
        OnButtonClickEvent();
    }

    static void PauseGameSounds(bool pause)
    {
        SoundManager.PauseSfx(pause);
        SoundManager.PauseAmbience(pause);
        SoundManager.PauseMusic(pause);
    }
}

/// <summary>Plays the clicks of the stat panel's tabs.</summary>
public sealed class UIStatPanelSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var panel = Screen<UIStatPanel>();
        panel.OnClickedNormalMenu += OnButtonClickEvent;
        panel.OnClickedAdvanceMenu += OnButtonClickEvent;
    }

    public override void UnRegisterEvents()
    {
        var panel = Screen<UIStatPanel>();
        panel.OnClickedNormalMenu -= OnButtonClickEvent;
        panel.OnClickedAdvanceMenu -= OnButtonClickEvent;
    }
}

/// <summary>Listens to the run map. Choosing a chamber is silent, because the scene transition has a sound of its own.</summary>
public sealed class UIChamberSelectionSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UIChamberSelection>().OnSubmitChamber += OnSubmitChamber;
    public override void UnRegisterEvents() => Screen<UIChamberSelection>().OnSubmitChamber -= OnSubmitChamber;

    static void OnSubmitChamber(ChamberNode node) { }
}

public sealed class UIChallengeManagerSoundListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var challenges = Screen<UIChallengeManager>();
        challenges.OnChallengeFound += OnFound;
        challenges.OnChallengeResult += OnResult;
    }

    public override void UnRegisterEvents()
    {
        var challenges = Screen<UIChallengeManager>();
        challenges.OnChallengeFound -= OnFound;
        challenges.OnChallengeResult -= OnResult;
    }

    static void OnFound() => SoundManager.PlaySound(Sounds.UI_CHALLENGE_FOUND);
    static void OnResult(bool isPassed) => SoundManager.PlaySound(isPassed ? Sounds.UI_CHALLENGE_RESULT_SUCCESS : Sounds.UI_CHALLENGE_RESULT_FAILED);
}

/// <summary>Plays the deny sound of a locked slot. Pooled slots lose their listeners, so it subscribes again whenever it is enabled.</summary>
public sealed class UISlotButtonSoundEventListener : BaseUISoundEventListener
{
    protected override void OnEnable() => RegisterEvents();

    public override void RegisterEvents()
    {
        UnRegisterEvents();
        Screen<UISlotButton>().OnButtonSubmitLocked += OnDenied;
    }

    public override void UnRegisterEvents() => Screen<UISlotButton>().OnButtonSubmitLocked -= OnDenied;

    static void OnDenied(UISlotButton slot) => SoundManager.PlaySound(Sounds.UI_BUTTON_DENY);
}

/// <summary>Plays the purchase, reroll and continue sounds of the shop and the blacksmith.</summary>
public abstract class UISaleSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var screen = Screen<UISaleScreen>();
        screen.OnPurchaseItem += OnPurchase;
        screen.OnClickedReroll += OnButtonClickEvent;
        screen.OnClickedContinue += OnButtonClickEvent;
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UISaleScreen>();
        screen.OnPurchaseItem -= OnPurchase;
        screen.OnClickedReroll -= OnButtonClickEvent;
        screen.OnClickedContinue -= OnButtonClickEvent;
    }

    static void OnPurchase(PurchaseResult purchase) => SoundManager.PlaySound(purchase.IsSuccess ? Sounds.UI_RECIEVE : Sounds.UI_BUY_DENY);
}

public sealed class UIBlackSmithSoundEventListener : UISaleSoundEventListener;

public sealed class UIShopSoundEventListener : UISaleSoundEventListener
{
    public override void RegisterEvents()
    {
        base.RegisterEvents();
        Screen<UIShop>().OnShow += OnOpened;
    }

    public override void UnRegisterEvents()
    {
        base.UnRegisterEvents();
        Screen<UIShop>().OnShow -= OnOpened;
    }

    void OnOpened() => PlayMusic(LevelMusic.CHAMBER_FATE_UPGRADE);
}

public sealed class UIItemFoundSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var screen = Screen<UIItemFound>();
        screen.OnShowedItem += OnButtonClickEvent;
        screen.OnClickedTakeItem += OnTake;
        screen.OnClickedSellItem += OnSell;
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UIItemFound>();
        screen.OnShowedItem -= OnButtonClickEvent;
        screen.OnClickedTakeItem -= OnTake;
        screen.OnClickedSellItem -= OnSell;
    }

    static void OnTake() => SoundManager.PlaySound(Sounds.UI_RECIEVE);
    static void OnSell() => SoundManager.PlaySound(Sounds.UI_SELL);
}

public sealed class UILevelUpFateSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var screen = Screen<UILevelUpFate>();
        screen.OnShow += OnOpened;
        screen.OnClickedContinue += OnButtonClickEvent;
        screen.OnClickedReroll += OnButtonClickEvent;
        screen.OnSelectedFate += OnFate;
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UILevelUpFate>();
        screen.OnShow -= OnOpened;
        screen.OnClickedContinue -= OnButtonClickEvent;
        screen.OnClickedReroll -= OnButtonClickEvent;
        screen.OnSelectedFate -= OnFate;
    }

    void OnOpened() => PlayMusic(LevelMusic.CHAMBER_FATE_UPGRADE);
    static void OnFate() => SoundManager.PlaySound(Sounds.UI_SKILL_UP);
}

/// <summary>Plays the sounds of the prophet's screen. It listens only while the screen is active.</summary>
public sealed class UIProphetSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() { }
    public override void UnRegisterEvents() { }

    protected override void OnEnable()
    {
        var prophet = Screen<UIProphet>();
        prophet.OnDialogSkip += OnButtonClickEvent;
        prophet.OnDialogEnd += OnDialogEnd;
        prophet.OnProphetRewardShowed += OnRewardsShown;
        prophet.OnProphetRewardSubmit += OnReward;
        prophet.OnClickClaimRewardButton += OnLeave;
    }

    protected override void OnDisable()
    {
        var prophet = Screen<UIProphet>();
        prophet.OnDialogSkip -= OnButtonClickEvent;
        prophet.OnDialogEnd -= OnDialogEnd;
        prophet.OnProphetRewardShowed -= OnRewardsShown;
        prophet.OnProphetRewardSubmit -= OnReward;
        prophet.OnClickClaimRewardButton -= OnLeave;
    }

    static void OnDialogEnd() => SoundManager.PlaySound(Sounds.UI_SCENE_TRANSITION_IN);
    static void OnRewardsShown(bool isSummary) => SoundManager.PlaySound(isSummary ? Sounds.UI_PROPHET_REWARD_SUMMARY : Sounds.UI_PROPHET_REWARD_SHOWED);
    static void OnReward() => SoundManager.PlaySound(Sounds.UI_PROPHET_REWARD_CLAIMED);

    static void OnLeave()
    {
        SoundManager.PlaySound(Sounds.UI_PROPHET_REWARD_CLAIMED_ALL);
        SoundManager.PlaySound(Sounds.UI_SCENE_TRANSITION_OUT);
    }
}

public sealed class UISlotProphetSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UISlotProphet>().OnSelectRewardAction += OnHover;
    public override void UnRegisterEvents() => Screen<UISlotProphet>().OnSelectRewardAction -= OnHover;

    static void OnHover() => SoundManager.PlaySound(Sounds.UI_PROPHET_REWARD_HOVER);
}

public sealed class UIGameResultSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents()
    {
        var screen = Screen<UIGameResult>();
        screen.OnClickedMainMenu += StopMusic;
        screen.OnClickedRestart += StopMusic;
        screen.OnClickedEndless += StopMusic;
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UIGameResult>();
        screen.OnClickedMainMenu -= StopMusic;
        screen.OnClickedRestart -= StopMusic;
        screen.OnClickedEndless -= StopMusic;
    }
}

/// <summary>Plays the sounds of new records and unlocks at the end of a run.</summary>
public sealed class UIGameProgressSoundEventListener : BaseSoundEventListener
{
    SoundInstance? _newRecordIdleInstance;

    public override void RegisterEvents()
    {
        var screen = Object.Require<UIGameProgress>();
        screen.OnNewContentUnlockShow += StartShimmer;
        screen.OnNewContentUnlockPlay += PlayFanfare;
        screen.OnNewContentUnlockHide += StopShimmer;
        screen.OnNewRecordShow += StartShimmer;
        screen.OnNewRecordPlay += PlayFanfare;
        screen.OnNewRecordHide += StopShimmer;
    }

    public override void UnRegisterEvents()
    {
        var screen = Object.Require<UIGameProgress>();
        screen.OnNewContentUnlockShow -= StartShimmer;
        screen.OnNewContentUnlockPlay -= PlayFanfare;
        screen.OnNewContentUnlockHide -= StopShimmer;
        screen.OnNewRecordShow -= StartShimmer;
        screen.OnNewRecordPlay -= PlayFanfare;
        screen.OnNewRecordHide -= StopShimmer;
        StopShimmer();
    }

    protected override void OnCreate() => Register();    // the screen raises events before its first frame

    void StartShimmer()
    {
        StopShimmer();
        _newRecordIdleInstance = SoundManager.PlayInstance(Sounds.UI_RANKING_NEW_RECORD_IDLE);
    }

    void StopShimmer() => _newRecordIdleInstance?.Stop();
    static void PlayFanfare() => SoundManager.PlaySound(Sounds.UI_RANKING_NEW_RECORD);
}

/// <summary>Plays a click when the confirmation popup closes.</summary>
public sealed class UIConfirmationPopupSoundEventListener : BaseUISoundEventListener
{
    public override void RegisterEvents() => Screen<UIConfirmationPopup>().OnExecuteBeforeHide += OnButtonClickEvent;
    public override void UnRegisterEvents() => Screen<UIConfirmationPopup>().OnExecuteBeforeHide -= OnButtonClickEvent;
}
