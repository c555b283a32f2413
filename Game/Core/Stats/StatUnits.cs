namespace Kelvara.Core;

/// <summary>Provides the unit that is shown after a stat's value.</summary>
public static class StatUnits
{
    public static string Of(CharacterStatType stat, StatModifierType modifierType) =>
        modifierType == StatModifierType.PERCENT || IsPercentage(stat) ? Locales.Selected.PercentSign : "";

    // These stats add up as flat values, but each point is one percent.
    static bool IsPercentage(CharacterStatType stat) => stat is CharacterStatType.CRIT_CHANCE or CharacterStatType.CRIT_DAMAGE
        or CharacterStatType.EVASION or CharacterStatType.ATTACK_SPEED or CharacterStatType.EXTRA_DAMAGE;
}
