using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Gods;

// What a fate can answer to. A fate implements what it needs; the store finds it out when the fate is chosen.

public interface ISelectItemable
{
    void SelectItem(ItemConfigSO? item);
    List<StatModifier>? ModifierItem(ItemConfigSO item);
}

/// <summary>Keeps the hook of attacks apart from the weapons' own interface of that name.</summary>
public static class Fate
{
    /// <summary>Adds damage to an attack of the weapon; null: none.</summary>
    public interface IAttackable { StatModifier[]? Attack(); }
}

/// <summary>The answer is added to a hit of an enemy on the player.</summary>
public interface ITakeDamageable { float TakeDamage(EnemyCharacter enemy, float damage); }

/// <summary>The answer is added to a hit of the player on an enemy.</summary>
public interface IEnemyTakeDamageable { float EnemyTakeDamage(EnemyCharacter enemy, float damage); }

/// <summary>The answer is added to the damage of a dash.</summary>
public interface IDashDoDamageable { float DashDoDamage(float damage); }

public interface IFloorStartable { void FloorStart(); }
public interface IFloorEndable { void FloorEnd(); }
public interface IShieldBreakingable { void ShieldBreaking(); }

/// <summary>isMainStat: a stat of the run or the weapon; else one of the character in the chamber.</summary>
public interface IStatChangeable { void StatChange(CharacterStatType statType, bool isMainStat); }

public interface IIncreaseStatable { void IncreaseStat(); }
public interface IKilledable { void Killed(DamageInfo damageInfo, EnemyCharacter enemyCharacter); }
public interface IFloorTimingable { void FloorTiming(float current, float end); }

/// <summary>After each hit on the player.</summary>
public interface IHpChangeable { void HpChange(float current, float maxHp); }

public interface IGodSkillActiveable { void GodSkillActive(); }
public interface IAfterRevivable { void Revival(); }
public interface IDashable { void DashComplete(); }
public interface IStartDashable { void StartDash(); }

/// <summary>Every frame of a fight.</summary>
public interface IUpdateable { void RunUpdate(); }

public interface IHealable { void Healing(float value); }

/// <summary>The squared distance since the report before, ten times a second.</summary>
public interface IMoveDistanceable { void MoveDistance(float value); }

public interface IEvasionable { void Evasion(); }
public interface IReceiveNorseCoin { void ReceiveNorseCoin(float value); }
public interface ICollectedNorseCoinable { void CollectedNorseCoin(float value); }
public interface IUseNorseCoinable { void UseNorseCoin(float value); }
