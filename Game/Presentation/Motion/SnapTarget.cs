namespace Kelvara.Presentation;

/// <summary>Keeps its object at a target's position plus an offset, for effects that follow a character.</summary>
public sealed class SnapTarget : Component
{
    public SceneObject? Target { get; set; }
    public Vector3 offset { get; set; }
    public bool isHideIfNullTarget { get; set; }
    public bool isHideIfTargetDisable { get; set; }

    public void SetUp(SceneObject? target, Vector3 offset)
    {
        Target = target;
        this.offset = offset;
        if (target.IsAlive()) Object.Position = target.Position + offset;
    }

    protected override void OnFrame()
    {
        if (Target.IsAlive())
        {
            Object.Position = Target.Position + offset;
            if (isHideIfTargetDisable && !Target.Active) Object.Active = false;
        }
        else if (isHideIfNullTarget)
        {
            Object.Active = false;
        }
    }
}
