namespace Kelvara.Engine;

/// <summary>Moves an upright character: it slides along solids, climbs low steps and stands on the floor. It adds its own capsule collider, so while
/// it is disabled no query or trigger finds the character.</summary>
public sealed class CharacterController(float radius, float height) : Component
{
    enum Detour { None, Left, Right, Failed }

    Collider? capsule;
    Detour detour;    // Kept until the way is free again.

    public float Radius
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    } = radius;
    public float Height
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    } = height;
    public float StepHeight { get; set; } = 0.3f;
    /// <summary>The mask of layers that block the character.</summary>
    public int Solids { get; set; } = Layers.Mask(Layers.Default, Layers.Ground, Layers.Obstruction);
    /// <summary>Marks places that a detour round a small thing must not lead to.</summary>
    public Func<Vector3, bool>? IsHazard { get; set; }
    /// <summary>Whether the character stood on the floor after the last move.</summary>
    public bool IsGrounded { get; private set; }

    public void Move(Vector3 way)
    {
        if (!IsLive || !Maths.IsFinite(way)) return;
        var physics = World.Physics;
        var at = Object.Position;
        var flat = Maths.Flat(way);
        int parts = Math.Clamp((int)MathF.Ceiling(flat.Length() / (Radius * 0.5f)), 1, 200);    // Substeps keep a dash from passing through a wall.
        for (int i = 0; i < parts; i++) at = Advance(at, flat / parts);
        float floor = physics.Floor(at, at.Y + StepHeight, Solids, Object);
        at.Y += way.Y;
        IsGrounded = at.Y <= floor + 1e-3f;
        if (IsGrounded) at.Y = floor;
        Object.Position = at;
    }

    /// <summary>Makes one step, and walks round a small thing that stands right in the way.</summary>
    Vector3 Advance(Vector3 at, Vector3 step)
    {
        const float Free = 0.95f, Sliding = 0.3f;
        var next = PushOut(at + step);
        float progress = Vector3.Dot(next - at, step), whole = step.LengthSquared();
        if (progress >= Free * whole) detour = Detour.None;
        if (progress >= Sliding * whole || detour == Detour.Failed) return next;

        var right = new Vector3(step.Z, 0, -step.X);
        bool isRight = detour == Detour.None ? Vector3.Dot(next - at, right) >= 0 : detour == Detour.Right;
        bool leadsPast = LeadsPast(at, step, isRight ? right : -right);
        if (detour == Detour.None)
        {
            if (!leadsPast && !LeadsPast(at, step, isRight ? -right : right)) return next;
            detour = isRight == leadsPast ? Detour.Right : Detour.Left;
        }
        else if (!leadsPast)
        {
            detour = Detour.Failed;    // To turn back now would let it run to and fro between two things.
            return next;
        }
        return PushOut(at + (detour == Detour.Right ? right : -right));
    }

    /// <summary>Says whether the way ahead is free again after a few steps aside.</summary>
    bool LeadsPast(Vector3 at, Vector3 step, Vector3 aside)
    {
        const float WidestDetour = 1.5f;
        bool isInHazard = IsHazard?.Invoke(at) == true;
        Vector3 ahead = Maths.Normalize(step) * Radius, part = Maths.Normalize(aside) * (Radius * 0.5f);
        for (float way = 0; way < WidestDetour; way += Radius * 0.5f)
        {
            at += part;
            if (!IsFree(at)) return false;
            if (IsFree(at + ahead)) return true;
        }
        return false;

        bool IsFree(Vector3 at) => Vector3.DistanceSquared(PushOut(at), at) < 1e-4f && (isInHazard || IsHazard?.Invoke(at) != true);
    }

    Vector3 PushOut(Vector3 at) => World.Physics.PushOut(at, Radius, Height, StepHeight, Solids, Object);

    protected override void OnCreate()
    {
        capsule = Object.Add(new Collider(Shape.Capsule(Radius, Height)));
        Fit();
    }

    protected override void OnEnable() => capsule!.Enabled = true;
    protected override void OnDisable() => capsule!.Enabled = false;

    void Fit()
    {
        if (capsule == null) return;
        capsule.Shape = Shape.Capsule(Radius, Height);
        capsule.Offset = new(0, Height / 2, 0);
    }
}
