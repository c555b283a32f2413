namespace Kelvara.Enemies;

/// <summary>A chest on legs: drops coins at each hit and escapes.</summary>
public class TreasureBoxCharacter : EnemyCharacter;
