namespace Kelvara.Engine;

/// <summary>Animates a value over time. It starts automatically in the next frame. It stops without calling its completion callback when its object
/// is destroyed or deactivated.</summary>
public abstract class Tween : IRunning
{
    internal Tweens Runner = null!;    // Set when the tween starts.
    internal EngineObject? Target;
    /// <summary>Identifies the animated property. A new tween with the same target and subject replaces the old one.</summary>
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
    /// <summary>The duration of all loops without the delay. Infinite for an endless loop.</summary>
    public float TotalSeconds => loops < 0 ? float.PositiveInfinity : seconds * loops;
    internal float DelaySeconds => delay;
    internal bool IsLate { get; private set; }
    protected float Seconds { get => seconds; set => seconds = value; }

    // ---- settings: chain these when creating the tween ----

    public Tween Ease(Ease value)
    {
        ease = value;
        curve = null;
        return this;
    }
    /// <summary>Eases with a custom curve over the time 0 to 1. Its value need not end at 1.</summary>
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
    /// <summary>Plays the tween this many times, or endlessly for -1.</summary>
    public Tween Loop(int times = -1, bool backAndForth = true)
    {
        loops = times;
        this.backAndForth = backAndForth;
        return this;
    }
    /// <summary>Loops incrementally: each loop continues from the value at which the previous one ended.</summary>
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
    /// <summary>Updates the tween after OnLateFrame instead of before the coroutines.</summary>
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
    /// <summary>Adds a callback that runs when the tween completes.</summary>
    public Tween Then(Action action)
    {
        done += action;
        return this;
    }

    // ---- playback control ----

    /// <summary>Stops at the current value without calling the completion callback.</summary>
    public void Stop() => IsRunning = false;

    /// <summary>Resets the value to its start and stops.</summary>
    public void Rewind()
    {
        if (begun) Show(0);
        position = -delay;
        Stop();
    }

    /// <summary>Jumps to the end and calls the completion callback. Does nothing for an endless or stopped tween.</summary>
    public void Finish()
    {
        if (!IsRunning || loops < 0) return;
        backwards = false;
        MoveTo(TotalSeconds);
        Complete();
    }

    /// <summary>Plays again from the start, including the delay. This also works after completion.</summary>
    public void Restart()
    {
        Rewind();
        backwards = false;
        Start();
    }

    /// <summary>Plays from the current position back to the start.</summary>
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

    /// <summary>Lets a coroutine wait for the tween with <c>yield return</c>.</summary>
    public static implicit operator Wait(Tween t) => Wait.For(t);

    /// <summary>Called before the first update to capture the start value.</summary>
    protected virtual void Begin() { }
    /// <summary>Applies the value for an eased progress, where 0 is the start and 1 is the end.</summary>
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

    /// <summary>Seeks to a time in seconds and applies the value.</summary>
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

    /// <summary>Seeks as part of a sequence. The tween's own delay applies, and its completion callback runs each time the end is passed.</summary>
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

/// <summary>Describes a property that tweens can animate: its getter, setter and interpolation function.</summary>
public sealed record Changing<TTarget, TValue>(Func<TTarget, TValue> Get, Action<TTarget, TValue> Set, Func<TValue, TValue, float, TValue> Mix);

sealed class ValueTween<TTarget, TValue>(TTarget target, Changing<TTarget, TValue> what, TValue to, float seconds) : Tween(seconds)
{
    TValue from = default!;    // Set in Begin.

    protected override void Begin() => from = what.Get(target);
    protected override void Show(float share) => what.Set(target, what.Mix(from, to, share));
}

sealed class ActionTween(float seconds, Action<float> apply) : Tween(seconds)
{
    protected override void Show(float share) => apply(share);
}
