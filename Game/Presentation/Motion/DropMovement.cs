namespace Kelvara.Presentation;

/// <summary>Lets a pickup bob until it is taken.</summary>
public sealed class DropMovement : Component
{
    float phaseOffset;

    public float speed { get; init; } = 1.5f;
    public float height { get; init; } = 0.5f;
    public required SceneObject moveTransform { get; init; }
    /// <summary>True once the pickup has been taken.</summary>
    public Func<bool>? isCollected { get; init; }

    protected override void OnCreate() => phaseOffset = Effects.Random.Range(1, 3 * MathF.PI);

    protected override void OnFrame()
    {
        if (isCollected?.Invoke() == true) return;
        moveTransform.LocalPosition = new(0, height * MathF.Sin((float)Time.Now * speed + phaseOffset), 0);
    }
}
