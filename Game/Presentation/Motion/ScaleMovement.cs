namespace Kelvara.Presentation;

/// <summary>Grows or shrinks each time it is switched on. Not placed in any scene.</summary>
public sealed class ScaleMovement : Component
{
    public float startSize { get; init; } = 1;
    public float endSize { get; init; } = 0.2f;
    public float startTime { get; init; }
    public float endTime { get; init; } = 1;

    protected override void OnEnable() => Run(Scale());
    protected override void OnDisable() => StopRoutines();

    IEnumerator<Wait> Scale()
    {
        Object.LocalScale = new(startSize);
        if (startTime > 0) yield return Wait.Seconds(startTime);
        var from = Object.LocalScale;
        for (float t = 0, duration = endTime - startTime; t < duration;)
        {
            t += Time.Delta;
            Object.LocalScale = Vector3.Lerp(from, new(endSize), Maths.SmoothStep(t / duration));
            yield return Wait.Frame;
        }
    }
}
