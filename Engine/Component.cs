using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kelvara.Engine;

/// <summary>Behaviour on a scene object. Override only the callbacks you need; the others cost nothing.</summary>
public abstract class Component : EngineObject
{
    internal SceneObject? OwnerOrNull;
    internal Slots Slot;
    internal Hooks Hooks;
    internal List<Routine>? Routines;
    internal bool Joined;
    bool _created, _started;

    public SceneObject Object => OwnerOrNull ?? throw new InvalidOperationException($"{GetType().Name} is on no scene object.");
    public World World => Object.World;
    public Clock Time => World.Time;

    /// <summary>The component's own switch.</summary>
    public bool Enabled { get; set { field = value; if (_created) Sync(); } } = true;

    /// <summary>Enabled, on an object that is active with all its parents, in a world.</summary>
    public bool IsLive { get; private set; }

    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnPhysicsStep() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }
    protected virtual void OnTriggerEnter(Collider other) { }
    protected virtual void OnTriggerExit(Collider other) { }

    internal void PhysicsStep() => OnPhysicsStep();
    internal void Frame() => OnFrame();
    internal void LateFrame() => OnLateFrame();
    internal void Trigger(Collider other, bool entered) { if (entered) OnTriggerEnter(other); else OnTriggerExit(other); }

    public Routine Run(IEnumerator<Wait> steps) => World.Scheduler.Start(this, steps);
    public Routine After(float seconds, Action action, bool unscaled = false) => Run(Delayed(unscaled ? Wait.RealSeconds(seconds) : Wait.Seconds(seconds), action));
    public Routine Tween(float seconds, Action<float> apply, Ease ease = Ease.Linear, bool unscaled = false) => Run(Tweening(seconds, apply, ease, unscaled));

    public void StopRoutines()
    {
        if (Routines is { } r) for (int i = r.Count - 1; i >= 0; i--) r[i].Stop();
    }

    static IEnumerator<Wait> Delayed(Wait wait, Action action) { yield return wait; action(); }

    IEnumerator<Wait> Tweening(float seconds, Action<float> apply, Ease ease, bool unscaled)
    {
        for (float t = 0; t < seconds; t += unscaled ? Time.RealDelta : Time.Delta)
        {
            apply(Eases.Apply(ease, t / seconds));
            yield return Wait.Frame;
        }
        apply(Eases.Apply(ease, 1));
    }

    internal void Create()
    {
        if (_created) return;
        _created = true;
        Hooks = HookTable.Of(GetType());
        if (this is Collider) Object.ColliderCount++;
        World.Guard(this, static c => c.OnCreate());
    }

    /// <summary>Brings the live state in line with the switches, calling OnEnable or OnDisable on a change.</summary>
    internal void Sync()
    {
        bool now = _created && Enabled && !IsDestroyed && Object.ActiveInHierarchy;
        if (now == IsLive) { if (!Object.ActiveInHierarchy) StopRoutines(); return; }
        IsLive = now;
        if (now) { World.Joining.Add(this); World.Guard(this, static c => c.OnEnable()); }
        else
        {
            World.LeaveLoops(this);
            World.Guard(this, static c => c.OnDisable());
            if (!Object.ActiveInHierarchy) StopRoutines();
        }
    }

    internal void Begin()
    {
        if (_started) return;
        _started = true;
        World.Guard(this, static c => c.OnStart());
    }

    internal void Finish()
    {
        StopRoutines();
        if (_created) World.Guard(this, static c => c.OnDestroy());
        IsDestroyed = true;
    }

    /// <summary>Which callbacks a component type overrides; looked up once for each type.</summary>
    static class HookTable
    {
        static readonly ConcurrentDictionary<Type, Hooks> Known = new();
        public static Hooks Of(Type type) => Known.GetOrAdd(type, static t =>
            (Has(t, nameof(Component.OnPhysicsStep)) ? Hooks.PhysicsStep : 0) |
            (Has(t, nameof(Component.OnFrame)) ? Hooks.Frame : 0) |
            (Has(t, nameof(Component.OnLateFrame)) ? Hooks.LateFrame : 0));
        static bool Has(Type t, string name) =>
            t.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType != typeof(Component);
    }
}

[Flags] enum Hooks : byte { PhysicsStep = 1, Frame = 2, LateFrame = 4 }

[InlineArray(3)] struct Slots { int _0; }
