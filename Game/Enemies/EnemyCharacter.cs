using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The base of every enemy and boss.</summary>
public class EnemyCharacter : BaseCharacter
{
    public string enemyId = "";

    /// <summary>The last hit as it was taken; of a dying enemy the one that killed it.</summary>
    public DamageInfo lastDamageInfoHit;

    /// <summary>What others add to each hit.</summary>
    public List<ModifierDamageInfo> funcModifierDamageInfos = [];

    public virtual EnemyType GetEnemyType() => EnemyType.NORMAL;
}
