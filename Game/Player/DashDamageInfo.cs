using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Player;

/// <summary>The damage that a dash is about to deal to an enemy. Listeners may replace it.</summary>
public sealed class DashDamageInfo(EnemyCharacter enemy, DamageInfo damageInfo)
{
    public EnemyCharacter Enemy { get; } = enemy;
    public DamageInfo DamageInfo { get; set; } = damageInfo;
}
