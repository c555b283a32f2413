using Kelvara.Core;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>The base of the sound listeners on screens, the player and objects in a chamber. It stays subscribed from its first frame until it is
/// destroyed, even while it is disabled.</summary>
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
        else UnRegisterEvents();    // the manager is gone because the program is closing
    }

    protected void Register()
    {
        if (isRegistered || !SoundEventManager.hasInstance) return;
        isRegistered = true;
        SoundEventManager.Instance.AddSoundEventListener(this);
    }

    // ---- cues ----

    /// <summary>Plays a sound at this object's current position.</summary>
    protected void PlayHere(EventReference sound) => SoundManager.PlaySoundAt(sound, Object.Position);

    // ---- music ----

    public virtual void PlayMusic(LevelMusic music) => SoundManager.GetLevelMusicManager().PlayMusic(music);

    /// <summary>Plays music after a delay in game time. A new request cancels the one that is waiting.</summary>
    public virtual void PlayMusic(LevelMusic music, float delay)
    {
        _playDelayRoutine?.Stop();
        _playDelayRoutine = After(delay, () => PlayMusic(music));
    }

    /// <summary>Stops everything on the music bus.</summary>
    public virtual void StopMusic() => SoundManager.StopMusic();
    public virtual void PauseMusic(bool pause) => SoundManager.GetLevelMusicManager().PauseMusic(pause);

    // ---- chamber loading ----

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
