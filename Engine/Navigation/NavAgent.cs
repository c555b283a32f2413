namespace Kelvara.Engine;

/// <summary>Moves its object to a destination, avoiding obstacles and other agents. Without a destination it does not move the object.</summary>
public sealed class NavAgent : Component
{
    /// <summary>How far inside the stopping distance an agent stops, so that an enemy
    /// that attacks when closer than its range really gets that close.</summary>
    const float Inside = 0.1f;

    Vector3? next;

    public float Speed { get; set; } = 3.5f;
    public float Radius { get; set; } = 0.5f;
    public float StoppingDistance { get; set; }
    /// <summary>The turn rate in degrees per second. The agent faces along its path, or
    /// the destination once it has arrived. 0 leaves rotation to other code.</summary>
    public float TurnSpeed { get; set; } = 360;
    public int Areas { get; set; } = -1;
    public bool IsStopped { get; set; }
    public Vector3 Velocity { get; set; }
    public bool IsOnGround => World.Navigation.IsOn(Object.Position, Areas);
    public bool HasArrived => Destination is { } d && Left(d, Object.Position) <= 0.05f;

    /// <summary>The position to walk to. Setting null clears the path.</summary>
    public Vector3? Destination
    {
        get;
        set
        {
            if (value is { } v && !Maths.IsFinite(v)) return;
            IsNew |= field == null;
            field = value;
            if (value == null) next = null;
        }
    }

    internal int Id { get; set; }
    internal bool IsNew { get; private set; }

    protected override void OnEnable() => World.Navigation.Add(this);
    protected override void OnDisable()
    {
        World.Navigation.Remove(this);
        Destination = null;
        Velocity = default;
    }

    /// <summary>Updates the next waypoint. The crowd calls this only every few frames.</summary>
    internal void Look(Navigation navigation)
    {
        IsNew = false;
        if (!IsStopped && Destination is { } d && !HasArrived) next = navigation.Toward(Object.Position, d, Areas) ?? next;
    }

    /// <summary>Returns this frame's desired movement, before avoiding other agents.</summary>
    internal Vector2 Steer(Vector3 at, float dt)
    {
        if (IsStopped || next is not { } corner || Destination is not { } d) return default;
        float left = Left(d, at);
        var way = new Vector2(corner.X - at.X, corner.Z - at.Z);
        float length = way.Length();
        return left <= 1e-3f || length < 1e-3f ? default : way * (MathF.Min(Speed * dt, MathF.Min(left, length)) / length);
    }

    internal void Go(NavGrid grid, Vector2 way, float dt)
    {
        if (Destination is not { } d) return;
        float most = Speed * dt * 1.5f + 0.05f, length = way.Length();
        if (length > most) way *= most / length;
        var from = Object.Position;
        var to = length < 1e-5f ? from : grid.Slide(from, way, Areas);
        if (to != from) Object.Position = to;
        Velocity = (to - from) / dt;
        Turn(HasArrived || length < 1e-5f ? d - to : new Vector3(way.X, 0, way.Y), dt);
    }

    void Turn(Vector3 towards, float dt)
    {
        if (TurnSpeed <= 0 || IsStopped || Maths.LookAlong(Maths.Flat(towards)) is not { } look) return;
        var now = Object.Rotation;
        if (MathF.Abs(Quaternion.Dot(now, look)) < 0.999999f) Object.Rotation = Maths.RotateTowards(now, look, TurnSpeed * dt);
    }

    float Left(Vector3 destination, Vector3 at) => Maths.FlatDistance(destination, at) - MathF.Max(0, StoppingDistance - Inside);
}
