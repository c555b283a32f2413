using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>One attack as the driver hands it to the weapon: whom, with what, by whom and how hard.</summary>
public struct AttackInfo(SceneObject? target, SceneObject? weapon, PlayerCharacter? player, DamageInfo dmgInfo)
{
    public SceneObject? target = target;
    public SceneObject? weapon = weapon;
    public PlayerCharacter? player = player;
    public DamageInfo dmgInfo = dmgInfo;

    public override readonly string ToString() => $"({target?.Name}, {weapon?.Name}, {player?.Object.Name})";
}

/// <summary>A weapon that a driver can start, extend and take away.</summary>
public interface IHasAbility
{
    void StartAbility(Ability ability);
    void ActivateAugment(WeaponAugmentSO augment);
    void ClearGameobject();
}

/// <summary>What can strike.</summary>
public interface IAttackable { void Attack(AttackInfo atkInfo); }

/// <summary>A weapon that needs nobody in reach.</summary>
public interface IAttackWithoutTarget { void Attack(DamageInfo atkInfo); }

/// <summary>What hits enemies for a weapon; on-hit effects ride on it.</summary>
public interface IAttackAugment { event Action<EnemyCharacter>? OnHit; }

/// <summary>A projectile that jumps on to further enemies.</summary>
public interface IBounceAble { void SetBounce(int amount); }
