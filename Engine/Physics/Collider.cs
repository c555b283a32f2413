namespace Kelvara.Engine;

/// <summary>The collision shape of an object, used for queries, as an obstacle or
/// as a trigger. Several colliders on one object produce several hits.</summary>
public sealed class Collider(Shape shape) : Component
{
    internal int Index = -1;    // The index in the Physics arrays, or -1 while not live.
    internal int Round;    // Changes on each enable, so that re-enabling counts as entering a trigger again.
    internal bool IsStale;
    internal Vector3 LastCenter;
    internal readonly List<Touch> Touches = [];

    public Shape Shape
    {
        get;
        set
        {
            field = value;
            MarkMoved();
        }
    } = shape;
    /// <summary>The local offset from the object's position to the centre of the shape.</summary>
    public Vector3 Offset
    {
        get;
        set
        {
            field = value;
            MarkMoved();
        }
    }

    /// <summary>A trigger reports colliders that enter and leave it, and blocks nothing.</summary>
    public bool IsTrigger
    {
        get;
        set
        {
            if (field == value) return;
            bool live = Index >= 0;
            if (live) World.Physics.Remove(this);
            field = value;
            if (live) World.Physics.Add(this);
        }
    }

    /// <summary>A swept trigger also reports what it passed through between two steps.</summary>
    public bool IsSwept { get; set; }
    /// <summary>The mask of navigation areas that the collider blocks. If it is
    /// 0, a solid collider on the Obstruction layer blocks all areas.</summary>
    public int Blocks { get; set; }

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Returns the point of the shape nearest to the given point, or that point itself if it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        var volume = Volume;
        var gap = volume.Gap(point, 0);
        float length = gap.Length();
        return length <= volume.Radius ? point : point - gap * ((length - volume.Radius) / length);
    }

    internal Volume Volume => new(Object.ToWorld(Offset), Shape, Object.Rotation, Object.Scale);

    internal void MarkMoved()
    {
        if (Index < 0 || IsStale) return;
        IsStale = true;
        World.Physics.Moved.Add(this);
    }

    protected override void OnEnable() => World.Physics.Add(this);
    protected override void OnDisable() => World.Physics.Remove(this);
}

/// <summary>A collider that is inside a trigger, with its <see cref="Collider.Round"/> at the time it entered.</summary>
struct Touch
{
    public Collider Other;
    public int Round;
    public long SeenAt;
}

/// <summary>The result of a raycast or sphere cast. The normal points away from the collider that was hit.</summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
