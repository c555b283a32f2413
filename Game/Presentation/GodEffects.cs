namespace Kelvara.Presentation;

/// <summary>A strike out of the sky: the falling part comes down on this object's place, then the impact shows.</summary>
public sealed class God01DealVFX : Component
{
    public required SceneObject vfx { get; init; }
    public required SceneObject hit { get; init; }
    public float vfxDistance { get; init; } = 30;
    public float moveTime { get; init; } = 0.1f;
    public float endTime { get; init; } = 2;

    public void VFXActive()
    {
        StopRoutines();
        Run(Fall());
    }

    protected override void OnEnable() => vfx.Active = hit.Active = false;

    IEnumerator<Wait> Fall()
    {
        vfx.LocalPosition = Vector3.UnitY * vfxDistance;
        vfx.Active = true;
        yield return vfx.MoveLocalTo(Vector3.Zero, moveTime);
        hit.Active = true;
        yield return Wait.Seconds(endTime - moveTime);
        vfx.Active = hit.Active = false;
    }
}
