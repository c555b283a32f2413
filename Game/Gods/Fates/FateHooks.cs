using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Gods;

// The events that a fate can react to. A fate implements the interfaces it needs and is registered for them when it is chosen.

public interface ISelectItemable
{
    void SelectItem(ItemConfigSO? item);
    List<StatModifier>? ModifierItem(ItemConfigSO item);
}

/// <summary>Holds the fates' attack hook, so that its name does not clash with the weapons' interface of the same name.</summary>
public static class Fate
{
    /// <summary>Called for each weapon attack. Returns bonus damage, or null for none.</summary>
    public interface IAttackable { StatModifier[]? Attack(); }
}

/// <summary>Called when an enemy hits the player. The result is added to the damage.</summary>
public interface ITakeDamageable { float TakeDamage(EnemyCharacter enemy, float damage); }

/// <summary>Called when the player hits an enemy. The result is added to the damage.</summary>
public interface IEnemyTakeDamageable { float EnemyTakeDamage(EnemyCharacter enemy, float damage); }

/// <summary>Called when a dash's damage is calculated. The result is added to it.</summary>
public interface IDashDoDamageable { float DashDoDamage(float damage); }

public interface IFloorStartable { void FloorStart(); }
public interface IFloorEndable { void FloorEnd(); }
public interface IShieldBreakingable { void ShieldBreaking(); }

/// <summary>Called when a stat changes. isMainStat is true for the run's and the weapon's stats, and false for the character's.</summary>
public interface IStatChangeable { void StatChange(CharacterStatType statType, bool isMainStat); }

public interface IIncreaseStatable { void IncreaseStat(); }
public interface IKilledable { void Killed(DamageInfo damageInfo, EnemyCharacter enemyCharacter); }
public interface IFloorTimingable { void FloorTiming(float current, float end); }

/// <summary>Called after each hit on the player.</summary>
public interface IHpChangeable { void HpChange(float current, float maxHp); }

public interface IGodSkillActiveable { void GodSkillActive(); }
public interface IAfterRevivable { void Revival(); }
public interface IDashable { void DashComplete(); }
public interface IStartDashable { void StartDash(); }

/// <summary>Called every frame during a fight.</summary>
public interface IUpdateable { void RunUpdate(); }

public interface IHealable { void Healing(float value); }

/// <summary>Called ten times a second with the squared distance that the player has moved since the last call.</summary>
public interface IMoveDistanceable { void MoveDistance(float value); }

public interface IEvasionable { void Evasion(); }
public interface IReceiveNorseCoin { void ReceiveNorseCoin(float value); }
public interface ICollectedNorseCoinable { void CollectedNorseCoin(float value); }
public interface IUseNorseCoinable { void UseNorseCoin(float value); }
