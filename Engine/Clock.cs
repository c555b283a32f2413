namespace Kelvara.Engine;

public sealed class Clock
{
    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    public double Now { get; private set; }
    public double RealNow { get; private set; }
    public long Frame { get; private set; }
    public float Scale { get; set; } = 1;
    public float MaxDelta { get; set; } = 0.1f;
    public float PhysicsDelta { get; set; } = 1f / 60;

    internal void Advance(float seconds)
    {
        Frame++;
        RealDelta = MathF.Min(seconds, MaxDelta);
        Delta = RealDelta * Scale;
        RealNow += RealDelta;
        Now += Delta;
    }
}

public readonly record struct RandomState(uint A, uint B, uint C, uint D);

/// <summary>Seeded generator (xoshiro128**). Its whole state is four 32-bit integers.</summary>
public sealed class Rng
{
    uint _a, _b, _c, _d;
    public Rng(int seed)
    {
        ulong s = unchecked((ulong)seed);
        uint Next()
        {
            unchecked { s += 0x9E3779B97F4A7C15; var z = s; z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9; z = (z ^ (z >> 27)) * 0x94D049BB133111EB; return (uint)((z ^ (z >> 31)) >> 32); }
        }
        (_a, _b, _c, _d) = (Next(), Next(), Next(), Next() | 1);
    }

    public RandomState State { get => new(_a, _b, _c, _d); set => (_a, _b, _c, _d) = (value.A, value.B, value.C, value.D); }

    uint Next()
    {
        uint r = uint.RotateLeft(_b * 5, 7) * 9, t = _b << 9;
        _c ^= _a; _d ^= _b; _b ^= _c; _a ^= _d; _c ^= t; _d = uint.RotateLeft(_d, 11);
        return r;
    }

    public int Range(int min, int max) => max <= min ? min : min + (int)(((ulong)Next() * (ulong)((long)max - min)) >> 32);
    public float Range(float min, float max) => min + (max - min) * (Next() >> 8) / 0xFFFFFF;
}
