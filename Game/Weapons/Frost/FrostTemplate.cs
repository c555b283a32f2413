/*
 * Puts the frost weapon, its projectiles and its augments together from components, models and
 * effects. Template is the way in: it joins the weapon's Build method with its animation, augments
 * and progression. The object templates are static and shared, while the builders behind them make
 * new scene objects on each call. A builder has to add the components that the bullets later ask
 * for with Require.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the frost shards and their augments.</summary>
static class FrostTemplate
{
    static readonly Color ice = Color.Hex(0x8fd8ff);

    /// <summary>
    /// The mask names the prop layer besides the obstructions, to match W003Bullet, whose
    /// OnHitObstruction activates props. ApplySlowDebuff is what its SetBrokenShard requires, and
    /// creating it inside the lambda gives each shard its own.
    /// </summary>
    static readonly ObjectTemplate iceShard = new("IceShard", static () => BuildShard<W003Bullet>("ice_shard", "shard_trail", (view, trail) => new()
    {
        view = view,
        mainParticleSystem = trail,
        hitEffect = EffectTemplates.Burst("ice_shatter"),
        obstructionLayerMask = Layers.Mask(Layers.Obstruction, Layers.PropInteract),
    }, new ApplySlowDebuff()));

    /// <summary>
    /// Carries ApplyFreezeDebuff in place of the slow, because W003A1Bullet.SetBrokenShard requires
    /// that component.
    /// </summary>
    static readonly ObjectTemplate freezeShard = new("FreezeShard", static () => BuildShard<W003A1Bullet>("freeze_shard", "ice_trail", (view, trail) => new()
    {
        view = view,
        mainParticleSystem = trail,
        hitEffect = EffectTemplates.Burst("freeze_shatter"),
    }, new ApplyFreezeDebuff()));

    static readonly ObjectTemplate driftingShard = new("DriftingShard", BuildDriftingShard);
    static readonly ObjectTemplate icicle = new("Icicle", BuildIcicle);
    static readonly ObjectTemplate snowStorm = new("SnowStorm", BuildStorm);

    /// <summary>
    /// Static initializers run from top to bottom, so the object templates above are set before
    /// this one. Augments that need no settings are named by type alone. The others have init-only
    /// settings, which can be filled in only at creation, hence the lambdas.
    /// </summary>
    public static WeaponTemplate Template { get; } = new(
        new("W003", Build),
        FollowAnimation.Template("w003", "frost_glow", fades: false),
        WeaponTemplate.Augment<W003_FreezeShardAugment>(),
        WeaponTemplate.Augment<W003_AutoFireAugment>(),
        WeaponTemplate.Augment<W003_HealOnKillAugment>(),
        WeaponTemplate.Augment<W003_FrozenBurstAugment>(),
        WeaponTemplate.Augment<W003_ImproveFreezeAugment>(),
        WeaponTemplate.Augment<W003_FrostTokenAugment>(),
        WeaponTemplate.Augment<W003_AutoCastFreezeAllMapAugment>(),
        WeaponTemplate.Augment(nameof(W003_GaleFrostAugment), static () => new W003_GaleFrostAugment
        {
            slowEffect = WeaponTemplates.Status<SlowEffectSO>("gale_slow"),
            galeFrostVfxPrefab = EffectTemplates.Burst("gale_frost"),
        }),
        WeaponTemplate.Augment(nameof(W003_GlacialRainAugment), static () => new W003_GlacialRainAugment { glacialRainPrefab = icicle }),
        WeaponTemplate.Augment(nameof(W003_ShieldAndSlowAuraAugment), static () => new W003_ShieldAndSlowAuraAugment
        {
            slowEffect = WeaponTemplates.Status<SlowEffectSO>("ward_slow"),
            shieldVfxPrefab = EffectTemplates.Burst("ice_ward"),
        }),
        WeaponTemplate.Augment(nameof(W003_SnowStormAugment), static () => new W003_SnowStormAugment { snowStormPrefab = snowStorm }))
    {
        NewProgression = static () => new IceShardProgression(),
    };

    static SceneObject Build()
    {
        var o = new SceneObject("W003");
        // The normal and the drifting shards share this one effect, so a change to it reaches
        // both. In the same way, halfSpell serves two augments.
        var slow = WeaponTemplates.Status<SlowEffectSO>("frost_slow");
        var halfSpell = new StatModifier(CharacterStatType.SPELL_DAMAGE, StatModifierType.PERCENT, 50);
        o.Add(new W003
        {
            shardPrefab = iceShard,
            freezeShardPrefab = freezeShard,
            slowDebuff = slow,
            freezeDebuff = WeaponTemplates.Status<FreezeEffectSO>("frost_freeze"),
            bulletSpeed = 28,
            augmentOneChance = 25,
            augmentOneBaseDamage = 20,
            augmentOnStatModifier = halfSpell,
            augmentTwoPrefab = driftingShard,
            a2Debuff = slow,
            a2StatModifier = halfSpell,
            augmentFourFreezeDebuff = WeaponTemplates.Status<FreezeEffectSO>("burst_freeze"),
            augmentFourEffect = EffectTemplates.Burst("frozen_burst"),
            FrostTokenStatusEffectSO = WeaponTemplates.Status<FrostTokenStatusEffectSO>("frost_token"),
            augmentSevenFreezeEffectSO = WeaponTemplates.Status<FreezeEffectSO>("burst_freeze"),
            augmentSevenEffect = EffectTemplates.Burst("long_night"),
            augmentSevenStatModifier = new(CharacterStatType.SPELL_DAMAGE, StatModifierType.PERCENT, 200),
        });
        return o;
    }

    /// <summary>
    /// Takes a function instead of a finished bullet, because the view and trail are init-only and
    /// BuildBody has to make them first. The cold effect must be the one that T requires in
    /// SetBrokenShard. ApplyFrostTokenDebuff is added to each shard, since SetFrostToken requires
    /// it even when it passes null.
    /// </summary>
    static SceneObject BuildShard<T>(string model, string effect, Func<ModelView, ParticleEffect, T> build, OnHitEffect cold) where T : FrostShard
    {
        var o = new SceneObject(model);
        var body = BuildBody(model, effect, out var view, out var trail);
        o.Add(new Collider(Shape.Sphere(0.4f)) { IsTrigger = true });
        o.Add(build(view, trail));
        o.Add(cold);
        o.Add(new ApplyFrostTokenDebuff());
        o.Add(body);
        return o;
    }

    /// <summary>
    /// Groups the model, trail and particles under one child object. The out parameters hand back
    /// the parts that a bullet may need to hide or stop later.
    /// </summary>
    static SceneObject BuildBody(string model, string effect, out ModelView view, out ParticleEffect trail)
    {
        var body = new SceneObject("Model");
        view = body.Add(WeaponModel.Create(model));
        body.Add(new Trail { Width = 0.28f, Seconds = 0.14f, Color = ice, Glow = 1.8f });
        trail = body.Add(new ParticleEffect(effect));
        return body;
    }

    static SceneObject BuildDriftingShard()
    {
        var o = new SceneObject("DriftingShard");
        // The particles are part of the body but are not handed on, because W003A2Bullet is given
        // only the view.
        var body = BuildBody("freeze_shard", "shard_whirl", out var view, out _);
        o.Add(new Collider(Shape.Sphere(0.7f)) { IsTrigger = true });
        o.Add(new W003A2Bullet { view = view });
        o.Add(new ApplySlowDebuff());
        o.Add(body);
        return o;
    }

    static SceneObject BuildIcicle()
    {
        var o = new SceneObject("Icicle");
        var model = new SceneObject("Model") { LocalRotation = Maths.Euler(-90, 0, 0) };    // Rotated so that it flies point first.
        model.Add(WeaponModel.Create("icicle"));
        o.Add(model);
        // Sits on the root and not on the model, so the model's rotation does not turn it. The
        // icicle has no collider, as W003_GlacialRainProjectile detects its hit by distance.
        var trail = o.Add(new ParticleEffect("shard_trail"));
        o.Add(new W003_GlacialRainProjectile { particle = trail, freezeEffectSO = WeaponTemplates.Status<FreezeEffectSO>("frost_freeze") });
        return o;
    }

    static SceneObject BuildStorm()
    {
        // Needs no collider either, because W003_SnowStormArea strikes by radius around its own
        // position.
        var o = new SceneObject("SnowStorm");
        o.Add(new ParticleEffect("snow_storm"));
        o.Add(new W003_SnowStormArea { slowEffect = WeaponTemplates.Status<SlowEffectSO>("storm_slow") });
        return o;
    }
}
