using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>The settings of one kind of trap.</summary>
public sealed record TrapConfigSO : Asset
{
    /// <summary>The first floor with such traps.</summary>
    [Between(1, 99)] public int MinFloor { get; init; } = 1;
}

/// <summary>The base class of traps, which damage each character once per activation.</summary>
public abstract class BaseTrap : Component
{
    const float PlayerShare = 0.2f, EnemyShare = 0.1f;

    readonly List<BaseCharacter> victimCharacters = [];

    protected bool HasVictims => victimCharacters.Count > 0;

    protected void AddVictim(BaseCharacter character) => victimCharacters.Add(character);
    protected bool IsVictim(BaseCharacter character) => victimCharacters.Contains(character);
    protected void ClearVictims() => victimCharacters.Clear();

    /// <summary>Deals a fraction of max HP as damage to the player or to a normal or elite enemy. Other enemies are immune.</summary>
    protected void Hurt(BaseCharacter character, DamageCauseType cause, float knockback)
    {
        float maxHp = character.GetFinalStatClampedValue(CharacterStatType.MAX_HP);
        if (character is PlayerCharacter) character.TakeDamage(new DamageInfo(damage: PlayerShare * maxHp, damageCauseType: cause));
        else if (character is EnemyCharacter enemy && enemy.GetEnemyType() is EnemyType.NORMAL or EnemyType.ELITE)
            character.TakeDamage(new DamageInfo(damage: EnemyShare * maxHp, knockback: knockback, damagePosition: Object.Position, damageCauseType: cause));
        ActionManager.OnTrapDamage?.Invoke(this, character);
    }
}
