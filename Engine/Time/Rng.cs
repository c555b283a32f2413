namespace Kelvara.Engine;

/// <summary>The complete state of a random generator, as stored in a saved run.</summary>
public readonly record struct RandomState(int S0, int S1, int S2, int S3);

/// <summary>A seeded random generator (xoshiro128**). Each method uses a fixed
/// number of draws, so that a resumed run gets the same results.</summary>
public class Rng
{
    uint a, b, c, d;

    public Rng(int seed)
    {
        ulong s = unchecked((ulong)seed);
        a = Spread(ref s);
        b = Spread(ref s);
        c = Spread(ref s);
        d = Spread(ref s) | 1;
    }

    /// <summary>The generator's state. Setting all zeros is ignored, because it would then produce only zeros.</summary>
    public RandomState State
    {
        get => new((int)a, (int)b, (int)c, (int)d);
        set
        {
            if (value == default) return;
            a = (uint)value.S0;
            b = (uint)value.S1;
            c = (uint)value.S2;
            d = (uint)value.S3;
        }
    }

    /// <summary>Returns a random number from 0 to 1, both inclusive.</summary>
    public float Value => (Next() >> 8) / (float)0xFFFFFF;

    /// <summary>Returns a random integer from min (inclusive) to max (exclusive).</summary>
    public int Range(int min, int max)
    {
        ulong draw = Next();
        return max <= min ? min : (int)(min + (long)((draw * (ulong)((long)max - min)) >> 32));
    }

    /// <summary>Returns a random number from min to max, both inclusive.</summary>
    public float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>Returns true with the given chance in percent. 0 is never and 100 is always.</summary>
    public bool Percent(float chancePercent) => Value * 100 <= chancePercent && chancePercent > 0;

    public T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];

    public void Shuffle<T>(IList<T> list)
    {
        for (int i = list.Count - 1; i > 0; i--)
        {
            int k = Range(0, i + 1);
            (list[i], list[k]) = (list[k], list[i]);
        }
    }

    /// <summary>Returns a random point inside the unit circle. Uses two draws.</summary>
    public Vector2 InUnitCircle()
    {
        float radius = MathF.Sqrt(Value);
        var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
        return new(cos * radius, sin * radius);
    }

    /// <summary>Returns a random point on the surface of the unit sphere. Uses two draws.</summary>
    public Vector3 OnUnitSphere()
    {
        float y = Value * 2 - 1, flat = MathF.Sqrt(MathF.Max(0, 1 - y * y));
        var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
        return new(cos * flat, y, sin * flat);
    }

    /// <summary>Returns a random point inside the unit sphere. Uses three draws.</summary>
    public Vector3 InUnitSphere() => OnUnitSphere() * MathF.Cbrt(Value);

    /// <summary>Returns the next 32 random bits, which is one draw. Tests override it to script the results.</summary>
    protected virtual uint Next()
    {
        uint result = uint.RotateLeft(b * 5, 7) * 9, t = b << 9;
        c ^= a;
        d ^= b;
        b ^= c;
        a ^= d;
        c ^= t;
        d = uint.RotateLeft(d, 11);
        return result;
    }

    static uint Spread(ref ulong s)
    {
        s = unchecked(s + 0x9E3779B97F4A7C15);
        ulong z = s;
        z = unchecked((z ^ (z >> 30)) * 0xBF58476D1CE4E5B9);
        z = unchecked((z ^ (z >> 27)) * 0x94D049BB133111EB);
        return (uint)((z ^ (z >> 31)) >> 32);
    }
}

/// <summary>Holds the random generator for visual effects and sounds, so that they never disturb the gameplay generator.</summary>
public static class Effects
{
    public static Rng Random { get; set; } = new(Environment.TickCount);
}
