namespace Kelvara.Engine.Drawing;

/// <summary>Attaches its object to a joint of a model, such as a weapon to a hand or a rider to a horse.</summary>
public sealed class JointFollower(ModelView model, string joint) : Component
{
    /// <summary>Follows the joint's movement relative to its rest pose instead of adopting its axes. Used for riders.</summary>
    public bool StaysUpright { get; init; }
    public Vector3 Offset { get; set; }

    protected override void OnEnable() => Follow();
    protected override void OnLateFrame() => Follow();

    void Follow()
    {
        if (!model.IsAlive() || !model.IsLive) return;
        int i = model.Model?.Joint(joint) ?? -1;
        var m = model.Animator.Joint(i);
        if (StaysUpright && i >= 0 && Matrix4x4.Invert(model.Model!.Rest[i], out var back)) m = back * m;
        m = Matrix4x4.CreateTranslation(Offset) * m * model.Place;
        if (!Matrix4x4.Decompose(m, out _, out var turn, out var place)) return;
        Object.Position = place + Object.Lag;    // The joint was read where it is drawn, so the lag must not count twice.
        Object.Rotation = turn;
    }
}
