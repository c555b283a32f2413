using Kelvara.Combat;

namespace Kelvara.Enemies;

/// <summary>The base of every enemy and boss.</summary>
public class EnemyCharacter : BaseCharacter
{
    public string enemyId = "";
}
