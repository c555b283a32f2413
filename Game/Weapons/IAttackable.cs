namespace Kelvara.Weapons;

/// <summary>What can strike.</summary>
public interface IAttackable;
