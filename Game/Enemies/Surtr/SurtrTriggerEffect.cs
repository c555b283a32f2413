using Kelvara.Core;
using Kelvara.Gods;

namespace Kelvara.Enemies;

/// <summary>Stuns and knocks back the enemies that the final boss runs into: his horses always, others only during his dash.</summary>
public sealed class SurtrTriggerEffect : Component
{
    public required SurtrCharacter surtrCharacter { get; init; }
    public FateEffectType fateEffect { get; init; } = FateEffectType.Stun;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy || enemy == surtrCharacter) return;
        if (enemy is ICustomStun runner)
        {
            ApplyStunt(enemy);
            runner.Stun();
        }
        else if (surtrCharacter.SurtrStateType == SurtrStateType.MOVE05_ST02)
        {
            ApplyStunt(enemy);
        }
    }

    public void ApplyStunt(EnemyCharacter enemy)
    {
        if (FateManager.GetEffectSOInstance(fateEffect) is { } effect) enemy.ApplyStatusEffect(effect);
        enemy.TakeDamage(new DamageInfo(surtrCharacter, damage: 0, knockback: 2));
    }
}
