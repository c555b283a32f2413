namespace Kelvara.Audio;

/// <summary>An enemy without sounds of its own.</summary>
public sealed class EnemySoundListener : BaseEnemyCharacterStateListener;
