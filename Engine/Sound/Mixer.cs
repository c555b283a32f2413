namespace Kelvara.Engine;

/// <summary>The five sound buses, each with its own volume setting. All others feed into the master bus.</summary>
public enum SoundBus : byte { Master, Sfx, Music, Ambience, Ui }

/// <summary>Mixes voices into five buses and those into one output stream. The game queues commands, <see cref="Commit"/> makes them all take effect
/// at the same sample, and the audio thread (or a test) calls <see cref="Mix"/>.</summary>
public sealed class Mixer
{
    public const int Rate = 48000;
    const int MostVoices = 128, Block = 512, Buses = 5;
    const float ShortestFade = 0.02f;    // The shortest fade in seconds; anything shorter clicks.
    const float Ceiling = 0.98f;
    const int LimiterFrames = 64;    // The limiter's attack time in sample frames.

    enum Op : byte { Start, Fade, Pause, Place, BusVolume, BusPause, Listen, GameSpeed }

    struct Command
    {
        public Op Op;
        public int Voice;
        public SoundBus Bus;
        public VoiceStart Start;
        public float Amount, Seconds;
        public bool On;
        public Vector3 At, Ear, Right;
    }

    readonly Lock gate = new();
    readonly Voice[] voices = [.. Enumerable.Range(0, MostVoices).Select(_ => new Voice())];
    readonly float[][] buses = [.. Enumerable.Range(0, Buses).Select(_ => new float[Block * 2])];
    readonly Ramp[] volumes = [.. Enumerable.Repeat(new Ramp(1), Buses)], running = [.. Enumerable.Repeat(new Ramp(1), Buses)];
    readonly List<MusicStream> streams = [];
    List<Command> queued = [], ready = [], applying = [];
    Vector3 ear, camera, right = Vector3.UnitX;
    float limiter = 1, gameSpeed = 1;

    /// <summary>The loudest sample of the last mix, for meters and tests.</summary>
    public float Peak { get; private set; }
    public int Playing { get; private set; }

    // ---- called by the game thread ----

    internal void Start(int voice, in VoiceStart start)
    {
        start.Stream?.Pump(Rate / 5);
        if (start.Stream != null) lock (streams) streams.Add(start.Stream);
        queued.Add(new() { Op = Op.Start, Voice = voice, Start = start });
    }

    /// <summary>Fades to a volume; at 0 the voice ends.</summary>
    internal void Fade(int voice, float volume, float seconds) => queued.Add(new() { Op = Op.Fade, Voice = voice, Amount = volume, Seconds = seconds });
    internal void Pause(int voice, bool on) => queued.Add(new() { Op = Op.Pause, Voice = voice, On = on });
    internal void Place(int voice, Vector3 at) => queued.Add(new() { Op = Op.Place, Voice = voice, At = at });
    internal void SetVolume(SoundBus bus, float volume) => queued.Add(new() { Op = Op.BusVolume, Bus = bus, Amount = volume });
    internal void Pause(SoundBus bus, bool on) => queued.Add(new() { Op = Op.BusPause, Bus = bus, On = on });
    /// <summary>Sets the listener. Distance is measured from the ear position, and panning follows the camera.</summary>
    internal void Listen(Vector3 ear, Vector3 camera, Vector3 right) => queued.Add(new() { Op = Op.Listen, Ear = ear, At = camera, Right = right });

    /// <summary>Sets the speed of the sounds that follow that of the game. At 0 they hold one sample, which is silent and does not click.</summary>
    internal void SetGameSpeed(float speed) => queued.Add(new() { Op = Op.GameSpeed, Amount = speed });

    /// <summary>Discards the queued commands. Used when there is no audio device.</summary>
    internal void Forget() => queued.Clear();

    internal void Commit()
    {
        if (queued.Count == 0) return;
        lock (gate) ready.AddRange(queued);
        queued.Clear();
    }

    /// <summary>Decodes music ahead of playback. A worker thread calls it many times a second.</summary>
    public void Pump()
    {
        MusicStream[] all;
        lock (streams) all = [.. streams];
        foreach (var stream in all)
        {
            if (!stream.IsClosed)
            {
                stream.Pump();
                continue;
            }
            lock (streams) streams.Remove(stream);
            stream.Close();
        }
    }

    // ---- called by the audio thread ----

    /// <summary>Fills an interleaved stereo buffer of any length. It allocates nothing and never waits for decoding.</summary>
    public void Mix(Span<float> output)
    {
        lock (gate) (ready, applying) = (applying, ready);
        foreach (ref readonly var command in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(applying)) Apply(command);
        applying.Clear();
        Peak = 0;
        while (output.Length > 1)
        {
            int n = Math.Min(Block, output.Length / 2);
            MixBlock(output[..(n * 2)], n);
            output = output[(n * 2)..];
        }
    }

    void Apply(in Command c)
    {
        switch (c.Op)
        {
            case Op.Start when Find(0) is { } free: free.Begin(c.Voice, c.Start); break;
            case Op.Start: c.Start.Stream?.IsClosed = true; break;    // All voices are busy, so the sound is dropped.
            case Op.Fade: Find(c.Voice)?.Fade(c.Amount, MathF.Max(ShortestFade, c.Seconds)); break;
            case Op.Pause: Find(c.Voice)?.Pause(c.On); break;
            case Op.Place: Find(c.Voice)?.Place(c.At); break;
            case Op.BusVolume: volumes[(int)c.Bus].To(c.Amount, ShortestFade); break;
            case Op.BusPause: running[(int)c.Bus].To(c.On ? 0 : 1, ShortestFade); break;
            case Op.Listen:
                ear = c.Ear;
                camera = c.At;
                right = c.Right;
                break;
            case Op.GameSpeed: gameSpeed = c.Amount; break;
        }
    }

    /// <summary>Finds the voice with this id. Id 0 finds a free voice.</summary>
    Voice? Find(int number)
    {
        foreach (var voice in voices) if (voice.Number == number) return voice;
        return null;
    }

    void MixBlock(Span<float> output, int n)
    {
        foreach (float[] bus in buses) Array.Clear(bus, 0, n * 2);
        Playing = 0;
        foreach (var voice in voices)
        {
            if (voice.Number == 0) continue;
            Playing++;
            if (!running[(int)voice.Bus].IsZero && !running[0].IsZero) voice.Mix(buses[(int)voice.Bus].AsSpan(0, n * 2), ear, camera, right, gameSpeed);
        }
        var master = buses[0].AsSpan(0, n * 2);
        for (int bus = Buses - 1; bus > 0; bus--) AddScaled(buses[bus].AsSpan(0, n * 2), master, Gain(bus, n));
        output.Clear();
        AddScaled(master, output, Gain(0, n));
        Limit(output);
    }

    /// <summary>Returns a bus's gain at the start of the block and its change per sample frame.</summary>
    (float Start, float Step) Gain(int bus, int n)
    {
        float start = volumes[bus].Next(n) * running[bus].Next(n);
        return (start, (volumes[bus].Now * running[bus].Now - start) / n);
    }

    static void AddScaled(ReadOnlySpan<float> from, Span<float> to, (float Start, float Step) gain)
    {
        float g = gain.Start;
        for (int i = 0; i < from.Length; i += 2, g += gain.Step)
        {
            to[i] += from[i] * g;
            to[i + 1] += from[i + 1] * g;
        }
    }

    /// <summary>Prevents clipping when many sounds play at once. The gain drops
    /// quickly and recovers slowly, always in a ramp to avoid clicks.</summary>
    void Limit(Span<float> output)
    {
        float peak = 0;
        foreach (float sample in output) peak = MathF.Max(peak, MathF.Abs(sample));
        Peak = MathF.Max(Peak, peak);
        float before = limiter;
        limiter = MathF.Min(peak > Ceiling ? Ceiling / peak : 1, before + 0.02f);
        if (before >= 1 && limiter >= 1) return;
        for (int i = 0; i < output.Length; i++)
            output[i] = Math.Clamp(output[i] * float.Lerp(before, limiter, MathF.Min(1, i / (2f * LimiterFrames))), -Ceiling, Ceiling);
    }
}

/// <summary>A value that moves linearly to a target over time.</summary>
struct Ramp(float value)
{
    float target = value, step;

    public float Now { get; private set; } = value;
    public readonly bool IsZero => Now == 0 && target == 0;

    public void To(float value, float seconds)
    {
        target = value;
        step = (target - Now) / MathF.Max(1, seconds * Mixer.Rate);
    }

    /// <summary>Advances by a number of sample frames and returns the value from before.</summary>
    public float Next(int frames)
    {
        float before = Now;
        if (Now == target) return before;
        Now += step * frames;
        if (step > 0 ? Now > target : Now < target) Now = target;
        return before;
    }
}
