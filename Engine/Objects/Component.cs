using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kelvara.Engine;

/// <summary>Behaviour on a scene object. Override only the callbacks you need; the others cost nothing.</summary>
public abstract class Component : EngineObject
{
    internal SceneObject? OwnerOrNull;
    internal Slots Slot;
    internal List<Routine>? Routines;
    internal bool Joined;
    bool created, started, abandoned, pendingDestroy;
    byte hooks;

    public SceneObject Object => OwnerOrNull ?? throw new InvalidOperationException($"{GetType().Name} is on no scene object.");
    public World World => Object.World;
    public Clock Time => World.Time;

    /// <summary>The component's own switch. Routines run on when it is off.</summary>
    public bool Enabled
    {
        get;
        set
        {
            field = value;
            if (created) Sync();
        }
    } = true;

    /// <summary>Enabled, on an object that is active with all its parents, in a world.</summary>
    public bool IsLive { get; private set; }

    /// <summary>Lower numbers get their frame callbacks first.</summary>
    protected virtual int Order => 0;
    internal int OrderNumber => Order;

    // In the order of a life.
    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnPhysicsStep() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    protected virtual void OnTriggerEnter(Collider other) { }
    protected virtual void OnTriggerExit(Collider other) { }
    protected virtual void OnApplicationFocus(bool focused) { }
    protected virtual void OnApplicationPause(bool paused) { }
    protected virtual void OnApplicationQuit() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    internal void PhysicsStep() => OnPhysicsStep();
    internal void Frame() => OnFrame();
    internal void LateFrame() => OnLateFrame();
    internal void TriggerEnter(Collider other) => OnTriggerEnter(other);
    internal void TriggerExit(Collider other) => OnTriggerExit(other);
    internal void ApplicationFocus(bool focused) => OnApplicationFocus(focused);
    internal void ApplicationPause(bool paused) => OnApplicationPause(paused);
    internal void ApplicationQuit() => OnApplicationQuit();

    /// <summary>Removes this component alone at the end of the frame.</summary>
    public void Destroy()
    {
        if (pendingDestroy || IsDestroyed) return;
        pendingDestroy = true;
        if (Object.Owner is { } world) world.PendingDestroy.Add(this); else Remove();
    }

    // ---- what takes time ----

    /// <summary>Starts a routine. Its first stretch runs now, up to the first wait.</summary>
    public Routine Run(IEnumerator<Wait> steps) => World.Scheduler.Start(this, steps);

    /// <summary>Like <see cref="Run"/>, but without a routine to hold, which makes less garbage. For what happens at every hit or spawn.</summary>
    public void RunAndForget(IEnumerator<Wait> steps) => World.Scheduler.StartReusable(this, steps);

    public void StopRoutines()
    {
        if (Routines is not { } running) return;
        for (int i = running.Count - 1; i >= 0; i--) running[i].Stop();
    }

    /// <summary>Calls the action once, later. Ends with the object's activity, like every routine.</summary>
    public Routine After(float seconds, Action action, bool unscaled = false)
    {
        var call = Run(Delayed(unscaled ? Wait.RealSeconds(seconds) : Wait.Seconds(seconds), action));
        call.Delayed = action;
        return call;
    }

    /// <summary>Takes back every call of this action that <see cref="After"/> still holds.</summary>
    public void CancelAfter(Action action)
    {
        if (Routines is not { } running) return;
        for (int i = running.Count - 1; i >= 0; i--) if (running[i].Delayed == action) running[i].Stop();
    }

    /// <summary>Calls apply in each frame with what the ease makes of 0 to 1.</summary>
    public Tween Tween(float seconds, Action<float> apply, Ease ease = Ease.Linear, bool unscaled = false)
    {
        var tween = World.Tweens.Start(this, seconds, apply).Ease(ease);
        return unscaled ? tween.Unscaled() : tween;
    }

    static IEnumerator<Wait> Delayed(Wait wait, Action action)
    {
        yield return wait;
        action();
    }

    // ---- life ----

    internal bool CanRun => Object.ActiveInHierarchy && !abandoned;

    internal bool Overrides(Hook hook) => (hooks >> (int)hook & 1) != 0;

    internal void Create()
    {
        if (created || IsDestroyed) return;
        created = true;
        hooks = HookTable.Of(GetType());
        if (this is Collider) Object.ColliderCount++;
        bool wasPendingDestroy = Object.IsPendingDestroy;
        World.Guard(this, static c => c.OnCreate());
        abandoned = pendingDestroy || Object.IsPendingDestroy && !wasPendingDestroy;    // a second singleton that took itself away never gets enabled
    }

    /// <summary>Brings the live state in line with the switches, calling OnEnable or OnDisable on a change.</summary>
    internal void Sync()
    {
        bool inScene = Object.ActiveInHierarchy;
        bool now = created && Enabled && inScene && !IsDestroyed && !abandoned;
        if (now != IsLive)
        {
            IsLive = now;
            if (now)
            {
                World.Joining.Add(this);
                World.Guard(this, static c => c.OnEnable());
            }
            else
            {
                World.LeaveLoops(this);
                World.Guard(this, static c => c.OnDisable());
            }
        }
        if (!Object.ActiveInHierarchy) StopRoutines();
    }

    internal void Begin()
    {
        if (started) return;
        started = true;
        World.Guard(this, static c => c.OnStart());
    }

    internal void Remove()
    {
        if (IsDestroyed) return;
        abandoned = true;
        if (created) Sync();
        Finish();
        Object.Parts.Remove(this);
    }

    internal void Finish()
    {
        if (IsDestroyed) return;
        StopRoutines();
        if (created) World.Guard(this, static c => c.OnDestroy());
        IsDestroyed = true;
    }

    /// <summary>Which frame callbacks a component type overrides; looked up once for each type.</summary>
    static class HookTable
    {
        static readonly ConcurrentDictionary<Type, byte> known = new();
        static readonly string[] names = [nameof(OnPhysicsStep), nameof(OnFrame), nameof(OnLateFrame)];

        public static byte Of(Type type) => known.GetOrAdd(type, static t =>
        {
            int bits = 0;
            for (int i = 0; i < names.Length; i++) if (IsOverridden(t, names[i])) bits |= 1 << i;
            return (byte)bits;
        });

        static bool IsOverridden(Type type, string name) =>
            type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType != typeof(Component);
    }
}

/// <summary>Its places in the lists of the frame loop.</summary>
[InlineArray(3)]
struct Slots
{
    int first;
}
