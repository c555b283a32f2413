using Kelvara.Enemies;

namespace Kelvara.Weapons;

/// <summary>What hits enemies for a weapon; on-hit effects ride on it.</summary>
public interface IAttackAugment { event Action<EnemyCharacter> OnHit; }
