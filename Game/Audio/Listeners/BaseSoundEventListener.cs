using Kelvara.Core;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>Base of the listeners that sit beside a screen, the player or a thing in a chamber.
/// It hears its events from its first frame until it is destroyed, also while it is switched off.</summary>
public abstract class BaseSoundEventListener : Component, ISoundEventListener
{
    bool isMapLoaded, isRegistered;
    Routine? _playDelayRoutine;

    protected static SoundConfigSO Sounds => SoundManager.Sounds;

    public abstract void RegisterEvents();
    public abstract void UnRegisterEvents();

    protected override void OnStart() => Register();

    protected override void OnDestroy()
    {
        if (!isRegistered) return;
        isRegistered = false;
        if (SoundEventManager.hasInstance) SoundEventManager.Instance.RemoveSoundEventListener(this);
        else UnRegisterEvents();    // the program ends
    }

    protected void Register()
    {
        if (isRegistered || !SoundEventManager.hasInstance) return;
        isRegistered = true;
        SoundEventManager.Instance.AddSoundEventListener(this);
    }

    // ---- cues ----

    /// <summary>Where this object is now.</summary>
    protected void PlayHere(EventReference sound) => SoundManager.PlaySoundAt(sound, Object.Position);

    // ---- music ----

    public virtual void PlayMusic(LevelMusic music) => SoundManager.GetLevelMusicManager().PlayMusic(music);

    /// <summary>In game time. Of two such requests only the last one counts.</summary>
    public virtual void PlayMusic(LevelMusic music, float delay)
    {
        _playDelayRoutine?.Stop();
        _playDelayRoutine = After(delay, () => PlayMusic(music));
    }

    /// <summary>Everything on the music bus.</summary>
    public virtual void StopMusic() => SoundManager.StopMusic();
    public virtual void PauseMusic(bool pause) => SoundManager.GetLevelMusicManager().PauseMusic(pause);

    // ---- the chamber is being loaded ----

    public bool IsMapLoaded() => isMapLoaded;

    protected void RegisterMapLoadEvent()
    {
        if (!SceneLoader.hasInstance) return;
        SceneLoader.Instance.OnMapLoading += OnMapLoading;
        SceneLoader.Instance.OnMapLoaded += OnMapLoaded;
    }

    protected void UnRegisterMapLoadEvent()
    {
        if (!SceneLoader.hasInstance) return;
        SceneLoader.Instance.OnMapLoading -= OnMapLoading;
        SceneLoader.Instance.OnMapLoaded -= OnMapLoaded;
    }

    internal void OnMapLoading(MapType type) => isMapLoaded = false;
    internal void OnMapLoaded(MapType type) => isMapLoaded = true;
}
