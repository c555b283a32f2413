using Kelvara.Enemies;

namespace Kelvara.Gods;

/// <summary>A hook for fates that react to a hit. Not placed in any scene.</summary>
public interface IDamageHitable { void DamageHit(EnemyCharacter enemy, float damage); }
