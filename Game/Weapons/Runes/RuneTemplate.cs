/*
 * Assembles the ward weapon in code and sets its balance values. Template ties together the weapon
 * object, its animation and its augments, while the other templates supply the aura, effects, rune
 * stones and lightning. Build hands three of these to W015, and the fragment template goes to the
 * augment that summons stones. The order in which components are added and their initial enabled
 * state matter, because several act as soon as they are enabled.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the ward runes and their augments.</summary>
static class RuneTemplate
{
    const int Stones = 4;

    /// <summary>
    /// Keep these above Template. Static initializers run in textual order, and both Build and the
    /// fragment lambda read these fields.
    /// </summary>
    static readonly ObjectTemplate aura = new("WardAura", BuildAura), effects = new("WardEffects", BuildEffects), fragment = new("RuneFragment", BuildFragment),
        lightning = new("RuneLightning", BuildLightning);

    /// <summary>
    /// The last augment has its own factory because it needs fragmentPrefab set. Without a template
    /// it would have no stones to show.
    /// </summary>
    public static WeaponTemplate Template { get; } = new(
        new("W015", Build),
        FollowAnimation.Template("w015", "ward_glow", fades: false),
        WeaponTemplate.Augment<W015_StandStillAugment>(),
        WeaponTemplate.Augment<W015_SlowAttackerAugment>(),
        WeaponTemplate.Augment<W015_BlockAugment>(),
        WeaponTemplate.Augment<W015_AmpAttackAugment>(),
        WeaponTemplate.Augment<W015_HealAugment>(),
        WeaponTemplate.Augment<W015_BombOnLowHpAugment>(),
        WeaponTemplate.Augment<W015_ReflectDamageAugment>(),
        WeaponTemplate.Augment<W015_LightningRuneAugment>(),
        WeaponTemplate.Augment<W015_WrathAugment>(),
        WeaponTemplate.Augment<W015_DoomBringerAugment>(),
        WeaponTemplate.Augment(nameof(W015_PromiseFragmentAugment), static () => new W015_PromiseFragmentAugment { fragmentPrefab = fragment }));

    static StatModifier Share(CharacterStatType type, float percent) => new(type, StatModifierType.PERCENT, percent);

    static SceneObject Build()
    {
        var o = new SceneObject("W015");
        // W015_HealAugment waits intervalBetweenProc seconds between attempts, here 20. An attempt
        // made while the weapon is not attacking is skipped, and the full wait starts again.
        o.Add(new W015
        {
            flameAura = aura,
            vfxObj = effects,
            augmentTwoEffect = WeaponTemplates.Status<SlowEffectSO>("heavy_air"),
            blockChance = 20,
            ampAttackProc = 5,
            armorMod = Share(CharacterStatType.ARMOR, 200),
            thornMod = Share(CharacterStatType.THORN, 30),
            intervalBetweenProc = 20,
            lowHpThreshold = 30,
            bombBaseDamage = 300,
            physicalStat = Share(CharacterStatType.PHYSICAL_DAMAGE, 200),
            spellStat = Share(CharacterStatType.SPELL_DAMAGE, 200),
            thornStat = Share(CharacterStatType.THORN, 50),
            reflectChance = 0.3f,
            reflectArmorMod = Share(CharacterStatType.ARMOR, 200),
            reflectThornMod = Share(CharacterStatType.THORN, 50),
            augmentEightVFX = lightning,
            doomTokenVFX = EffectTemplates.Burst("doom"),
        });
        return o;
    }

    static SceneObject BuildAura()
    {
        var o = new SceneObject("WardAura");
        o.Add(new SnapTarget());
        o.Add(new W015FlameAura());
        // The three debuffs start disabled and subscribe to hits only once enabled, so the aura
        // applies none of them by default. Each looks for an IAttackAugment on this same object
        // and copies its effect on first enable, so a later change of duration has no effect.
        o.Add(new ApplyBurnDebuff { burnEffect = WeaponTemplates.Status<BurnEffectSO>("burn"), duration = 3, Enabled = false });
        // The initializer runs after the constructor, so 4 replaces the default duration of 2 for
        // poison.
        o.Add(new ApplyPoisonDebuff { poisonEffect = WeaponTemplates.Status<PoisonEffectSO>("poison"), duration = 4, Enabled = false });
        o.Add(new ApplyBleedDebuff { bleedEffect = WeaponTemplates.Status<BleedEffectSO>("bleed"), duration = 5, Enabled = false });
        return o;
    }

    static SceneObject BuildEffects()
    {
        var o = new SceneObject("WardEffects") { Active = false };    // The first attack activates it.
        o.Add(new SnapTarget());
        // The default scale is zero on all axes, so the ring has no visible size until it is
        // scaled up.
        var edge = new SceneObject("Edge") { LocalPosition = new(0, 0.04f, 0), LocalScale = default };
        edge.Add(new GroundIndicator(SignShape.Ring) { Hole = 0.985f, Fill = 1, Color = Color.Hex(0x24a79a), Alpha = 0.4f });
        o.Add(edge);

        var stones = new List<SceneObject>();
        // Counts from 1 because the model names run from ward_stone_1 to ward_stone_4. In the
        // list, ward_stone_1 is therefore at index 0. A higher count needs a model for each new
        // number.
        for (int i = 1; i <= Stones; i++)
        {
            var stone = new SceneObject("Stone");
            stone.Add(WeaponModel.Create($"ward_stone_{i}"));
            o.Add(stone);
            stones.Add(stone);
        }

        // The Effect calls run while the initializer is evaluated, so the five effect objects are
        // already children of this object when the component is added.
        o.Add(new W15SkillVFX
        {
            main = edge,
            stones = stones,
            A0 = Effect(o, "ward_pulse"),
            A4 = Effect(o, "ward_pulse_strong"),
            A5 = Effect(o, "ward_heal"),
            A6 = Effect(o, "ward_last"),
            A7 = Effect(o, "ward_mirror"),
        });
        return o;
    }

    static ParticleEffect Effect(SceneObject parent, string effect)
    {
        var o = new SceneObject(effect);
        parent.Add(o);
        // Without PlaysOnEnable = false, activating the parent could start all the effects
        // together. Each one has to be played explicitly.
        return o.Add(new ParticleEffect(effect) { PlaysOnEnable = false });
    }

    static SceneObject BuildFragment()
    {
        var o = new SceneObject("RuneFragment");
        // The component must sit on the root object, because SpawnFragments requires it there
        // right after showing the stone.
        o.Add(new W015_RunarFragment { attackVfxPrefab = EffectTemplates.Burst("fragment_strike") });
        var stone = new SceneObject("Model") { LocalScale = new(1.35f) };
        stone.Add(WeaponModel.Create("ward_stone_4"));
        stone.Add(new ParticleEffect("fragment_glow"));
        o.Add(stone);
        return o;
    }

    static SceneObject BuildLightning()
    {
        var o = new SceneObject("RuneLightning");
        // SkyStrike requires the bolt on the same object when it is enabled, so the bolt is added
        // first.
        o.Add(new LightningBolt());
        o.Add(new SkyStrike());
        return o;
    }

    /// <summary>Draws a lightning bolt from the sky at its position when it is activated.</summary>
    sealed class SkyStrike : Component
    {
        /// <summary>
        /// Runs on each activation, so a reused object draws a new bolt. The position must be set
        /// before activating it, because it is read only here.
        /// </summary>
        protected override void OnEnable()
        {
            var bolt = Object.Require<LightningBolt>();
            bolt.DrawLightning(Object.Position, Object.Position);
            bolt.HideAfter(1);
        }
    }
}
