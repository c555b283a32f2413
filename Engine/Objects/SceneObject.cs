using System.Collections;
using System.Runtime.InteropServices;

namespace Kelvara.Engine;

/// <summary>Implemented by UI elements, which position their scene object by layout instead of by a 3D transform.</summary>
public interface IPlaced
{
    void OnChildrenChanged();
}

/// <summary>A named node of the scene with a transform, components and child
/// objects. No callbacks run until it is added to a <see cref="World"/>.</summary>
public sealed class SceneObject(string name, int layer = Layers.Default) : EngineObject, IEnumerable<SceneObject>
{
    internal readonly List<Component> Parts = [];
    internal readonly List<SceneObject> Kids = [];
    internal World? Owner;
    internal Scene? RootScene;
    internal int ColliderCount;
    /// <summary>Counts how often the object was deactivated. Tweens compare it to detect that they must stop.</summary>
    internal int Deactivations;

    bool pendingDestroy, dying;
    SceneObject? parent;
    bool active = true, stale = true;
    Vector3 localPosition, localScale = Vector3.One, position, scale;
    Quaternion localRotation = Quaternion.Identity, rotation;
    Vector3 stepWay, stepEnd;    // What the last physics step that moved the object did to its position.
    int movingStep;

    public string Name { get; set; } = name;
    public string Tag { get; set; } = "";
    public int Layer
    {
        get;
        set
        {
            field = value;
            Moved();
        }
    } = layer;
    public bool Owned => Owner != null;
    public World World => Owner ?? throw new InvalidOperationException($"'{Name}' is not in a world.");
    /// <summary>The scene that the object is unloaded with, or null outside a world.</summary>
    public Scene? Scene => Root.RootScene;
    public SceneObject Root => parent?.Root ?? this;

    // ---- building ----

    public T Add<T>(T component) where T : Component
    {
        if (component.OwnerOrNull is { } other) throw new InvalidOperationException($"{typeof(T).Name} already belongs to '{other.Name}'.");
        component.OwnerOrNull = this;
        Parts.Add(component);
        if (ActiveInHierarchy)
        {
            component.Create();
            component.Sync();
        }
        return component;
    }

    public SceneObject Add(SceneObject child)
    {
        child.SetParent(this, keepPlace: false);
        return child;
    }

    // ---- finding ----

    /// <summary>Returns the first component of a class or interface, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var c in Parts) if (c is T t) return t;
        return null;
    }

    public T Require<T>() where T : class => Get<T>() ?? throw new InvalidOperationException($"'{Name}' has no {typeof(T).Name}.");

    public T? GetInParents<T>() where T : class
    {
        for (var o = this; o != null; o = o.parent) if (o.Get<T>() is { } t) return t;
        return null;
    }

    /// <summary>Returns the matching components of this object first, then those of all its descendants.</summary>
    public IEnumerable<T> GetInChildren<T>(bool includeInactive = true) where T : class
    {
        foreach (var c in Parts) if (c is T t) yield return t;
        foreach (var k in Kids)
        {
            if (!includeInactive && !k.ActiveInHierarchy) continue;
            foreach (var t in k.GetInChildren<T>(includeInactive)) yield return t;
        }
    }

    /// <summary>Returns the first object with this name, searching this object and then its descendants, or null.</summary>
    public SceneObject? Find(string name)
    {
        if (Name == name) return this;
        foreach (var k in Kids) if (k.Find(name) is { } found) return found;
        return null;
    }

    public IReadOnlyList<SceneObject> Children => Kids;
    public ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(Kids);
    public IReadOnlyList<Component> Components => Parts;
    public IPlaced? Placed { get; set; }

    /// <summary>The index among its siblings, which determines layout and drawing order.</summary>
    public int SiblingIndex
    {
        get => parent?.Kids.IndexOf(this) ?? 0;
        set
        {
            if (parent is not { } p) return;
            p.Kids.Remove(this);
            p.Kids.Insert(Math.Clamp(value, 0, p.Kids.Count), this);
            p.Placed?.OnChildrenChanged();
        }
    }

    public IEnumerator<SceneObject> GetEnumerator() => Kids.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => Kids.GetEnumerator();

    // ---- activity ----

    /// <summary>The object's own active flag. Changing it immediately runs the
    /// enable or disable callbacks of the object and its descendants.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            Refresh();
            parent?.Placed?.OnChildrenChanged();
        }
    }

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>Removes the object, its components and children at the end of this frame.</summary>
    public void Destroy()
    {
        if (pendingDestroy || IsDestroyed) return;
        pendingDestroy = true;
        if (Owner != null) Owner.PendingDestroy.Add(this); else Finish();
    }

    /// <summary>Makes the object's root and all its descendants survive scene loads.</summary>
    public void KeepAcrossScenes() => Root.RootScene = World.Scenes.Persistent;

    /// <summary>True if this object or an ancestor will be destroyed at the end of this frame.</summary>
    public bool IsPendingDestroy => pendingDestroy || parent is { IsPendingDestroy: true };

    internal void Enter(World world)
    {
        Owner = world;
        foreach (var k in Kids) k.Enter(world);
    }

    /// <summary>Updates the active state of the subtree. All components are created before any of them is enabled.</summary>
    internal void Refresh()
    {
        bool now = active && !dying && Owner != null && (parent?.ActiveInHierarchy ?? true);
        if (now == ActiveInHierarchy) return;
        Mark(now);
        if (now) CreateParts();
        SyncParts();
    }

    void Mark(bool now)
    {
        if (now == ActiveInHierarchy) return;
        ActiveInHierarchy = now;
        if (!now) Deactivations++;
        foreach (var k in Kids) k.Mark(now && k.active && !k.dying);
    }

    void CreateParts()
    {
        for (int i = 0; i < Parts.Count && ActiveInHierarchy; i++) Parts[i].Create();
        for (int i = 0; i < Kids.Count && ActiveInHierarchy; i++) Kids[i].CreateParts();
    }

    void SyncParts()
    {
        for (int i = 0; i < Parts.Count; i++) Parts[i].Sync();
        for (int i = 0; i < Kids.Count; i++) Kids[i].SyncParts();
    }

    /// <summary>Disables the subtree, then destroys it with the children first.</summary>
    internal void Remove()
    {
        dying = true;
        Refresh();
        Finish();
        var world = Owner!;
        SetParent(null, keepPlace: false);
        world.Roots.Remove(this);
    }

    void Finish()
    {
        for (int i = 0; i < Kids.Count; i++) Kids[i].Finish();
        for (int i = 0; i < Parts.Count; i++) Parts[i].Finish();
        IsDestroyed = true;
    }

    // ---- transform ----

    public SceneObject? Parent { get => parent; set => SetParent(value, keepPlace: true); }

    /// <summary>Sets the parent; null makes the object a root of its scene. With keepPlace it keeps its world position and rotation.</summary>
    public void SetParent(SceneObject? value, bool keepPlace)
    {
        CheckParent(value);
        var (p, r) = keepPlace ? (Position, Rotation) : default;
        var scene = Scene;
        LeaveSiblings();
        parent = value;
        if (value != null)
        {
            value.Kids.Add(this);
            value.Placed?.OnChildrenChanged();
        }
        else
        {
            RootScene = scene;
            Owner?.Roots.Add(this);
        }

        Moved();
        if (keepPlace)
        {
            Position = p;
            Rotation = r;
        }
        if (value?.Owner is { } world && Owner == null) world.Admit(this); else Refresh();
    }

    void CheckParent(SceneObject? value)
    {
        for (var o = value; o != null; o = o.parent)
            if (o == this) throw new InvalidOperationException($"'{Name}' cannot be its own ancestor.");
        if (value != null && Owner != null && value.Owner != Owner)
            throw new InvalidOperationException($"'{value.Name}' is not in the world of '{Name}'.");
    }

    void LeaveSiblings()
    {
        if (parent == null)
        {
            Owner?.Roots.Remove(this);
            return;
        }
        parent.Kids.Remove(this);
        parent.Placed?.OnChildrenChanged();
    }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (CheckFinite(Maths.IsFinite(value)))
            {
                localPosition = value;
                Moved();
            }
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (CheckFinite(float.IsFinite(value.LengthSquared())))
            {
                localRotation = value;
                Moved();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (CheckFinite(Maths.IsFinite(value)))
            {
                localScale = value;
                Moved();
            }
        }
    }

    /// <summary>The local rotation as Euler angles in degrees.</summary>
    public Vector3 LocalAngles { get => Maths.EulerOf(localRotation); set => LocalRotation = Maths.Euler(value); }

    public Vector3 Scale
    {
        get
        {
            UpdateTransform();
            return scale;
        }
    }

    public Vector3 Position
    {
        get
        {
            UpdateTransform();
            return position;
        }
        set => LocalPosition = parent == null ? value : parent.ToLocal(value);
    }

    /// <summary>Where the object is drawn. What moves in physics steps glides from one to the next, so that it looks smooth at any frame rate.</summary>
    public Vector3 DrawnPosition => Position - Lag;

    /// <summary>How far the object is drawn behind its position.</summary>
    internal Vector3 Lag => movingStep > 0 && movingStep == Owner?.PhysicsSteps && stepEnd == Position ? stepWay * Owner.StepLeft : parent?.Lag ?? default;

    public Quaternion Rotation
    {
        get
        {
            UpdateTransform();
            return rotation;
        }
        set => LocalRotation = parent == null ? value : Quaternion.Conjugate(parent.Rotation) * value;
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 ToWorld(Vector3 local) => Position + Vector3.Transform(local * Scale, Rotation);
    public Vector3 ToLocal(Vector3 world)
    {
        var p = Vector3.Transform(world - Position, Quaternion.Conjugate(Rotation));
        var s = Scale;
        return new(s.X == 0 ? 0 : p.X / s.X, s.Y == 0 ? 0 : p.Y / s.Y, s.Z == 0 ? 0 : p.Z / s.Z);
    }

    /// <summary>Rotates the object to face a point. Does nothing if the point is its own position.</summary>
    public void LookAt(Vector3 point)
    {
        if (Maths.LookAlong(point - Position) is { } turn) Rotation = turn;
    }

    /// <summary>Remembers how a physics step moved the object.</summary>
    internal void EndStep(Vector3 before)
    {
        const float LongestWay = 3;    // A longer one is no movement: the object was put somewhere else.
        var way = Position - before;
        if (way == default || way.LengthSquared() > LongestWay * LongestWay) return;
        stepWay = way;
        stepEnd = Position;
        movingStep = World.PhysicsSteps;
    }

    bool CheckFinite(bool finite)
    {
        if (!finite) Log.Error($"[SceneObject] '{Name}' was given a place, turn or size that is no number: refused.");
        return finite;
    }

    void UpdateTransform()
    {
        if (!stale) return;
        if (parent is { } p)
        {
            p.UpdateTransform();
            rotation = p.rotation * localRotation;
            scale = p.scale * localScale;
            position = p.position + Vector3.Transform(p.scale * localPosition, p.rotation);
        }
        else
        {
            position = localPosition;
            rotation = localRotation;
            scale = localScale;
        }

        stale = false;
    }

    void Moved()
    {
        if (ColliderCount > 0) foreach (var c in Parts) if (c is Collider collider) collider.MarkMoved();
        if (stale) return;
        stale = true;
        foreach (var k in Kids) k.Moved();
    }
}
