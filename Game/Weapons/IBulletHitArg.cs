namespace Kelvara.Weapons;

/// <summary>What a projectile hit.</summary>
public interface IBulletHitArg { string BulletString { get; } }
