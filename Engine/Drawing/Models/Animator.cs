namespace Kelvara.Engine.Drawing;

/// <summary>Plays the animation states of one model and cross-fades between them. It also runs without a window or a model. Unknown state and
/// parameter names are ignored.</summary>
public sealed class Animator
{
    readonly AnimatorGraph graph;
    readonly float[] values;
    readonly bool[] triggers;
    Model? model;
    int[] clips;
    AnimatorGraph.State state;
    int clip, lastClip = -1;
    float lastProgress, fade, fadeLength;

    public Animator(AnimatorGraph graph, Model? model = null)
    {
        this.graph = graph;
        values = new float[graph.ParameterCount];
        triggers = new bool[graph.ParameterCount];
        state = graph.States[0];
        clips = [];
        Model = model;
    }

    /// <summary>Raised when playback passes an animation event, with the event's name and value.</summary>
    public event Action<string, float>? OnEvent;

    /// <summary>The playback speed multiplier. 0 freezes the pose.</summary>
    public float Speed { get; set; } = 1;
    /// <summary>The normalised time in the current state, from 0 to 1. It stays at 1 when a non-looping state ends.</summary>
    public float Progress { get; private set; }
    public string State => state.Name;
    public int StateHash => state.Hash;
    public bool IsOver => !state.Loops && Progress >= 1;
    public float StateSeconds => state.Seconds > 0 ? state.Seconds : clip >= 0 ? model!.Clips[clip].Seconds : 1;

    internal Model? Model
    {
        get => model;
        set
        {
            model = value;
            clips = [.. graph.States.Select(s => value == null || value.Clips.Length == 0 ? -1 : Math.Max(0, value.Clip(s.Clip)))];
            clip = clips[graph.States.IndexOf(state)];
            lastClip = -1;
            fade = 0;
        }
    }

    /// <summary>Returns a stable hash of a state or parameter name. A layer prefix, as in "Base Layer.Run", is ignored.</summary>
    public static int Hash(string name)
    {
        uint h = 2166136261;
        foreach (char c in name.AsSpan(name.LastIndexOf('.') + 1)) h = (h ^ c) * 16777619;
        return (int)h;
    }

    public bool HasState(string name) => HasState(Hash(name));
    public bool HasState(int hash) => graph.Find(hash) != null;

    /// <summary>Plays a state from its start.</summary>
    public void Play(string name, float fade = 0, float from = 0) => Play(Hash(name), fade, from);

    public void Play(int hash, float fade = 0, float from = 0)
    {
        if (graph.Find(hash) is { } s) Enter(s, fade, from);
    }

    public void Set(string parameter, float value) => Set(Hash(parameter), value);
    public void Set(string parameter, bool value) => Set(Hash(parameter), value ? 1 : 0);
    public void Set(int parameter, bool value) => Set(parameter, value ? 1 : 0);

    public void Set(int parameter, float value)
    {
        if (graph.Parameter(parameter) is >= 0 and var i) values[i] = value;
    }

    public float Get(string parameter) => Get(Hash(parameter));
    public float Get(int parameter) => graph.Parameter(parameter) is >= 0 and var i ? values[i] : 0;
    public bool Is(string parameter) => Get(parameter) != 0;

    public void Trigger(string name) => Trigger(Hash(name));

    public void Trigger(int hash)
    {
        if (graph.Parameter(hash) is >= 0 and var i) triggers[i] = true;
    }

    public void ResetTrigger(string name)
    {
        if (graph.Parameter(Hash(name)) is >= 0 and var i) triggers[i] = false;
    }

    /// <summary>Returns to the first state and clears all parameters and triggers.</summary>
    public void Reset()
    {
        Array.Clear(values);
        Array.Clear(triggers);
        Enter(graph.States[0], over: 0, from: 0);
        lastClip = -1;
        Speed = 1;
    }

    public void Update(float seconds)
    {
        foreach (var way in state.Ways)
        {
            if (!IsOpen(way)) continue;
            if (way.Parameter >= 0) triggers[way.Parameter] = false;
            Enter(way.To, way.Fade, from: 0);
            break;
        }
        float before = Progress, pace = Speed * state.Speed * (state.SpeedParameter < 0 ? 1 : values[state.SpeedParameter]);
        float now = before + seconds * pace / MathF.Max(StateSeconds, 0.001f);
        Progress = now < 1 ? MathF.Max(now, 0) : state.Loops ? now % 1 : 1;
        if (fade > 0) fade -= seconds;
        var playing = state;
        for (int i = 0; i < playing.Events.Count && playing == state; i++)
        {
            var (at, name, value) = playing.Events[i];
            if ((before < at && now >= at) || (playing.Loops && now >= 1 && at <= now - 1)) OnEvent?.Invoke(name, value);
        }
    }

    /// <summary>Writes the world-space skin matrices into the frame data, three texels for each joint.</summary>
    public void Pose(Span<Vector4> to, in Matrix4x4 world)
    {
        Span<int> frame = stackalloc int[4];
        Span<float> part = stackalloc float[4];
        int n = Mix(frame, part), stride = model!.Joints.Length * 3;
        var frames = model.Frames;
        Vector4 x = new(world.M11, world.M21, world.M31, world.M41), y = new(world.M12, world.M22, world.M32,
            world.M42), z = new(world.M13, world.M23, world.M33, world.M43);
        for (int j = 0; j < stride; j += 3)
        {
            Vector4 a = default, b = default, c = default;
            for (int k = 0; k < n; k++)
            {
                int i = frame[k] * stride + j;
                a += frames[i] * part[k];
                b += frames[i + 1] * part[k];
                c += frames[i + 2] * part[k];
            }
            to[j] = a * x.X + b * x.Y + c * x.Z + new Vector4(0, 0, 0, x.W);
            to[j + 1] = a * y.X + b * y.Y + c * y.Z + new Vector4(0, 0, 0, y.W);
            to[j + 2] = a * z.X + b * z.Y + c * z.Z + new Vector4(0, 0, 0, z.W);
        }
    }

    /// <summary>Returns a joint's current transform in model space.</summary>
    public Matrix4x4 Joint(int joint)
    {
        if (model is not { Joints.Length: > 0 } || joint < 0) return Matrix4x4.Identity;
        Span<int> frame = stackalloc int[4];
        Span<float> part = stackalloc float[4];
        int n = Mix(frame, part);
        Vector4 a = default, b = default, c = default;
        for (int k = 0; k < n; k++)
        {
            int i = (frame[k] * model.Joints.Length + joint) * 3;
            a += model.Frames[i] * part[k];
            b += model.Frames[i + 1] * part[k];
            c += model.Frames[i + 2] * part[k];
        }
        return model.Rest[joint] * new Matrix4x4(a.X, b.X, c.X, 0, a.Y, b.Y, c.Y, 0, a.Z, b.Z, c.Z, 0, a.W, b.W, c.W, 1);
    }

    bool IsOpen(in AnimatorGraph.Way way)
    {
        if (way.AtEnd && Progress < 1) return false;
        if (way.Parameter < 0) return true;
        float v = values[way.Parameter];
        return way.Test switch { '>' => v > way.Value, '<' => v < way.Value, '=' => v == way.Value, _ => triggers[way.Parameter] || v != 0 };
    }

    void Enter(AnimatorGraph.State to, float over, float from)
    {
        lastClip = clip;
        lastProgress = Progress;
        fade = over;
        fadeLength = over;
        state = to;
        Progress = from;
        clip = clips[graph.States.IndexOf(to)];
    }

    int Mix(Span<int> frame, Span<float> part)
    {
        float w = fade > 0 && lastClip >= 0 ? fade / fadeLength : 0;
        w = w * w * (3 - 2 * w);
        PickFramePair(model!.Clips[clip], Progress, 1 - w, 0, frame, part);
        if (w <= 0) return 2;
        PickFramePair(model.Clips[lastClip], lastProgress, w, 2, frame, part);
        return 4;

        static void PickFramePair(in Clip c, float progress, float weight, int to, Span<int> frame, Span<float> part)
        {
            float x = progress * (c.Count - 1);
            int i = Math.Clamp((int)x, 0, Math.Max(0, c.Count - 2));
            x -= i;
            frame[to] = c.First + i;
            frame[to + 1] = c.First + Math.Min(i + 1, c.Count - 1);
            part[to] = (1 - x) * weight;
            part[to + 1] = x * weight;
        }
    }
}
