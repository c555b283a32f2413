using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Aegir's fates are about evasion, life steal and taking damage.

/// <summary>Grants thorn based on the player's life steal.</summary>
public sealed class Aegir01() : StatEnhancerByOtherTypeAbility(LIFE_STEAL, every: 2, THORN, by: 25, upgraded: 50);

/// <summary>Evading has a 20 % chance to heal 1 (upgraded: 3) HP.</summary>
public sealed class Aegir02 : FateAbility, IEvasionable
{
    const int chance = 20;

    public void Evasion()
    {
        if (Random.Range(0, 100) < chance) player?.HealCurrentHp(isUpgrade ? 3 : 1);
    }
}

/// <summary>Increases all later evasion gains.</summary>
public sealed class Aegir03() : StatGainAbility(EVASION);

/// <summary>Grants a berserker buff for two seconds after a dash.</summary>
public sealed class Aegir04 : FateAbility, IDashable
{
    public void DashComplete() => player?.ActiveBuff(isUpgrade ? BuffType.BerserkerIV : BuffType.BerserkerIII, 2);
}

/// <summary>Every tenth attack deals bonus damage that scales with life steal.</summary>
public sealed class Aegir05 : AttackHitAddDamageAbility
{
    public override StatModifier[] CalculateStat()
    {
        float lifeSteal = MathF.Max(0, PlayerData.GetFinalStatByType(LIFE_STEAL, isClamped: true));
        return Bonus(isUpgrade ? 300 + 5 * lifeSteal : 200 + 3 * lifeSteal);
    }
}

/// <summary>Converts all of the run's HP regeneration into life steal. The upgrade adds 10 life steal.</summary>
public sealed class Aegir06 : FateAbility, IStatChangeable
{
    public override void AbilityStart()
    {
        base.AbilityStart();
        ConvertStat();
    }

    public override void Upgrade()
    {
        base.Upgrade();
        AddStat(LIFE_STEAL, 10, isMain: true, isStable: true);
    }

    public void StatChange(CharacterStatType statType, bool isMainStat)
    {
        if (statType == HP_REGENERATION && isMainStat) ConvertStat();
    }

    void ConvertStat()
    {
        float regeneration = PlayerData.GetStatByType(HP_REGENERATION, isClamped: false);
        if (regeneration <= 0) return;
        AddStat(HP_REGENERATION, -regeneration, isMain: true, isStable: true);    // This calls ConvertStat again, which finds nothing left to convert.
        AddStat(LIFE_STEAL, regeneration, isMain: true, isStable: true);
    }
}

/// <summary>Evading damages nearby enemies, scaled by evasion.</summary>
public sealed class Aegir07 : FateAbility, IEvasionable
{
    const float AttackRadius = 7;

    public Aegir07() => cooldown = 0.1f;

    public void Evasion()
    {
        if (Spawner == null || !CanShow || IsCooldown()) return;
        StrikeAroundPlayer(isUpgrade ? 200 + 5 * Stat(EVASION) : 50 + 2.5f * Stat(EVASION), AttackRadius, "AEGIR_FATE", startDelay: 0.2f);
    }
}

/// <summary>At the end of each chamber, grants 2 (upgraded: 3) life steal for the rest of the run.</summary>
public sealed class Aegir08 : FateAbility, IFloorEndable
{
    public void FloorEnd() => AddStat(LIFE_STEAL, isUpgrade ? 3 : 2, isMain: true, isStable: true);
}

/// <summary>The player loses 1 HP per second. Every fifth loss grants attack speed for the rest of the chamber.</summary>
public sealed class Aegir09 : StatOfInChamberAbility, IUpdateable, IFloorStartable
{
    const int HitsPerStack = 5;

    int counter;

    public Aegir09() : base(ATTACK_SPEED, value: 2, upgraded: 4) => cooldown = 1;

    public void FloorStart()
    {
        counter = 0;
        ResetCooldown();
    }

    public void RunUpdate()
    {
        if (IsCooldown()) return;
        HurtPlayer(1);
        if (++counter < HitsPerStack) return;
        counter = 0;
        ActiveAbility(1);
    }
}

/// <summary>Each healing herb grants evasion for the rest of the chamber. The upgrade adds 20 evasion for the run.</summary>
public sealed class Aegir10() : StatOfInChamberAbility(EVASION, value: 3, upgraded: 3), ISelectItemable
{
    public override void Upgrade()
    {
        base.Upgrade();
        AddStat(EVASION, 20, isMain: true, isStable: true);
    }

    public void SelectItem(ItemConfigSO? item)
    {
        if (item?.ItemID == HEALING_HERB_ITEM_ID) ActiveAbility(1);
    }

    public List<StatModifier>? ModifierItem(ItemConfigSO item) => null;
}

/// <summary>Every 50 kills in a chamber grant 1 life steal (upgraded: also 1 evasion) for the rest of the run.</summary>
public sealed class Aegir11() : KillCountAbility(killTarget: 50)
{
    public override void OnKillTarget()
    {
        AddStat(LIFE_STEAL, 1, isMain: true, isStable: false);
        if (isUpgrade) AddStat(EVASION, 1, isMain: true, isStable: false);
    }

    public override Dictionary<CharacterStatType, float>? GetStatForSave() => CopyOfGains();
}

/// <summary>Grants life steal while armour is above 5, and evasion while it is negative.</summary>
public sealed class Aegir12 : ArmorAbility
{
    protected override void ApplyArmorBonus(float armor, bool isMainStat)
    {
        float share = isUpgrade ? 10 : 5;
        SetStat(LIFE_STEAL, armor > 5 ? share : 0, isMainStat, isStable: true);
        SetStat(EVASION, armor < 0 ? share : 0, isMainStat, isStable: true);
    }
}

/// <summary>Grants spell damage based on the player's evasion.</summary>
public sealed class Aegir13() : StatEnhancerByOtherTypeAbility(EVASION, every: 3, SPELL_DAMAGE, by: 1, upgraded: 2);

/// <summary>Grants physical damage based on the player's evasion.</summary>
public sealed class Aegir14() : StatEnhancerByOtherTypeAbility(EVASION, every: 3, PHYSICAL_DAMAGE, by: 1, upgraded: 2);
