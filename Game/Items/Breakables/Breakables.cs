using Kelvara.Audio;

namespace Kelvara.Items;

/// <summary>Builds the jars, crates and barrels of the chambers.</summary>
static class Breakables
{
    const float Height = 3;

    static readonly EventReference jarBreaks = EventReference.Of("SFX_BROKEN_JAR"), crateBreaks = EventReference.Of("SFX_BROKEN_CRATE");

    public static SceneObject Jar(string model = "jar")
    {
        var (o, look) = Build(model, radius: 0.45f);
        var burst = Burst(o, "jar_break");
        o.Add(new PhysicsDebrisInteraction { collider = o.Require<Collider>(), mainObj = look, crackObj = Debris(o, "jar_shards"), particleObj = burst });
        o.Add(new ObjectInteractionSoundEventListener { activeEventReference = jarBreaks });
        return o;
    }

    public static SceneObject Crate()
    {
        var (o, look) = Build("crate", radius: 0.6f);
        var burst = Burst(o, "crate_break");
        o.Add(new PhysicsDebrisInteraction { collider = o.Require<Collider>(), mainObj = look, crackObj = Debris(o, "crate_shards"), particleObj = burst });
        o.Add(new ObjectInteractionSoundEventListener { activeEventReference = crateBreaks });
        return o;
    }

    public static SceneObject Barrel()
    {
        var (o, look) = Build("barrel", radius: 0.5f);
        o.Add(new ParticleEffectInteraction { collider = o.Require<Collider>(), mainObj = look, particleObj = Burst(o, "crate_break") });
        o.Add(new ObjectInteractionSoundEventListener { activeEventReference = crateBreaks });
        return o;
    }

    /// <summary>Builds a prop with a trigger that detects hits, and a solid child model that is hidden when it breaks.</summary>
    static (SceneObject Whole, SceneObject Look) Build(string model, float radius)
    {
        var o = new SceneObject(model, Layers.PropInteract);
        o.Add(new Collider(Shape.Capsule(radius + 0.2f, Height)) { IsTrigger = true, Offset = new(0, Height / 2, 0) });
        var look = new SceneObject("Look", Layers.PropInteract);
        look.Add(new ModelView(model));
        look.Add(new Collider(Shape.Capsule(radius, Height)) { Offset = new(0, Height / 2, 0), Blocks = Layers.All });
        o.Add(look);
        return (o, look);
    }

    static ParticleEffect Burst(SceneObject o, string effect)
    {
        var burst = new SceneObject("Burst");
        o.Add(burst);
        return burst.Add(new ParticleEffect(effect) { PlaysOnEnable = false });
    }

    static SceneObject Debris(SceneObject o, string model)
    {
        var debris = new SceneObject("Debris") { Active = false };
        debris.Add(new ModelView(model));
        return o.Add(debris);
    }
}
