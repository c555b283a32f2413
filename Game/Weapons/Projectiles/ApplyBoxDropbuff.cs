using Kelvara.Combat;
using Kelvara.Enemies;

namespace Kelvara.Weapons;

/// <summary>Marks a hit enemy so that it may drop a treasure box. Not placed in any scene.</summary>
public sealed class ApplyBoxDropbuff : OnHitEffect
{
    public BoxDropEffectSO? boxDropEffect { get; init; }
    public float dropChance { get; init; }
    protected override bool IsPermanent => true;

    protected override void Hit(EnemyCharacter enemy)
    {
        if (boxDropEffect != null) enemy.ApplyStatusEffect(boxDropEffect with { DropRate = dropChance });
    }
}
