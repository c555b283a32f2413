using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>The data of one attack, which <see cref="Ability"/> passes to the weapon: target, weapon, player and damage.</summary>
public struct AttackInfo(SceneObject? target, SceneObject? weapon, PlayerCharacter? player, DamageInfo dmgInfo)
{
    public SceneObject? target = target;
    public SceneObject? weapon = weapon;
    public PlayerCharacter? player = player;
    public DamageInfo dmgInfo = dmgInfo;

    public override readonly string ToString() => $"({target?.Name}, {weapon?.Name}, {player?.Object.Name})";
}

/// <summary>A weapon that <see cref="Ability"/> can start, give augments to and destroy.</summary>
public interface IHasAbility
{
    void StartAbility(Ability ability);
    void ActivateAugment(WeaponAugmentSO augment);
    void ClearGameobject();
}

/// <summary>Something that can attack a target.</summary>
public interface IAttackable { void Attack(AttackInfo atkInfo); }

/// <summary>A weapon that attacks even when no enemy is in range.</summary>
public interface IAttackWithoutTarget { void Attack(DamageInfo atkInfo); }

/// <summary>A projectile or attack of a weapon. On-hit effects subscribe to its hit event.</summary>
public interface IAttackAugment { event Action<EnemyCharacter>? OnHit; }

/// <summary>A projectile that can bounce to further enemies.</summary>
public interface IBounceAble { void SetBounce(int amount); }
