namespace Kelvara.Presentation;

/// <summary>Looks a new way each time it is switched on. Not placed in any scene.</summary>
public sealed class RandomRotateYOnEnable : Component
{
    public SceneObject? Target { get; init; }

    protected override void OnEnable()
    {
        if (Target.IsAlive()) Target.Rotation = Maths.Turn(Effects.Random.Range(0f, 360f));
    }
}
