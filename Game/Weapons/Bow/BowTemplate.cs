using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the yew bow and its augments.</summary>
static class BowTemplate
{
    static readonly StatModifier allPhysical = new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.PERCENT, 100);

    static readonly ObjectTemplate arrow = new("Arrow", BuildArrow), stunArrow = new("StunArrow", BuildStunArrow), gale = new("GaleShot", BuildGale),
        toxicCloud = new("ToxicCloud", BuildToxicCloud), starFall = new("StarFall", BuildStarFall),
        blast = new("ArrowBlast", static () => AoeDamage.Build("fire_burst", effectScale: 0.35f));

    public static WeaponTemplate Template { get; } = new(
        new("W008", Build),
        FollowAnimation.Template("w008", "bow_glow", fades: false),
        WeaponTemplate.Augment<W008_TripleSlowArrowAugment>(),
        WeaponTemplate.Augment<W008_SlowArrowAugment>(),
        WeaponTemplate.Augment<W008_ShadowStepAugment>(),
        WeaponTemplate.Augment<W008_ExplosiveArrowAugment>(),
        WeaponTemplate.Augment<W008_FullArrowPotentialAugment>(),
        WeaponTemplate.Augment<W008_GrandStarFallAugment>(),
        WeaponTemplate.Augment<W008_FriggBlessingAugment>(),
        WeaponTemplate.Augment(nameof(W008_WindBreakerAugment), static () => new W008_WindBreakerAugment { galeShotPrefab = gale }),
        WeaponTemplate.Augment<W008_AegirsBladeAugment>(),
        WeaponTemplate.Augment<W008_MjolnirsLightningAugment>(),
        WeaponTemplate.Augment<W008_JormungandrsToxicRelicAugment>())
    {
        NewProgression = static () => new BowProgression(),
    };

    static SceneObject Build()
    {
        var o = new SceneObject("W008");
        o.Add(new W008
        {
            arrowPrefab = arrow,
            arrowProjectileSpeed = 35,
            augmentOneArrowPrefab = stunArrow,
            grandStarFallPrefab = starFall,
            friggBlessing = new() { buffDuration = 6 },
            toxicCloudPrefab = toxicCloud,
            jormungandrPoisonEffect = WeaponTemplates.Status<PoisonEffectSO>("relic_poison"),
        });
        return o;
    }

    static SceneObject BuildArrow()
    {
        var o = new SceneObject("Arrow");
        var view = BuildBody(o, "w008_arrow", Color.Hex(0xfff0b0));
        o.Add(new W008Bullet { view = view });
        o.Add(new ApplySlowDebuff { SlowEffect = WeaponTemplates.Status<SlowEffectSO>("arrow_slow"), Enabled = false });
        o.Add(new ApplyAoeOnHit { aoePrefab = blast, aoeSize = 4, baseDamage = 40, additionalDamageStat = allPhysical, Enabled = false });
        return o;
    }

    static ModelView BuildBody(SceneObject o, string model, Color trail)
    {
        var body = new SceneObject("Model") { LocalScale = new(1.25f) };
        var view = body.Add(WeaponModel.Create(model));
        body.Add(new Trail { Width = 0.13f, Seconds = 0.18f, Color = trail, Glow = 2 });
        o.Add(body);
        return view;
    }

    static SceneObject BuildStunArrow()
    {
        var o = new SceneObject("StunArrow");
        var view = BuildBody(o, "stun_arrow", Color.Hex(0xffd24a));
        var sparks = view.Object.Add(new ParticleEffect("stun_trail"));
        var area = AoeDamage.Build("stun_impact", effectScale: 0.33f, WeaponTemplates.Status<StunEffectSO>("stun"));
        area.Active = false;
        var circle = new SceneObject("StunCircle") { Active = false };
        circle.Add(new ParticleEffect("stun_circle"));
        var riding = new ApplyAoeOnHit { ownAoe = area, aoeSize = 3, baseDamage = 30 };
        o.Add(new W008A1Bullet { view = view, applyAoe = riding, spawnStunCircle = circle, particleEffects = [sparks] });
        o.Add(riding);
        o.Add(area);
        o.Add(circle);
        return o;
    }

    static SceneObject BuildGale()
    {
        var o = new SceneObject("GaleShot");
        var edge = o.Add(new Collider(Shape.Sphere(1.3f)) { IsTrigger = true, Enabled = false });
        o.Add(new GaleShotProjectile { edge = edge });
        var model = new SceneObject("Model") { LocalScale = new(2) };
        model.Add(WeaponModel.Create("gale_arrow"));
        model.Add(new Trail { Width = 0.5f, Seconds = 0.25f, Color = Color.Hex(0xbff5ee), Glow = 1.4f });
        o.Add(model);
        o.Add(new ParticleEffect("gale_trail"));
        return o;
    }

    static SceneObject BuildToxicCloud()
    {
        var o = new SceneObject("ToxicCloud");
        var end = new SceneObject("Burst") { Active = false };
        end.Add(new ParticleEffect("toxic_burst"));
        o.Add(new ToxicCloudProjectile { missileMovement = o.Add(new MissileMovement()), VFX = o.Add(new ParticleEffect("toxic_cloud")), endVFX = end });
        o.Add(end);
        return o;
    }

    static SceneObject BuildStarFall()
    {
        var o = new SceneObject("StarFall");
        var star = new SceneObject("Star") { LocalScale = new(1.6f) };
        star.Add(WeaponModel.Create("burning_star"));
        star.Add(new ParticleEffect("star_trail"));
        var area = AoeDamage.Build("star_impact", effectScale: 0.4f, status: null, hides: o);
        o.Add(new FallingStrike
        {
            body = star,
            area = area.Require<AoeDamage>(),
            radius = 4,
            baseDamage = 150,
            additionalDamageStat = new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.PERCENT, 150),
        });
        o.Add(star);
        o.Add(area);
        return o;
    }
}
