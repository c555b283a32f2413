namespace Kelvara.Enemies;

/// <summary>A chamber's register of enemies with an aura: it limits how many carry the same one.</summary>
public sealed class AuraEnemyController;
