using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Every sixth attack deals bonus damage and knocks enemies back.</summary>
public sealed class W004_BonusDamageAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on) => blood.augmentOneEnabled = on;
}

/// <summary>Grants a life drain buff when the player takes damage.</summary>
public sealed class W004_LifeDrainAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on)
    {
        blood.augmentTwoEnabled = on;
        Listen(ref ActionManager.OnPlayerAfterTakeDamage, blood.BuffWhenAttacked, on);
    }
}

/// <summary>Enemies that hit the player bleed, if the player has any thorn stat.</summary>
public sealed class W004_BleedOnThornAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on)
    {
        blood.augmentThreeEnabled = on;
        Listen(ref ActionManager.OnPlayerAfterTakeDamage, blood.ApplyBleedOnThorn, on);
    }
}

/// <summary>The star's hits have a chance to apply fear.</summary>
public sealed class W004_FearAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on) => blood.augmentFourEnabled = on;
}

/// <summary>Every twentieth kill grants berserker and quick step buffs.</summary>
public sealed class W004_BerserkerAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on)
    {
        blood.augmentFiveEnabled = on;
        Listen(ref ActionManager.OnKillEnemy, blood.OnEnemyKilled, on);
    }
}

/// <summary>Bleeding enemies have a chance to explode when killed.</summary>
public sealed class W004_BleedExplosionAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on)
    {
        blood.augmentSixEnabled = on;
        Listen(ref ActionManager.OnKillEnemy, blood.OnBleedingEnemyKilled, on);
    }
}

/// <summary>The star's hits apply torment tokens, each of which increases the damage of the blood spikes.</summary>
public sealed class W004_TormentAugment : BaseAugmentComponent<W004>
{
    protected override void Switch(W004 blood, bool on) => blood.augmentSevenEnabled = on;
}

/// <summary>Attacks have a chance to deal splash damage around the target.</summary>
public sealed class W004_AsunderBloodAugment : BaseAugmentComponent<W004>
{
    const float SplashDelay = 0.3f;

    public float chance { get; init; } = 0.25f;
    public float radius { get; init; } = 7;
    public float baseDamage { get; init; } = 100;
    /// <summary>The bonus damage per point of physical damage.</summary>
    public float physicalDamageRatio { get; init; } = 1.5f;
    public ObjectTemplate? vfxPrefab { get; init; }

    protected override void Switch(W004 blood, bool on) => Listen(ref ActionManager.OnAttack, HandleAttack, on);

    public void HandleAttack(IAttackable attacker)
    {
        if (attacker != OwningWeapon || World.Random.Value >= chance || attacker is not W004 blood) return;
        if (blood.CurrentTarget.Alive() is { } target) Run(ApplyBloodSplash(blood, target.Position));
    }

    IEnumerator<Wait> ApplyBloodSplash(W004 blood, Vector3 position)
    {
        yield return Wait.Seconds(SplashDelay);
        float damage = baseDamage + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE) * physicalDamageRatio;
        blood.Burst(vfxPrefab, position, radius, bleedSeconds: 0, _ => damage);
    }
}

/// <summary>Killing a bleeding enemy heals. Works with any weapon.</summary>
public sealed class W004_BloodThirsterAugment : BaseAugmentComponent
{
    public BleedEffectSO? bleedEffect { get; init; }

    public override void Activate()
    {
        if (bleedEffect == null) Log.Error("BleedEffectSO is not assigned in W004_BloodThirsterAugment. Please assign it in the prefab.");
        else ActionManager.OnKillEnemy += HandleEnemyKill;
    }

    public override void Deactivate() => ActionManager.OnKillEnemy -= HandleEnemyKill;

    public void HandleEnemyKill(DamageInfo hit, EnemyCharacter enemy) { if (enemy.IsStatusEffectActive(bleedEffect!)) Player.HealCurrentHp(1); }
}

/// <summary>Every third attack costs a little HP and deals heavy bonus damage.</summary>
public sealed class W004_SpecterOfMadnessAugment : BaseAugmentComponent<W004>
{
    int attackCount;

    public int attackThreshold { get; init; } = 3;
    /// <summary>The HP cost as a fraction of current HP (0.02 is 2 %).</summary>
    public float hpCostPercent { get; init; } = 0.02f;
    public float bonusDamage { get; init; } = 1000;
    /// <summary>The bonus damage per point of physical damage. The next two ratios do the same for thorn and life steal.</summary>
    public float physicalDamageRatio { get; init; } = 5;
    public float thornDamageRatio { get; init; } = 0.5f;
    public float lifeStealDamageRatio { get; init; } = 3;

    protected override void Switch(W004 blood, bool on) => blood.SpecterOfMadnessAugment = on ? this : null;

    public DamageInfo ModifyDamageInfo(DamageInfo hit)
    {
        if (++attackCount < attackThreshold) return hit;
        attackCount = 0;
        PayHpCost();
        hit.damage += bonusDamage + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE) * physicalDamageRatio
            + Player.GetFinalStatValue(CharacterStatType.THORN) * thornDamageRatio
            + Player.GetFinalStatValue(CharacterStatType.LIFE_STEAL) * lifeStealDamageRatio;
        return hit;
    }

    void PayHpCost()
    {
        if (Player.CurrentHp <= 1) return;    // Every hit costs at least 1 HP, and the augment must not kill the player.
        Player.TakeDamage(new(Player, Player.CurrentHp * hpCostPercent, isEvadable: false, isBlockable: false, isIgnoreInvulnerability: true,
            isFixedDamageValue: true, isIgnoreNulltifier: true));
    }
}

/// <summary>Every thirtieth kill grants physical damage and life steal for the rest
/// of the run, up to twenty times per chamber. Works with any weapon.</summary>
public sealed class W004_WarmongersSoulAugment : BaseAugmentComponent
{
    int killCount, currentStacks;

    public int killThreshold { get; init; } = 30;
    public int maxStacks { get; init; } = 20;
    public float physicalDamageBonus { get; init; } = 2;
    public float lifeStealBonus { get; init; } = 1;

    public override void Activate() => ActionManager.OnKillEnemy += HandleEnemyKill;
    public override void Deactivate() => ActionManager.OnKillEnemy -= HandleEnemyKill;

    public void HandleEnemyKill(DamageInfo hit, EnemyCharacter enemy)
    {
        if (currentStacks >= maxStacks || ++killCount < killThreshold) return;
        killCount = 0;
        currentStacks++;
        AddStatForRun(CharacterStatType.PHYSICAL_DAMAGE, physicalDamageBonus);
        AddStatForRun(CharacterStatType.LIFE_STEAL, lifeStealBonus);
    }
}
