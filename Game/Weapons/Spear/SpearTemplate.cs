/*
 * Describes the weapon as templates: W002 receives the whole spear array and creates spears from
 * it when a slot needs one. The position in the array links the parts, because W002 takes index 0
 * for its own spear and each augment looks up its number there. The spears share one structure and
 * differ in model, trail colour and on-hit effects.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the ash spear and of the spears that its augments add.</summary>
static class SpearTemplate
{
    /// <summary>Length is the distance from the model's grip to its tip. The tip is placed at the object's position.</summary>
    const float Length = 1.6f, Size = 1.5f;

    static readonly ObjectTemplate quake = new("Quake", static () => AoeDamage.Build("quake", effectScale: 0.33f));

    /// <summary>The weapon's own spear, then those of the augments in the order of their numbers.</summary>
    static readonly ObjectTemplate[] spears =
    [
        Spear("w002_strike", 0xbfe6ff),
        Spear("w002a1", 0xd63ba0, static () => new W002_BloodJavelin { bleedEffect = WeaponTemplates.Status<BleedEffectSO>("bleed") }),
        Spear("w002a2", 0xffd24a,
            static () => new W002_GoldenStrike { gainCoinEffect = EffectTemplates.Burst("coin_shower") },
            static () => new ApplyExpDropBuff { expEffect = WeaponTemplates.Status<ExpDoubleEffectSO>("exp_double"), multiplyValue = 2 }),
        Spear(
            "w002a3",
            0xb48cf0,
            static () => new W002_SpearOfConqueror { conquerTokenEffect = WeaponTemplates.Status<ConquerTokenStatusEffectSO>("conquer_token") }),
        Spear("w002a4", 0x5fe3ff, static () => new W002_StromCaller()),
        Spear("w002a5", 0x7ad03a, static () => new ApplyPoisonDebuff { poisonEffect = WeaponTemplates.Status<PoisonEffectSO>("poison"), duration = 3 }),
        Spear("w002a6", 0xffb04a, static () => new ApplyBurnDebuff { burnEffect = WeaponTemplates.Status<BurnEffectSO>("burn"), duration = 3 }),
        Spear("w002a7", 0x8fd0ee, static () => new ApplyStunDebuff { stunEffect = WeaponTemplates.Status<StunEffectSO>("stun"), duration = 0.5f }),
        Spear("w002a8", 0xffffff, static () => new GetShieldOnHit { shieldProcChance = 15, shieldAmount = 3 }),
        Spear("w002a9", 0xc8a070, static () => new ApplyAoeOnHit { aoePrefab = quake, aoeSize = 3, baseDamage = 20, additionalDamageStat = PhysicalShare(80) }),
        Spear("w002a10", 0x9fb0d8, static () => new ApplyHpPercentDamage { hpEffect = WeaponTemplates.Status<HpPercentDamageSO>("hp_percent"), duration = 1 }),
        Spear("w002a11", 0x8b8499, static () => new DamageModifier { baseDamage = 10, knockback = 3, statModifier = PhysicalShare(50) }),
    ];

    /// <summary>
    /// The numbers 1 to 11 match the entries of the spears array after the first. A new spear needs
    /// a higher count here to get an augment, and a count beyond the array would cause an index
    /// error when that augment is switched on.
    /// </summary>
    public static WeaponTemplate Template { get; } = new(
        new("W002", Build),
        FollowAnimation.Template("w002", "spear_glow", fades: true),
        [.. Enumerable.Range(1, 11).Select(static number =>
            WeaponTemplate.Augment(nameof(W002_AddSpearAugment), () => new W002_AddSpearAugment { augmentIndex = number }))]);

    /// <summary>
    /// Takes whole percent: 80 means 80 percent, not 0.8.
    /// </summary>
    static StatModifier PhysicalShare(float percent) => new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.PERCENT, percent);

    static SceneObject Build()
    {
        var o = new SceneObject("W002");
        o.Add(new W002 { augmentPrefabs = spears });
        return o;
    }

    /// <summary>
    /// The lambda runs for each spear created, and the effects come as factories, so that spears
    /// don't share component instances.
    /// </summary>
    static ObjectTemplate Spear(string model, uint trail, params Func<Component>[] onHitEffects) => new(model, () =>
    {
        var o = new SceneObject(model);
        // Starts disabled, because W002A turns it on only for the stab. At the default 60 units a
        // second, a spear moves 2 units per frame at 30 frames a second, so the collider is swept
        // to catch enemies between two positions.
        var edge = o.Add(new Collider(Shape.Sphere(1)) { IsTrigger = true, IsSwept = true, Enabled = false });
        // Moves the grip back by the scaled length, 1.6 * 1.5 = 2.4, so that the tip lies at the
        // origin, which is the point W002A moves to the target.
        var body = new SceneObject("Model") { LocalPosition = new(0, 0, -Length * Size), LocalScale = new(Size) };
        var view = body.Add(WeaponModel.Create(model, "stab"));
        var streak = new SceneObject("Streak") { Active = false };
        streak.Add(new Trail { Width = 0.42f, Seconds = 0.2f, Color = Color.Hex(trail), Glow = 2 });
        o.Add(new W002A { attackCollider = edge, attackVfx = streak, hitEffect = EffectTemplates.Burst("spear_hit") });
        // This and the effects must be on the root object, where W002A looks up its animation and
        // damage modifier.
        o.Add(new WeaponAnimation { view = view, impact = "spear_impact" });
        foreach (var rider in onHitEffects) o.Add(rider());
        o.Add(body);
        o.Add(streak);
        return o;
    });
}
