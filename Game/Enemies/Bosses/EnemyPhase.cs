namespace Kelvara.Enemies;

/// <summary>The phases of a boss fight.</summary>
public enum EnemyPhase { PHASE_ONE = 1, PHASE_TWO = 2, PHASE_THREE = 3 }
