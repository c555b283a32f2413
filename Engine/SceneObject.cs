using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Kelvara.Engine;

/// <summary>Anything that can be destroyed while others still hold a reference to it.</summary>
public abstract class EngineObject
{
    public bool IsDestroyed { get; internal set; }
}

public static class Liveness
{
    /// <summary>The object itself, or null when it is null or destroyed: <c>target.Alive()?.Hit()</c>.</summary>
    public static T? Alive<T>(this T? o) where T : class => o is EngineObject { IsDestroyed: true } ? null : o;

    /// <summary>The same as a test: <c>if (target.IsAlive()) …</c></summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? o) => o is { IsDestroyed: false };
}

/// <summary>What gives an object its place and size where a 3D place does not fit: a UI element.</summary>
public interface IPlaced { void OnChildrenChanged(); }

/// <summary>A named place in the scene that carries components and child objects.
/// Inert data until it is added to a <see cref="World"/>.</summary>
public sealed class SceneObject(string name, int layer = 0) : EngineObject, IEnumerable<SceneObject>
{
    internal readonly List<Component> Parts = [];
    internal readonly List<SceneObject> Kids = [];
    internal World? Owner;
    internal bool DestroyQueued, Dying;
    SceneObject? _parent;
    bool _active = true, _stale = true;
    Vector3 _localPosition, _localScale = Vector3.One, _position, _scale;
    Quaternion _localRotation = Quaternion.Identity, _rotation;

    public string Name { get; set; } = name;
    public int Layer { get; set { field = value; Moved(); } } = layer;
    public bool Owned => Owner != null;
    public World World => Owner ?? throw new InvalidOperationException($"'{Name}' is not in a world.");

    // ---- building ----
    public T Add<T>(T component) where T : Component
    {
        if (component.OwnerOrNull != null) throw new InvalidOperationException($"{typeof(T).Name} already belongs to '{component.Object.Name}'.");
        component.OwnerOrNull = this;
        Parts.Add(component);
        if (Owner != null) { component.Create(); component.Sync(); }
        return component;
    }

    public SceneObject Add(SceneObject child) { child.SetParent(this, keepPlace: false); return child; }

    public T? Get<T>() where T : class
    {
        foreach (var c in Parts) if (c is T t) return t;
        return null;
    }

    public T Require<T>() where T : class => Get<T>() ?? throw new InvalidOperationException($"'{Name}' has no {typeof(T).Name}.");

    public T? GetInParents<T>() where T : class
    {
        for (var o = this; o != null; o = o._parent) if (o.Get<T>() is { } t) return t;
        return null;
    }

    public IEnumerable<T> GetInChildren<T>() where T : class
    {
        foreach (var c in Parts) if (c is T t) yield return t;
        foreach (var k in Kids) foreach (var t in k.GetInChildren<T>()) yield return t;
    }

    public IReadOnlyList<SceneObject> Children => Kids;
    public ReadOnlySpan<SceneObject> ChildSpan => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Kids);
    public IReadOnlyList<Component> Components => Parts;
    public IPlaced? Placed { get; set; }

    /// <summary>The place among its siblings: order of layout and of drawing.</summary>
    public int SiblingIndex
    {
        get => _parent?.Kids.IndexOf(this) ?? 0;
        set
        {
            if (_parent is not { } p) return;
            p.Kids.Remove(this);
            p.Kids.Insert(Math.Clamp(value, 0, p.Kids.Count), this);
            p.Placed?.OnChildrenChanged();
        }
    }
    public IEnumerator<SceneObject> GetEnumerator() => Kids.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => Kids.GetEnumerator();

    // ---- activity ----
    public bool Active { get => _active; set { if (_active != value) { _active = value; Refresh(); _parent?.Placed?.OnChildrenChanged(); } } }
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>Removes the object, its components and children at the end of this frame.</summary>
    public void Destroy() { if (Owner != null && !DestroyQueued && !IsDestroyed) { DestroyQueued = true; Owner.Doomed.Add(this); } }

    internal void Refresh()
    {
        bool now = _active && !Dying && Owner != null && (_parent?.ActiveInHierarchy ?? true);
        if (now == ActiveInHierarchy) return;
        ActiveInHierarchy = now;
        for (int i = 0; i < Parts.Count; i++) Parts[i].Sync();
        for (int i = 0; i < Kids.Count; i++) Kids[i].Refresh();
    }

    internal void Enter(World world)
    {
        Owner = world;
        foreach (var k in Kids) k.Enter(world);
    }

    internal void CreateParts()
    {
        for (int i = 0; i < Parts.Count; i++) Parts[i].Create();
        for (int i = 0; i < Kids.Count; i++) Kids[i].CreateParts();
    }

    internal void Leave()
    {
        for (int i = 0; i < Kids.Count; i++) Kids[i].Leave();
        for (int i = 0; i < Parts.Count; i++) Parts[i].Finish();
        IsDestroyed = true;
    }

    // ---- place ----
    public SceneObject? Parent { get => _parent; set => SetParent(value, keepPlace: true); }

    public void SetParent(SceneObject? parent, bool keepPlace)
    {
        for (var o = parent; o != null; o = o._parent) if (o == this) throw new InvalidOperationException($"'{Name}' cannot be its own ancestor.");
        if (parent != null && Owner != null && parent.Owner != Owner) throw new InvalidOperationException($"'{parent.Name}' is not in the world of '{Name}'.");
        var (p, r) = keepPlace ? (Position, Rotation) : default;
        _parent?.Kids.Remove(this);
        _parent?.Placed?.OnChildrenChanged();
        if (_parent == null) Owner?.Roots.Remove(this);
        _parent = parent;
        if (parent != null) { parent.Kids.Add(this); parent.Placed?.OnChildrenChanged(); }
        else
        {
            Owner?.Roots.Add(this);
        }

        Moved();
        if (keepPlace) { Position = p; Rotation = r; }
        if (parent?.Owner is { } w && Owner == null) w.Admit(this); else Refresh();
    }

    public Vector3 LocalPosition { get => _localPosition; set { _localPosition = value; Moved(); } }
    public Quaternion LocalRotation { get => _localRotation; set { _localRotation = value; Moved(); } }
    public Vector3 LocalScale { get => _localScale; set { _localScale = value; Moved(); } }
    public Vector3 Scale { get { Settle(); return _scale; } }

    public Vector3 Position
    {
        get { Settle(); return _position; }
        set => LocalPosition = _parent == null ? value
            : Vector3.Transform(value - _parent.Position, Quaternion.Conjugate(_parent.Rotation)) / _parent.Scale;
    }

    public Quaternion Rotation
    {
        get { Settle(); return _rotation; }
        set => LocalRotation = _parent == null ? value : Quaternion.Conjugate(_parent.Rotation) * value;
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    void Settle()
    {
        if (!_stale) return;
        if (_parent is { } p)
        {
            p.Settle();
            _rotation = p._rotation * _localRotation;
            _scale = p._scale * _localScale;
            _position = p._position + Vector3.Transform(p._scale * _localPosition, p._rotation);
        }
        else
        {
            (_position, _rotation, _scale) = (_localPosition, _localRotation, _localScale);
        }

        _stale = false;
    }

    internal int ColliderCount;

    void Moved()
    {
        if (ColliderCount > 0) foreach (var c in Parts) if (c is Collider col) col.Touch();
        if (_stale) return;
        _stale = true;
        foreach (var k in Kids) k.Moved();
    }
}
