namespace Kelvara.Engine;

/// <summary>Moves an upright character: it slides along solids, climbs low steps and stands on the floor. It adds its own capsule collider, so while
/// it is disabled no query or trigger finds the character.</summary>
public sealed class CharacterController(float radius, float height) : Component
{
    Collider? capsule;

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
    /// <summary>Whether the character stood on the floor after the last move.</summary>
    public bool IsGrounded { get; private set; }

    public void Move(Vector3 way)
    {
        if (!IsLive || !Maths.IsFinite(way)) return;
        var physics = World.Physics;
        var at = Object.Position;
        var flat = Maths.Flat(way);
        int parts = Math.Clamp((int)MathF.Ceiling(flat.Length() / (Radius * 0.5f)), 1, 200);    // Substeps keep a dash from passing through a wall.
        for (int i = 0; i < parts; i++) at = physics.PushOut(at + flat / parts, Radius, Height, StepHeight, Solids, Object);
        float floor = physics.Floor(at, at.Y + StepHeight, Solids, Object);
        at.Y += way.Y;
        IsGrounded = at.Y <= floor + 1e-3f;
        if (IsGrounded) at.Y = floor;
        Object.Position = at;
    }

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
