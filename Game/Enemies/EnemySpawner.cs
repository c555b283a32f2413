namespace Kelvara.Enemies;

/// <summary>Brings enemies into a combat chamber.</summary>
public sealed class EnemySpawner : Component;
