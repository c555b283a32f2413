using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>Periodically applies an enemy's aura status effect to nearby characters.</summary>
public sealed class AuraEffectManager(EnemyCharacter owner, BaseStatusEffectSO statusEffect, IReadOnlyList<EnemyType> enemyTypes, float radius, float interval,
    bool buffOwner, bool buffSameType, int maxEffectEnemy = -1)
{
    float countdown;

    public BaseStatusEffectSO GetAuraEffect() => statusEffect;

    /// <summary>Applies the aura when its interval has passed, and on the first call. Call it every frame.</summary>
    public void UpdateAura()
    {
        if (IsAuraProcessDelay()) return;
        int reached = 0;
        using var found = GlobalBuffers.ColliderBuffer;
        int count = owner.World.Physics.OverlapSphere(owner.Object.Position, radius, found.Value);
        for (int i = 0; i < count; i++)
        {
            if (found.Value[i].Get<BaseCharacter>() is not { isDie: false } character || !IsReceiver(character)) continue;
            ApplyAuraCharacter(character);
            if (++reached == maxEffectEnemy) return;
        }
    }

    /// <summary>Advances the interval timer. Returns true while waiting and false when the aura is due.</summary>
    public bool IsAuraProcessDelay()
    {
        countdown -= owner.Time.Delta;
        if (countdown > 0) return true;
        countdown = interval;
        return false;
    }

    /// <summary>Applies the aura's status effect to a character without any checks.</summary>
    public void ApplyAuraCharacter(BaseCharacter character) => character.ApplyStatusEffect(statusEffect);

    bool IsReceiver(BaseCharacter character)
    {
        if (character == owner && !buffOwner) return false;
        if (character.CharacterName == owner.CharacterName && !buffSameType) return false;
        return character is not EnemyCharacter enemy || enemyTypes.Contains(enemy.GetEnemyType());
    }
}
