namespace Kelvara.Engine;

/// <summary>A change that takes time. It starts by itself in the next frame and ends, without a word,
/// when its object is destroyed or deactivated.</summary>
public abstract class Tween : IRunning
{
    internal Tweens Runner = null!;     // set when it starts
    internal EngineObject? Target;
    /// <summary>What it changes: a new tween of the same thing takes the place of the old one.</summary>
    internal object? Subject;
    internal bool InSequence;

    float seconds, delay, position;
    int loops = 1, deactivations;
    bool begun, backwards, backAndForth, adding, unscaled, whileInactive, passed;
    Ease ease = Engine.Ease.OutQuad;
    Curve? curve;
    Action? done;

    protected Tween(float seconds) => this.seconds = MathF.Max(0, seconds);

    public bool IsRunning { get; private set; }
    /// <summary>Without the delay; infinite when it loops for ever.</summary>
    public float TotalSeconds => loops < 0 ? float.PositiveInfinity : seconds * loops;
    internal float DelaySeconds => delay;
    internal bool IsLate { get; private set; }
    protected float Seconds { get => seconds; set => seconds = value; }

    // ---- what it is like: say it when you make it ----

    public Tween Ease(Ease value)
    {
        ease = value;
        curve = null;
        return this;
    }
    /// <summary>A curve over 0 to 1. It need not end at 1.</summary>
    public Tween Ease(Curve value)
    {
        curve = value;
        return this;
    }
    public Tween Delay(float value)
    {
        position = -(delay = value);
        return this;
    }
    /// <summary>-1 for ever.</summary>
    public Tween Loop(int times = -1, bool backAndForth = true)
    {
        loops = times;
        this.backAndForth = backAndForth;
        return this;
    }
    /// <summary>Each loop goes on where the last one ended.</summary>
    public Tween LoopOnwards(int times = -1)
    {
        loops = times;
        adding = true;
        return this;
    }
    public Tween Unscaled()
    {
        unscaled = true;
        return this;
    }
    /// <summary>Moves after the late steps instead of before the routines.</summary>
    public Tween Late()
    {
        IsLate = true;
        return this;
    }
    public Tween WhileInactive()
    {
        whileInactive = true;
        return this;
    }
    /// <summary>When it has run to its end.</summary>
    public Tween Then(Action action)
    {
        done += action;
        return this;
    }

    // ---- what one does with it ----

    /// <summary>Leaves the value where it is and completes nothing.</summary>
    public void Stop() => IsRunning = false;

    /// <summary>Back to where it began, then stops.</summary>
    public void Rewind()
    {
        if (begun) Show(0);
        position = -delay;
        Stop();
    }

    /// <summary>At its end at once, with all that follows from it.</summary>
    public void Finish()
    {
        if (!IsRunning || loops < 0) return;
        backwards = false;
        MoveTo(TotalSeconds);
        Complete();
    }

    /// <summary>Once more from the start, delay included; also after its end.</summary>
    public void Restart()
    {
        Rewind();
        backwards = false;
        Start();
    }

    /// <summary>From where it is back to its start.</summary>
    public void PlayBackwards()
    {
        backwards = true;
        Start();
    }

    public void Play()
    {
        backwards = false;
        Start();
    }

    /// <summary>So that a routine can wait for it.</summary>
    public static implicit operator Wait(Tween t) => Wait.For(t);

    /// <summary>Reads where the change starts from.</summary>
    protected virtual void Begin() { }
    /// <summary>Shows the change at a share of its way.</summary>
    protected abstract void Show(float share);

    internal void Start()
    {
        deactivations = Deactivations;
        if (IsRunning) return;
        IsRunning = true;
        Runner.Add(this);
    }

    internal void Step(Clock clock)
    {
        if (Target is { IsDestroyed: true } || !whileInactive && deactivations != Deactivations)
        {
            Stop();
            return;
        }
        float dt = unscaled ? clock.RealDelta : clock.Delta;
        position += backwards ? -dt : dt;
        if (position < 0 && !backwards) return;
        MoveTo(position);
        if (IsRunning && (backwards ? position <= 0 : position >= TotalSeconds)) Complete();
    }

    /// <summary>Shows the change as it is after so many seconds.</summary>
    internal void MoveTo(float at)
    {
        if (!begun) Begin();
        begun = true;
        position = Math.Clamp(at, 0, TotalSeconds);
        int last = loops < 0 ? int.MaxValue : loops - 1;
        int now = seconds > 0 ? (int)Math.Min(position / seconds, last) : Math.Max(0, last == int.MaxValue ? 0 : last);
        float share = seconds > 0 ? MathF.Min(1, position / seconds - now) : 1;
        if (backAndForth && now % 2 == 1) share = 1 - share;
        Show((curve?.At(share) ?? Eases.Apply(ease, share)) + (adding ? now : 0));
    }

    /// <summary>As a part of a sequence: its own delay counts, and its end is told each time it is passed.</summary>
    internal void PassTo(float at)
    {
        at -= delay;
        if (at < 0 && !begun) return;
        MoveTo(MathF.Max(0, at));
        bool ended = at >= TotalSeconds;
        if (ended && !passed) done?.Invoke();
        passed = ended;
    }

    void Complete()
    {
        Stop();
        done?.Invoke();
    }

    int Deactivations => Target switch
    {
        SceneObject o => o.Deactivations,
        Component { OwnerOrNull: { } o } => o.Deactivations,
        _ => 0,
    };
}

/// <summary>Something that tweens can change: how to read, write and mix it.</summary>
public sealed record Changing<TTarget, TValue>(Func<TTarget, TValue> Get, Action<TTarget, TValue> Set, Func<TValue, TValue, float, TValue> Mix);

sealed class ValueTween<TTarget, TValue>(TTarget target, Changing<TTarget, TValue> what, TValue to, float seconds) : Tween(seconds)
{
    TValue from = default!;     // read in Begin

    protected override void Begin() => from = what.Get(target);
    protected override void Show(float share) => what.Set(target, what.Mix(from, to, share));
}

sealed class ActionTween(float seconds, Action<float> apply) : Tween(seconds)
{
    protected override void Show(float share) => apply(share);
}
