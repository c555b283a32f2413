using Kelvara.Combat;
using Kelvara.Enemies;

namespace Kelvara.Weapons;

/// <summary>A ground area that stuns each enemy once when it enters. Not placed in any scene.</summary>
public sealed class LightningGround : GroundArea
{
    public StunEffectSO? stunEffect { get; init; }
    public float stunDuration { get; init; }

    public void ApplyStun(EnemyCharacter enemy)
    {
        if (stunEffect != null) enemy.ApplyStatusEffect(stunEffect with { StatusName = statusName, Duration = stunDuration });
    }

    protected override void Enter(EnemyCharacter enemy) => ApplyStun(enemy);
}
