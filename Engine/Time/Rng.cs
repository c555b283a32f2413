namespace Kelvara.Engine;

/// <summary>The whole state of a generator, as a saved run stores it.</summary>
public readonly record struct RandomState(int S0, int S1, int S2, int S3);

/// <summary>Seeded generator (xoshiro128**). Every call draws a fixed number of times, so that a resumed run replays.</summary>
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

    /// <summary>Setting all zeros is refused: they would draw zeros for ever.</summary>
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

    /// <summary>From 0 to 1, both included.</summary>
    public float Value => (Next() >> 8) / (float)0xFFFFFF;

    /// <summary>From min to max without max.</summary>
    public int Range(int min, int max)
    {
        ulong draw = Next();
        return max <= min ? min : (int)(min + (long)((draw * (ulong)((long)max - min)) >> 32));
    }

    /// <summary>From min to max, both included.</summary>
    public float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>True in so many of a hundred cases; 0 never, 100 always.</summary>
    public bool Percent(float chancePercent) => Value * 100 <= chancePercent && chancePercent > 0;

    public T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];

    /// <summary>An index, each with the chance of its weight; -1 when no weight is above zero.</summary>
    public int PickWeighted(ReadOnlySpan<float> weights)
    {
        float total = 0;
        foreach (float w in weights) total += MathF.Max(0, w);
        float left = Value * total;
        int last = -1;
        for (int i = 0; i < weights.Length; i++)
        {
            if (weights[i] <= 0) continue;
            last = i;
            if ((left -= weights[i]) < 0) break;
        }
        return last;
    }

    public void Shuffle<T>(IList<T> list)
    {
        for (int i = list.Count - 1; i > 0; i--)
        {
            int k = Range(0, i + 1);
            (list[i], list[k]) = (list[k], list[i]);
        }
    }

    /// <summary>Two draws.</summary>
    public Vector2 InUnitCircle()
    {
        float radius = MathF.Sqrt(Value);
        var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
        return new(cos * radius, sin * radius);
    }

    /// <summary>Two draws.</summary>
    public Vector3 OnUnitSphere()
    {
        float y = Value * 2 - 1, flat = MathF.Sqrt(MathF.Max(0, 1 - y * y));
        var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
        return new(cos * flat, y, sin * flat);
    }

    /// <summary>Three draws.</summary>
    public Vector3 InUnitSphere() => OnUnitSphere() * MathF.Cbrt(Value);

    /// <summary>One draw. Tests override it to decide what comes.</summary>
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

/// <summary>What only looks and sounds: never draws from the generator of the rules.</summary>
public static class Effects
{
    public static Rng Random { get; set; } = new(Environment.TickCount);
}
