using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>Brings enemies into a combat chamber, knows who lives, and pays for the dead.</summary>
public sealed class EnemySpawner : Component
{
    readonly List<EnemyCharacter> enemies = [];

    /// <summary>After an enemy was set up.</summary>
    public event Action<EnemySpawner, EnemyCharacter>? OnEnemySpawn;

    public SceneObject[] bossSpawnPoints { get; set; } = [];
    public int CountEnemyActive => enemies.Count;

    // ---- for the chamber ----

    public IEnumerator<Wait> CoroutineInitialize(GameController gameController, PlayerCharacter player) { yield return Wait.Frame; }

    /// <summary>The next wave.</summary>
    public void ExecuteSpawningStrategy(MapSpawnType spawnType) { }

    public PresetEnemyConfigSO? GetMiniBossPreset() => null;
    public void SpawnMiniBoss(PresetEnemyConfigSO preset) { }
    public void SpawnBoss() { }
    public void SpawnEnemyPreset(PresetEnemyConfigSO preset, float spawnDelay) { }
    public void SpawnTreasureBoxPreset() { }
    public void SetEnemyInactive(bool force) { }
    public void ResetEnemySpawner() { }

    // ---- for all others. Lists are the caller's own: a hit may kill who stands in them ----

    /// <summary>Those whose objects are active; some may be dying.</summary>
    public EnemyCharacter[] GetEnemyCharacterObjectsActive() => [.. enemies.Where(enemy => enemy.IsAlive() && enemy.Object.Active)];

    public bool HasEnemySpawned() => GetEnemyCharacterObjectsActive().Length > 0;
    public EnemyCharacter? GetRandomEnemy() => null;

    /// <summary>So many different ones, or fewer; null when there is none.</summary>
    public List<EnemyCharacter>? GetRandomEnemy(int count) => null;

    public EnemyCharacter? GetRandomEnemy(float maxDist) => null;
    public List<EnemyCharacter> GetEnemyAroundPlayer(float maxDist) => [];

    /// <summary>A random walkable point in the whole area round the player.</summary>
    public Vector3 GetPositionSpawnFullArea() => Object.Position;

    public int GetEnemyAmount(int baseAmount) => baseAmount;

    /// <summary>Null when this kind cannot be built.</summary>
    public EnemyCharacter? SpawnObject(EnemyCharacterConfigSO config, Vector3 position) => null;

    public void PlaySpawnVFXEffect(Vector3 position) { }

    /// <summary>Counts an enemy that is set up as one of the chamber.</summary>
    public void Track(EnemyCharacter enemy)
    {
        enemies.Add(enemy);
        OnEnemySpawn?.Invoke(this, enemy);
    }
}
