using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>A boss that chooses among its attacks, never the same twice in a row.</summary>
public abstract class MiniBossCharacter<TAttack> : BossCharacter where TAttack : struct, Enum
{
    static readonly TAttack[] attackTypes = Enum.GetValues<TAttack>();

    /// <summary>The most recently started attack routine. A follow-up routine replaces the one that started it.</summary>
    protected Routine? attack;

    public required AttackWarning warning { get; init; }

    public TAttack CurrentAttackType { get; protected set; }
    public TAttack SelectedAttackType { get; private set; }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        IsAttacking = false;
        CurrentAttackType = default;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
    }

    public void RandomAndUpdateSelectAttackType()
    {
        do SelectedAttackType = attackTypes[World.Random.Range(0, attackTypes.Length)];
        while (SelectedAttackType.Equals(CurrentAttackType));
    }

    protected void Finish(Action onComplete)
    {
        onComplete();
        IsAttacking = false;
    }
}
