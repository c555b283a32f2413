using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Gods;

// Hodr's fates are about movement speed and critical hits. Their distances are the squared ones that the player's movement reports.

/// <summary>Grants critical damage based on the critical chance above 100 %.</summary>
public sealed class Hodr01 : StatEnhancerByOtherTypeAbility
{
    public Hodr01() : base(CRIT_CHANCE, every: 3, CRIT_DAMAGE, by: 1, upgraded: 2) => modifierEveryVal = -100;
}

/// <summary>Enemies killed by a critical hit have a 10 % (upgraded: 20 %) chance to explode.</summary>
public sealed class Hodr02 : FateAbility, IKilledable
{
    const float size = 3;

    public void Killed(DamageInfo damageInfo, EnemyCharacter enemyCharacter)
    {
        if (!damageInfo.isCriticalHit || Random.Range(0, 100) >= (isUpgrade ? 20 : 10)) return;
        float damage = isUpgrade ? 150 + 5 * Stat(CRIT_CHANCE) : 100 + 3 * Stat(CRIT_CHANCE);
        Strike(enemyCharacter.Object.Position + new Vector3(0, 1.5f, 0), damage, size, startDelay: 0.05f, duration: 0.3f);
    }
}

/// <summary>Kills by a critical hit have a 10 % (upgraded: 15 %) chance to grant a coin.</summary>
public sealed class Hodr03 : FateAbility, IKilledable
{
    public void Killed(DamageInfo damageInfo, EnemyCharacter enemyCharacter)
    {
        if (!damageInfo.isCriticalHit || Random.Range(0, 100) >= (isUpgrade ? 15 : 10)) return;
        PlayerData.IncreaseCoin(1);
        ShowEffect(enemyCharacter.Object.Position + new Vector3(0, 1.5f, 0));
    }
}

/// <summary>Each time the player has moved a set distance, there is a chance to damage a random enemy, scaled by movement speed.</summary>
public sealed class Hodr04 : FateAbility, IMoveDistanceable, IFloorStartable
{
    const float activeDistance = 12;

    float distanceCount;

    public void FloorStart() => distanceCount = 0;

    public void MoveDistance(float value)
    {
        distanceCount += value;
        int rolls = Maths.WholePart(distanceCount / activeDistance);
        distanceCount -= activeDistance * rolls;
        for (; rolls > 0; rolls--)
        {
            if (Spawner is not { } spawner || Random.Range(0, 100) >= (isUpgrade ? 20 : 10)) continue;
            float damage = isUpgrade ? 500 + 5 * Stat(MOVEMENT_SPEED) : 200 + 3 * Stat(MOVEMENT_SPEED);
            if (spawner.GetRandomEnemy() is { } enemy && IsLiving(enemy)) enemy.TakeDamage(new(damage: damage));
        }
    }
}

/// <summary>Increases all later movement speed gains.</summary>
public sealed class Hodr05() : StatGainAbility(MOVEMENT_SPEED);

/// <summary>Every fifth attack deals bonus damage that scales with movement speed.</summary>
public sealed class Hodr06 : AttackHitAddDamageAbility, IFloorStartable
{
    public Hodr06() => targetHit = 5;

    public void FloorStart() => hit = 0;
    public override StatModifier[] CalculateStat() => Bonus(isUpgrade ? 300 + 5 * Stat(MOVEMENT_SPEED) : 100 + 3 * Stat(MOVEMENT_SPEED));
}

/// <summary>Grants the deadly strike buff after a dash.</summary>
public sealed class Hodr07 : FateAbility, IDashable
{
    public void DashComplete() => player?.ActiveBuff(isUpgrade ? BuffType.DeadlyStrikeII : BuffType.DeadlyStrikeI, 1.5f);
}

/// <summary>Grants extra damage based on the player's movement speed.</summary>
public sealed class Hodr08() : StatEnhancerByOtherTypeAbility(MOVEMENT_SPEED, every: 3, EXTRA_DAMAGE, by: 2, upgraded: 5);

/// <summary>Grants life steal based on the player's movement speed.</summary>
public sealed class Hodr09() : StatEnhancerByOtherTypeAbility(MOVEMENT_SPEED, every: 3, LIFE_STEAL, by: 1, upgraded: 2);

/// <summary>Damages nearby enemies once a second while the player keeps moving.</summary>
public sealed class Hodr10 : FateAbility, IMoveDistanceable, IUpdateable
{
    const float size = 10, coolDown = 1;

    bool isActive;

    public void MoveDistance(float value)
    {
        if (value > 0 && !isActive) timeStamp = manager.time;
        isActive = value > 0;
    }

    public void RunUpdate()
    {
        if (!isActive || manager.time < timeStamp + coolDown) return;
        isActive = false;
        timeStamp = manager.time;
        if (player is not { } centre) return;
        float damage = 10 + (Stat(PHYSICAL_DAMAGE) + Stat(SPELL_DAMAGE)) * (isUpgrade ? 0.75f : 0.5f);
        Strike(centre.Object.Position, damage, size, "DamageAura", startDelay: 0.05f, duration: 0.45f)?.Get<SnapTarget>()?.SetUp(centre.Object, new(0, 1, 0));
    }
}

/// <summary>Dashes deal bonus damage that scales with movement speed.</summary>
public sealed class Hodr11 : FateAbility, IDashDoDamageable
{
    public float DashDoDamage(float damage) => Stat(MOVEMENT_SPEED) * (isUpgrade ? 12 : 7);
}

/// <summary>Moving raises critical chance for the rest of the chamber.</summary>
public sealed class Hodr12() : StatOfInChamberAbility(CRIT_CHANCE, value: 0.1f, upgraded: 0.2f), IMoveDistanceable, IFloorStartable
{
    float distanceCount;

    public void FloorStart() => distanceCount = 0;

    public void MoveDistance(float value)
    {
        distanceCount += value;
        int amount = Maths.WholePart(distanceCount);
        distanceCount -= amount;
        ActiveAbility(amount);
    }
}

/// <summary>Grants movement speed for each of the player's dash charges.</summary>
public sealed class Hodr13() : StatEnhancerByOtherTypeAbility(DASH_CHARGE, every: 1, MOVEMENT_SPEED, by: 5, upgraded: 15);

/// <summary>Evading raises movement speed for the rest of the chamber. Has a 6 second cooldown.</summary>
public sealed class Hodr14 : StatOfInChamberAbility, IEvasionable, IFloorStartable
{
    public Hodr14() : base(MOVEMENT_SPEED, value: 3, upgraded: 5)
    {
        cooldown = 6;
        timeStamp = -999;
    }

    public void FloorStart() => timeStamp = -999;

    public void Evasion()
    {
        if (!IsCooldown()) ActiveAbility(1);
    }
}
