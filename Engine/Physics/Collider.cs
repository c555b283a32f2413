namespace Kelvara.Engine;

/// <summary>The shape by which an object is found, stands in the way, or notices what comes near.
/// Several on one object count as several hits.</summary>
public sealed class Collider(Shape shape) : Component
{
    internal int Index = -1;        // its place in the physics, while it is live
    internal int Round;             // counts its switchings on: off and on again is a new arrival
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
    /// <summary>From the object's place to the middle of the shape.</summary>
    public Vector3 Offset
    {
        get;
        set
        {
            field = value;
            MarkMoved();
        }
    }

    /// <summary>A trigger reports what enters and leaves it and stops nothing.</summary>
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
    /// <summary>Navigation areas that the collider takes away where it stands. A solid obstruction takes all, unless this says which.</summary>
    public int Blocks { get; set; }

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>The point of the shape that is nearest to the given one; that itself when it is inside.</summary>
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

/// <summary>Something inside a trigger, since its given round.</summary>
struct Touch
{
    public Collider Other;
    public int Round;
    public long SeenAt;
}

/// <summary>What a ray met. The normal points away from it.</summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
