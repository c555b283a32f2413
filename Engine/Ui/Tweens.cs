namespace Kelvara.Engine.Ui;

/// <summary>Full shakes in widely varying directions. Harmonic shakes back and forth, close to one line.</summary>
public enum ShakeMode { Full, Harmonic }

/// <summary>How an element is shaken. Vibrato counts the jolts of a second, randomness is in degrees.</summary>
public readonly record struct ShakeArgs(float Seconds, float Strength, int Vibrato = 10, float Randomness = 90,
    bool Snapping = false, bool FadeOut = true, ShakeMode Mode = ShakeMode.Full);

/// <summary>Extension methods that tween UI elements. A new tween of the same property
/// replaces the old one. They keep running while the element is inactive.</summary>
public static class TweenVerbs
{
    static readonly Changing<Element, float> x = new(
        static e => e.AnchoredPosition.X,
        static (e, v) => e.AnchoredPosition = e.AnchoredPosition with { X = v },
        float.Lerp);
    static readonly Changing<Element, float> y = new(
        static e => e.AnchoredPosition.Y,
        static (e, v) => e.AnchoredPosition = e.AnchoredPosition with { Y = v },
        float.Lerp);
    static readonly Changing<Element, Vector2> scale = new(static e => e.Scale, static (e, v) => e.Scale = v, Vector2.Lerp);
    static readonly Changing<Element, float> turn = new(static e => e.Turn, static (e, v) => e.Turn = v, float.Lerp);
    static readonly Changing<Element, float> alpha = new(static e => e.Alpha, static (e, v) => e.Alpha = v, float.Lerp);
    static readonly Changing<Element, float> dissolve = new(static e => e.Dissolve, static (e, v) => e.Dissolve = v, float.Lerp);
    static readonly Changing<Graphic, Color> tint = new(static e => e.Tint, static (e, v) => e.Tint = v, Mix);
    static readonly Changing<Picture, float> fill = new(static e => e.Fill, static (e, v) => e.Fill = v, float.Lerp);
    static readonly object punch = new(), shake = new();

    public static Tween MoveX(this Element e, float to, float seconds) => Start(e, x, to, seconds);
    public static Tween MoveY(this Element e, float to, float seconds) => Start(e, y, to, seconds);
    public static Tween ScaleTo(this Element e, float to, float seconds) => Start(e, scale, new(to), seconds);
    public static Tween TurnTo(this Element e, float degrees, float seconds) => Start(e, turn, degrees, seconds);
    public static Tween FadeTo(this Element e, float to, float seconds) => Start(e, alpha, to, seconds);
    public static Tween TintTo(this Graphic e, Color to, float seconds) => Start(e, tint, to, seconds);
    public static Tween FillTo(this Picture e, float to, float seconds) => Start(e, fill, to, seconds);
    /// <summary>Tweens the dissolve effect. 1 reveals the element and 0 burns it away.</summary>
    public static Tween BurnTo(this Element e, float whole, float seconds) => Start(e, dissolve, whole, seconds).Ease(Ease.Linear);

    public static Tween Punch(this Element e, float strength = 0.15f, float seconds = 0.3f, int swings = 3) =>
        Swinging(e, punch, seconds, share => e.Punched = strength * Swing(share, swings));

    public static Tween Shake(this Element e, float strength = 10, float seconds = 0.35f, int swings = 8, float direction = 0) =>
        Swinging(e, shake, seconds, share =>
        {
            var (sin, cos) = MathF.SinCos(direction + share * 9);
            e.Shaken = new Vector2(cos, sin) * (strength * Swing(share, swings));
        });

    /// <summary>Shakes the element with a temporary offset, so that it ends at its normal position.</summary>
    public static Tween Shake(this Element e, ShakeArgs args)
    {
        var points = new Vector2[Math.Max(2, (int)(args.Vibrato * args.Seconds)) + 1];    // The first and last offsets stay zero.
        float angle = Effects.Random.Range(0, 360f), spread = args.Mode == ShakeMode.Harmonic ? args.Randomness / 4 : args.Randomness;
        for (int i = 1; i < points.Length - 1; i++)
        {
            angle += 180 + Effects.Random.Range(-spread, spread);
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            points[i] = new Vector2(cos, sin) * args.Strength * (args.FadeOut ? 1 - (float)i / points.Length : 1);
        }

        return Swinging(e, shake, args.Seconds, share =>
        {
            float at = Math.Clamp(share, 0, 1) * (points.Length - 1);
            int i = Math.Min((int)at, points.Length - 2);
            var offset = Vector2.Lerp(points[i], points[i + 1], at - i);
            e.Shaken = args.Snapping ? Vector2.Round(offset) : offset;
        });
    }

    /// <summary>Starts a custom tween that calls apply with the progress from 0 to 1.</summary>
    public static Tween Animate(this Element e, float seconds, Action<float> apply) => e.World.Tweens.Start(e, seconds, apply).WhileInactive();
    public static void StopTweens(this Element e) => e.World.Tweens.StopAll(e);

    static Tween Start<TTarget, TValue>(TTarget e, Changing<TTarget, TValue> what, TValue to, float seconds) where TTarget : Element =>
        e.World.Tweens.Start(e, what, to, seconds).WhileInactive();

    static Tween Swinging(Element e, object subject, float seconds, Action<float> apply) =>
        e.World.Tweens.Start(e, subject, seconds, apply).Ease(Ease.Linear).WhileInactive();

    static float Swing(float share, int swings) => MathF.Sin(share * MathF.PI * swings) * (1 - share);
    static Color Mix(Color from, Color to, float share) => Vector4.Lerp(from, to, share);
}
