using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>Reports ten times a second how far its object has moved, as a squared distance.</summary>
public sealed class DistanceChangeTracker : Component
{
    Vector3 previousPosition;
    float timeCounter;

    public float timeToSkip { get; set; } = 0.1f;

    protected override void OnStart() => previousPosition = Object.Position;

    protected override void OnFrame()
    {
        timeCounter += Time.Delta;
        if (timeCounter < timeToSkip) return;
        float moved = Vector3.DistanceSquared(Object.Position, previousPosition);
        previousPosition = Object.Position;
        timeCounter = 0;
        ActionManager.OnUpdateMoveDistance?.Invoke(moved < 0.000001f ? 0 : moved);
    }
}
