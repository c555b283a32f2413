using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Vidar's fates are about physical damage, dashes and negative armour.

/// <summary>Increases all later physical damage gains.</summary>
public sealed class Vidar01() : StatGainAbility(PHYSICAL_DAMAGE);

/// <summary>Grants extra damage based on the player's chance to ignore armour.</summary>
public sealed class Vidar02() : StatEnhancerByOtherTypeAbility(IGNORE_ARMOR, every: 5, EXTRA_DAMAGE, by: 4, upgraded: 6);

/// <summary>Grants thorns for every two points of dash recovery.</summary>
public sealed class Vidar03() : StatEnhancerByOtherTypeAbility(DASH_COOLDOWN, every: 2, THORN, by: 3, upgraded: 5);

/// <summary>Each hit has a 1 % (upgraded: 1.5 %) chance to kill an enemy outright. Bosses are immune.</summary>
public sealed class Vidar04 : FateAbility, IEnemyTakeDamageable
{
    public float EnemyTakeDamage(EnemyCharacter enemy, float damage) =>
        !IsBoss(enemy) && Random.Value < (isUpgrade ? 0.015f : 0.01f) ? MathF.Max(0, enemy.CurrentHp - damage) : 0;
}

/// <summary>Kills by a hit that ignores armour have a 25 % chance to heal 1 (upgraded: 2) HP.</summary>
public sealed class Vidar05 : FateAbility, IKilledable
{
    const float chance = 0.25f;

    double healStamp;

    public void Killed(DamageInfo damageInfo, EnemyCharacter enemyCharacter)
    {
        double now = World.Current.Time.Now;
        if (!damageInfo.isIgnoreArmor || !(Random.Value < chance) || now <= healStamp) return;
        healStamp = now + 0.1;
        player?.HealCurrentHp(isUpgrade ? 2 : 1);
    }
}

/// <summary>Dashing damages nearby enemies and makes them bleed.</summary>
public sealed class Vidar06 : FateAbility, IStartDashable
{
    const float radius = 3;

    BaseStatusEffectSO? _statusEffectSo;

    public override void AbilityStart()
    {
        base.AbilityStart();
        _statusEffectSo = Status(FateEffectType.Bleed, 3);
    }

    public void StartDash()
    {
        if (Spawner == null) return;
        StrikeAroundPlayer(isUpgrade ? 150 + 3 * Stat(PHYSICAL_DAMAGE) : 100 + Stat(PHYSICAL_DAMAGE), radius, "ChainBlade", _statusEffectSo);
    }
}

/// <summary>Dashing throws blades at five random enemies.</summary>
public sealed class Vidar07 : FateAbility, IStartDashable
{
    const int enemyAmount = 5;
    const float seconds = 0.2f;

    public void StartDash()
    {
        foreach (var enemy in Spawner?.GetRandomEnemy(enemyAmount) ?? [])
        {
            if (!IsLiving(enemy)) continue;
            ThrowBlade(enemy);
            manager.DelayAction(() => Hit(enemy, isUpgrade ? 100 + 2 * Stat(PHYSICAL_DAMAGE) : 50 + Stat(PHYSICAL_DAMAGE)), seconds);
        }
    }

    void ThrowBlade(EnemyCharacter enemy)
    {
        if (player is not { } from || TakeEffect(from.Object.Position) is not { } blade) return;
        var flight = blade.Require<BulletMovement>();
        flight.Init(from.Object, enemy.Object, new(0, 3.2f, 0), seconds);
        flight.SetupTransform();
        blade.Active = true;
        flight.StartMovement();
        Cue("ChainBlade 07", blade);
    }
}

/// <summary>Being hit by an enemy raises physical damage for the rest of the chamber. Has a 3 second cooldown.</summary>
public sealed class Vidar08 : StatOfInChamberAbility, ITakeDamageable, IFloorStartable
{
    public Vidar08() : base(PHYSICAL_DAMAGE, value: 3, upgraded: 5)
    {
        cooldown = 3;
        timeStamp = -999;
    }

    public void FloorStart() => timeStamp = -999;

    public float TakeDamage(EnemyCharacter enemy, float damage)
    {
        if (!IsCooldown()) ActiveAbility(1);
        return 0;
    }
}

/// <summary>Every tenth attack deals bonus damage that scales with physical damage.</summary>
public sealed class Vidar09 : AttackHitAddDamageAbility
{
    public override StatModifier[] CalculateStat() => Bonus(MathF.Max(0, Stat(PHYSICAL_DAMAGE)) * (isUpgrade ? 3 : 1.5f));
}

/// <summary>Evading damages a random enemy and makes it bleed. Has a 3 second cooldown.</summary>
public sealed class Vidar10 : FateAbility, IEvasionable, IFloorStartable
{
    BaseStatusEffectSO? _statusEffectSo;

    public Vidar10() => cooldown = 3;

    public override void AbilityStart()
    {
        base.AbilityStart();
        _statusEffectSo = Status(FateEffectType.Bleed, 3);
    }

    public void FloorStart() => timeStamp = -999;

    public void Evasion()
    {
        if (!IsReady || Spawner?.GetRandomEnemy() is not { } enemy || !IsLiving(enemy)) return;
        ResetCooldown();
        var at = enemy.Object.Position;
        Hit(enemy, isUpgrade ? 150 + 2 * Stat(PHYSICAL_DAMAGE) : 100 + Stat(PHYSICAL_DAMAGE));
        if (_statusEffectSo != null) enemy.ApplyStatusEffect(_statusEffectSo);
        ShowEffect(at);
    }
}

/// <summary>At the end of each chamber, grants 2 (upgraded: 4) dash recovery. Above 50 dash recovery it also grants a dash charge.</summary>
public sealed class Vidar11 : FateAbility, IFloorEndable, IFloorStartable, IStatChangeable
{
    public void FloorStart() => CheckDashCooldown();

    public void FloorEnd()
    {
        AddStat(DASH_COOLDOWN, isUpgrade ? 4 : 2, isMain: true, isStable: true);
        CheckDashCooldown();
    }

    public void StatChange(CharacterStatType statType, bool isMainStat)
    {
        if (statType == DASH_COOLDOWN && isMainStat) CheckDashCooldown();
    }

    void CheckDashCooldown() =>
        SetStat(DASH_CHARGE, PlayerData.GetFinalStatByType(DASH_COOLDOWN, isClamped: true) > 50 ? 1 : 0, isMain: true, isStable: false);
}

/// <summary>Bosses and minibosses take 2 % (upgraded: 5 %) more damage.</summary>
public sealed class Vidar12 : FateAbility, IEnemyTakeDamageable
{
    public float EnemyTakeDamage(EnemyCharacter enemy, float damage) => IsBoss(enemy) ? damage * (isUpgrade ? 0.05f : 0.02f) : 0;
}

/// <summary>Grants life steal and critical chance while armour is negative.</summary>
public sealed class Vidar13 : ArmorAbility
{
    protected override void ApplyArmorBonus(float armor, bool isMainStat)
    {
        bool isBroken = armor < 0;
        SetStat(LIFE_STEAL, !isBroken ? 0 : isUpgrade ? 10 : 5, isMainStat, isStable: true);
        SetStat(CRIT_CHANCE, !isBroken ? 0 : isUpgrade ? 25 : 10, isMainStat, isStable: true);
    }
}

/// <summary>At chamber start, grants one damage nullifier per 30 (upgraded: 20) negative armour.</summary>
public sealed class Vidar14 : FateAbility, IFloorStartable
{
    public void FloorStart()
    {
        int charges = Maths.WholePart(-Stat(ARMOR) / (isUpgrade ? 20 : 30));
        if (charges > 0) player?.AddFlatStatValue(DAMAGE_NULLIFIER, charges);
    }
}
