using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Player;

/// <summary>A dash's hit on an enemy, before it is dealt: listeners may replace it.</summary>
public sealed class DashDamageInfo(EnemyCharacter enemy, DamageInfo damageInfo)
{
    public EnemyCharacter Enemy { get; } = enemy;
    public DamageInfo DamageInfo { get; set; } = damageInfo;
}
