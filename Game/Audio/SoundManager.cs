using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Audio;

/// <summary>Marks a button that does not play the default press sound during a run.</summary>
public sealed class IgnoreSound : Component;

/// <summary>The game's sound manager: five buses with the user's volumes, and the music.</summary>
public sealed class SoundManager : BaseAudioSingleton<SoundConfigSO>
{
    public const string MASTER_PATH = "bus:/", SFX_PATH = "bus:/SFX", MUSIC_PATH = "bus:/Music", AMBIENCE_PATH = "bus:/Ambience", UI_PATH = "bus:/UI";

    static MusicEmitterManager? musicEmitterManager;

    // The volumes that the user has set. Fades begin or end at them. They are 0 until the settings are loaded.
    public static float UserMasterVolume { get; set; }
    public static float UserMusicVolume { get; set; }
    public static float UserSfxVolume { get; set; }
    public static float UserAmbienceVolume { get; set; }
    public static float UserUIVolume { get; set; }

    /// <summary>Returns the single music manager.</summary>
    public static MusicEmitterManager GetLevelMusicManager() => musicEmitterManager ??= new();

    protected override void OnRegister()
    {
        base.OnRegister();
        Singletons.Forget += static () =>
        {
            musicEmitterManager = null;
            UserMasterVolume = UserMusicVolume = UserSfxVolume = UserAmbienceVolume = UserUIVolume = 0;
        };
    }

    protected override void OnEnable()
    {
        ActionManager.OnButtonStateChanged += OnButtonStateChanged;
        ActionManager.OnSceneTransition += OnSceneTransition;
    }

    protected override void OnDisable()
    {
        ActionManager.OnButtonStateChanged -= OnButtonStateChanged;
        ActionManager.OnSceneTransition -= OnSceneTransition;
    }

    protected override void OnApplicationFocus(bool focused) => HoldEffects();
    protected override void OnApplicationPause(bool paused) => HoldEffects();
    protected override void OnApplicationQuit() => musicEmitterManager?.CleanUp();

    /// <summary>Pauses the effects while the player is away, because game time stands still as well.</summary>
    static void HoldEffects() => PauseSfx(TimeController.IsPlayerAway || CoreGameManager.hasInstance && GameCore.PauseManager.IsPaused);

    /// <summary>Plays the press sound of any button during a run. The screens' listeners add the click sound.</summary>
    static void OnButtonStateChanged(Button button, MultiTargetButton.ButtonState state)
    {
        if (state != MultiTargetButton.ButtonState.Pressed || !CoreGameManager.hasInstance) return;
        bool isPlaying = GameCore.CurrentGameState == GameState.Playing && SceneLoader.hasInstance && !SceneLoader.Instance.IsLoading;
        if (isPlaying && button.Object.Get<IgnoreSound>() == null) PlaySound(Sounds.UI_SLIDE);
    }

    static void OnSceneTransition(UISceneLoading.LoadingType look, bool isShowing)
    {
        if (look is UISceneLoading.LoadingType.Sub or UISceneLoading.LoadingType.SelectChamber)
            PlaySound(isShowing ? Sounds.UI_SCENE_TRANSITION_IN : Sounds.UI_SCENE_TRANSITION_OUT);
    }

    // ---- master ----
    public static float GetMasterVolume() => GetVolume(MASTER_PATH);
    public static void SetMasterVolume(float volume) => SetVolume(MASTER_PATH, volume);
    public static void SetMuteMaster(bool mute) => SetMute(MASTER_PATH, mute);
    public static void PauseMaster(bool pause) => PauseSounds(MASTER_PATH, pause);
    public static void StopSounds() => StopSounds(MASTER_PATH, fadeOut: true);

    // ---- effects ----
    public static float GetSfxVolume() => GetVolume(SFX_PATH);
    public static void SetSfxVolume(float volume) => SetVolume(SFX_PATH, volume);
    public static void SetMuteSfx(bool mute) => SetMute(SFX_PATH, mute);
    public static void PauseSfx(bool pause) => PauseSounds(SFX_PATH, pause);
    public static void StopSfx() => StopSounds(SFX_PATH, fadeOut: true);

    // ---- music ----
    public static float GetMusicVolume() => GetVolume(MUSIC_PATH);
    public static void SetMusicVolume(float volume) => SetVolume(MUSIC_PATH, volume);
    public static void SetMuteMusic(bool mute) => SetMute(MUSIC_PATH, mute);
    public static void PauseMusic(bool pause) => PauseSounds(MUSIC_PATH, pause);
    /// <summary>Stops every event on the music bus. <see cref="MusicEmitterManager.StopMusic"/> stops only the main music.</summary>
    public static void StopMusic() => StopSounds(MUSIC_PATH, fadeOut: true);

    // ---- ambience ----
    public static float GetAmbienceVolume() => GetVolume(AMBIENCE_PATH);
    public static void SetAmbienceVolume(float volume) => SetVolume(AMBIENCE_PATH, volume);
    public static void SetMuteAmbience(bool mute) => SetMute(AMBIENCE_PATH, mute);
    public static void PauseAmbience(bool pause) => PauseSounds(AMBIENCE_PATH, pause);
    public static void StopAmbience() => StopSounds(AMBIENCE_PATH, fadeOut: true);

    // ---- interface ----
    public static float GetUiVolume() => GetVolume(UI_PATH);
    public static void SetUIVolume(float volume) => SetVolume(UI_PATH, volume);
    public static void SetMuteUI(bool mute) => SetMute(UI_PATH, mute);
    public static void PauseUI(bool pause) => PauseSounds(UI_PATH, pause);
    public static void StopUI() => StopSounds(UI_PATH, fadeOut: true);
}
