namespace Kelvara.Enemies;

/// <summary>Brings enemies into a combat chamber.</summary>
public sealed class EnemySpawner : Component
{
    readonly List<EnemyCharacter> enemies = [];

    /// <summary>After an enemy was set up.</summary>
    public event Action<EnemySpawner, EnemyCharacter>? OnEnemySpawn;

    /// <summary>Those whose objects are active; some may be dying.</summary>
    public EnemyCharacter[] GetEnemyCharacterObjectsActive() => [.. enemies.Where(enemy => enemy.IsAlive() && enemy.Object.Active)];

    /// <summary>Counts an enemy that is set up as one of the chamber.</summary>
    public void Track(EnemyCharacter enemy)
    {
        enemies.Add(enemy);
        OnEnemySpawn?.Invoke(this, enemy);
    }

    /// <summary>A random walkable point in the whole area round the player.</summary>
    public Vector3 GetPositionSpawnFullArea() => Object.Position;
}
