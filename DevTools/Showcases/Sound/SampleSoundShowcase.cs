using Kelvara.Audio;
using Kelvara.Engine.Ui;

namespace Kelvara.DevTools;

/// <summary>The controls of the sample sound scene: single sounds, buses and emitters.</summary>
sealed class SampleSoundShowcase : Component
{
    public required SceneObject attachObject { get; init; }
    public required Slider masterVolumeSlide { get; init; }
    public required Slider musicVolumeSlide { get; init; }
    public required Slider ambienceVolumeSlide { get; init; }
    public required Toggle musicMuteToggle { get; init; }
    public required Toggle ambienceMuteToggle { get; init; }
    public int currentLevelMusic { get; private set; }
    public int currentLevelAmbience { get; private set; }

    static SampleSoundConfigSO Sounds => SampleSoundManager.Sounds;

    protected override void OnStart()
    {
        masterVolumeSlide.OnValueChanged += SampleSoundManager.SetMasterVolume;
        musicVolumeSlide.OnValueChanged += SampleSoundManager.SetMusicVolume;
        ambienceVolumeSlide.OnValueChanged += SampleSoundManager.SetAmbienceVolume;
        musicMuteToggle.OnChanged += SampleSoundManager.SetMuteMusic;
        ambienceMuteToggle.OnChanged += SampleSoundManager.SetMuteAmbience;
        SampleSoundManager.PlaySoundAttachToObject(Sounds.AMBIENCE_LEVEL_SAMPLE, attachObject);
    }

    public void PlaySoundShort() => SampleSoundManager.PlaySound(Sounds.SFX_SAMPLE_SHORT);
    public void PlaySoundLong() => SampleSoundManager.PlaySound(Sounds.SFX_SAMPLE_LONG);
    public void PlayMusic() => SampleSoundManager.PlaySound(Sounds.MUSIC_LEVEL_SAMPLE);
    public void PlayAmbience() => SampleSoundManager.PlaySound(Sounds.AMBIENCE_LEVEL_SAMPLE);

    public void StopSounds() => SampleSoundManager.StopSounds();
    public void StopSfx() => SampleSoundManager.StopSfx();
    public void StopMusic() => SampleSoundManager.StopMusic();
    public void StopAmbience() => SampleSoundManager.StopAmbience();
    public void PauseSounds() => SampleSoundManager.PauseSounds(pause: true);
    public void ContinueSounds() => SampleSoundManager.PauseSounds(pause: false);

    public void SwitchMusic()
    {
        currentLevelMusic = 1 - currentLevelMusic;
        SampleSoundManager.GetLevelMusicManager().PlayMusic((SampleMusicEmitterManager.LevelMusic)currentLevelMusic);
    }

    public void StopLevelMusic() => SampleSoundManager.GetLevelMusicManager().StopMusic();

    public void SwitchAmbience()
    {
        currentLevelAmbience = 1 - currentLevelAmbience;
        SampleSoundManager.GetLevelAmbienceManager().PlayAmbience((SampleAmbienceEmitterManager.LevelAmbience)currentLevelAmbience);
    }

    public void StopLevelAmbience() => SampleSoundManager.GetLevelAmbienceManager().StopAmbience();
}
