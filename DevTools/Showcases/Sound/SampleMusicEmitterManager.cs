using Kelvara.Audio;

namespace Kelvara.DevTools;

/// <summary>Plays the level music of the sample sound scene: one event whose parameter chooses the level.</summary>
sealed class SampleMusicEmitterManager : BaseEmitterManager
{
    public enum LevelMusic { ASGARD = 0, MUSPELHEIM = 1 }

    static EventReference Sample => SampleSoundManager.Sounds.AMBIENCE_LEVEL_FADE_SAMPLE;

    public void PlayMusic(LevelMusic level)
    {
        StartEmitter(Sample);
        SetState(Sample, SampleSoundManager.LevelParameter, (int)level);
    }

    public void StopMusic() => RemoveEmitter(Sample, fadeOut: true);
}
