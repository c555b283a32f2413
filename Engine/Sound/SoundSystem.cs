using System.Collections.Concurrent;

namespace Kelvara.Engine;

/// <summary>Manages a world's sound events, their instances, the five buses and the listener. It also works without an audio device, tracking
/// playback from the lengths of the files.</summary>
public sealed class SoundSystem
{
    const float SlowestSound = 0.25f;

    static readonly string[] paths = ["bus:/", "bus:/SFX", "bus:/Music", "bus:/Ambience", "bus:/UI"];

    readonly World world;
    readonly Dictionary<EventReference, SoundEvent> events = [];
    readonly Dictionary<string, float> lengths = [];
    readonly ConcurrentDictionary<string, Lazy<SoundClip?>> clips = [];
    readonly HashSet<EventReference> missed = [];
    readonly HashSet<string> refused = [];    // Music that cannot be played is logged only once.
    readonly List<SoundInstance> playing = [];
    readonly Stack<SoundInstance> spare = [];
    readonly float[] volumes = [1, 1, 1, 1, 1];
    readonly bool[] muted = new bool[5], paused = new bool[5];
    double steppedAt;
    int voices;

    internal SoundSystem(World world) => this.world = world;

    public Mixer Mixer { get; } = new();
    /// <summary>The folder that contains the sound files.</summary>
    public string Folder { get; init; } = Path.Combine(ContentFolder.Path, "sounds");
    /// <summary>The decoder for sound files. The host sets it only when there is an audio device.</summary>
    public ISoundFiles? Files
    {
        get;
        set
        {
            field = value;
            foreach (var bus in Enum.GetValues<SoundBus>())
            {
                SetVolume(bus, GetVolume(bus));
                Pause(bus, paused[(int)bus]);
            }
        }
    }

    /// <summary>The object that determines stereo panning, usually the main camera.</summary>
    public SceneObject? Listener { get; set; }
    /// <summary>The object from which distance attenuation is measured. If it is null, the listener is used.</summary>
    public SceneObject? AttenuationObject { get; set; }
    public IReadOnlyList<SoundInstance> Playing => playing;

    Vector3? Ear => (AttenuationObject.Alive() ?? Listener.Alive())?.Position;

    /// <summary>Raised whenever an instance starts playing a piece. Used by tests and diagnostics.</summary>
    public event Action<SoundInstance>? OnStarted;

    public void Add(SoundEvent what) => events[what.Reference] = what;

    /// <summary>Decodes all short sounds in the background, since decoding on first use would take longer than a frame.</summary>
    public void LoadAhead()
    {
        if (Files == null) return;
        string[] files = [.. events.Values.Where(what => !what.IsStreamed)
            .SelectMany(what => what.Pieces.Count > 0 ? what.Pieces.Values.SelectMany(piece => piece.Files) : what.Files)];
        Task.Run(() => { foreach (string file in files) ClipOf(Path.Combine(Folder, file)); });
    }

    // ---- events ----

    /// <summary>Creates an instance without starting it. For an unset or unknown event it returns a silent instance.</summary>
    public SoundInstance Create(EventReference reference)
    {
        if (events.TryGetValue(reference, out var what)) return new(this, what);
        if (missed.Add(reference)) Log.Warning($"[SoundSystem] There is no sound event {reference.Id}.");
        return new();
    }

    /// <summary>Plays an event as a one-shot and releases the instance.</summary>
    public SoundInstance PlayOnce(EventReference reference, Vector3 at = default)
    {
        var instance = Create(reference);
        instance.Place(at);
        instance.Start();
        instance.Release();
        return instance;
    }

    /// <summary>Like <see cref="PlayOnce"/>, but pooled and without a return value. Use it for frequent sounds such as hits.</summary>
    public void PlayAndForget(EventReference reference, Vector3 at)
    {
        bool isKnown = events.TryGetValue(reference, out var what);
        if (isKnown && IsAlreadyHeard(what!, at)) return;
        var instance = isKnown && spare.TryPop(out var ended) ? ended.Reuse(what!) : Create(reference);
        instance.IsReusable = true;
        instance.Place(at);
        instance.Start();
        instance.Release();
    }

    public int LengthMilliseconds(EventReference reference) =>
        events.TryGetValue(reference, out var what) && what.PieceAt(0) is { Files.Count: > 0 } piece ? Maths.Round(LengthOf(piece.Files[0]) * 1000) : 0;

    // ---- buses ----

    /// <summary>Returns the bus for a path such as "bus:/SFX", or null.</summary>
    public static SoundBus? BusAt(string path) => Array.IndexOf(paths, path) is >= 0 and var i ? (SoundBus)i : null;

    public float GetVolume(SoundBus bus) => volumes[(int)bus];

    public void SetVolume(SoundBus bus, float volume)
    {
        volumes[(int)bus] = float.IsFinite(volume) ? Math.Clamp(volume, 0, 1) : 0;
        Mixer.SetVolume(bus, muted[(int)bus] ? 0 : volumes[(int)bus]);
    }

    public void SetMute(SoundBus bus, bool on)
    {
        muted[(int)bus] = on;
        SetVolume(bus, volumes[(int)bus]);
    }

    /// <summary>Pauses or resumes a bus. Sounds started on a paused bus wait until it resumes.</summary>
    public void Pause(SoundBus bus, bool on)
    {
        paused[(int)bus] = on;
        Mixer.Pause(bus, on);
    }

    /// <summary>Stops every event of the bus; the master stops them all.</summary>
    public void StopAll(SoundBus bus, bool fadeOut = true)
    {
        foreach (var instance in playing) if (bus == SoundBus.Master || instance.Event!.Bus == bus) instance.Stop(fadeOut);
    }

    internal double Now => world.Time.Uptime;
    /// <summary>How fast the game really ran in this frame, as a slow machine does not reach triple speed.
    /// In deep slow motion it is a little faster, or the sounds would become too low to hear.</summary>
    internal float GameSpeed => world.Time.Delta > 0 ? MathF.Max(SlowestSound, world.Time.Delta / world.Time.RealDelta) : 0;

    /// <summary>True if an equal sound started within its <see cref="SoundEvent.LeastGap"/>. Of the two places, that sound then has the nearer one.</summary>
    internal bool IsAlreadyHeard(SoundEvent what, Vector3 at)
    {
        if (what.LeastGap <= 0) return false;
        foreach (var other in playing)
        {
            if (other.Event != what || Now - other.StartedAt >= what.LeastGap) continue;
            if (other.State is not (PlaybackState.Starting or PlaybackState.Playing)) continue;
            if (Ear is { } ear && Vector3.Distance(at, ear) < Vector3.Distance(other.Position, ear)) other.Place(at);
            return true;
        }
        return false;
    }

    internal bool IsHeld(SoundBus bus) => paused[0] || paused[(int)bus];

    // ---- each frame ----

    internal void Play(SoundInstance instance)
    {
        if (!playing.Contains(instance)) playing.Add(instance);
        int count = 0;
        for (int i = playing.Count - 1; i >= 0; i--)
            if (playing[i].Event == instance.Event && playing[i].State != PlaybackState.Stopped && ++count > instance.Event!.MostAtOnce) playing[i].Stop();
    }

    internal void Step()
    {
        float dt = (float)(world.Time.Uptime - steppedAt);
        steppedAt = world.Time.Uptime;
        for (int i = 0; i < playing.Count; i++) playing[i].Step(dt);
        foreach (var instance in playing) if (instance is { State: PlaybackState.Stopped, IsReusable: true }) spare.Push(instance);
        playing.RemoveAll(static i => i.State == PlaybackState.Stopped);
        if (Files == null)
        {
            Mixer.Forget();
            return;
        }
        Mixer.SetGameSpeed(GameSpeed);
        if (Listener.IsAlive()) Mixer.Listen(Ear!.Value, Listener.Position, Listener.Right);
        Mixer.Commit();
    }

    /// <summary>Starts a voice for a random file of the piece. Returns the voice id and the duration in seconds.</summary>
    internal (int Voice, float Seconds) Begin(SoundInstance instance, SoundPiece piece, Vector3? at, float near, float far)
    {
        var what = instance.Event!;
        OnStarted?.Invoke(instance);
        if (piece.Files.Count == 0) return (0, 0);
        string file = piece.PickFile(), path = Path.Combine(Folder, file);
        var stream = Files != null && what.IsStreamed && OpenMusic(path) is { } reader ? new MusicStream(reader, piece.Loop) : null;
        var clip = Files == null || what.IsStreamed ? null : ClipOf(path);
        float length = LengthOf(file);    // ORDER: after the clip is decoded
        // The longer the sound, the less its pitch varies, so that a blow near its end keeps its moment.
        float pitch = 1 + what.PitchSpread / MathF.Max(1, length) * Effects.Random.Range(-1f, 1f);
        voices++;
        if (stream != null || clip != null) Mixer.Start(voices, new(what.Bus, clip, stream, what.Volume, pitch, piece.Loop, at, near, far, what.FollowsGameSpeed));
        return (voices, length / MathF.Max(0.01f, pitch));
    }

    ISoundReader? OpenMusic(string path)
    {
        if (refused.Contains(path)) return null;
        var reader = Files!.Open(path);
        if (reader == null) refused.Add(path);
        return reader;
    }

    SoundClip? ClipOf(string path) => clips.GetOrAdd(path, static (path, files) => new(() => files.Load(path)), Files!).Value;

    float LengthOf(string file)
    {
        if (lengths.TryGetValue(file, out float known)) return known;
        string path = Path.Combine(Folder, file);
        float seconds = clips.GetValueOrDefault(path) is { IsValueCreated: true, Value: { } clip } ? clip.Frames / (float)Mixer.Rate : OggLength.Read(path);
        if (seconds == 0 && Files == null) Log.Warning($"[SoundSystem] The sound '{file}' is missing or no sound.");
        return lengths[file] = seconds;
    }
}
