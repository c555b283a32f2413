using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Engine.Drawing;

namespace Kelvara.Enemies;

/// <summary>The base of every enemy and boss.</summary>
public class EnemyCharacter : BaseCharacter
{
    public string enemyId = "";

    /// <summary>The last hit as it was taken; of a dying enemy the one that killed it.</summary>
    public DamageInfo lastDamageInfoHit;

    /// <summary>What others add to each hit.</summary>
    public List<ModifierDamageInfo> funcModifierDamageInfos = [];

    public StateController? stateController;

    /// <summary>Multiplies each hit; 1 takes nothing away.</summary>
    public float DamageReductionFactor { get; set; } = 1;

    public virtual EnemyType GetEnemyType() => EnemyType.NORMAL;
    public virtual EnemyCharacterConfigSO? GetEnemyConfig() => null;
    public virtual Animator? GetAnimator() => null;

    /// <summary>The last walkable point in a direction.</summary>
    public virtual Vector3 GetEndMapPosition(float bulletHeight, Vector3 direction) => Object.Position;
}
