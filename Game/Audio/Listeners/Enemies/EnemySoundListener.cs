namespace Kelvara.Audio;

/// <summary>The listener for an enemy that has only the shared sounds.</summary>
public sealed class EnemySoundListener : BaseEnemyCharacterStateListener;
