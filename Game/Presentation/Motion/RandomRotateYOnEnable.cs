namespace Kelvara.Presentation;

/// <summary>Gives its target a random rotation about the vertical axis whenever it is enabled. Not placed in any scene.</summary>
public sealed class RandomRotateYOnEnable : Component
{
    public SceneObject? Target { get; init; }

    protected override void OnEnable()
    {
        if (Target.IsAlive()) Target.Rotation = Maths.Turn(Effects.Random.Range(0f, 360f));
    }
}
