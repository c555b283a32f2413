namespace Kelvara.Audio;

/// <summary>Holds one playing instance of each event, so that a later call steers the same one: loops, music, ambience.</summary>
public abstract class BaseEmitterManager
{
    protected readonly Dictionary<EventReference, SoundInstance> eventInstances = [];

    /// <summary>Starts the event, or leaves it alone while it plays.</summary>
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

    /// <summary>The next start begins a new instance, while this one may still fade.</summary>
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
