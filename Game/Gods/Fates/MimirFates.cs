using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Mimir's fates are about spell damage, devotion (TRAIL_PRAY, which raises mana gain) and status effects.

/// <summary>Increases all later spell damage gains.</summary>
public sealed class Mimir01() : StatGainAbility(SPELL_DAMAGE);

/// <summary>Attacks have a 20 % (upgraded: 25 %) chance to fire a missile at a random enemy, which explodes and applies poison.</summary>
public sealed class Mimir02 : FateAbility, Fate.IAttackable
{
    const float radius = 5;

    BaseStatusEffectSO? statusEffectSO;

    public override void AbilityStart()
    {
        base.AbilityStart();
        statusEffectSO = Status(FateEffectType.Poison, 5);
    }

    public StatModifier[]? Attack()
    {
        if (!(Random.Value < (isUpgrade ? 0.25f : 0.2f)) || Spawner?.GetRandomEnemy() is not { } enemy) return null;
        var explosion = SendMissile(enemy, side: 3, height: 3, "MisileProjectile")?.Get<SupObject>()?.supObject;
        var last = enemy.Object.Position;
        manager.DelayAction(() => Explosion(explosion, enemy.Alive()?.Object.Position ?? last), FlightSeconds);
        return null;
    }

    void Explosion(ObjectTemplate? explosion, Vector3 at)
    {
        if (explosion == null) return;
        float damage = isUpgrade ? 100 + 2 * Stat(TRAIL_PRAY) : 50 + Stat(TRAIL_PRAY);
        Strike(at + new Vector3(0, 1.5f, 0), damage, radius, "MisileProjectileExplode", duration: 0.3f, status: statusEffectSO, other: explosion);
    }
}

/// <summary>Evading damages and slows a random enemy. Has a 2 second cooldown.</summary>
public sealed class Mimir03 : FateAbility, IEvasionable
{
    BaseStatusEffectSO? slowEffectSo;

    public Mimir03() => cooldown = 2;

    public override void AbilityStart()
    {
        base.AbilityStart();
        slowEffectSo = Status(FateEffectType.Slow, 3) is SlowEffectSO slow ? slow with { SlowPercentValue = 30 } : null;
    }

    public void Evasion()
    {
        if (!IsReady || Spawner?.GetRandomEnemy() is not { } enemy || !IsLiving(enemy)) return;
        ResetCooldown();
        ShowEffect(enemy.Object.Position, "MIMIR03 MissileProjectile");
        Hit(enemy, isUpgrade ? 100 + 2 * Stat(SPELL_DAMAGE) : 50 + Stat(SPELL_DAMAGE));
        if (slowEffectSo != null) enemy.ApplyStatusEffect(slowEffectSo);
    }
}

/// <summary>Every tenth attack deals bonus damage that scales with spell damage.</summary>
public sealed class Mimir04 : AttackHitAddDamageAbility
{
    public override StatModifier[] CalculateStat() =>
        Bonus(MathF.Max(0, PlayerData.GetFinalStatByType(SPELL_DAMAGE, isClamped: true)) * (isUpgrade ? 3 : 1.5f));
}

/// <summary>At the end of each chamber, grants 3 (upgraded: 5) spell damage for the rest of the run.</summary>
public sealed class Mimir05 : FateAbility, IFloorEndable
{
    public void FloorEnd() => AddStat(SPELL_DAMAGE, isUpgrade ? 5 : 3, isMain: true, isStable: true);
}

/// <summary>Grants extra damage based on the player's devotion.</summary>
public sealed class Mimir06() : StatEnhancerByOtherTypeAbility(TRAIL_PRAY, every: 10, EXTRA_DAMAGE, by: 3, upgraded: 6);

/// <summary>Enemies take 1 % (upgraded: 5 %) more damage for each status effect on them. The bonus is half as much again on bosses.</summary>
public sealed class Mimir07 : FateAbility, IEnemyTakeDamageable
{
    public float EnemyTakeDamage(EnemyCharacter enemy, float damage)
    {
        float share = (isUpgrade ? 0.05f : 0.01f) * (IsBoss(enemy) ? 1.5f : 1);
        return share * damage * enemy.GetStatusEffectActiveCount();
    }
}

/// <summary>Grants thorn based on the player's devotion.</summary>
public sealed class Mimir08() : StatEnhancerByOtherTypeAbility(TRAIL_PRAY, every: 5, THORN, by: 15, upgraded: 25);

/// <summary>Every 6 seconds, fires missiles at five random enemies.</summary>
public sealed class Mimir09 : FateAbility, IUpdateable, IFloorStartable
{
    const int enemyAmount = 5;

    public Mimir09() => cooldown = 6;

    public void FloorStart() => ResetCooldown();

    public void RunUpdate()
    {
        if (IsCooldown()) return;
        foreach (var enemy in Spawner?.GetRandomEnemy(enemyAmount) ?? [])
        {
            if (!IsLiving(enemy)) continue;
            var impact = SendMissile(enemy, side: 3, height: 3, "MisileProjectile09")?.Get<SupObject>()?.supObject;
            manager.DelayAction(() => Land(enemy, impact), FlightSeconds);
        }
    }

    void Land(EnemyCharacter enemy, ObjectTemplate? impact)
    {
        if (!IsLiving(enemy)) return;
        var at = enemy.Object.Position;
        Hit(enemy, isUpgrade ? 100 + 2 * Stat(SPELL_DAMAGE) : 50 + Stat(SPELL_DAMAGE));
        BaseGodManager.Show(impact, at);
    }
}

/// <summary>Every 20 (upgraded: 15) seconds, damages and stuns all enemies.</summary>
public sealed class Mimir10 : FateAbility, IUpdateable, IFloorStartable
{
    BaseStatusEffectSO? statusEffectSO;

    public Mimir10() => cooldown = 20;

    public override void AbilityStart()
    {
        base.AbilityStart();
        statusEffectSO = Status(FateEffectType.Stun, 3);
    }

    public override void Upgrade()
    {
        base.Upgrade();
        cooldown = 15;
        if (statusEffectSO != null) statusEffectSO.Duration = 5;
    }

    public void FloorStart() => ResetCooldown();

    public void RunUpdate()
    {
        if (IsCooldown()) return;
        ShowOnPlayer("Mimir10 Explode");
        float damage = isUpgrade ? 300 + 5 * Stat(SPELL_DAMAGE) : 200 + 2 * Stat(SPELL_DAMAGE);
        foreach (var enemy in Spawner?.GetEnemyCharacterObjectsActive() ?? [])
        {
            Hit(enemy, damage);
            if (statusEffectSO != null && IsLiving(enemy)) enemy.ApplyStatusEffect(statusEffectSO);
        }
    }
}

/// <summary>Grants physical damage based on the player's devotion.</summary>
public sealed class Mimir11() : StatEnhancerByOtherTypeAbility(TRAIL_PRAY, every: 5, PHYSICAL_DAMAGE, by: 1, upgraded: 2);

/// <summary>Every 50 kills in a chamber grant 1 spell damage (upgraded: also 1 devotion) for the rest of the run.</summary>
public sealed class Mimir12() : KillCountAbility(killTarget: 50)
{
    public override void OnKillTarget()
    {
        AddStat(SPELL_DAMAGE, 1, isMain: true, isStable: false);
        if (isUpgrade) AddStat(TRAIL_PRAY, 1, isMain: true, isStable: false);
    }

    public override Dictionary<CharacterStatType, float>? GetStatForSave() => CopyOfGains();
}

/// <summary>Increases experience gain by 15 % (upgraded: 25 %).</summary>
public sealed class Mimir13 : FateAbility
{
    public override void AbilityStart()
    {
        base.AbilityStart();
        PlayerData.AddStatModifier(new(EXP_GAIN_RATE, StatModifierType.FLAT, 15), calWithMod: true);
    }

    public override void Upgrade()
    {
        base.Upgrade();
        PlayerData.AddStatModifier(new(EXP_GAIN_RATE, StatModifierType.FLAT, 10), calWithMod: true);
    }
}

/// <summary>Dashing damages and burns nearby enemies.</summary>
public sealed class Mimir14 : FateAbility, IStartDashable
{
    const float radius = 5;

    BaseStatusEffectSO? _statusEffectSo;

    public override void AbilityStart()
    {
        base.AbilityStart();
        _statusEffectSo = Status(FateEffectType.Burn, 5);
    }

    public void StartDash() =>
        StrikeAroundPlayer(isUpgrade ? 100 + 3 * Stat(SPELL_DAMAGE) : 50 + Stat(SPELL_DAMAGE), radius, "MagicPowerExplode", _statusEffectSo);
}
