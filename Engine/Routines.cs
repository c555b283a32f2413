namespace Kelvara.Engine;

enum Phase : byte { Frame, Physics, EndOfFrame }
enum WaitKind : byte { Frames, Seconds, RealSeconds, Until, Routine, Steps, Physics, EndOfFrame }

/// <summary>What a routine waits for; <c>yield return</c> one. A value: yielding allocates nothing.</summary>
public readonly struct Wait
{
    internal readonly WaitKind Kind;
    internal readonly float Amount;
    internal readonly object? What;
    Wait(WaitKind kind, float amount = 0, object? what = null) => (Kind, Amount, What) = (kind, amount, what);

    public static Wait Frame => default;
    public static Wait Frames(int count) => new(WaitKind.Frames, count);
    public static Wait Seconds(float seconds) => new(WaitKind.Seconds, seconds);
    public static Wait RealSeconds(float seconds) => new(WaitKind.RealSeconds, seconds);
    public static Wait Until(Func<bool> condition) => new(WaitKind.Until, what: condition);
    public static Wait PhysicsStep => new(WaitKind.Physics);
    public static Wait EndOfFrame => new(WaitKind.EndOfFrame);
    /// <summary>Runs the steps as a part of this routine and goes on when they end.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(WaitKind.Steps, what: steps);
    /// <summary>Waits for another routine to end; stopping this one leaves that one running.</summary>
    public static implicit operator Wait(Routine other) => new(WaitKind.Routine, what: other);
}

/// <summary>A started routine. Ends with its last step, by <see cref="Stop"/>, or when its object is deactivated or destroyed.</summary>
public sealed class Routine
{
    internal readonly Component Owner;
    readonly World _world;
    IEnumerator<Wait>? _steps;
    Stack<IEnumerator<Wait>>? _outer;
    internal Wait Waiting;
    double _due;
    long _frame;
    bool _stepping, _stopped;

    internal Routine(Component owner, IEnumerator<Wait> steps) => (Owner, _world, _steps) = (owner, owner.World, steps);

    public bool IsRunning => _steps != null && !_stopped;

    /// <summary>Ends the routine now; its finally blocks run, innermost first.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        _stopped = true;
        if (!_stepping) Unwind();   // an iterator cannot be disposed while it runs
    }

    internal bool IsDue(Phase phase) => Waiting.Kind switch
    {
        WaitKind.Physics => phase == Phase.Physics,
        WaitKind.EndOfFrame => phase == Phase.EndOfFrame,
        _ when phase != Phase.Frame || _world.Time.Frame <= _frame => false,
        WaitKind.Frames => _world.Time.Frame >= _due,
        WaitKind.Seconds => _world.Time.Now >= _due,
        WaitKind.RealSeconds => _world.Time.RealNow >= _due,
        WaitKind.Until => ((Func<bool>)Waiting.What!)(),
        _ => !((Routine)Waiting.What!).IsRunning,
    };

    internal void Advance()
    {
        _stepping = true;
        try
        {
            while (_steps != null && !_stopped)
            {
                if (_steps.MoveNext())
                {
                    Waiting = _steps.Current;
                    if (Waiting.Kind != WaitKind.Steps) { Arm(); break; }
                    (_outer ??= new()).Push(_steps);
                    _steps = (IEnumerator<Wait>)Waiting.What!;
                }
                else
                {
                    _steps.Dispose();
                    _steps = _outer is { Count: > 0 } ? _outer.Pop() : null;
                }
            }
        }
        catch (Exception e) when (_world.OnError != null) { _stopped = true; _world.OnError(this, e); }
        finally { _stepping = false; if (_stopped) Unwind(); }
    }

    void Arm()
    {
        var t = _world.Time;
        _frame = t.Frame;
        _due = Waiting.Kind switch
        {
            WaitKind.Frames => t.Frame + Math.Max(1, Waiting.Amount),
            WaitKind.Seconds => t.Now + Waiting.Amount - 1e-6,
            WaitKind.RealSeconds => t.RealNow + Waiting.Amount - 1e-6,
            _ => 0,
        };
    }

    void Unwind()
    {
        for (; _steps != null; _steps = _outer is { Count: > 0 } ? _outer.Pop() : null) _steps.Dispose();
    }
}

sealed class Scheduler
{
    readonly List<Routine> _running = [];
    public int Count => _running.Count;

    public Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var r = new Routine(owner, steps);
        if (!owner.Object.ActiveInHierarchy)
        {
            owner.World.OnWarning?.Invoke($"[{owner.GetType().Name}] '{owner.Object.Name}' is inactive: its routine was not started.");
            r.Stop();
            return r;
        }
        (owner.Routines ??= []).Add(r);
        _running.Add(r);
        r.Advance();
        return r;
    }

    public void Resume(Phase phase)
    {
        int kept = 0, n = _running.Count;
        for (int i = 0; i < n; i++)
        {
            var r = _running[i];
            if (r.IsRunning && r.IsDue(phase)) r.Advance();
            if (r.IsRunning) _running[kept++] = r; else r.Owner.Routines!.Remove(r);
        }
        if (kept < n) _running.RemoveRange(kept, n - kept);
    }
}
