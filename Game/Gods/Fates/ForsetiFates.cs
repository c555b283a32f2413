using Kelvara.Combat;
using Kelvara.Core;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Forseti's fates are about shields, armour, thorn and standing still.

/// <summary>At chamber start, grants a shield of 25 % (upgraded: 50 %) of max HP.</summary>
public sealed class Forseti01 : FateAbility, IFloorStartable
{
    const float ShieldPercentFactor = 0.25f, UpgradeShieldPercentFactor = 0.5f;

    public void FloorStart() => player?.IncreaseShield(Stat(MAX_HP) * (isUpgrade ? UpgradeShieldPercentFactor : ShieldPercentFactor));
}

/// <summary>When the player is hit, damages and knocks back nearby enemies, scaled by thorn. Has a 10 second cooldown.</summary>
public sealed class Forseti02 : FateAbility, IHpChangeable
{
    const float attackRadius = 5;

    public Forseti02() => cooldown = 10;

    public void HpChange(float current, float maxHp)
    {
        if (IsCooldown()) return;
        float damage = isUpgrade ? 100 + 1.5f * Stat(THORN) : 50 + Stat(THORN);
        StrikeAroundPlayer(damage, attackRadius, "Forseti02 Firework", knockBack: isUpgrade ? 5 : 4);
    }
}

/// <summary>Every tenth (upgraded: fifth) attack deals bonus damage of ten times the player's shield.</summary>
public sealed class Forseti03 : AttackHitAddDamageAbility
{
    public override void Upgrade()
    {
        base.Upgrade();
        targetHit = 5;
    }

    public override StatModifier[] CalculateStat() => Bonus(MathF.Max(0, player?.GetShield() ?? 0) * 10);
}

/// <summary>Grants 5 shield for every 20 (upgraded: 15) kills.</summary>
public sealed class Forseti04() : KillCountAbility(killTarget: 20)
{
    public override void Upgrade()
    {
        base.Upgrade();
        killTarget = 15;
    }

    public override void OnKillTarget() => player?.IncreaseShield(5);
}

/// <summary>Grants 2 extra damage per 2 (upgraded: 1) armour.</summary>
public sealed class Forseti05() : StatEnhancerByOtherTypeAbility(ARMOR, every: 2, EXTRA_DAMAGE, by: 2, upgraded: 2)
{
    public override void Upgrade()
    {
        everyVal = 1;
        base.Upgrade();
    }
}

/// <summary>Grants a berserker buff when the player's shield breaks.</summary>
public sealed class Forseti06 : FateAbility, IShieldBreakingable
{
    public void ShieldBreaking() => player?.ActiveBuff(isUpgrade ? BuffType.BerserkerII : BuffType.BerserkerI, 3);
}

/// <summary>Once per chamber, grants a shield of 100 % (upgraded: 150 %) of max HP when HP falls below 25 %.</summary>
public sealed class Forseti07 : HpChangeActiveAbility
{
    public Forseti07() => hpTarget = 0.25f;

    public override void OnHpChangedOnce() => player?.IncreaseShield(Stat(MAX_HP) * (isUpgrade ? 1.5f : 1));
}

/// <summary>Dashes deal bonus damage of twice (upgraded: three times) the player's shield.</summary>
public sealed class Forseti08 : FateAbility, IDashDoDamageable
{
    public float DashDoDamage(float damage)
    {
        float shield = Stat(SHIELD);
        if (shield > 0 && player is { } basher) Cue("Forseti08 BonusDamage", basher.Object);
        return shield * (isUpgrade ? 3 : 2);
    }
}

/// <summary>Increases all later armour gains.</summary>
public sealed class Forseti09() : StatGainAbility(ARMOR);

/// <summary>Every 3 seconds of standing still, fires missiles at 10 (upgraded: 20) random enemies. Their damage scales with armour.</summary>
public sealed class Forseti10() : StandStillAbility(everyTime: 3)
{
    public override void OnStandStillTrigger()
    {
        foreach (var enemy in Spawner?.GetRandomEnemy(isUpgrade ? 20 : 10) ?? [])
        {
            if (!IsLiving(enemy)) continue;
            SendMissile(enemy, side: 2, height: 2, "Forseti10 Damage");
            manager.DelayAction(() => Hit(enemy, GetCalDamage()), FlightSeconds);
        }
    }

    float GetCalDamage() => isUpgrade ? 200 + Math.Clamp(10 * Stat(ARMOR), 0, 999999) : 100 + Math.Clamp(5 * Stat(ARMOR), 0, 999999);
}

/// <summary>Every 4 seconds of standing still grants 5 (upgraded: 10) shield.</summary>
public sealed class Forseti11() : StandStillAbility(everyTime: 4)
{
    public override void OnStandStillTrigger() => player?.IncreaseShield(isUpgrade ? 10 : 5);
}

/// <summary>Grants max HP based on the player's thorn.</summary>
public sealed class Forseti12() : StatEnhancerByOtherTypeAbility(THORN, every: 100, MAX_HP, by: 1, upgraded: 2);

/// <summary>Grants god skill echo chance based on the player's armour.</summary>
public sealed class Forseti13() : StatEnhancerByOtherTypeAbility(ARMOR, every: 1, TRAIL_ECHO, by: 2, upgraded: 5);

/// <summary>Grants a revival. The upgrade grants another, and makes each revival add armour and thorn for the rest of the run.</summary>
public sealed class Forseti14 : FateAbility, IAfterRevivable
{
    public override void AbilityStart()
    {
        base.AbilityStart();
        AddStat(REVIVALS, 1, isMain: true, isStable: true);
    }

    public override void Upgrade()
    {
        base.Upgrade();
        AddStat(REVIVALS, 1, isMain: true, isStable: true);
    }

    public void Revival()
    {
        if (!isUpgrade) return;
        AddStat(ARMOR, 5, isMain: true, isStable: true);
        AddStat(THORN, 200, isMain: true, isStable: true);
    }
}
