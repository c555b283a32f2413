namespace Kelvara.Engine;

enum Phase : byte { Frame, Physics, EndOfFrame }
enum WaitKind : byte { Frames, Seconds, RealSeconds, Until, Ending, Steps, Physics, EndOfFrame }

/// <summary>An operation whose end a coroutine can wait for.</summary>
public interface IRunning
{
    bool IsRunning { get; }
}

/// <summary>What a coroutine waits for when it uses <c>yield return</c>. It is an immutable value, so it can be stored and reused.</summary>
public readonly struct Wait
{
    internal readonly WaitKind Kind;
    internal readonly float Amount;
    internal readonly object? What;

    Wait(WaitKind kind, float amount = 0, object? what = null)
    {
        Kind = kind;
        Amount = amount;
        What = what;
    }

    public static Wait Frame => default;
    public static Wait Frames(int count) => new(WaitKind.Frames, count);
    /// <summary>Waits for seconds of scaled time. 0 waits for one frame.</summary>
    public static Wait Seconds(float seconds) => new(WaitKind.Seconds, seconds);
    public static Wait RealSeconds(float seconds) => new(WaitKind.RealSeconds, seconds);
    /// <summary>Waits until the condition is true, checking it once per frame.</summary>
    public static Wait Until(Func<bool> condition) => new(WaitKind.Until, what: condition);
    public static Wait PhysicsStep => new(WaitKind.Physics);
    /// <summary>Waits until the frame has been drawn.</summary>
    public static Wait EndOfFrame => new(WaitKind.EndOfFrame);

    /// <summary>Runs a nested coroutine as part of this one and continues when it ends.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(WaitKind.Steps, what: steps);
    /// <summary>Waits for a coroutine, tween, scene load or asset load. If it has already ended, the caller continues in the same frame.</summary>
    public static Wait For(IRunning other) => new(WaitKind.Ending, what: other);
    /// <summary>Waits for another routine to end; stopping this one leaves that one running.</summary>
    public static implicit operator Wait(Routine other) => For(other);
}

/// <summary>A running coroutine. It ends after its last step, on <see cref="Stop"/>, or when its object is deactivated or destroyed.</summary>
public sealed class Routine : IRunning
{
    internal Component Owner;
    internal Action? Delayed;
    /// <summary>True if no caller has a reference to this coroutine, so the scheduler can pool it when it ends.</summary>
    internal bool IsReusable;
    readonly World world;
    IEnumerator<Wait>? steps;
    Stack<IEnumerator<Wait>>? outer;
    Routine? waiter;
    Wait waiting;
    double due;
    long frame;
    int skipped;
    bool stepping, stopped;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        Owner = owner;
        world = owner.World;
        this.steps = steps;
    }

    public bool IsRunning => steps != null && !stopped;

    /// <summary>Stops the coroutine. One that stops itself still runs up to its next wait.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        stopped = true;
        if (!stepping) Unwind();    // An iterator cannot be disposed while it is running.
    }

    /// <summary>Gives a routine that has ended a new owner and new steps.</summary>
    internal Routine Reuse(Component owner, IEnumerator<Wait> newSteps)
    {
        Owner = owner;
        steps = newSteps;
        stopped = false;
        return this;
    }

    /// <summary>Clears the references of an ended coroutine before it is pooled.</summary>
    internal void Forget()
    {
        Owner = null!;    // set again by Reuse
        waiting = default;
    }

    internal bool IsDue(Phase phase) => waiting.Kind switch
    {
        WaitKind.Physics => phase == Phase.Physics,
        WaitKind.EndOfFrame => phase == Phase.EndOfFrame,
        _ when phase != Phase.Frame || world.Time.Frame <= frame => false,
        WaitKind.Frames => world.Time.Frame >= due,
        WaitKind.Seconds => world.Time.Now >= due,
        WaitKind.RealSeconds => world.Time.RealNow >= due,
        WaitKind.Until => ((Func<bool>)waiting.What!)(),
        _ => !((IRunning)waiting.What!).IsRunning,
    };

    /// <summary>Runs up to the next wait. An exception stops the coroutine and propagates to the caller.</summary>
    internal void Advance()
    {
        stepping = true;
        skipped = 0;
        bool failed = true;
        try
        {
            while (IsRunning && StepOnce()) { }
            failed = false;
        }
        finally
        {
            stepping = false;
            stopped |= failed;
            if (stopped) Unwind();
        }
        if (steps == null && waiter is { IsRunning: true }) waiter.ResumeAfter(this);
    }

    /// <summary>Runs one step. Returns false when the coroutine has to wait.</summary>
    bool StepOnce()
    {
        if (!steps!.MoveNext())
        {
            steps.Dispose();
            steps = outer is { Count: > 0 } ? outer.Pop() : null;
            return true;
        }

        waiting = steps.Current;
        if (waiting.Kind == WaitKind.Steps)
        {
            (outer ??= new()).Push(steps);
            steps = (IEnumerator<Wait>)waiting.What!;
            return true;
        }

        // Waiting for something finished continues at once, but only 100 times in a row, so that an endless loop cannot freeze the game.
        if (waiting is { Kind: WaitKind.Ending, What: IRunning { IsRunning: false } } && skipped++ < 100) return true;
        if (waiting.What is Routine other) other.waiter ??= this;
        SetDueTime();
        return false;
    }

    /// <summary>Resumes this coroutine in the same frame in which the one it was waiting for ended.</summary>
    void ResumeAfter(Routine ended)
    {
        if (waiting.What != ended || stepping) return;
        Scheduler.Guarded(this, world);
    }

    void SetDueTime()
    {
        var time = world.Time;
        frame = time.Frame;
        due = waiting.Kind switch
        {
            WaitKind.Frames => time.Frame + Math.Max(1, waiting.Amount),
            WaitKind.Seconds => time.Now + waiting.Amount - 1e-6,
            WaitKind.RealSeconds => time.RealNow + waiting.Amount - 1e-6,
            _ => 0,
        };
    }

    void Unwind()
    {
        while (steps != null)
        {
            steps.Dispose();
            steps = outer is { Count: > 0 } ? outer.Pop() : null;
        }
    }
}

/// <summary>Runs all coroutines of a world in the order in which they started.</summary>
sealed class Scheduler
{
    readonly List<Routine> running = [];
    readonly Stack<Routine> spare = [];

    public int Count => running.Count;

    /// <summary>Starts a coroutine and runs it to its first wait. An exception before that wait stops it and propagates to the caller.</summary>
    public Routine Start(Component owner, IEnumerator<Wait> steps) => Start(new Routine(owner, steps));

    /// <summary>Starts a coroutine without returning it, so that a pooled instance can be used.</summary>
    public void StartReusable(Component owner, IEnumerator<Wait> steps) =>
        Start(spare.TryPop(out var ended) ? ended.Reuse(owner, steps) : new Routine(owner, steps) { IsReusable = true });

    Routine Start(Routine routine)
    {
        var owner = routine.Owner;
        if (!owner.CanRun)
        {
            Log.Warning($"[{owner.GetType().Name}] '{owner.Object.Name}' is inactive: its routine was not started.");
            routine.Stop();
            return routine;
        }
        (owner.Routines ??= []).Add(routine);
        running.Add(routine);
        routine.Advance();
        return routine;
    }

    public void Resume(Phase phase)
    {
        int kept = 0, n = running.Count;
        for (int i = 0; i < n; i++)
        {
            var routine = running[i];
            if (routine.IsRunning) Guarded(routine, routine.Owner.World, phase);
            if (routine.IsRunning) running[kept++] = routine; else Retire(routine);
        }
        if (kept < n) running.RemoveRange(kept, n - kept);
    }

    void Retire(Routine routine)
    {
        routine.Owner.Routines!.Remove(routine);
        if (!routine.IsReusable) return;
        routine.Forget();
        spare.Push(routine);
    }

    internal static void Guarded(Routine routine, World world, Phase? phase = null)
    {
        try
        {
            if (phase is not { } p || routine.IsDue(p)) routine.Advance();
        }
        catch (Exception e)
        {
            routine.Stop();    // Also stops it when its wait condition threw.
            world.OnError(routine.Owner, e);
        }
    }
}
