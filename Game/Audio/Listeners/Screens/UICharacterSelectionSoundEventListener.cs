using Kelvara.Core;
using Kelvara.Ui;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>Plays the sounds of the loadout screen: selection, hold-to-unlock, and the music of the hidden dance.</summary>
public sealed class UICharacterSelectionSoundEventListener : BaseUISoundEventListener
{
    const float MusicDuringDance = 0.2f, DanceFadeOut = 1, DanceFadeIn = 2;

    SoundInstance? _unlockEventInstance, _danceEventInstance;
    bool _isFirstLoad, _isDancing;

    protected override void OnEnable() => _isFirstLoad = true;

    public override void RegisterEvents()
    {
        var screen = Screen<UICharacterSelectionV2>();
        screen.OnSelectedCharacter += OnSelectedCharacter;
        screen.OnSelectedWeapon += OnSelectedWeapon;
        screen.OnSelectedGodTrail += OnSelectedGod;
        screen.OnChangeDisplaying += OnChangeDisplaying;
        screen.OnSubmitted += OnButtonClickEvent;
        screen.OnSubmittedNext += OnButtonClickEvent;
        screen.OnBackActionUI += OnBackEvent;

        var list = screen.ElementSelectionPanel;
        list.OnCharacterUnlockStart += OnCharacterUnlock;
        list.OnWeaponUnlockStart += OnWeaponUnlock;
        list.OnGodUnlockStart += OnGodUnlock;
        list.OnCharacterUnlockCanceled += OnUnlockCanceled;
        list.OnWeaponUnlockCanceled += OnUnlockCanceled;
        list.OnGodUnlockCanceled += OnUnlockCanceled;

        ActionManager.OnPlayerSpectralWardenDanceStart += OnDanceStart;
        ActionManager.OnPlayerSpectralWardenDanceFinish += OnDanceFinish;
        PlayMusic(LevelMusic.UI_CHARACTER_SELECTION);
    }

    public override void UnRegisterEvents()
    {
        var screen = Screen<UICharacterSelectionV2>();
        screen.OnSelectedCharacter -= OnSelectedCharacter;
        screen.OnSelectedWeapon -= OnSelectedWeapon;
        screen.OnSelectedGodTrail -= OnSelectedGod;
        screen.OnChangeDisplaying -= OnChangeDisplaying;
        screen.OnSubmitted -= OnButtonClickEvent;
        screen.OnSubmittedNext -= OnButtonClickEvent;
        screen.OnBackActionUI -= OnBackEvent;

        var list = screen.ElementSelectionPanel;
        list.OnCharacterUnlockStart -= OnCharacterUnlock;
        list.OnWeaponUnlockStart -= OnWeaponUnlock;
        list.OnGodUnlockStart -= OnGodUnlock;
        list.OnCharacterUnlockCanceled -= OnUnlockCanceled;
        list.OnWeaponUnlockCanceled -= OnUnlockCanceled;
        list.OnGodUnlockCanceled -= OnUnlockCanceled;

        ActionManager.OnPlayerSpectralWardenDanceStart -= OnDanceStart;
        ActionManager.OnPlayerSpectralWardenDanceFinish -= OnDanceFinish;
        OnDanceFinish();    // stop the dance music when the screen is left
    }

    // ---- selection: automatic selections are silent ----

    void OnSelectedCharacter(string model) => PlaySelection(Sounds.UI_SELECT_CHARACTER);
    void OnSelectedWeapon(string model) => PlaySelection(Sounds.UI_SELECT_WEAPON);
    void OnSelectedGod(string model) => PlaySelection(Sounds.UI_SELECT_GOD);

    void PlaySelection(EventReference sound)
    {
        if (!_isFirstLoad) SoundManager.PlaySound(sound);
        _isFirstLoad = false;
    }

    void OnChangeDisplaying(bool isShown)
    {
        if (_isFirstLoad) return;
        _isFirstLoad = true;
        SoundManager.PlaySound(Sounds.UI_SELECT_TRANSITION);
    }

    // ---- unlocking ----

    void OnCharacterUnlock(UISlotButton slot) => _unlockEventInstance = SoundManager.PlayInstance(Sounds.UI_HOLD_UNLOCK_CHARACTER);
    void OnWeaponUnlock(UISlotButton slot) => _unlockEventInstance = SoundManager.PlayInstance(Sounds.UI_HOLD_UNLOCK_WEAPON);
    void OnGodUnlock(UISlotButton slot) => _unlockEventInstance = SoundManager.PlayInstance(Sounds.UI_HOLD_UNLOCK_GOD);
    void OnUnlockCanceled(UISlotButton slot) => _unlockEventInstance?.Stop(fadeOut: false);

    // ---- the dance ----

    void OnDanceStart()
    {
        if (_isDancing) return;
        _isDancing = true;
        _danceEventInstance = SoundManager.PlayInstance(Sounds.SPECTRAL_WARDEN_DANCE_MUSIC);
        SoundManager.GetLevelMusicManager().FadeMusic(MusicDuringDance, DanceFadeOut);
    }

    void OnDanceFinish()
    {
        if (!_isDancing) return;
        _isDancing = false;
        SoundManager.GetLevelMusicManager().FadeMusic(volume: 1, DanceFadeIn);
        _danceEventInstance?.Stop();
    }
}
