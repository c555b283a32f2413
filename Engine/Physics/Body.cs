namespace Kelvara.Engine;

/// <summary>A simple rigid body: it falls, reacts to impulses, bounces off solids and comes to rest when slow. With no bounce it
/// slides along a wall, or stops there if it has full friction.</summary>
public sealed class Body : Component
{
    const float Earth = 9.81f, RestSpeed = 0.22f;

    public float Mass { get; set; } = 1;
    public float Radius { get; set; } = 0.3f;
    /// <summary>The offset from the object's position to the centre of its collision sphere.</summary>
    public Vector3 Offset { get; set; }
    public bool UseGravity { get; set; } = true;
    /// <summary>Slanted solids act like upright walls, so the body keeps its height.</summary>
    public bool KeepsHeight { get; set; }
    /// <summary>If set, the body is not simulated and its velocity is ignored; other code moves it.</summary>
    public bool IsKinematic { get; set; }
    public float Bounce { get; set; } = 0.4f;
    public float Friction { get; set; } = 0.3f;
    public int Solids { get; set; } = Layers.Mask(Layers.Default, Layers.Ground, Layers.Obstruction);
    public Vector3 Velocity
    {
        get;
        set
        {
            field = value;
            IsResting = false;
        }
    }
    /// <summary>The rotation axis, scaled by the speed in radians per second.</summary>
    public Vector3 AngularVelocity
    {
        get;
        set
        {
            field = value;
            IsResting = false;
        }
    }
    public bool IsResting { get; private set; }

    public void Push(Vector3 impulse) => Velocity += impulse / MathF.Max(1e-3f, Mass);

    protected override void OnPhysicsStep()
    {
        if (IsResting || IsKinematic) return;
        float dt = Time.PhysicsDelta;
        if (UseGravity) Velocity -= new Vector3(0, Earth * dt, 0);
        Fly(dt);
        Spin(dt);
    }

    void Fly(float dt)
    {
        var way = Velocity * dt;
        float length = way.Length();
        if (length < 1e-6f) return;
        if (!World.Physics.SphereCast(Object.Position + Offset, Radius, way, length, out var hit, Solids, hitTriggers: false, self: Object))
        {
            Object.Position += way;
            return;
        }
        var normal = KeepsHeight ? Maths.Normalize(Maths.Flat(hit.Normal)) : hit.Normal;
        Object.Position += way / length * MathF.Max(0, hit.Distance - 1e-3f) + normal * 2e-3f;
        Rebound(normal);
    }

    void Rebound(Vector3 normal)
    {
        float into = Vector3.Dot(Velocity, normal);
        if (into < 0)
        {
            var along = Velocity - normal * into;
            Velocity = along * (1 - Friction) - normal * into * Bounce;
            if (UseGravity) AngularVelocity = Vector3.Cross(normal, Velocity) / Radius;
        }
        if (!UseGravity || Velocity.Length() > RestSpeed || normal.Y < 0.7f) return;
        Velocity = AngularVelocity = default;
        IsResting = true;
    }

    void Spin(float dt)
    {
        float turn = AngularVelocity.Length() * dt;
        if (turn < 1e-6f) return;
        Object.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.Normalize(AngularVelocity), turn) * Object.Rotation);
    }
}
