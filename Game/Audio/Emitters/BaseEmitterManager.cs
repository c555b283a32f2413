namespace Kelvara.Audio;

/// <summary>Keeps one instance of each sound event, so that later calls control the same one. Used for loops, music and ambience.</summary>
public abstract class BaseEmitterManager
{
    protected readonly Dictionary<EventReference, SoundInstance> eventInstances = [];

    /// <summary>Starts the event unless it is already playing.</summary>
    public virtual SoundInstance StartEmitter(EventReference sound)
    {
        if (!eventInstances.TryGetValue(sound, out var instance)) eventInstances[sound] = instance = SoundManager.CreateUntracked(sound);
        if (instance.State == PlaybackState.Stopped) instance.Start();
        return instance;
    }

    public virtual void StartEmitterAt(EventReference sound, Vector3 at) => StartEmitter(sound).Place(at);
    public virtual void StartEmitterAttachToObject(EventReference sound, SceneObject carrier) => StartEmitter(sound).AttachTo(carrier);

    public virtual void SetState(EventReference sound, string name, float value) => eventInstances.GetValueOrDefault(sound)?.SetParameter(name, value);
    public virtual void SetMinDistance(EventReference sound, float distance) => eventInstances.GetValueOrDefault(sound)?.SetMinDistance(distance);
    public virtual void SetMaxDistance(EventReference sound, float distance) => eventInstances.GetValueOrDefault(sound)?.SetMaxDistance(distance);
    public virtual void PauseEmitter(EventReference sound, bool pause) => eventInstances.GetValueOrDefault(sound)?.Pause(pause);

    public virtual void PauseAllEmitter(bool pause)
    {
        foreach (var instance in eventInstances.Values) instance.Pause(pause);
    }

    /// <summary>Stops the event and forgets its instance. The next start creates a new one, even while this one fades out.</summary>
    public virtual void RemoveEmitter(EventReference sound, bool fadeOut)
    {
        if (eventInstances.Remove(sound, out var instance)) SoundManager.End(instance, fadeOut);
    }

    public virtual void StopEmitters() => CleanUp();

    public virtual void CleanUp()
    {
        foreach (var instance in eventInstances.Values) SoundManager.End(instance);
        eventInstances.Clear();
    }
}
