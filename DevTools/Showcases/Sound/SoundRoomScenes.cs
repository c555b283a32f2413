using Kelvara.Audio;

namespace Kelvara.DevTools;

/// <summary>The two scenes in which sound is tried out.</summary>
static class SoundRoomScenes
{
    const float LongestDistance = 40;

    /// <summary>Builds the scene with a sound manager and a sound table of its own.</summary>
    public static void BuildSample(Scene scene)
    {
        ShowcaseStage.Build(scene);
        scene.Add(new SceneObject("Sample sound") { new SampleSoundManager { soundSo = new() } });
        var panel = new ShowcasePanel("Sample sounds");
        var sound = new SampleSoundShowcase
        {
            attachObject = AddSpeaker(scene),
            masterVolumeSlide = panel.AddSlider("Master volume", SoundManager.GetMasterVolume()),
            musicVolumeSlide = panel.AddSlider("Music volume", SoundManager.GetMusicVolume()),
            ambienceVolumeSlide = panel.AddSlider("Ambience volume", SoundManager.GetAmbienceVolume()),
            musicMuteToggle = panel.AddToggle("Mute music"),
            ambienceMuteToggle = panel.AddToggle("Mute ambience"),
        };
        scene.Add(new SceneObject("Showcase") { sound });

        panel.AddHeading("Single sounds");
        panel.AddButtons(sound.PlaySoundShort, sound.PlaySoundLong, sound.PlayMusic, sound.PlayAmbience);
        panel.AddHeading("Buses");
        panel.AddButtons(sound.StopSounds, sound.StopSfx, sound.StopMusic, sound.StopAmbience, sound.PauseSounds, sound.ContinueSounds);
        panel.AddHeading("Emitters");
        panel.AddButtons(sound.SwitchMusic, sound.StopLevelMusic, sound.SwitchAmbience, sound.StopLevelAmbience);
        panel.AddReadout(() => $"Music level: {sound.currentLevelMusic}    Ambience level: {sound.currentLevelAmbience}");
        panel.AddTo(scene, TopLeft);
    }

    /// <summary>Builds the scene with the game's own sound manager and music.</summary>
    public static void BuildMain(Scene scene)
    {
        ShowcaseStage.Build(scene);
        var panel = new ShowcasePanel("Game music");
        var sound = new MainSoundShowcase
        {
            soundTarget = AddSpeaker(scene),
            masterVolumeSlide = panel.AddSlider("Master volume", SoundManager.GetMasterVolume()),
            musicVolumeSlide = panel.AddSlider("Music volume", SoundManager.GetMusicVolume()),
            musicMuteToggle = panel.AddToggle("Mute music"),
            sfxDistanceSlide = panel.AddSlider("Distance", value: 0, max: LongestDistance),
            sfxDistanceText = panel.AddNote(""),
        };
        scene.Add(new SceneObject("Showcase") { sound });

        panel.AddHeading("Music");
        panel.AddButtons(sound.NextLevelMusic, sound.StopLevelMusic, sound.PlaySoundAttachToObject, sound.ReloadScene);
        panel.AddReadout(static () => $"Last piece asked for: {SoundManager.GetLevelMusicManager().CurrentLevelMusic}");
        panel.AddHeading("Buses");
        panel.AddButtons(sound.StopSounds, sound.StopSfx, sound.StopMusic, sound.StopAmbience, sound.PauseSounds, sound.ContinueSounds);
        panel.AddTo(scene, TopLeft);
    }

    /// <summary>Adds the stone to which sounds are attached.</summary>
    static SceneObject AddSpeaker(Scene scene) => scene.Add(new SceneObject("Speaker") { new ModelView("rune_stone") });
}
