using Kelvara.Audio;

namespace Kelvara.DevTools;

/// <summary>Plays the level ambience of the sample sound scene: one event whose parameter chooses the level.</summary>
sealed class SampleAmbienceEmitterManager : BaseEmitterManager
{
    public enum LevelAmbience { Asgard = 0, Muspelheim = 1 }

    static EventReference Sample => SampleSoundManager.Sounds.AMBIENCE_LEVEL_FADE_SAMPLE;

    public void PlayAmbience(LevelAmbience level)
    {
        StartEmitter(Sample);
        SetState(Sample, SampleSoundManager.LevelParameter, (int)level);
    }

    public void StopAmbience() => RemoveEmitter(Sample, fadeOut: true);
}
