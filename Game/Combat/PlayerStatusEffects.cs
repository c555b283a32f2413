using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>After a blow that should have been deadly the player cannot die for some seconds, and is stronger.</summary>
public sealed record PreventDeadAndAddStatEffectSO : BaseStatusEffectSO
{
    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];
    public float EffectDuration { get; init; } = 5;
}

/// <summary>Changes one stat of the player for a while.</summary>
public sealed record PlayerBuffEffectSO : BaseStatusEffectSO
{
    public bool Increase { get; init; } = true;
    public CharacterStatType CharacterStatType { get; init; }
    public StatModifierType ModifierType { get; init; } = StatModifierType.PERCENT;
    public float ModifierStatValue { get; init; } = 1;
}
