namespace Kelvara.Items;

/// <summary>An amount of fertilizer, the currency that outlives a run.</summary>
public readonly struct Fertilizer(float value) : IEquatable<Fertilizer>
{
    public float Value { get; } = value;

    public static Fertilizer operator +(Fertilizer a, Fertilizer b) => new(a.Value + b.Value);
    public static Fertilizer operator -(Fertilizer a, Fertilizer b) => new(a.Value - b.Value);
    public static bool operator <(Fertilizer a, Fertilizer b) => a.Value - b.Value < 0;
    public static bool operator >(Fertilizer a, Fertilizer b) => a.Value - b.Value > 0;
    public static bool operator <=(Fertilizer a, Fertilizer b) => a.Value - b.Value <= 0;
    public static bool operator >=(Fertilizer a, Fertilizer b) => a.Value - b.Value >= 0;

    public bool Equals(Fertilizer other) => Value.Equals(other.Value);
    public override bool Equals(object? obj) => obj is Fertilizer other && Equals(other);
    public override int GetHashCode() => Value.GetHashCode();
}
