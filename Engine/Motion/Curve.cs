using System.Text.Json.Serialization;

namespace Kelvara.Engine;

/// <summary>A key of an animation curve, with its incoming and outgoing slope.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>An animation curve: a value over time, interpolated between keys. Used for easing, shakes and flight paths.</summary>
[method: JsonConstructor]
public sealed class Curve(IReadOnlyList<CurveKey> keys)
{
    readonly CurveKey[] keys = [.. keys];

    public Curve(params CurveKey[] keys) : this((IReadOnlyList<CurveKey>)keys) { }

    public IReadOnlyList<CurveKey> Keys => keys;
    [JsonIgnore] public float Seconds => keys.Length == 0 ? 0 : keys[^1].Time;

    /// <summary>Creates a curve of straight lines between the points.</summary>
    public static Curve Lines(params (float Time, float Value)[] points)
    {
        float Slope(int i) => i < 1 || i >= points.Length ? 0 : (points[i].Value - points[i - 1].Value) / MathF.Max(1e-6f, points[i].Time - points[i - 1].Time);
        return new((CurveKey[])[.. points.Select((p, i) => new CurveKey(p.Time, p.Value, Slope(i), Slope(i + 1)))]);
    }

    /// <summary>Evaluates the curve. Outside the range of its keys it returns the first or last value.</summary>
    public float At(float time)
    {
        if (keys.Length == 0) return 0;
        int next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == 0) return keys[0].Value;
        if (next == keys.Length) return keys[^1].Value;
        var a = keys[next - 1];
        var b = keys[next];
        float length = b.Time - a.Time, t = (time - a.Time) / length, u = 1 - t;
        return a.Value * (1 + 2 * t) * u * u + a.SlopeOut * length * t * u * u
            + b.Value * (3 - 2 * t) * t * t - b.SlopeIn * length * t * t * u;
    }
}
