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

    /// <summary>Whether this component is enabled. Its coroutines keep running while it is disabled.</summary>
    public bool Enabled
    {
        get;
        set
        {
            field = value;
            if (created) Sync();
        }
    } = true;

    /// <summary>True when the component is enabled and its object is active in a world's hierarchy.</summary>
    public bool IsLive { get; private set; }

    /// <summary>Lower numbers get their frame callbacks first.</summary>
    protected virtual int Order => 0;
    internal int OrderNumber => Order;

    // The lifecycle callbacks, in the order in which they occur.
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

    internal void PhysicsStep()
    {
        var before = Object.Position;
        OnPhysicsStep();
        Object.EndStep(before);
    }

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

    // ---- coroutines, timers and tweens ----

    /// <summary>Starts a coroutine. It runs immediately up to its first wait.</summary>
    public Routine Run(IEnumerator<Wait> steps) => World.Scheduler.Start(this, steps);

    /// <summary>Like <see cref="Run"/>, but pooled and without a return value. Use it for frequent events such as hits and spawns.</summary>
    public void RunAndForget(IEnumerator<Wait> steps) => World.Scheduler.StartReusable(this, steps);

    public void StopRoutines()
    {
        if (Routines is not { } running) return;
        for (int i = running.Count - 1; i >= 0; i--) running[i].Stop();
    }

    /// <summary>Calls the action once after a delay. Like any coroutine, it is cancelled when the object is deactivated.</summary>
    public Routine After(float seconds, Action action, bool unscaled = false)
    {
        var call = Run(Delayed(unscaled ? Wait.RealSeconds(seconds) : Wait.Seconds(seconds), action));
        call.Delayed = action;
        return call;
    }

    /// <summary>Cancels all pending calls of this action that were scheduled with <see cref="After"/>.</summary>
    public void CancelAfter(Action action)
    {
        if (Routines is not { } running) return;
        for (int i = running.Count - 1; i >= 0; i--) if (running[i].Delayed == action) running[i].Stop();
    }

    /// <summary>Starts a tween that calls apply every frame with the eased progress from 0 to 1.</summary>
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

    // ---- lifecycle ----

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
        // A component that destroys itself in OnCreate, such as a duplicate singleton, is never enabled.
        abandoned = pendingDestroy || Object.IsPendingDestroy && !wasPendingDestroy;
    }

    /// <summary>Updates <see cref="IsLive"/> from the enabled and active flags, calling OnEnable or OnDisable if it changed.</summary>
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

/// <summary>A component's index in each of the three frame callback lists.</summary>
[InlineArray(3)]
struct Slots
{
    int first;
}
