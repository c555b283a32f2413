namespace Kelvara.Engine;

/// <summary>Extension methods that tween a scene object's position, rotation
/// and scale. A new tween of the same property replaces the old one.</summary>
public static class ObjectTweens
{
    static readonly Changing<SceneObject, Vector3> place = new(static o => o.Position, static (o, v) => o.Position = v, Vector3.Lerp);
    static readonly Changing<SceneObject, Vector3> localPlace = new(static o => o.LocalPosition, static (o, v) => o.LocalPosition = v, Vector3.Lerp);
    static readonly Changing<SceneObject, Quaternion> turn = new(static o => o.LocalRotation, static (o, v) => o.LocalRotation = v, Quaternion.Slerp);
    static readonly Changing<SceneObject, Vector3> scale = new(static o => o.LocalScale, static (o, v) => o.LocalScale = v, Vector3.Lerp);
    static readonly Changing<SceneObject, float> height = new(static o => o.Position.Y, static (o, v) => o.Position = o.Position with { Y = v }, float.Lerp);

    public static Tween MoveTo(this SceneObject o, Vector3 to, float seconds) => o.World.Tweens.Start(o, place, to, seconds);
    public static Tween MoveLocalTo(this SceneObject o, Vector3 to, float seconds) => o.World.Tweens.Start(o, localPlace, to, seconds);
    public static Tween MoveHeightTo(this SceneObject o, float y, float seconds) => o.World.Tweens.Start(o, height, y, seconds);
    /// <summary>Tweens the local rotation along the shortest arc.</summary>
    public static Tween TurnTo(this SceneObject o, Quaternion to, float seconds) => o.World.Tweens.Start(o, turn, to, seconds);
    public static Tween ScaleTo(this SceneObject o, Vector3 to, float seconds) => o.World.Tweens.Start(o, scale, to, seconds);
    public static Tween ScaleTo(this SceneObject o, float to, float seconds) => o.ScaleTo(new Vector3(to), seconds);

    /// <summary>Jumps to a position in one or more arcs of the given height.</summary>
    public static Tween JumpTo(this SceneObject o, Vector3 to, float hop, float seconds, int hops = 1)
    {
        Vector3? from = null;
        return o.World.Tweens.Start(o, place, new ActionTween(seconds, share =>
        {
            var start = from ??= o.Position;
            float arc = share * hops % 1;
            o.Position = Vector3.Lerp(start, to, share) + new Vector3(0, 4 * hop * arc * (1 - arc), 0);
        })).Ease(Ease.Linear);
    }

    /// <summary>Moves from the current position along a smooth spline through all the points.</summary>
    public static Tween MoveAlong(this SceneObject o, IReadOnlyList<Vector3> points, float seconds)
    {
        Vector3[]? line = null;
        return o.World.Tweens.Start(o, place, new ActionTween(seconds, share =>
        {
            line ??= [o.Position, .. points];
            o.Position = PointOnSpline(line, share * (line.Length - 1));
        }));
    }

    /// <summary>Shakes the local rotation by up to the given degrees, fading out over time.</summary>
    public static Tween ShakeTurn(this SceneObject o, Vector3 degrees, float seconds, int swings = 10)
    {
        Quaternion? from = null;
        float phase = Effects.Random.Value * MathF.Tau;
        return o.World.Tweens.Start(o, turn, new ActionTween(seconds, share =>
        {
            var start = from ??= o.LocalRotation;
            float angle = phase * (1 - share) + share * swings * MathF.PI;
            var swing = new Vector3(MathF.Sin(angle), MathF.Sin(angle * 1.3f), MathF.Sin(angle * 0.7f)) * (1 - share);
            o.LocalRotation = start * Maths.Euler(degrees * swing);
        })).Ease(Ease.Linear);
    }

    public static void StopTweens(this SceneObject o) => o.World.Tweens.StopAll(o);

    /// <summary>Evaluates a Catmull-Rom spline through the points.</summary>
    static Vector3 PointOnSpline(Vector3[] points, float at)
    {
        int i = Math.Clamp((int)at, 0, points.Length - 2);
        float t = at - i;
        Vector3 a = points[Math.Max(0, i - 1)], b = points[i], c = points[i + 1], d = points[Math.Min(points.Length - 1, i + 2)];
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }
}
