using Kelvara.Audio;
using Kelvara.Engine.Ui;

namespace Kelvara.DevTools;

/// <summary>The controls of the scene that plays the game's own music, piece by piece.</summary>
sealed class MainSoundShowcase : Component
{
    static readonly MusicEmitterManager.LevelMusic[] pieces = [.. Enum.GetValues<MusicEmitterManager.LevelMusic>().Order()];

    int music_index;

    public required Slider masterVolumeSlide { get; init; }
    public required Slider musicVolumeSlide { get; init; }
    public required Toggle musicMuteToggle { get; init; }
    public required Slider sfxDistanceSlide { get; init; }
    public required Text sfxDistanceText { get; init; }
    public required SceneObject soundTarget { get; init; }
    public float soundDistance { get; private set; } = 5;

    protected override void OnStart()
    {
        masterVolumeSlide.OnValueChanged += SoundManager.SetMasterVolume;
        musicVolumeSlide.OnValueChanged += SoundManager.SetMusicVolume;
        musicMuteToggle.OnChanged += SoundManager.SetMuteMusic;
        sfxDistanceSlide.Set(soundDistance);
        sfxDistanceSlide.OnValueChanged += ChangeDistance;
        ChangeDistance(soundDistance);
    }

    public void ChangeDistance(float distance)
    {
        soundDistance = distance;
        sfxDistanceText.Value = $"SFX Hear distance: {soundDistance}";
    }

    public void StopSounds() => SoundManager.StopSounds();
    public void StopSfx() => SoundManager.StopSfx();
    public void StopMusic() => SoundManager.StopMusic();
    public void StopAmbience() => SoundManager.StopAmbience();
    public void PauseSounds() => SoundManager.PauseMaster(pause: true);
    public void ContinueSounds() => SoundManager.PauseMaster(pause: false);

    public void PlaySoundAttachToObject() => SoundManager.PlaySoundAttachToObject(SoundManager.Sounds.MUSIC_MAIN, soundTarget);

    public void NextLevelMusic()
    {
        var piece = pieces[music_index % pieces.Length];
        music_index++;
        SoundManager.GetLevelMusicManager().PlayMusic(piece);
        Log.Info($"Now Playing... {piece}");
    }

    public void StopLevelMusic() => SoundManager.GetLevelMusicManager().StopMusic();

    public void ReloadScene() => World.Scenes.Load(World.Scenes.Active.Name);

    // These operations do nothing, so the scene has no buttons for them.
    public void Play3DSound() { }
    public void Play3DSoundWithDistance() { }
}
