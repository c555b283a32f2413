/*
 * Builds the blood star's objects in code: the weapon object, the thrown star and the spike
 * effect. Template hands Build and the list of augments to the weapon system. Build then gives
 * W004 the star and spikes templates, from which the weapon creates its pooled throws and shows
 * its eruptions. The nested BloodThorns component drives the spike models that AddRing places.
 */
using Kelvara.Combat;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Builds the scene objects of the blood star and its augments.</summary>
static class BloodTemplate
{
    /// <summary>The distance from the model's grip, around which it swings, to the point where the star lands.</summary>
    const float Reach = 2;

    /// <summary>
    /// Static initialisers run in textual order, so these two are set before Template is
    /// constructed. Build reads both.
    /// </summary>
    static readonly ObjectTemplate star = new("BloodStar", BuildStar), spikes = new("BloodSpikes", BuildSpikes);

    /// <summary>
    /// The weapon and W004_BloodThirsterAugment both take their bleed from here, so the effect that
    /// one applies is looked up under the same name as the effect that the other tests for.
    /// </summary>
    static BleedEffectSO Bleed => WeaponTemplates.Status<BleedEffectSO>("bleed");

    /// <summary>
    /// Two augments need a factory because their init properties must be filled. Without
    /// bleedEffect, W004_BloodThirsterAugment logs an error and does not subscribe to kills.
    /// </summary>
    public static WeaponTemplate Template { get; } = new(
        new("W004", Build),
        FollowAnimation.Template("w004", "blood_glow", fades: true),
        WeaponTemplate.Augment<W004_BonusDamageAugment>(),
        WeaponTemplate.Augment<W004_LifeDrainAugment>(),
        WeaponTemplate.Augment<W004_BleedOnThornAugment>(),
        WeaponTemplate.Augment<W004_FearAugment>(),
        WeaponTemplate.Augment<W004_BerserkerAugment>(),
        WeaponTemplate.Augment<W004_BleedExplosionAugment>(),
        WeaponTemplate.Augment<W004_TormentAugment>(),
        WeaponTemplate.Augment(
            nameof(W004_AsunderBloodAugment),
            static () => new W004_AsunderBloodAugment { vfxPrefab = EffectTemplates.Burst("blood_splash") }),
        WeaponTemplate.Augment(nameof(W004_BloodThirsterAugment), static () => new W004_BloodThirsterAugment { bleedEffect = Bleed }),
        WeaponTemplate.Augment<W004_SpecterOfMadnessAugment>(),
        WeaponTemplate.Augment<W004_WarmongersSoulAugment>());

    static SceneObject Build()
    {
        var o = new SceneObject("W004");
        o.Add(new W004
        {
            weaponPrefab = star,
            hitEffectPrefab = EffectTemplates.Burst("blood_hit"),
            bleedEffect = Bleed,
            spikeVfxPrefab = spikes,
            augmentOneVfxPrefab = EffectTemplates.Burst("sixth_blow"),
            fearEffect = WeaponTemplates.Status<FearEffectSO>("fear"),
            augmentSixVfxPrefab = EffectTemplates.Burst("blood_burst"),
            tormentTokenEffect = WeaponTemplates.Status<TormentTokenEffectSO>("torment_token"),
        });
        return o;
    }

    static SceneObject BuildStar()
    {
        var o = new SceneObject("BloodStar");
        // W004A moves and turns the root and measures its damage from there, so this offset shifts
        // only the visible model.
        var body = new SceneObject("Model") { LocalPosition = new(Reach, 0, 0) };
        var view = body.Add(WeaponModel.Create("w004_strike", "swing"));
        o.Add(new W004A { bombRadius = 3.5f });
        // W004A looks this component up on its own object, so it must sit on the root and not on
        // the body.
        o.Add(new WeaponAnimation { view = view, shakeSeconds = 0.12f, shakeMagnitude = 0.1f });
        o.Add(body);

        var head = new SceneObject("Head");
        head.Add(new JointFollower(view, "b1") { Offset = new(0, 1.9f, 0) });
        head.Add(new Trail { Width = 0.8f, Seconds = 0.2f, Color = Color.Hex(0xd63ba0), Glow = 1.6f });
        o.Add(head);
        return o;
    }

    static SceneObject BuildSpikes()
    {
        var o = new SceneObject("BloodSpikes");
        o.Add(new ParticleEffect("blood_spikes"));
        o.Add(new BloodThorns());
        AddRing(o, count: 1, radius: 0, size: 1.25f);
        AddRing(o, count: 5, radius: 2.8f, size: 0.8f);
        AddRing(o, count: 9, radius: 5.6f, size: 0.5f);
        return o;
    }

    static void AddRing(SceneObject o, int count, float radius, float size)
    {
        for (int i = 0; i < count; i++)
        {
            // The radius term turns the rings against each other. With 5 thorns at 2.8 the yaws
            // are 84, 156, 228 and so on, and with 9 at 5.6 they start at 168 in steps of 40.
            float yaw = 360f / count * i + radius * 30;
            var thorn = new SceneObject("Thorn")
            {
                LocalPosition = Maths.Forward(yaw) * radius,
                LocalRotation = Maths.Turn(yaw) * Maths.Euler(radius * 4, 0, 0),
                LocalScale = new(size),
            };
            thorn.Add(WeaponModel.Create("blood_spike"));
            o.Add(thorn);
        }
    }

    /// <summary>Animates the blood spikes: they rise from the ground, from the centre outwards, and sink again.</summary>
    sealed class BloodThorns : Component
    {
        const float Seconds = 0.7f, RiseSeconds = 0.07f, SinkSeconds = 0.25f, SecondsPerUnit = 0.022f, Depth = 2.8f;

        protected override void OnEnable()
        {
            // Everything restarts on enable, so the effect can be replayed by activating the
            // object again. Grow(0) sinks the thorns before the tween's first step.
            Object.Rotation = Maths.Turn(Effects.Random.Range(0f, 360f));
            Grow(0);
            Tween(Seconds, Grow);
            After(Seconds, () => Object.Active = false);
        }

        void Grow(float share)
        {
            foreach (var thorn in Object.Children)
            {
                var place = thorn.LocalPosition;
                // Distance delays the rise: the outer ring at 5.6 starts after about 0.12 seconds
                // and is fully up at about 0.19. Y changes on every call, so the distance is taken
                // from the flattened position.
                float age = share * Seconds - Maths.Flat(place).Length() * SecondsPerUnit;
                // The first factor raises the thorn and the second sinks it over the last 0.25
                // seconds. At share 0.9, 0.07 seconds remain, so up is 0.28 and Y is about -2.02.
                float up = Math.Clamp(age / RiseSeconds, 0, 1) * Math.Clamp((1 - share) * Seconds / SinkSeconds, 0, 1);
                thorn.LocalPosition = place with { Y = (up - 1) * Depth };
            }
        }
    }
}
