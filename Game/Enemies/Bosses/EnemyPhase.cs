namespace Kelvara.Enemies;

/// <summary>How far a boss is.</summary>
public enum EnemyPhase { PHASE_ONE = 1, PHASE_TWO = 2, PHASE_THREE = 3 }
