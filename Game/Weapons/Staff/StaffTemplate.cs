/*
 * Assembles the staff, its projectiles, ground areas and augment objects from components in code.
 * Each static ObjectTemplate pairs a name with a Build method, and Template combines the staff's
 * own builder with its augments. Builders hand templates on to the components that spawn from
 * them, such as blade to the ring controller and orbBurst to the orb. Other parts of the program
 * rely on what is attached here, because they fetch components with Get or Require.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the rune staff and its augments.</summary>
static class StaffTemplate
{
    /// <summary>
    /// Static initialisers run from top to bottom, so these fields are set before Template is
    /// built; below it, a factory called during that step would read null. The builders are passed
    /// as methods, so one may use a template declared after its own.
    /// </summary>
    static readonly ObjectTemplate missile = new("StaffBolt", BuildMissile), iceBolt = new("IceBolt", BuildIceBolt), orb = new("BombOrb", BuildOrb),
        orbBurst = new("OrbBurst", BuildOrbBurst), fireGround = new("FireGround", BuildFireGround), iceGround = new("IceGround", BuildIceGround),
        meteor = new("Meteor", BuildMeteor), spirit = new("PoisonSpirit", BuildSpirit), spirits = new("PoisonSpirits", BuildSpirits),
        trap = new("FrozenTrap", BuildTrap), blade = new("ManaBlade", BuildBlade), blades = new("ManaBlades",
            BuildBlades), pulse = new("DemonicPulse", BuildPulse);

    /// <summary>
    /// Augments listed by type alone take their settings from the W011 component. The ones with a
    /// factory receive templates of their own, and nameof keeps their names in step with the
    /// classes.
    /// </summary>
    public static WeaponTemplate Template { get; } = new(
        new("W011", Build),
        FollowAnimation.Template("w011", "staff_glow", fades: false),
        WeaponTemplate.Augment<W011_PheonixFlameAugment>(),
        WeaponTemplate.Augment<W011_IceGroundAugment>(),
        WeaponTemplate.Augment<W011_AutoIceBulletAugment>(),
        WeaponTemplate.Augment<W011_BombOrbAugment>(),
        WeaponTemplate.Augment<W011_MagicMeteorAugment>(),
        WeaponTemplate.Augment<W011_PoisonSpiritAugment>(),
        WeaponTemplate.Augment<W011_FireBreathAugment>(),
        WeaponTemplate.Augment(nameof(W011_FrozenTrapAugment), static () => new W011_FrozenTrapAugment { frozenTrapPrefab = trap }),
        WeaponTemplate.Augment(
            nameof(W011_MagicCycloneAugment),
            static () => new W011_MagicCycloneAugment { magicCycloneVfxPrefab = EffectTemplates.Burst("magic_cyclone") }),
        WeaponTemplate.Augment(nameof(W011_ManaBladeAugment), static () => new W011_ManaBladeAugment
        {
            manaBladeControllerPrefab = blades,
            castVfxPrefab = EffectTemplates.Burst("mana_cast"),
        }),
        WeaponTemplate.Augment(nameof(W011_DemonicPulseAugment), static () => new W011_DemonicPulseAugment { demonicPulsePrefab = pulse }));

    /// <summary>
    /// SpellShare(150) describes 150 percent of spell damage. Code such as Burn turns the modifier
    /// into a number with DamageModifier.ShareOf and adds it to a flat base damage.
    /// </summary>
    static StatModifier SpellShare(float percent) => new(CharacterStatType.SPELL_DAMAGE, StatModifierType.PERCENT, percent);

    static SceneObject Build()
    {
        var o = new SceneObject("W011");
        // The staff augments read these properties at run time, so each template must build what
        // they expect: iceBolt a W011IceBullet, orb a W011A4 and spirits a W011A6SkillVFX.
        o.Add(new W011
        {
            bulletPrefab = missile,
            fireGround = fireGround,
            iceGroundPrefab = iceGround,
            autoFireIceBulletPrefabs = iceBolt,
            orbPrefab = orb,
            magicStarFallPrefab = meteor,
            magicMeteorChance = 0.15f,
            a6VFX = spirits,
            poisonAttackProc = 3,
            poisonEnemyCount = 3,
            poisonMod = SpellShare(100),
            poisonEffect = WeaponTemplates.Status<PoisonEffectSO>("poison"),
            breatheFireEffect = EffectTemplates.Burst("fire_breath"),
            flameMod = SpellShare(150),
            breatheFireburnEffect = WeaponTemplates.Status<BurnEffectSO>("burn"),
        });
        return o;
    }

    // ---- projectiles ----

    static SceneObject BuildMissile()
    {
        var o = new SceneObject("StaffBolt");
        o.Add(new Collider(Shape.Sphere(0.4f)) { IsTrigger = true });
        // The scale sits on a child, so it enlarges the model and leaves the 0.4 collider on the
        // root unchanged.
        var star = new SceneObject("Star") { LocalScale = new(1.7f) };
        star.Add(WeaponModel.Create("staff_bolt"));
        star.Add(new Trail { Width = 0.34f, Seconds = 0.28f, Color = Color.Hex(0x8a5cf0), Glow = 2 });
        star.Add(new ParticleEffect("bolt_trail"));
        // The bullet holds a reference to this very child, so the star must exist first and must
        // also be added to the root below.
        o.Add(new W011Bullet { bomb = star, hitEffect = EffectTemplates.Burst("staff_blast") });
        o.Add(star);
        return o;
    }

    static SceneObject BuildIceBolt()
    {
        var o = new SceneObject("IceBolt");
        o.Add(new Collider(Shape.Sphere(0.7f)) { IsTrigger = true });
        var body = new SceneObject("Model") { LocalScale = new(1.5f) };
        // The model component is kept in a variable because the bullet needs it as its view, while
        // the object that carries it becomes a child.
        var view = body.Add(WeaponModel.Create("ice_bolt"));
        body.Add(new Trail { Width = 0.3f, Seconds = 0.18f, Color = Color.Hex(0x8fd8ff), Glow = 1.8f });
        body.Add(new ParticleEffect("shard_trail"));
        o.Add(new W011IceBullet { view = view });
        o.Add(body);
        return o;
    }

    static SceneObject BuildSpirit()
    {
        // A spirit has no collider, so it raises no trigger events of its own.
        var o = new SceneObject("PoisonSpirit");
        o.Add(new ParabolicMovement());
        o.Add(new Trail { Width = 0.3f, Seconds = 0.25f, Color = Color.Hex(0x7ad03a), Glow = 1.6f });
        o.Add(new ParticleEffect("toxic_cloud"));
        return o;
    }

    static SceneObject BuildSpirits()
    {
        var o = new SceneObject("PoisonSpirits");
        o.Add(new W011A6SkillVFX { bulletObj = spirit, explosion = "toxic_burst" });
        return o;
    }

    static SceneObject BuildMeteor()
    {
        var o = new SceneObject("Meteor");
        var rock = new SceneObject("Rock") { LocalScale = new(1.5f) };
        rock.Add(WeaponModel.Create("burning_star"));
        rock.Add(new ParticleEffect("arcane_trail"));
        // The area is built before the FallingStrike, which takes its AoeDamage component. Both
        // the rock and the area must be children of the same meteor that refers to them.
        var area = AoeDamage.Build("meteor_impact", effectScale: 0.25f, hides: o);
        o.Add(new FallingStrike { body = rock, area = area.Require<AoeDamage>(), radius = 4, baseDamage = 120, additionalDamageStat = SpellShare(150) });
        o.Add(rock);
        o.Add(area);
        return o;
    }

    // ---- orbs and blades ----

    static SceneObject BuildOrb()
    {
        var o = new SceneObject("BombOrb");
        // The orb flies above the enemies' heads, so its collider is moved down.
        var touch = o.Add(new Collider(Shape.Sphere(0.9f)) { IsTrigger = true, Offset = new(0, -1, 0) });
        var body = new SceneObject("Model") { LocalScale = new(1.35f) };
        body.Add(WeaponModel.Create("orb"));
        body.Add(new Trail { Width = 0.22f, Seconds = 0.12f, Color = Color.Hex(0x8a5cf0), Glow = 1.8f });
        // W011A4 hides an orb by switching off this collider and this child. The root stays
        // active, so the orb keeps following its orbit until it respawns.
        o.Add(new W011A4 { col = touch, body = body, explosionPrefab = orbBurst });
        o.Add(body);
        return o;
    }

    static SceneObject BuildOrbBurst()
    {
        var o = new SceneObject("OrbBurst");
        // This radius is the reach of the explosion, because W011A4BombEffect damages whatever
        // enters the trigger.
        o.Add(new Collider(Shape.Sphere(3)) { IsTrigger = true });
        // baseDamage has no default of its own in the component, so leaving it out would remove
        // the flat 60 and keep only the share of spell damage.
        o.Add(new W011A4BombEffect { baseDamage = 60, statModifier = SpellShare(100) });
        o.Add(new ParticleEffect("orb_burst"));
        return o;
    }

    static SceneObject BuildBlades()
    {
        var o = new SceneObject("ManaBlades");
        // Count, radius, speed and damage stay at the controller's defaults, which means 4 blades
        // at a distance of 3.
        o.Add(new ManaBladeController { manaBladePrefab = blade, bleedEffectSO = WeaponTemplates.Status<BleedEffectSO>("bleed") });
        return o;
    }

    static SceneObject BuildBlade()
    {
        var o = new SceneObject("ManaBlade");
        // The collider is raised by 1 to match the model's local position below. Changing one
        // without the other would separate the visible blade from the place where it hits.
        o.Add(new Collider(Shape.Sphere(0.9f)) { IsTrigger = true, Offset = new(0, 1, 0) });
        o.Add(new ManaBlade());
        var body = new SceneObject("Model") { LocalPosition = new(0, 1, 0), LocalScale = new(2) };
        body.Add(WeaponModel.Create("mana_blade"));
        body.Add(new ParticleEffect("blade_glow"));
        o.Add(body);
        // Blades face outwards along Z, so the trail runs 3 + 0.8 = 3.8 from the centre of the
        // ring. The tip hangs on the root because the model's scale of 2 would double its offset.
        var tip = new SceneObject("Tip") { LocalPosition = new(0, 1, 0.8f) };
        tip.Add(new Trail { Width = 0.5f, Seconds = 0.16f, Color = Color.Hex(0x5f9cf0), Glow = 1.6f });
        o.Add(tip);
        return o;
    }

    // ---- ground areas, traps and the pulse ----

    static SceneObject BuildFireGround()
    {
        var o = new SceneObject("FireGround");
        o.Add(new Collider(Shape.Sphere(3)) { IsTrigger = true });
        o.Add(new FireGround
        {
            statusName = "FireGround",
            burnEffect = WeaponTemplates.Status<BurnEffectSO>("burn"),
            duration = 3,
            elapseTime = 1,
            lifeTime = 4,
            fireDamage = 25,
        });
        // The height must match how far above the floor the area is placed, or the effect would
        // float or sink.
        o.Add(OnGround("phoenix_ground", height: 1));
        return o;
    }

    static SceneObject BuildIceGround()
    {
        var o = new SceneObject("IceGround");
        o.Add(new Collider(Shape.Sphere(3)) { IsTrigger = true });
        o.Add(new IceGround { statusName = "IceGround", slowEffect = WeaponTemplates.Status<SlowEffectSO>("slow"), slowDuration = 1.5f, slowPercentage = 40 });
        o.Add(OnGround("ice_ground", height: 0.5f));
        return o;
    }

    /// <summary>Builds the particle effect of a ground area, lowered to the floor because the area itself is placed above it.</summary>
    static SceneObject OnGround(string effect, float height)
    {
        // A height of 1 gives a local Y of -0.95, so an area placed at 1 shows its effect at 0.05,
        // just above the floor.
        var o = new SceneObject("Effect") { LocalPosition = new(0, 0.05f - height, 0) };
        o.Add(new ParticleEffect(effect));
        return o;
    }

    static SceneObject BuildTrap()
    {
        // The scale changes only how large the trap looks. Its blast uses explosionRadius, and it
        // needs no collider because a timer sets it off.
        var o = new SceneObject("FrozenTrap") { LocalScale = new(1.8f) };
        o.Add(WeaponModel.Create("frozen_trap"));
        o.Add(new ParticleEffect("trap_glow"));
        o.Add(new W011_FrozenTrap
        {
            freezeEffectSO = WeaponTemplates.Status<FreezeEffectSO>("freeze"),
            explosionVfxPrefab = EffectTemplates.Burst("trap_burst"),
        });
        return o;
    }

    static SceneObject BuildPulse()
    {
        var o = new SceneObject("DemonicPulse");
        // W011_DemonicPulse requires a SnapTarget on the same object and sets it up for each new
        // enemy, so Initialize depends on this line.
        o.Add(new SnapTarget());
        // The pulse replaces the duration and strength of this slow with its own values when it
        // applies it.
        o.Add(new W011_DemonicPulse { slowEffectBase = WeaponTemplates.Status<SlowEffectSO>("slow") });
        o.Add(new ParticleEffect("demon_pulse"));
        return o;
    }
}
