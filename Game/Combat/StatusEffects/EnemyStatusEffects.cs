using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Calculates the temporary stat change of an enemy's aura or a player's buff.</summary>
static class StatChange
{
    /// <summary>Returns the amount of the change and whether to add it. The direction is reversed for a negative stat.</summary>
    public static (float Value, bool IsUp) Of(BaseCharacter character, CharacterStatType type, StatModifierType modifierType, float amount, bool increase)
    {
        float now = type == CharacterStatType.MAX_HP ? character.CurrentHp : character.GetFinalStatClampedValue(type);
        return (modifierType == StatModifierType.PERCENT ? now * amount / 100 : amount, now >= 0 ? increase : !increase);
    }
}

/// <summary>The stat buff that an enemy with an aura gives to nearby enemies.</summary>
public sealed record AuraEffectSO : BaseStatusEffectSO
{
    EnemyCharacter? _enemyCharacter;
    float _modifiedStatValue;

    public bool Increase { get; init; } = true;
    public CharacterStatType CharacterStatType { get; init; }
    public StatModifierType ModifierType { get; init; } = StatModifierType.PERCENT;
    public float ModifierStatValue { get; init; } = 1;
    public EnemyStatusType EnemyStatusType { get; init; }

    public override void OnTick(SceneObject root)
    {
        if (_enemyCharacter == null && root.Get<EnemyCharacter>() is { } enemy)
        {
            _enemyCharacter = enemy;
            var (value, isUp) = StatChange.Of(enemy, CharacterStatType, ModifierType, ModifierStatValue, Increase);
            _modifiedStatValue = isUp ? 2 * value : 0;
            if (CharacterStatType == CharacterStatType.MAX_HP) enemy.CurrentHp += _modifiedStatValue;
            else enemy.AddFlatStatValue(CharacterStatType, _modifiedStatValue);
            if (EnemyStatusType != EnemyStatusType.None) enemy.Play(EnemyStatusType, Duration);
        }

        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (_enemyCharacter.Alive() is not { } enemy) return;
        _enemyCharacter = null;
        if (CharacterStatType == CharacterStatType.MAX_HP) enemy.CurrentHp -= _modifiedStatValue;
        else enemy.RemoveFlatStatValue(CharacterStatType, _modifiedStatValue);
        if (EnemyStatusType != EnemyStatusType.None) enemy.Stop(EnemyStatusType);
    }
}

/// <summary>Reduces all damage that an enemy takes by a percentage.</summary>
public sealed record DamageReductionEffectSO : BaseStatusEffectSO
{
    public float DamageReductionPercent { get; init; }

    public override void OnTick(SceneObject root)
    {
        if (root.Get<EnemyCharacter>() is { } enemy) enemy.DamageReductionFactor = 1 - DamageReductionPercent / 100;
        base.OnTick(root);
    }

    public override void OnPop(SceneObject root)
    {
        if (root.Get<EnemyCharacter>() is { } enemy) enemy.DamageReductionFactor = 1;
    }
}

/// <summary>Gives an enemy a chance to drop a treasure box if it dies while the effect is active.</summary>
public sealed record BoxDropEffectSO : BaseStatusEffectSO
{
    /// <summary>The drop chance in percent.</summary>
    public float DropRate { get; init; }
}

/// <summary>Multiplies the experience that an enemy drops if it dies while the effect is active.</summary>
public sealed record ExpDoubleEffectSO : BaseStatusEffectSO
{
    public float MultiplyValue { get; init; }
}
