using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The base of effects that an attack or projectile applies to each enemy it hits. Add it after the attack component, which may clear its
/// hit listeners when it is enabled.</summary>
public abstract class OnHitEffect : Component
{
    protected IAttackAugment? augment { get; private set; }

    /// <summary>If true, the effect applies even while the component is disabled.</summary>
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

/// <summary>Applies a status effect with its own duration on each hit. The copy is prepared once, when the component is first enabled.</summary>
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

/// <summary>Applies the status effect that the weapon has assigned, unchanged, on each hit.</summary>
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

/// <summary>Adds one frost token to each enemy hit.</summary>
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

/// <summary>Gives each hit a chance to grant the player a shield.</summary>
public sealed class GetShieldOnHit : OnHitEffect
{
    /// <summary>The chance in percent.</summary>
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

/// <summary>Damages each enemy hit by a percentage of its HP.</summary>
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

/// <summary>Spawns a small damage area at each enemy hit.</summary>
public sealed class ApplyAoeOnHit : OnHitEffect
{
    const float Height = 2;

    /// <summary>The template of the area, which needs an <see cref="AoeDamage"/> component.</summary>
    public ObjectTemplate? aoePrefab { get; init; }

    /// <summary>An area that is part of the projectile itself, for <see cref="ApplyAoePos"/>.</summary>
    public SceneObject? ownAoe { get; init; }

    public float aoeSize { get; set; } = 1;
    public float baseDamage { get; set; }
    public bool isUseAddStat2 { get; set; }
    public StatModifier additionalDamageStat { get; set; }
    public StatModifier additionalDamageStat2 { get; set; }

    protected override bool NeedsAttack => false;

    /// <summary>Starts the projectile's own damage area at its current position.</summary>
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
