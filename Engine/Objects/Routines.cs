namespace Kelvara.Engine;

enum Phase : byte { Frame, Physics, EndOfFrame }
enum WaitKind : byte { Frames, Seconds, RealSeconds, Until, Ending, Steps, Physics, EndOfFrame }

/// <summary>Something that a routine can wait for the end of.</summary>
public interface IRunning
{
    bool IsRunning { get; }
}

/// <summary>What a routine waits for; <c>yield return</c> one. A value: it may be kept and used again.</summary>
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
    /// <summary>Scaled seconds. 0 is one frame.</summary>
    public static Wait Seconds(float seconds) => new(WaitKind.Seconds, seconds);
    public static Wait RealSeconds(float seconds) => new(WaitKind.RealSeconds, seconds);
    /// <summary>Asked once in each frame.</summary>
    public static Wait Until(Func<bool> condition) => new(WaitKind.Until, what: condition);
    public static Wait PhysicsStep => new(WaitKind.Physics);
    /// <summary>After drawing.</summary>
    public static Wait EndOfFrame => new(WaitKind.EndOfFrame);

    /// <summary>Runs the steps as a part of this routine and goes on when they end.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(WaitKind.Steps, what: steps);
    /// <summary>Waits for the end of a routine, tween, scene load or asset. What has ended already costs no frame.</summary>
    public static Wait For(IRunning other) => new(WaitKind.Ending, what: other);
    /// <summary>Waits for another routine to end; stopping this one leaves that one running.</summary>
    public static implicit operator Wait(Routine other) => For(other);
}

/// <summary>A started routine. Ends with its last step, by <see cref="Stop"/>, or when its object is deactivated or destroyed.</summary>
public sealed class Routine : IRunning
{
    internal Component Owner;
    internal Action? Delayed;
    /// <summary>Nobody holds this routine, so the scheduler uses it again after its end.</summary>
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

    /// <summary>Ends the routine. One that stops itself goes on to its next wait.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        stopped = true;
        if (!stepping) Unwind();   // an iterator cannot be disposed while it runs
    }

    /// <summary>Gives a routine that has ended a new owner and new steps.</summary>
    internal Routine Reuse(Component owner, IEnumerator<Wait> newSteps)
    {
        Owner = owner;
        steps = newSteps;
        stopped = false;
        return this;
    }

    /// <summary>Lets go of all that an ended routine refers to.</summary>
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

    /// <summary>Goes on to the next wait. An exception ends the routine and reaches the caller.</summary>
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
        if (steps == null && waiter is { IsRunning: true }) waiter.Scheduled(this);
    }

    /// <summary>False once there is something to wait for.</summary>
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

        // What has ended costs no frame; but who asks for it in an endless loop must not stop the game.
        if (waiting is { Kind: WaitKind.Ending, What: IRunning { IsRunning: false } } && skipped++ < 100) return true;
        if (waiting.What is Routine other) other.waiter ??= this;
        Arm();
        return false;
    }

    /// <summary>The routine it waited for ended: it goes on in the same frame.</summary>
    void Scheduled(Routine ended)
    {
        if (waiting.What != ended || stepping) return;
        Scheduler.Guarded(this, world);
    }

    void Arm()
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

/// <summary>All routines of a world, in the order of starting.</summary>
sealed class Scheduler
{
    readonly List<Routine> running = [];
    readonly Stack<Routine> spare = [];

    public int Count => running.Count;

    /// <summary>A failure in the first stretch ends the routine and reaches whoever started it.</summary>
    public Routine Start(Component owner, IEnumerator<Wait> steps) => Start(new Routine(owner, steps));

    /// <summary>Starts a routine that nobody can hold, so one that has ended can be used again.</summary>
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
            routine.Stop();     // also when its own condition failed
            world.OnError(routine.Owner, e);
        }
    }
}
