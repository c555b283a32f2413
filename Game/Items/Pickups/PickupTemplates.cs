using Kelvara.Audio;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>Builds the scene objects of the pickups.</summary>
static class PickupTemplates
{
    /// <summary>The positions and tilts of the pieces in the model of a larger amount.</summary>
    static readonly (Vector3 At, float Lean)[] heap =
    [
        (Vector3.Zero, 0), (new(0.22f, 0.06f, 0.1f), 18), (new(-0.2f, 0.1f, 0.12f), -14), (new(0.05f, 0.16f, -0.2f), 26), (new(-0.02f, 0.26f, 0.04f), -30),
    ];

    /// <summary>Adds each template to the catalogue under the name of its pickup class.</summary>
    public static void Register(AssetCatalogue catalogue)
    {
        Add(HealingHerb);
        Add(Coin);
        Add(Exp);
        Add(Box);
        Add(RedBox);

        void Add<T>(Func<T> template) => catalogue.Add(typeof(T).Name, () => template);
    }

    public static CoinInteraction Coin()
    {
        var o = New("Coin", Layers.Coin);
        o.Add(new ParticleEffect("coin_glint"));
        return o.Add(new CoinInteraction { levelObject = Amounts(o, "coin") });
    }

    public static ExpInteraction Exp()
    {
        var o = New("Exp", Layers.Experience);
        o.Add(new ParticleEffect("exp_glint"));
        return o.Add(new ExpInteraction { levelObject = Amounts(o, "exp_shard") });
    }

    public static HealingHerbInteraction HealingHerb()
    {
        var o = New("HealingHerb", Layers.Interaction);
        Bob(o, Model(o, "herb", Color.Hex(0x9dff7a)));
        return o.Add(new HealingHerbInteraction());
    }

    public static BoxItemInteraction Box()
    {
        var o = New("Box", Layers.Interaction);
        Model(o, "chest", Color.Hex(0xffd24a));
        o.Add(new BoxItemInteractionSoundEventListener());
        return o.Add(new BoxItemInteraction { vfxSmoke = Smoke(o) });
    }

    public static RedBoxItemInteraction RedBox()
    {
        var o = New("RedBox", Layers.Interaction);
        Model(o, "chest_gold", Color.Hex(0xff4a3a));
        o.Add(new RedBoxItemInteractionSoundEventListener());
        return o.Add(new RedBoxItemInteraction { vfxSmoke = Smoke(o) });
    }

    static SceneObject New(string name, int layer)
    {
        var o = new SceneObject(name, layer);
        o.Add(new Collider(Shape.Sphere(0.4f)));
        return o;
    }

    static SceneObject Model(SceneObject parent, string model, Color? glow = null)
    {
        var o = new SceneObject(model);
        o.Add(new ModelView(model) { OutlineColor = glow, CastsShadow = glow != null });
        parent.Add(o);
        return o;
    }

    static SceneObject[] Amounts(SceneObject pickup, string model)
    {
        var levels = new SceneObject[3];
        for (int level = 0; level < levels.Length; level++)
        {
            levels[level] = new SceneObject($"Level {level}");
            for (int i = 0; i <= level * 2; i++)
            {
                var piece = Model(levels[level], model);
                piece.LocalPosition = heap[i].At * 1.5f;
                piece.LocalRotation = Maths.Euler(heap[i].Lean, 70 * i, heap[i].Lean);
            }

            levels[level].Add(new ContinuousRotator { rotationSpeed = 140 });
            pickup.Add(levels[level]);
        }

        return levels;
    }

    static void Bob(SceneObject pickup, SceneObject model) => pickup.Add(new DropMovement { moveTransform = model, height = 0.2f, speed = 3 });

    static SceneObject Smoke(SceneObject box)
    {
        var smoke = new SceneObject("Smoke") { Active = false };
        smoke.Add(new ParticleEffect("box_smoke"));
        box.Add(smoke);
        return smoke;
    }
}
