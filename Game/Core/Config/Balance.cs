namespace Kelvara.Core;

/// <summary>Global multipliers for the health and damage of all enemies. Adjust these first when the game is too easy or too hard.</summary>
public sealed record Balance
{
    [Between(0.01, 100)] public float EnemyHealth { get; init; } = 1;
    [Between(0, 100)] public float EnemyDamage { get; init; } = 1;

    public float GetFactor(CharacterStatType type) => type switch
    {
        CharacterStatType.MAX_HP => EnemyHealth,
        CharacterStatType.PHYSICAL_DAMAGE or CharacterStatType.SPELL_DAMAGE => EnemyDamage,
        _ => 1,
    };
}
