namespace Kelvara.Engine.Ui;

/// <summary>Keeps an element where another one is, after the layout of each frame.</summary>
public sealed class FollowConstraint : Component
{
    public Element? Source { get; set; }
    /// <summary>How far the element moves towards the source, from 0 (not at all) to 1 (all the way).</summary>
    public float Weight { get; set; } = 1;

    protected override void OnEnable() => World.AfterLateFrame += Follow;
    protected override void OnDisable() => World.AfterLateFrame -= Follow;

    public void Follow()
    {
        if (!Source.IsAlive() || Object.Placed is not Element { Parent: { } parent } own) return;
        if (!Matrix3x2.Invert(parent.ToCanvas, out var toParent)) return;
        // Align the two pivots.
        var target = Vector2.Transform(Vector2.Transform(Source.Size * Source.Pivot, Source.ToCanvas), toParent);
        var now = Vector2.Transform(Vector2.Transform(own.Size * own.Pivot, own.ToCanvas), toParent);
        own.AnchoredPosition += (target - now) * Weight;
    }
}
