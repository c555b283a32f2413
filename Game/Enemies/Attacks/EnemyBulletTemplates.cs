/*
 * Of returns the template for a model name and creates it on first request, with Build as its
 * factory. Build assembles the projectile: a trigger, a visible body with a trail, and a hit
 * effect. The model name decides the look and the status effect, so a new model needs no code
 * unless it differs in these.
 */
using Kelvara.Combat;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

/// <summary>Builds and caches the templates of enemy projectiles by model name.</summary>
public static class EnemyBulletTemplates
{
    static readonly Dictionary<string, ObjectTemplate> known = [];

    /// <summary>The status effect that a projectile leaves on the player, by the name of its model.</summary>
    static readonly Dictionary<string, string> statusEffects = new()
    {
        ["burning_fur"] = "scorch",
        ["knife"] = "death_curse",
        ["mage_bolt"] = "hallucination",
    };

    public static ObjectTemplate Of(string model)
    {
        // The same name gives the same template each time. Build is not run here but passed on for
        // the template to call.
        if (!known.TryGetValue(model, out var template)) known[model] = template = new(model, () => Build(model));
        return template;
    }

    static SceneObject Build(string model)
    {
        // The knife gets a thinner, redder trail and no fire particles; other models share the
        // burning look.
        bool isSteel = model == "knife";
        var o = new SceneObject(model);
        var body = new SceneObject("Model");
        var view = body.Add(new ModelView(model) { OutlineColor = GroundIndicator.Danger });
        body.Add(new Trail { Width = isSteel ? 0.16f : 0.3f, Seconds = 0.16f, Color = Color.Hex(isSteel ? 0xff5a5au : 0xff7a1au), Glow = 1.8f });
        if (!isSteel) body.Add(new ParticleEffect("fire_trail"));
        // Starts inactive, so the hit effect does not show in flight. A model without an entry in
        // statusEffects gets an empty list below and leaves no effect.
        var hit = new SceneObject("Hit") { Active = false };
        o.Add(new Collider(Shape.Sphere(0.35f)) { IsTrigger = true });
        o.Add(new NormalBullet
        {
            view = view,
            hitParticleEffect = hit.Add(new ParticleEffect("fire_hit")),
            hitStatusEffects = statusEffects.TryGetValue(model, out string? status) ? [WeaponTemplates.Status<BaseStatusEffectSO>(status)] : [],
        });
        o.Add(body);
        o.Add(hit);
        return o;
    }
}
