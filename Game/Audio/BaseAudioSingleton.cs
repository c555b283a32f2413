using Kelvara.Core;

namespace Kelvara.Audio;

/// <summary>The base of the sound manager: it provides the table of sounds and plays them. Without an instance its play methods do nothing, so
/// callers need no check.</summary>
public abstract class BaseAudioSingleton<T> : MonoSingleton<BaseAudioSingleton<T>> where T : BaseSoundConfigSO, new()
{
    static readonly T empty = new();
    static T? sounds;

    public required T soundSo { get; init; }

    /// <summary>The tracked sound instances, which are stopped when the manager shuts down.</summary>
    public List<SoundInstance> SoundInstances { get; } = [];

    public static T Sounds => sounds ?? empty;

    protected override void OnRegister()
    {
        foreach (var sound in GameDataCenter.Assets.All<SoundEventSO>()) World.Sound.Add(sound.ToEvent());
        World.Sound.LoadAhead();
        if (sounds != null) return;
        sounds = soundSo;
        Singletons.Forget += static () => sounds = null;
    }

    protected override void OnUnregister() => CleanUp();

    /// <summary>Keeps the audio listener on the current camera, which changes with each scene.</summary>
    protected override void OnLateFrame() => World.Sound.Listener = World.Single<Drawables>().Camera?.Object;

    protected virtual void CleanUp()
    {
        foreach (var instance in SoundInstances) End(instance);
    }

    // ---- playing ----

    /// <summary>Plays a sound that has no position in the world.</summary>
    public static void PlaySound(EventReference sound) => PlayInstance(sound);
    public static void PlaySoundAt(EventReference sound, Vector3 at)
    {
        if (hasInstance) World.Current.Sound.PlayAndForget(sound, at);
    }

    public static SoundInstance PlaySoundAtInstance(EventReference sound, Vector3 at) => Start(CreateSoundInstance(sound), at);
    public static SoundInstance PlaySoundAttachToObject(EventReference sound, SceneObject carrier) => Start(CreateSoundInstance(sound), carrier);

    public static void PlaySoundAtWithDistance(EventReference sound, Vector3 at, float min, float max) =>
        Start(WithDistances(CreateSoundInstance(sound), min, max), at);

    public static void PlaySoundAttachToObjectWithDistance(EventReference sound, SceneObject carrier, float min, float max) =>
        Start(WithDistances(CreateSoundInstance(sound), min, max), carrier);

    /// <summary>Plays an untracked sound without a position, and returns it so that the caller can stop it.</summary>
    public static SoundInstance PlayInstance(EventReference sound) => Start(CreateUntracked(sound), Vector3.Zero);

    /// <summary>Creates a tracked sound instance without starting it.</summary>
    public static SoundInstance CreateSoundInstance(EventReference sound)
    {
        var instance = CreateUntracked(sound);
        if (!hasInstance || !instance.IsValid) return instance;
        Instance.SoundInstances.RemoveAll(static old => !old.IsValid);
        Instance.SoundInstances.Add(instance);
        return instance;
    }

    internal static SoundInstance CreateUntracked(EventReference sound) => hasInstance ? World.Current.Sound.Create(sound) : new();

    internal static void End(SoundInstance instance, bool fadeOut = false)
    {
        instance.Stop(fadeOut);
        instance.Release();
    }

    // ---- buses ----

    public static void StopSounds(string path, bool fadeOut) => With(path, bus => World.Current.Sound.StopAll(bus, fadeOut));
    public static void PauseSounds(string path, bool pause) => With(path, bus => World.Current.Sound.Pause(bus, pause));
    public static float GetVolume(string path) => SoundSystem.BusAt(path) is { } bus ? World.Current.Sound.GetVolume(bus) : 0;

    public static void SetVolume(string path, float volume)
    {
        if (FindBus(path) is { } bus) World.Current.Sound.SetVolume(bus, volume);
    }

    public static void SetMute(string path, bool mute) => With(path, bus => World.Current.Sound.SetMute(bus, mute));

    /// <summary>Makes distance attenuation use this object instead of the camera.</summary>
    public static void SetListenerObject(SceneObject? listener) => World.Current.Sound.AttenuationObject = listener;

    static void With(string path, Action<SoundBus> act)
    {
        if (FindBus(path) is { } bus) act(bus);
    }

    static SoundBus? FindBus(string path)
    {
        var bus = SoundSystem.BusAt(path);
        if (bus == null) Log.Warning($"[SoundManager] There is no bus '{path}'.");
        return bus;
    }

    static SoundInstance Start(SoundInstance instance, Vector3 at)
    {
        instance.Place(at);
        return Start(instance);
    }

    static SoundInstance Start(SoundInstance instance, SceneObject carrier)
    {
        instance.AttachTo(carrier);
        return Start(instance);
    }

    static SoundInstance Start(SoundInstance instance)
    {
        instance.Start();
        instance.Release();
        return instance;
    }

    static SoundInstance WithDistances(SoundInstance instance, float min, float max)
    {
        instance.SetMinDistance(min);
        instance.SetMaxDistance(max);
        return instance;
    }
}
