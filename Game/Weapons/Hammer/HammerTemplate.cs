/*
 * Describes how the hammer weapon, its two hammer models, the ice fang and the burning star are
 * put together from components. Template is the way in: it joins the weapon object from Build with
 * its follow animation and augments. Build hands the hammer and fang templates to W001, which
 * creates objects from them during play, while the star goes to the augment that drops it. Both
 * hammers share BuildHammer and differ only in the values passed.
 */
using Kelvara.Combat;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the storm hammer and its augments.</summary>
static class HammerTemplate
{
    /// <summary>The distance from the model's grip, around which it swings, to the point where the hammer lands.</summary>
    const float Reach = 1.5f;

    /// <summary>
    /// The last argument is a function because the field is still null while its own initializer
    /// runs; it is read only when the function is called.
    /// </summary>
    static readonly ObjectTemplate swipe = new("Hammer", static () => BuildHammer("w001_strike", radius: 2, "hammer_hit", 0.1f, 0.07f, static () => swipe!));
    /// <summary>
    /// W001 picks this template for hammers created while dropHammerMode is on; it does not change
    /// those that exist.
    /// </summary>
    static readonly ObjectTemplate stomp = new(
        "StompHammer",
        static () => BuildHammer("w001_stomp", radius: 3, "hammer_stomp", 0.16f, 0.13f, static () => stomp!));
    static readonly ObjectTemplate iceFang = new("IceFang", BuildIceFang), burningStar = new("BurningStar", BuildStar);

    /// <summary>
    /// Keep this below the template fields, since static initializers run from top to bottom. Two
    /// augments have their own factory because their effect properties can only be set during
    /// construction; the others do with their defaults.
    /// </summary>
    public static WeaponTemplate Template { get; } = new(
        new("W001", Build),
        FollowAnimation.Template("w001", "hammer_glow", fades: true),
        WeaponTemplate.Augment<W001_DropHammerAugment>(),
        WeaponTemplate.Augment<W001_WardguardAugment>(),
        WeaponTemplate.Augment<W001_TrollhideAugment>(),
        WeaponTemplate.Augment<W001_MjolnirAugment>(),
        WeaponTemplate.Augment<W001_StunOnhitAugment>(),
        WeaponTemplate.Augment<W001_TreasureforgedAugment>(),
        WeaponTemplate.Augment<W001_IceFangsAugment>(),
        WeaponTemplate.Augment<W001_LokiAugment>(),
        WeaponTemplate.Augment(nameof(W001_DragonSpiritAugment), static () => new W001_DragonSpiritAugment
        {
            burningStarPrefab = burningStar,
            burnEffect = WeaponTemplates.Status<BurnEffectSO>("burn"),
        }),
        WeaponTemplate.Augment(nameof(W001_RetaliationShieldAugment), static () => new W001_RetaliationShieldAugment
        {
            retaliationVfxPrefab = EffectTemplates.Burst("retaliation"),
        }),
        WeaponTemplate.Augment<W001_ThornOnKillAugment>());

    static SceneObject Build()
    {
        var o = new SceneObject("W001");
        // Effects are supplied whether or not their augment is active, as the augments only flip
        // switches on W001. The freeze status is a base: FireIceFangs clones it and sets its own
        // duration on the clone.
        o.Add(new W001
        {
            hammerSwipePrefab = swipe,
            hammerStompPrefab = stomp,
            iceFangsPrefab = iceFang,
            stunEffect = WeaponTemplates.Status<StunEffectSO>("stun"),
            boxDropEffect = WeaponTemplates.Status<BoxDropEffectSO>("treasure_mark"),
            boxDropRate = 15,
            iceFangsFreezeEffect = WeaponTemplates.Status<FreezeEffectSO>("freeze"),
        });
        return o;
    }

    static SceneObject BuildHammer(string model, float radius, string impact, float shakeSeconds, float shakeMagnitude, Func<ObjectTemplate> template)
    {
        var o = new SceneObject(model);
        // The second measure grows with the radius: 6 for the swipe's radius of 2 and 8 for the
        // stomp's 3. The collider starts disabled, so the hammer touches nothing until it is
        // enabled.
        var edge = o.Add(new Collider(Shape.Capsule(radius, radius * 2 + 2)) { IsTrigger = true, Enabled = false });
        // Shifting the model by Reach puts its grip to the side and leaves the landing point at
        // the object's origin, where the collider sits.
        var body = new SceneObject("Model") { LocalPosition = new(Reach, 0, 0) };
        var view = body.Add(WeaponModel.Create(model, "strike"));
        o.Add(new W001A { template = template, body = body });
        o.Add(new WeaponAnimation { view = view, edge = edge, impact = impact, shakeSeconds = shakeSeconds, shakeMagnitude = shakeMagnitude });
        o.Add(body);

        var head = new SceneObject("Head");
        // Follows a joint of the animated model, so the trail is drawn by the moving head and not
        // by the resting root.
        head.Add(new JointFollower(view, "b1") { Offset = new(0, 1.1f, 0) });
        head.Add(new Trail { Width = 0.5f, Seconds = 0.16f, Color = Color.Hex(0x5fe3ff), Glow = 2 });
        o.Add(head);
        return o;
    }

    static SceneObject BuildIceFang()
    {
        var o = new SceneObject("IceFang");
        o.Add(new Collider(Shape.Capsule(1, 3)) { IsTrigger = true });
        o.Add(new W001_IceFangsProjectile());
        // Only the visible part is raised; the collider stays on the root, which the projectile
        // moves and turns.
        var model = new SceneObject("Model") { LocalPosition = new(0, 0.8f, 0) };
        model.Add(WeaponModel.Create("ice_fang"));
        model.Add(new ParticleEffect("ice_trail"));
        o.Add(model);
        return o;
    }

    static SceneObject BuildStar()
    {
        var o = new SceneObject("BurningStar");
        // Handed to the projectile so that Impact can hide it. The star has no collider, because
        // it finds its hit by distance.
        var view = o.Add(WeaponModel.Create("burning_star"));
        o.Add(new ParticleEffect("star_trail"));
        o.Add(new W001_BurningStarProjectile { view = view });
        return o;
    }
}
