using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Eir: health, and what it can do to others.

/// <summary>A hit taken hurts all around, and heals for a while.</summary>
public sealed class Eir01 : FateAbility, ITakeDamageable
{
    const float AttackRadius = 4;

    public Eir01()
    {
        cooldown = 10;
        timeStamp = -99;
    }

    public float TakeDamage(EnemyCharacter enemy, float damage)
    {
        if (IsCooldown()) return 0;
        if (Spawner != null) StrikeAroundPlayer(isUpgrade ? 150 + 3 * Stat(HP_REGENERATION) : 100 + 2 * Stat(HP_REGENERATION), AttackRadius);
        player?.ActiveBuff(isUpgrade ? BuffType.RegenerationIII : BuffType.RegenerationII, 3);
        return 0;
    }
}

/// <summary>Thorns for those who are very much alive.</summary>
public sealed class Eir02 : FateAbility, IStatChangeable, IFloorEndable
{
    bool _isChanging;

    public override void AbilityStart()
    {
        base.AbilityStart();
        Change();
    }

    public override void Upgrade()
    {
        base.Upgrade();
        Change();
    }

    public void StatChange(CharacterStatType statType, bool isMainStat)
    {
        if (statType == MAX_HP) Change();
    }

    public void FloorEnd() => Change();

    void Change()
    {
        if (_isChanging) return;
        _isChanging = true;
        float maxHp = GameCore.CurrentChamberController is { IsInGameplay: true } ? Stat(MAX_HP) : PlayerData.GetFinalStatByType(MAX_HP, isClamped: true);
        var (required, thorns) = isUpgrade ? (100, 1500) : (50, 500);
        SetStat(THORN, maxHp > required ? thorns : 0, isMain: true, isStable: true);
        _isChanging = false;
    }
}

/// <summary>Dashing heals.</summary>
public sealed class Eir03 : FateAbility, IStartDashable
{
    public Eir03() => cooldown = 5;

    public void StartDash()
    {
        if (IsCooldown() || player is not { } healed) return;
        healed.HealCurrentHp(Stat(MAX_HP) * (isUpgrade ? 0.2f : 0.1f));
        ShowOnPlayer("Eir03 Heal", new(0, 1.5f, 0));
    }
}

/// <summary>More of every max HP gained.</summary>
public sealed class Eir04() : StatGainAbility(MAX_HP);

/// <summary>Gives a drop of blood each second to hurt all around.</summary>
public sealed class Eir05 : FateAbility, IUpdateable
{
    const float radius = 4;

    BaseStatusEffectSO? poisonEffectSo;

    public Eir05() => cooldown = 1;

    public override void AbilityStart()
    {
        base.AbilityStart();
        poisonEffectSo = Status(FateEffectType.Poison, 3);
    }

    public void RunUpdate()
    {
        if (IsCooldown()) return;
        HurtPlayer(1);
        float regeneration = player?.GetFinalStatClampedValue(HP_REGENERATION) ?? 0;
        StrikeAroundPlayer(isUpgrade ? 20 + 2 * regeneration : 10 + regeneration, radius, "LifeForce", isUpgrade ? poisonEffectSo : null);
    }
}

/// <summary>Every tenth attack strikes with all the life there is.</summary>
public sealed class Eir06 : AttackHitAddDamageAbility
{
    public override StatModifier[] CalculateStat() => Bonus((player?.CurrentHp ?? 0) * (isUpgrade ? 2 : 1));
}

/// <summary>Healing hardens.</summary>
public sealed class Eir07 : FateAbility, IHealable
{
    public Eir07() => cooldown = 10;

    public void Healing(float value)
    {
        if (!IsCooldown()) player?.ActiveBuff(isUpgrade ? BuffType.IronSpikeII : BuffType.IronSpikeI, 3);
    }
}

/// <summary>Each chamber survived: regeneration for the rest of the run.</summary>
public sealed class Eir08 : FateAbility, IFloorEndable
{
    public void FloorEnd() => AddStat(HP_REGENERATION, isUpgrade ? 3 : 2, isMain: true, isStable: true);
}

/// <summary>Offers blood to strike every enemy; the poisoned die of it.</summary>
public sealed class Eir09 : FateAbility, IUpdateable, IFloorStartable
{
    const float _lossHpFactor = 0.3f;

    BaseStatusEffectSO? statusEffectSO;

    public Eir09() => cooldown = 20;

    public override void AbilityStart()
    {
        base.AbilityStart();
        statusEffectSO = FateManager.GetEffectSOInstance(FateEffectType.Poison);
    }

    public void FloorStart() => ResetCooldown();

    public void RunUpdate()
    {
        if (IsCooldown() || player is not { } victim) return;
        float lost = victim.CurrentHp * _lossHpFactor;
        HurtPlayer(lost);
        ShowEffect(victim.Object.Position);
        float damage = isUpgrade ? 150 + 2 * lost : 100 + 1.5f * lost;
        foreach (var enemy in Spawner?.GetEnemyCharacterObjectsActive() ?? [])
        {
            if (IsExecuted(enemy)) enemy.TakeDamage(new(victim, enemy.CurrentHp, isIgnoreArmor: true, isFixedDamageValue: true));
            else Hit(enemy, damage);
        }
    }

    bool IsExecuted(EnemyCharacter enemy) => isUpgrade && IsLiving(enemy) && !IsBoss(enemy)
        && statusEffectSO != null && enemy.IsStatusEffectActive(statusEffectSO);
}

/// <summary>Close to death: healing and rage.</summary>
public sealed class Eir10 : HpChangeActiveAbility
{
    public override void OnHpChangedOnce()
    {
        player?.ActiveBuff(isUpgrade ? BuffType.RegenerationIII : BuffType.RegenerationII, 7);
        player?.ActiveBuff(isUpgrade ? BuffType.BerserkerIV : BuffType.BerserkerII, 7);
    }
}

/// <summary>Damage for max HP.</summary>
public sealed class Eir11() : StatEnhancerByOtherTypeAbility(MAX_HP, every: 3, EXTRA_DAMAGE, by: 1, upgraded: 2);

/// <summary>Thorns for max HP.</summary>
public sealed class Eir12() : StatEnhancerByOtherTypeAbility(MAX_HP, every: 3, THORN, by: 15, upgraded: 25);

/// <summary>Thorns for every life in reserve.</summary>
public sealed class Eir13() : StatEnhancerByOtherTypeAbility(REVIVALS, every: 1, THORN, by: 456, upgraded: 789);

/// <summary>The god's skill lets poison burst out of enemies.</summary>
public sealed class Eir14 : FateAbility, IGodSkillActiveable
{
    const float radius = 3;

    BaseStatusEffectSO? statusEffectSO;

    public override void AbilityStart()
    {
        base.AbilityStart();
        statusEffectSO = Status(FateEffectType.Poison, 5);
    }

    public void GodSkillActive()
    {
        float damage = isUpgrade ? 100 + Stat(MAX_HP) : 50 + 0.5f * Stat(MAX_HP);
        foreach (var enemy in Spawner?.GetRandomEnemy(isUpgrade ? 5 : 3) ?? [])
        {
            Strike(enemy.Object.Position, damage, radius, "ToxicSpare", status: statusEffectSO);
        }
    }
}
