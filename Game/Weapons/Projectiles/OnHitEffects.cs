using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Rides on a strike or projectile and does one thing to each enemy that it hits. Place it behind what it rides on:
/// a strike forgets its riders when it is switched on.</summary>
public abstract class OnHitEffect : Component
{
    protected IAttackAugment? augment { get; private set; }

    /// <summary>Works whether it is enabled or not.</summary>
    protected virtual bool IsPermanent => false;

    protected virtual bool NeedsAttack => true;

    protected override void OnCreate() { if (IsPermanent) Subscribe(); }
    protected override void OnEnable() { if (!IsPermanent) Subscribe(); }
    protected override void OnDisable() { if (!IsPermanent) Unsubscribe(); }
    protected override void OnDestroy() { if (IsPermanent) Unsubscribe(); }

    protected abstract void Hit(EnemyCharacter enemy);

    void Subscribe()
    {
        augment = Object.Get<IAttackAugment>();
        if (augment != null) augment.OnHit += Hit;
        else if (NeedsAttack) Log.Error($"[{GetType().Name}] No IAttackAugment found on '{Object.Name}'.");
    }

    void Unsubscribe() { if (augment != null) augment.OnHit -= Hit; }
}

/// <summary>Applies one prepared copy of a status effect, made when it is first needed.</summary>
public abstract class ApplyDebuff<T> : OnHitEffect where T : BaseStatusEffectSO
{
    T? prepared;

    protected T? Effect { get; init; }
    public float duration { get; set; }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (prepared == null && Effect != null) prepared = Prepare(Effect);
    }

    protected virtual T Prepare(T effect)
    {
        var copy = (T)effect.CloneFresh();
        copy.Duration = duration;
        return copy;
    }

    protected override void Hit(EnemyCharacter enemy) { if (prepared != null) enemy.ApplyStatusEffect(prepared); }
}

public sealed class ApplyBleedDebuff : ApplyDebuff<BleedEffectSO> { public BleedEffectSO? bleedEffect { get => Effect; init => Effect = value; } }
public sealed class ApplyBurnDebuff : ApplyDebuff<BurnEffectSO> { public BurnEffectSO? burnEffect { get => Effect; init => Effect = value; } }
public sealed class ApplyStunDebuff : ApplyDebuff<StunEffectSO> { public StunEffectSO? stunEffect { get => Effect; init => Effect = value; } }

public sealed class ApplyPoisonDebuff : ApplyDebuff<PoisonEffectSO>
{
    public ApplyPoisonDebuff() => duration = 2;

    public PoisonEffectSO? poisonEffect { get => Effect; init => Effect = value; }
    public string debuffName { get; init; } = "Poison";

    protected override PoisonEffectSO Prepare(PoisonEffectSO effect) => base.Prepare(effect) with { StatusName = debuffName };
}

/// <summary>Applies a status effect as it was written. The weapon hands it over.</summary>
public sealed class ApplyFreezeDebuff : OnHitEffect
{
    public FreezeEffectSO? FreezeEffect { get; set; }

    protected override void Hit(EnemyCharacter enemy) { if (FreezeEffect != null) enemy.ApplyStatusEffect(FreezeEffect); }
}

/// <inheritdoc cref="ApplyFreezeDebuff"/>
public sealed class ApplySlowDebuff : OnHitEffect
{
    public SlowEffectSO? SlowEffect { get; set; }

    protected override void Hit(EnemyCharacter enemy) { if (SlowEffect != null) enemy.ApplyStatusEffect(SlowEffect); }
}

/// <summary>One token for each hit.</summary>
public sealed class ApplyFrostTokenDebuff : OnHitEffect
{
    public FrostTokenStatusEffectSO? FrostTokenStatusEffect { get; set; }

    protected override void Hit(EnemyCharacter enemy)
    {
        if (FrostTokenStatusEffect == null) return;
        if (enemy.GetStatus<FrostTokenStatusEffectSO>() is { } running)
        {
            running.AddStack(enemy.Object);
            return;
        }

        var token = (FrostTokenStatusEffectSO)FrostTokenStatusEffect.CloneFresh();
        token.AddStack(enemy.Object);
        enemy.ApplyStatusEffect(token);
    }
}

/// <summary>Sometimes gives the player shield.</summary>
public sealed class GetShieldOnHit : OnHitEffect
{
    /// <summary>In percent.</summary>
    public float shieldProcChance { get; set; }
    public float shieldAmount { get; set; }

    protected override void Hit(EnemyCharacter enemy)
    {
        if (World.Random.Range(0f, 1f) <= shieldProcChance / 100) GameCore.Player?.IncreaseShield(shieldAmount);
    }
}

public sealed class ApplyExpDropBuff : OnHitEffect
{
    public ExpDoubleEffectSO? expEffect { get; init; }
    public float multiplyValue { get; init; }
    protected override bool IsPermanent => true;

    protected override void Hit(EnemyCharacter enemy)
    {
        if (expEffect != null) enemy.ApplyStatusEffect(expEffect with { MultiplyValue = multiplyValue });
    }
}

/// <summary>Takes a share of the enemy's HP.</summary>
public sealed class ApplyHpPercentDamage : OnHitEffect
{
    public HpPercentDamageSO? hpEffect { get; init; }
    public string debuffName { get; init; } = "HpPercent";
    public float duration { get; init; }
    public float bossHpPercent { get; init; } = 1;
    public float enemyHpPercent { get; init; } = 7;
    protected override bool IsPermanent => true;

    protected override void Hit(EnemyCharacter enemy)
    {
        if (hpEffect == null) return;
        enemy.ApplyStatusEffect(hpEffect with
        {
            StatusName = debuffName,
            Duration = duration,
            BossDamagePercentValue = bossHpPercent,
            EnemyDamagePercentValue = enemyHpPercent,
        });
    }
}

/// <summary>Opens a small area of damage at each enemy hit.</summary>
public sealed class ApplyAoeOnHit : OnHitEffect
{
    const float Height = 2;

    /// <summary>Carries an <see cref="AoeDamage"/>.</summary>
    public ObjectTemplate? aoePrefab { get; init; }

    /// <summary>An area that is part of the projectile itself, for <see cref="ApplyAoePos"/>.</summary>
    public SceneObject? ownAoe { get; init; }

    public float aoeSize { get; set; } = 1;
    public float baseDamage { get; set; }
    public bool isUseAddStat2 { get; set; }
    public StatModifier additionalDamageStat { get; set; }
    public StatModifier additionalDamageStat2 { get; set; }

    protected override bool NeedsAttack => false;

    /// <summary>Opens the projectile's own area where it is now.</summary>
    public void ApplyAoePos() => ownAoe.Alive()?.Get<AoeDamage>()?.Init(aoeSize, GetDamageInfo());

    protected override void Hit(EnemyCharacter enemy)
    {
        if (RunEffects.Take(aoePrefab) is not { } area) return;
        area.Position = enemy.Object.Position + Vector3.UnitY * Height;
        area.Get<AoeDamage>()?.Init(aoeSize, GetDamageInfo());
    }

    DamageInfo GetDamageInfo()
    {
        float damage = baseDamage + DamageModifier.ShareOf(additionalDamageStat);
        if (isUseAddStat2) damage += DamageModifier.ShareOf(additionalDamageStat2);
        return new(damage: damage, isWeapon: true);
    }
}
