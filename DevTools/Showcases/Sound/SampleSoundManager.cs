using Kelvara.Audio;

namespace Kelvara.DevTools;

/// <summary>The sound manager of the sample sound scene. It needs the game's own beside it, through which emitters create their sounds.</summary>
sealed class SampleSoundManager : BaseAudioSingleton<SampleSoundConfigSO>
{
    public const string MASTER_PATH = "bus:/", SFX_PATH = "bus:/SFX", MUSIC_PATH = "bus:/Music", AMBIENCE_PATH = "bus:/Ambience", UI_PATH = "bus:/UI";

    public const string LevelParameter = "sample_level";

    /// <summary>The only event that the game itself does not have: one loop for each of the two levels.</summary>
    static readonly SoundEvent levelSample = new()
    {
        Name = nameof(SampleSoundConfigSO.AMBIENCE_LEVEL_FADE_SAMPLE),
        Bus = SoundBus.Ambience,
        FadeOutSeconds = 1,
        Parameter = LevelParameter,
        Pieces = new Dictionary<int, SoundPiece>
        {
            [0] = new() { Files = ["effects/AMBIENCE_LAVAFALL.ogg"], Loop = true },
            [1] = new() { Files = ["effects/AMBIENCE_LAVA_AND_FIRE.ogg"], Loop = true },
        },
    };

    static SampleMusicEmitterManager? sampleMusicEmitterManager;
    static SampleAmbienceEmitterManager? sampleAmbienceEmitterManager;

    protected override void OnRegister()
    {
        World.Sound.Add(levelSample);
        soundSo.AMBIENCE_LEVEL_FADE_SAMPLE = levelSample.Reference;
        base.OnRegister();
    }

    protected override void OnApplicationQuit() => CleanUp();

    protected override void CleanUp()
    {
        base.CleanUp();
        sampleMusicEmitterManager?.CleanUp();
        sampleAmbienceEmitterManager?.CleanUp();
    }

    public static SampleMusicEmitterManager GetLevelMusicManager() => sampleMusicEmitterManager ??= new();
    public static SampleAmbienceEmitterManager GetLevelAmbienceManager() => sampleAmbienceEmitterManager ??= new();

    public static void SetMasterVolume(float volume) => SetVolume(MASTER_PATH, volume);
    public static void SetSfxVolume(float volume) => SetVolume(SFX_PATH, volume);
    public static void SetMusicVolume(float volume) => SetVolume(MUSIC_PATH, volume);
    public static void SetAmbienceVolume(float volume) => SetVolume(AMBIENCE_PATH, volume);
    public static void SetUIVolume(float volume) => SetVolume(UI_PATH, volume);

    public static void SetMuteMaster(bool mute) => SetMute(MASTER_PATH, mute);
    public static void SetMuteSfx(bool mute) => SetMute(SFX_PATH, mute);
    public static void SetMuteMusic(bool mute) => SetMute(MUSIC_PATH, mute);
    public static void SetMuteAmbience(bool mute) => SetMute(AMBIENCE_PATH, mute);
    public static void SetMuteUI(bool mute) => SetMute(UI_PATH, mute);

    public static void PauseSounds(bool pause) => PauseSounds(MASTER_PATH, pause);

    public static void StopSounds() => StopSounds(MASTER_PATH, fadeOut: true);
    public static void StopSfx() => StopSounds(SFX_PATH, fadeOut: true);
    public static void StopMusic() => StopSounds(MUSIC_PATH, fadeOut: true);
    public static void StopAmbience() => StopSounds(AMBIENCE_PATH, fadeOut: true);
    public static void StopUI() => StopSounds(UI_PATH, fadeOut: true);
}
