namespace Kelvara.Enemies;

/// <summary>A set of marked enemies, which other code can add to and query.</summary>
public sealed class EnemyCharacterConditionManager
{
    readonly HashSet<EnemyCharacter> enemies = [];

    public void AddEnemyCondition(EnemyCharacter enemy) => enemies.Add(enemy);
    public void RemoveEnemyCondition(EnemyCharacter enemy) => enemies.Remove(enemy);
    public bool Condition(EnemyCharacter enemy) => enemies.Contains(enemy);
    public void Clear() => enemies.Clear();
}
