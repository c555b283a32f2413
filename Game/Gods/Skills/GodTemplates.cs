using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>The visual effect of one fate, by fate id.</summary>
public sealed record FateObjectVFX(string Id, ObjectTemplate VFXPrefab);

/// <summary>The templates of the effects of a god's skill and fates. An unused one is null.</summary>
public sealed record GodEffects
{
    /// <summary>The effect shown on the player each time the skill is used.</summary>
    public ObjectTemplate? SkillVFX { get; init; }

    /// <summary>The effect shown on the player at each activation. For Frigg, this is the slot machine.</summary>
    public ObjectTemplate? SupSkillVFX { get; init; }

    /// <summary>The missile that flies from the player.</summary>
    public ObjectTemplate? SkillParabolicVFX { get; init; }

    /// <summary>The effect shown on an enemy that the skill hits, or the object that the skill summons.</summary>
    public ObjectTemplate? SkillDamageVFX { get; init; }

    /// <summary>Aegir's boss spirit.</summary>
    public ObjectTemplate? BuffVFX { get; init; }
    public IReadOnlyList<FateObjectVFX> FateVFX { get; init; } = [];
}

/// <summary>Builds the visual effects of the gods' skills and fates. Each skill
/// has its own; the fates share a few, tinted in their god's colour.</summary>
public static class GodTemplates
{
    const float MissileSeconds = 0.5f, BladeSeconds = 0.2f;

    static readonly GodEffects none = new();
    static readonly Dictionary<GodType, GodEffects> known = [];

    public static GodEffects Of(GodType god)
    {
        if (!known.TryGetValue(god, out var effects)) known[god] = effects = Make(god);
        return effects;
    }

    static GodEffects Make(GodType god)
    {
        if (GameDataCenter.Assets.All<GodsTrailsSO>().FirstOrDefault(g => g.GodType == god) is not { } data) return none;
        var color = data.PrimaryColor;
        var effects = new GodEffects
        {
            SkillVFX = OnPlayer(EffectTemplates.NameOf(god, "call"), Color.White),
            SupSkillVFX = OnPlayer("god_aura", color),
            FateVFX = Fates(god, color),
        };
        return god switch
        {
            GodType.Forseti => effects with { SkillDamageVFX = new("verdict", () => BuildVerdict(color)) },
            GodType.Mimir => effects with { SkillDamageVFX = OnPlayer("mimir_strike", Color.White) },
            GodType.Frigg => effects with
            {
                SupSkillVFX = new("slot_machine", () => BuildSlotMachine(color)),
                SkillParabolicVFX = Flying<ParabolicMovement>("rose_spark", color, MissileSeconds),
                SkillDamageVFX = OnPlayer("god_strike", color),
            },
            GodType.Eir => effects with
            {
                SkillParabolicVFX = Flying<ParabolicMovement>("tree_seed", color, MissileSeconds),
                SkillDamageVFX = new("yggdrasil_tree", () => BuildTree(color)),
            },
            GodType.Hodr => effects with { SkillDamageVFX = new("god_ring", () => BuildRing(color)) },
            GodType.Njord => effects with { SkillDamageVFX = new("golden_dolphin", BuildDolphin) },
            GodType.Aegir => effects with { SkillDamageVFX = new("sea_spirit", () => BuildSpirit(color)), BuffVFX = new("sea_spirit_boss", BuildBossSpirit) },
            _ => effects,
        };
    }

    static FateObjectVFX[] Fates(GodType god, Color color)
    {
        ObjectTemplate burst = Area("god_burst", color), spark = OnPlayer("god_spark",
            color), strike = OnPlayer("god_strike", color), coins = OnPlayer("coin_shower", Color.White);
        (int Number, ObjectTemplate Effect)[] fates = god switch
        {
            GodType.Forseti => [(2, burst), (10, Flying<MissileMovement>("light_dart", color, MissileSeconds))],
            GodType.Mimir =>
            [
                (2, Flying<MissileMovement>("wisdom_dart", color, MissileSeconds, burst)), (3, strike),
                (9, Flying<MissileMovement>("wisdom_dart", color, MissileSeconds, strike)), (10, OnPlayer("god_blessing", color)), (14, burst),
            ],
            GodType.Frigg =>
            [
                (3, Flying<ParabolicMovement>("herb", color, MissileSeconds, burst)),
                (10, OnPlayer("god_blessing", color)),
                (11, spark),
                (12, burst),
            ],
            GodType.Eir => [(1, burst), (3, spark), (5, burst), (9, OnPlayer("god_blessing", color)), (14, burst)],
            GodType.Hodr => [(2, burst), (3, coins), (10, burst)],
            GodType.Vidar => [(6, burst), (7, Flying<BulletMovement>("chain_blade", color, BladeSeconds)), (10, strike)],
            GodType.Njord =>
            [
                (1, OnPlayer("god_aura", color)), (2, new(
                    "interest",
                    () => With(OnPlayer("coin_shower", Color.White), new SupObject { supObject = Flying<ParabolicMovement>("coin", color, 1) }))),
                (3, new("decoy", () => BuildDecoy(color))), (4, coins), (5, coins), (9, coins), (10, coins), (12, burst),
            ],
            GodType.Aegir => [(7, burst)],
            _ => [],
        };
        return [.. fates.Select(fate => new FateObjectVFX($"G{(int)god:D2}_F{fate.Number:D2}", fate.Effect))];
    }

    // ---- simple effects ----

    /// <summary>Returns a particle effect that plays once and hides itself. It can be set up to follow an object.</summary>
    static ObjectTemplate OnPlayer(string effect, Color color) => new(effect, () =>
    {
        var o = With(EffectTemplates.Burst(effect), new SnapTarget());
        o.Require<ParticleEffect>().Tint = color;
        return o;
    });

    /// <summary>Returns a particle effect with area damage of radius 1, which scales with the object.</summary>
    static ObjectTemplate Area(string effect, Color color)
    {
        var visual = OnPlayer(effect, color);
        return new(effect, () =>
        {
            var o = visual.Create();
            o.Add(new EffectDamage { col = o.Add(new Collider(Shape.Sphere(1)) { IsTrigger = true }) });
            return o;
        });
    }

    /// <summary>Returns a flying model, with an optional effect to show where it lands.</summary>
    static ObjectTemplate Flying<T>(string model, Color color, float seconds, ObjectTemplate? landing = null) where T : Component, new() => new(model, () =>
    {
        var o = new SceneObject(model) { new T(), new AutoHide { lifetime = seconds }, new ModelView(model), new ParticleEffect("god_trail") { Tint = color } };
        if (landing != null) o.Add(new SupObject { supObject = landing });
        return o;
    });

    static SceneObject With(ObjectTemplate template, Component more)
    {
        var o = template.Create();
        o.Add(more);
        return o;
    }

    static ParticleEffect Part(SceneObject owner, string effect, Color color)
    {
        var part = new SceneObject(effect);
        owner.Add(part);
        return part.Add(new ParticleEffect(effect) { PlaysOnEnable = false, Tint = color });
    }

    static SceneObject Child(SceneObject owner, string name, params ReadOnlySpan<Component> components)
    {
        var child = new SceneObject(name);
        foreach (var component in components) child.Add(component);
        owner.Add(child);
        return child;
    }

    // ---- objects of the skills and fates ----

    static SceneObject BuildVerdict(Color color)
    {
        var o = new SceneObject("Verdict");
        var dart = Child(o, "Dart", new ModelView("light_dart"), new ParticleEffect("god_trail") { Tint = color });
        dart.LocalScale = new(3);
        dart.LocalAngles = new(90, 0, 0);
        o.Add(new God01DealVFX { vfx = dart, hit = Child(o, "Hit", new ParticleEffect("god_strike") { Tint = color }) });
        o.Add(new AutoHide { lifetime = 2 });
        return o;
    }

    static SceneObject BuildSlotMachine(Color color)
    {
        var o = new SceneObject("SlotMachine");
        var machine = Child(o, "Machine", new ModelView("slot_machine"));
        machine.LocalPosition = new(0, 3.4f, 0);
        var reels = new SceneObject[3];
        for (int i = 0; i < reels.Length; i++)
        {
            reels[i] = Child(machine, "Reel", new ModelView("slot_reel"));
            reels[i].LocalPosition = new((i - 1) * 0.5f, 0.62f, 0);
        }

        ParticleEffect spark = Part(machine, "god_spark", color), coins = Part(machine, "coin_shower", Color.White);
        o.Add(new SlotMachine
        {
            slot = reels,
            icon = Child(machine, "Icon", new WorldPicture("GameInfo_Exp") { Offset = new(0, 165) }).Require<WorldPicture>(),
            experience = Child(machine, "Experience", new GainExpVFX { obj = new("exp_orb", BuildExperienceOrb) }).Require<GainExpVFX>(),
            rewardEfx = Enum.GetValues<SlotMachine.Symbol>().ToDictionary(static symbol => symbol,
                symbol => symbol == SlotMachine.Symbol.Coins ? coins : spark),
        });
        o.Add(new SnapTarget());
        return o;
    }

    static SceneObject BuildExperienceOrb()
    {
        var o = new SceneObject("Experience") { new ParabolicMovement(), new AutoHide { lifetime = 0.5f }, new ModelView("exp_shard") };
        o.LocalScale = new(0.7f);
        return o;
    }

    static SceneObject BuildTree(Color color)
    {
        var o = new SceneObject("Tree");
        var view = new ModelView("yggdrasil_tree", "tree");
        Child(o, "Model", view);
        var reach = Child(o, "Reach", new GroundIndicator(SignShape.Ring) { Radius = 1, Hole = 0.94f, Fill = 1, Color = color });
        o.Add(new YggdrazilTree { treeObject = view, healRangeVisualTransform = reach, activeVFX = Part(reach, "god_burst", color) });
        o.Add(new YggdrazilTreeSoundListener());
        return o;
    }

    static SceneObject BuildRing(Color color)
    {
        var o = new SceneObject("Ring");
        var particle = o.Add(new ParticleEffect("god_ring") { Tint = color });
        o.Add(new SnapTarget());
        o.Add(new AutoStopParticleAndHide { particle = particle });
        o.Add(new EffectDamageQueueClear { col = o.Add(new Collider(Shape.Sphere(4)) { IsTrigger = true }), cacheTime = 0.5f });
        return o;
    }

    static SceneObject BuildDolphin()
    {
        var o = new SceneObject("Dolphin")
        {
            new ModelView("golden_dolphin"),
            new Trail { Width = 0.5f, Seconds = 0.35f, Color = Color.Hex(0xffd24a), Glow = 1.5f },
        };
        var hit = o.Add(new EffectDamageQueueClear { col = o.Add(new Collider(Shape.Sphere(1.8f)) { IsTrigger = true }), cacheTime = 0.5f });
        o.Add(new G07_GoldenDolphins { effectDamage = hit, endParticle = Part(o, "njord_splash", Color.White) });
        return o;
    }

    static SceneObject BuildSpirit(Color color)
    {
        var o = new SceneObject("Spirit");
        var view = o.Add(new ModelView("sea_spirit", "gift"));
        o.Add(new G08_SpiritOfTheDept
        {
            anim = view,
            portal = Part(o, "aegir_whirl", Color.White),
            bulletPrefab = Flying<ParabolicMovement>("orb", color, MissileSeconds),
        });
        return o;
    }

    static SceneObject BuildBossSpirit()
    {
        var o = new SceneObject("BossSpirit");
        var view = new ModelView("sea_spirit_boss", "gift");
        var body = Child(o, "Body", view);
        // The spirit appears behind the player as the camera sees it.
        body.LocalPosition = new(0, -3.4f, 3.5f);
        body.LocalScale = new(0.8f);
        o.Add(new G08_BossSpirit
        {
            model = view,
            portal = Part(o, "aegir_whirl", Color.White),
            aura = Part(o, "aegir_tide", Color.White),
            boom = Part(o, "aegir_boom", Color.White),
        });
        return o;
    }

    static SceneObject BuildDecoy(Color color)
    {
        var o = new SceneObject("Decoy");
        var reach = Child(o, "Reach", new GroundIndicator(SignShape.Ring) { Radius = 1, Hole = 0.9f, Fill = 1, Color = color });
        o.Add(new PlayerDummy
        {
            _sphereCollider = o.Add(new Collider(Shape.Sphere(5)) { IsTrigger = true, Enabled = false }),
            resizeGroupTransform = reach,
            modelObj = Child(o, "Model", new ModelView("chest_gold")),
            endParticle = Part(o, "coin_shower", Color.White),
        });
        return o;
    }
}
