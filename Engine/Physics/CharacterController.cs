namespace Kelvara.Engine;

/// <summary>Moves an upright character: slides along solids, steps up low ones, stands on the floor.
/// Its capsule is a collider of its own; switched off, nothing finds or touches the character.</summary>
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
    /// <summary>The layers that stand in its way.</summary>
    public int Solids { get; set; } = Layers.Mask(Layers.Default, Layers.Ground, Layers.Obstruction);
    /// <summary>After the last move.</summary>
    public bool IsGrounded { get; private set; }

    public void Move(Vector3 way)
    {
        if (!IsLive || !Maths.IsFinite(way)) return;
        var physics = World.Physics;
        var at = Object.Position;
        var flat = Maths.Flat(way);
        int parts = Math.Clamp((int)MathF.Ceiling(flat.Length() / (Radius * 0.5f)), 1, 200);       // so that a dash does not jump over a wall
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
