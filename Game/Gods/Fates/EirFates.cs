using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Eir's fates are about HP, healing and poison.

/// <summary>When an enemy hits the player, damages nearby enemies and grants a regeneration buff. Has a 10 second cooldown.</summary>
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

/// <summary>Grants 500 thorn while max HP is above 50 (upgraded: 1500 thorn above 100).</summary>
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

    /// <summary>Also counts the HP that the player gained inside a chamber, on the reward screens before an endless fight.</summary>
    public override void OnInitCharacter()
    {
        base.OnInitCharacter();
        if (IsActiveStatLayer(isMainStat: false)) Change();    // Outside a fight the character's stats are fixed, and already include the bonus.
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

/// <summary>Dashing heals 10 % (upgraded: 20 %) of max HP. Has a 5 second cooldown.</summary>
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

/// <summary>Increases all later max HP gains.</summary>
public sealed class Eir04() : StatGainAbility(MAX_HP);

/// <summary>Every second, the player loses 1 HP and damages nearby enemies. The upgrade also poisons them.</summary>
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

/// <summary>Every tenth attack deals bonus damage equal to current HP (upgraded: twice that).</summary>
public sealed class Eir06 : AttackHitAddDamageAbility
{
    public override StatModifier[] CalculateStat() => Bonus((player?.CurrentHp ?? 0) * (isUpgrade ? 2 : 1));
}

/// <summary>Healing grants the iron spike buff. Has a 10 second cooldown.</summary>
public sealed class Eir07 : FateAbility, IHealable
{
    public Eir07() => cooldown = 10;

    public void Healing(float value)
    {
        if (!IsCooldown()) player?.ActiveBuff(isUpgrade ? BuffType.IronSpikeII : BuffType.IronSpikeI, 3);
    }
}

/// <summary>At the end of each chamber, grants 2 (upgraded: 3) HP regeneration for the rest of the run.</summary>
public sealed class Eir08 : FateAbility, IFloorEndable
{
    public void FloorEnd() => AddStat(HP_REGENERATION, isUpgrade ? 3 : 2, isMain: true, isStable: true);
}

/// <summary>Every 20 seconds, spends 30 % of current HP to damage all enemies. The upgrade kills poisoned enemies, except bosses.</summary>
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

/// <summary>Once per chamber, grants regeneration and berserker buffs when HP falls below 30 %.</summary>
public sealed class Eir10 : HpChangeActiveAbility
{
    public override void OnHpChangedOnce()
    {
        player?.ActiveBuff(isUpgrade ? BuffType.RegenerationIII : BuffType.RegenerationII, 7);
        player?.ActiveBuff(isUpgrade ? BuffType.BerserkerIV : BuffType.BerserkerII, 7);
    }
}

/// <summary>Grants extra damage based on the player's max HP.</summary>
public sealed class Eir11() : StatEnhancerByOtherTypeAbility(MAX_HP, every: 3, EXTRA_DAMAGE, by: 1, upgraded: 2);

/// <summary>Grants thorn based on the player's max HP.</summary>
public sealed class Eir12() : StatEnhancerByOtherTypeAbility(MAX_HP, every: 3, THORN, by: 15, upgraded: 25);

/// <summary>Grants thorn for each revival that the player has left.</summary>
public sealed class Eir13() : StatEnhancerByOtherTypeAbility(REVIVALS, every: 1, THORN, by: 456, upgraded: 789);

/// <summary>Using the god skill causes poison explosions at 3 (upgraded: 5) random enemies.</summary>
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
