using Kelvara.Core;

namespace Kelvara.Audio;

/// <summary>Plays sounds for the events of a screen or object while it is registered.</summary>
public interface ISoundEventListener
{
    void RegisterEvents();
    void UnRegisterEvents();
}

/// <summary>Registry of all listeners, for the whole program.</summary>
public sealed class SoundEventManager : MonoSingleton<SoundEventManager>
{
    readonly List<ISoundEventListener> soundEventListeners = [];

    public List<ISoundEventListener> GetSoundEvents() => soundEventListeners;

    public void AddSoundEventListener(ISoundEventListener listener)
    {
        soundEventListeners.Add(listener);
        listener.RegisterEvents();
    }

    public void RemoveSoundEventListener(ISoundEventListener listener)
    {
        soundEventListeners.Remove(listener);
        listener.UnRegisterEvents();
    }
}
