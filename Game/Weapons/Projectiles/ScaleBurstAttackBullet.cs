namespace Kelvara.Weapons;

/// <summary>Marks the final boss's projectiles that burst into scales. Not placed in any scene.</summary>
public sealed class ScaleBurstAttackBullet : Component;
