using System.Collections.Concurrent;

namespace Kelvara.Engine;

/// <summary>One running game: its objects, clock, physics, navigation and random generator.
/// Needs no window: a test builds one and steps it.</summary>
public sealed class World
{
    [ThreadStatic] static World? current;

    internal readonly List<SceneObject> Roots = [];
    internal readonly List<EngineObject> PendingDestroy = [];
    internal readonly List<Component> Joining = [];
    internal readonly Scheduler Scheduler = new();

    readonly CallList[] calls = [new(0), new(1), new(2)];
    readonly ConcurrentQueue<Action> posted = new();
    readonly Dictionary<Type, object> singles = [];
    double physicsDebt;

    public World(int seed = 0)
    {
        current = this;
        Random = new(seed);
        Physics = new(this);
        Navigation = new(this);
        Tweens = new(this);
        Scenes = new(this);
        Input = new(this);
        Catalogue = new(this);
        Sound = new(this);
        Http = new(this);
    }

    /// <summary>The world being stepped (or last built) on this thread, for static game code.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world on this thread.");

    public Clock Time { get; } = new();
    /// <summary>The random generator for gameplay. Visual effects and sounds must use <see cref="Effects.Random"/> instead.</summary>
    public Rng Random { get; set; }
    public Physics Physics { get; }
    public Navigation Navigation { get; }
    public Tweens Tweens { get; }
    public Scenes Scenes { get; }
    /// <summary>The devices and the action maps that listen to them.</summary>
    public InputSystem Input { get; }
    /// <summary>Access to the display, clipboard, links and folders. The host replaces the headless default with the real one.</summary>
    public Machine Machine { get; set; } = new();
    public SoundSystem Sound { get; }
    /// <summary>Sends web requests. Tests replace it with a scripted server.</summary>
    public Http Http { get; set; }
    /// <summary>The assets that are loaded by name at run time.</summary>
    public AssetCatalogue Catalogue { get; }
    /// <summary>The player's settings. They stay in memory unless the host supplies file-backed ones.</summary>
    public Preferences Preferences { get; set; } = new();
    /// <summary>The objects without a parent.</summary>
    public IReadOnlyList<SceneObject> Objects => Roots;

    internal int PhysicsSteps { get; private set; }
    /// <summary>The part of the last physics step that has not been shown yet, from 0 to 1.</summary>
    internal float StepLeft => 1 - Math.Clamp((float)(physicsDebt / Time.PhysicsDelta), 0, 1);

    /// <summary>False while another window has the keyboard.</summary>
    public bool HasFocus { get; private set; } = true;
    /// <summary>True while the window is minimised.</summary>
    public bool IsPaused { get; private set; }
    /// <summary>True after <see cref="Quit"/>. The host then ends its main loop.</summary>
    public bool HasQuit { get; private set; }

    /// <summary>Called when a callback or coroutine throws; the others keep running. By default it logs the exception.</summary>
    public Action<object, Exception> OnError { get; set; } = Log.Error;

    /// <summary>Raised after the input actions are dispatched. The UI processes its events here.</summary>
    public event Action? AfterInput;
    /// <summary>Raised after the late frame callbacks and before drawing. The UI does its layout here.</summary>
    public event Action? AfterLateFrame;
    /// <summary>Raised when the frame is ready for the host to draw.</summary>
    public event Action? OnDraw;

    /// <summary>Returns this world's single instance of T, creating it on first use. Use it instead of static state.</summary>
    public T Single<T>() where T : class, new()
    {
        if (!singles.TryGetValue(typeof(T), out var one)) singles[typeof(T)] = one = new T();
        return (T)one;
    }

    /// <summary>Puts an object into the active scene, or into the one that is being built.</summary>
    public SceneObject Add(SceneObject o) => Add(o, Scenes.Building ?? Scenes.Active);

    internal SceneObject Add(SceneObject o, Scene scene)
    {
        if (o.Parent != null || o.Owned) throw new InvalidOperationException($"'{o.Name}' already has a place.");
        Roots.Add(o);
        o.RootScene = scene;
        Admit(o);
        return o;
    }

    internal void Admit(SceneObject o)
    {
        o.Enter(this);
        o.Refresh();
    }

    // ---- finding ----

    /// <summary>Returns the first component of a type on an active object, or null.</summary>
    public T? Find<T>() where T : class => FindAll<T>().FirstOrDefault();

    public IEnumerable<T> FindAll<T>() where T : class =>
        Roots.Where(static o => o.ActiveInHierarchy).SelectMany(static o => o.GetInChildren<T>(includeInactive: false));

    /// <summary>Returns the first object with this name under an active root, or null.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var o in Roots) if (o.ActiveInHierarchy && o.Find(name) is { } found) return found;
        return null;
    }

    // ---- running ----

    /// <summary>Advances the world by one frame.</summary>
    public void Step(float seconds)
    {
        // ORDER: the whole game relies on this sequence. Tweens update before coroutines, so that a tween still makes progress when a coroutine
        // restarts it every few frames.
        current = this;
        Time.Advance(seconds);
        Input.Step();
        Raise(AfterInput);
        RunPosted();
        Scenes.Build();
        Join();
        Scenes.Finish();
        StepPhysics();
        Navigation.Step();
        Call(Hook.Frame, static c => c.Frame());
        Tweens.Step(late: false);
        Scheduler.Resume(Phase.Frame);
        Single<Drawing.Drawables>().StepAnimators(Time.Delta);
        Call(Hook.LateFrame, static c => c.LateFrame());
        Tweens.Step(late: true);
        Sound.Step();
        Raise(AfterLateFrame);
        Raise(OnDraw);
        Scheduler.Resume(Phase.EndOfFrame);
        FlushDestroyed();
    }

    /// <summary>Steps whole frames until the given real time has passed.</summary>
    public void Run(double seconds, float frame = 1f / 60)
    {
        double end = Time.RealNow + seconds - frame * 0.5;
        while (Time.RealNow < end) Step(frame);
    }

    /// <summary>Queues an action for the start of the next frame. Other threads use it to pass results to the main thread.</summary>
    public void Post(Action action) => posted.Enqueue(action);

    /// <summary>Notifies all live components that the window gained or lost focus.</summary>
    public void Focus(bool on)
    {
        if (HasFocus == on) return;
        HasFocus = on;
        NotifyAll(on ? static c => c.ApplicationFocus(true) : static c => c.ApplicationFocus(false));
    }

    /// <summary>Notifies all live components that the window was minimised or restored.</summary>
    public void Pause(bool on)
    {
        if (IsPaused == on) return;
        IsPaused = on;
        NotifyAll(on ? static c => c.ApplicationPause(true) : static c => c.ApplicationPause(false));
        if (on) Preferences.Flush();
    }

    /// <summary>Notifies all live components that the program is quitting. Objects remain until <see cref="Clear"/>.</summary>
    public void Quit()
    {
        if (HasQuit) return;
        HasQuit = true;
        NotifyAll(static c => c.ApplicationQuit());
        Preferences.Flush();
    }

    /// <summary>Destroys all objects immediately.</summary>
    public void Clear() => DestroyAll(static _ => true);

    /// <summary>Destroys the matching roots, repeating until their destroy callbacks have spawned no further ones.</summary>
    internal void DestroyAll(Predicate<SceneObject> which)
    {
        while (Roots.Exists(which))
        {
            for (int i = 0; i < Roots.Count; i++) if (which(Roots[i])) Roots[i].Destroy();
            FlushDestroyed();
        }
    }

    void RunPosted()
    {
        for (int left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--) Guard(action, static a => a());
    }

    void Raise(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Guard(listener, static a => a());
    }

    void NotifyAll(Action<Component> hook)
    {
        foreach (var c in FindAll<Component>().ToArray()) if (c.IsLive) Guard(c, hook);
    }

    void StepPhysics()
    {
        if (Time.Delta <= 0) return;
        physicsDebt += Time.Delta;
        int steps = 0;
        for (; physicsDebt > Time.PhysicsDelta - 1e-5 && steps < 5; steps++)
        {
            physicsDebt -= Time.PhysicsDelta;
            PhysicsSteps++;
            Call(Hook.PhysicsStep, static c => c.PhysicsStep());
            Physics.Step();
            Scheduler.Resume(Phase.Physics);
        }
        if (steps == 5) physicsDebt = Math.Min(physicsDebt, Time.PhysicsDelta);
        if (steps == 0) Physics.Step();    // Triggers are checked every frame, so that a hitbox enabled for one frame also hits at high frame rates.
    }

    // ---- callbacks ----

    void Join()
    {
        for (int i = 0; i < Joining.Count; i++)
        {
            var c = Joining[i];
            if (!c.IsLive || c.Joined || c.Object.IsPendingDestroy) continue;
            c.Begin();
            if (!c.IsLive) continue;
            c.Joined = true;
            foreach (var list in calls) if (c.Overrides(list.Hook)) list.Add(c);
        }
        Joining.Clear();
    }

    internal void LeaveLoops(Component c)
    {
        if (!c.Joined) return;
        foreach (var list in calls) if (c.Overrides(list.Hook)) list.Remove(c);
        c.Joined = false;
    }

    void Call(Hook hook, Action<Component> call)
    {
        var list = calls[(int)hook];
        list.Compact();
        for (int i = 0, n = list.Count; i < n; i++)
        {
            try
            {
                for (; i < n; i++) if (list[i] is { } c) call(c);
            }
            catch (Exception e) { OnError(list.Current(i), e); }
        }
    }

    internal void Guard<T>(T who, Action<T> call) where T : class
    {
        try { call(who); }
        catch (Exception e) { OnError(who, e); }
    }

    void FlushDestroyed()
    {
        for (int i = 0; i < PendingDestroy.Count; i++)
        {
            if (PendingDestroy[i] is Component c) c.Remove();
            else if (PendingDestroy[i] is SceneObject { IsDestroyed: false } o) o.Remove();
        }
        PendingDestroy.Clear();
    }
}
