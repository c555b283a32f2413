namespace Kelvara.Presentation;

/// <summary>Easing functions of a progress x from 0 to 1. Those that overshoot or bounce also take a strength. Not placed in any scene.</summary>
public static class EasingUtils
{
    public static float EaseInBack(float x, float c) => (c + 1) * x * x * x - c * x * x;
    public static float EaseOutBack(float x, float c) => 1 + (c + 1) * MathF.Pow(x - 1, 3) + c * MathF.Pow(x - 1, 2);
    public static float EaseInQuad(float x) => x * x;
    public static float EaseOutQuad(float x) => 1 - MathF.Pow(1 - x, 2);
    public static float EaseInQuart(float x) => MathF.Pow(x, 4);
    public static float EaseOutQuart(float x) => 1 - MathF.Pow(1 - x, 4);
    public static float EaseIn6(float x) => MathF.Pow(x, 6);
    public static float EaseOut6(float x) => 1 - MathF.Pow(1 - x, 6);

    /// <summary>0 at both ends, c in the middle.</summary>
    public static float Arc(float x, float c) => c - 4 * c * MathF.Pow(x - 0.5f, 2);

    /// <summary>Four arcs of falling height.</summary>
    public static float Bounce(float x, float a) => x switch
    {
        < 0.5f => a - 16 * a * MathF.Pow(x - 0.25f, 2),
        < 0.75f => 0.4f * a - 64 * 0.4f * a * MathF.Pow(x - 0.625f, 2),
        < 0.875f => 0.1f * a - 256 * 0.1f * a * MathF.Pow(x - 0.8125f, 2),
        _ => 0.02f * a - 256 * 0.02f * a * MathF.Pow(x - 0.9375f, 2),
    };
}
