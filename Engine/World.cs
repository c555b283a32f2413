namespace Kelvara.Engine;

/// <summary>One running scene graph with its clock, physics, navigation and random generator.
/// Needs no window: a test builds one and steps it.</summary>
public sealed class World
{
    [ThreadStatic] static World? _current;
    /// <summary>The world being stepped (or last built) on this thread, for static game code.</summary>
    public static World Current => _current ?? throw new InvalidOperationException("No world on this thread.");

    readonly CallList _physicsStep = new(0), _frame = new(1), _lateFrame = new(2);
    double _physicsDebt;
    internal readonly List<SceneObject> Roots = [], Doomed = [];
    internal readonly List<Component> Joining = [];
    internal readonly Scheduler Scheduler;

    public World(int seed = 0)
    {
        _current = this;
        Random = new(seed);
        Scheduler = new();
        Physics = new();
        Navigation = new(this);
    }

    public Clock Time { get; } = new();
    public IReadOnlyList<SceneObject> Objects => Roots;
    public Rng Random { get; }
    public Physics Physics { get; }
    public Navigation Navigation { get; }
    readonly Dictionary<Type, object> _singles = [];
    /// <summary>This world's one T, made on first use: the place for what would otherwise be static state.</summary>
    public T Single<T>() where T : class, new() =>
        (T)(_singles.TryGetValue(typeof(T), out var o) ? o : _singles[typeof(T)] = new T());

    /// <summary>Called for an exception out of a callback or routine. Tests leave it null: the exception goes through.</summary>
    public Action<object, Exception>? OnError { get; set; }

    public Action<string>? OnWarning { get; set; }

    /// <summary>Between routines and late steps: tweens.</summary>
    public event Action? AfterRoutines;
    /// <summary>Between late steps and end-of-frame waits: layout, then drawing.</summary>
    public event Action? AfterLateFrame;

    public SceneObject Add(SceneObject o)
    {
        if (o.Parent != null || o.Owner != null) throw new InvalidOperationException($"'{o.Name}' already has a place.");
        Roots.Add(o);
        Admit(o);
        return o;
    }

    internal void Admit(SceneObject o) { o.Enter(this); o.CreateParts(); o.Refresh(); }

    /// <summary>Advances the world by one frame; see the ordering contract.</summary>
    public void Step(float seconds)
    {
        _current = this;
        Time.Advance(seconds);
        Join();
        for (_physicsDebt += Time.Delta; _physicsDebt > Time.PhysicsDelta - 1e-5; _physicsDebt -= Time.PhysicsDelta)
        {
            Call(_physicsStep, static c => c.PhysicsStep());
            Physics.Step(this);
            Scheduler.Resume(Phase.Physics);
        }
        Call(_frame, static c => c.Frame());
        Scheduler.Resume(Phase.Frame);
        AfterRoutines?.Invoke();
        Navigation.Step();
        Single<Drawing.Drawables>().StepAnimators(Time.Delta);
        Call(_lateFrame, static c => c.LateFrame());
        AfterLateFrame?.Invoke();
        Scheduler.Resume(Phase.EndOfFrame);
        Bury();
    }

    /// <summary>Steps whole frames until the given time has passed.</summary>
    public void Run(double seconds, float frame = 1f / 60)
    {
        for (double end = Time.RealNow + seconds - frame * 0.5; Time.RealNow < end;) Step(frame);
    }

    /// <summary>Destroys everything at once, as at the end of a frame.</summary>
    public void Clear()
    {
        while (Roots.Count > 0) { for (int i = 0; i < Roots.Count; i++) Roots[i].Destroy(); Bury(); }
    }

    void Join()
    {
        for (int i = 0; i < Joining.Count; i++)
        {
            var c = Joining[i];
            if (!c.IsLive || c.Joined) continue;
            c.Begin();
            if (!c.IsLive) continue;
            c.Joined = true;
            if ((c.Hooks & Hooks.PhysicsStep) != 0) _physicsStep.Add(c);
            if ((c.Hooks & Hooks.Frame) != 0) _frame.Add(c);
            if ((c.Hooks & Hooks.LateFrame) != 0) _lateFrame.Add(c);
        }
        Joining.Clear();
    }

    internal void LeaveLoops(Component c)
    {
        if (!c.Joined) return;
        if ((c.Hooks & Hooks.PhysicsStep) != 0) _physicsStep.Remove(c);
        if ((c.Hooks & Hooks.Frame) != 0) _frame.Remove(c);
        if ((c.Hooks & Hooks.LateFrame) != 0) _lateFrame.Remove(c);
        c.Joined = false;
    }

    void Call(CallList list, Action<Component> hook)
    {
        list.Compact();
        for (int i = 0, n = list.Count; i < n; i++)
        {
            try { for (; i < n; i++) if (list[i] is { } c) hook(c); }
            catch (Exception e) when (OnError != null) { OnError(list[i]!, e); }
        }
    }

    internal void Guard(Component c, Action<Component> hook)
    {
        try { hook(c); }
        catch (Exception e) when (OnError != null) { OnError(c, e); }
    }

    void Bury()
    {
        for (int i = 0; i < Doomed.Count; i++)
        {
            var o = Doomed[i];
            if (o.IsDestroyed) continue;
            o.Dying = true;
            o.Refresh();
            o.Leave();
            o.SetParent(null, keepPlace: false);
            Roots.Remove(o);
        }
        Doomed.Clear();
    }
}

/// <summary>Live components of one callback, in the order in which they joined.</summary>
sealed class CallList(int kind)
{
    Component?[] _items = new Component?[64];
    int _holes;
    public int Count { get; private set; }
    public Component? this[int i] => _items[i];

    public void Add(Component c)
    {
        if (Count == _items.Length) Array.Resize(ref _items, Count * 2);
        c.Slot[kind] = Count;
        _items[Count++] = c;
    }

    public void Remove(Component c) { _items[c.Slot[kind]] = null; _holes++; }

    public void Compact()
    {
        if (_holes * 4 < Count) return;
        int n = 0;
        for (int i = 0; i < Count; i++) if (_items[i] is { } c) { c.Slot[kind] = n; _items[n++] = c; }
        Array.Clear(_items, n, Count - n);
        (Count, _holes) = (n, 0);
    }
}
