namespace Kelvara.Engine.Drawing;

/// <summary>Keeps its object on a joint of a model: a weapon in a hand, a rider on a horse.</summary>
public sealed class JointFollower(ModelView model, string joint) : Component
{
    /// <summary>Takes over the way the joint moved since its rest, not the joint's own axes: for riders.</summary>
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
        Object.Position = place;
        Object.Rotation = turn;
    }
}
