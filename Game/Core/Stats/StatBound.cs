namespace Kelvara.Core;

/// <summary>The minimum and maximum to which a stat is clamped.</summary>
public struct StatBound(CharacterStatType statType, float min, float max)
{
    public CharacterStatType StatType { get; set; } = statType;
    public float Min { get; set; } = Math.Min(min, max);
    public float Max { get; set; } = Math.Max(min, max);

    public readonly float Clamp(float value) => value < Min ? Min : value > Max ? Max : value;
}

/// <summary>One contribution to a stat, for display.</summary>
public struct StatShow(CharacterStatType statType, float value)
{
    public CharacterStatType statType = statType;
    public float value = value;
}
