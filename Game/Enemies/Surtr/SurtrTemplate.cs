using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

/// <summary>Builds the final boss, his horse and his projectiles.</summary>
static class SurtrTemplate
{
    static readonly Dictionary<string, ObjectTemplate> bullets = [];

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "surtr");
        model.RevealsPlayer = true;
        var mount = new SceneObject("Horse");
        enemy.Add(mount);
        var horse = mount.Add(new SurtrHorseAnimation { model = mount.Add(new ModelView("surtr_horse", "surtr_horse") { RevealsPlayer = true }) });
        enemy.Add(new SurtrState());
        var surtr = enemy.Add(new SurtrCharacter
        {
            model = model,
            enemyCollider = collider,
            flyableEnemy = true,
            animationFeedbacks = BossCharacter.AddFeedbacks(enemy, model),
            vfxHorseRun = EnemyTemplates.AddGlow(enemy, "horse_fire"),
            surtrHorseAnimation = horse,
            changephase2Vfx = EnemyTemplates.AddEffect(enemy, "surtr_phase"),
            dieVFX =
            [
                EnemyTemplates.AddEffect(enemy, "surtr_crack"),
                EnemyTemplates.AddEffect(enemy, "surtr_burn_out"),
                EnemyTemplates.AddEffect(enemy, "surtr_end"),
            ],
        });
        var touch = new SceneObject("Touch");
        touch.Add(new Collider(Shape.Sphere(2.4f)) { IsTrigger = true, Offset = new(0, 1.5f, 0) });
        touch.Add(new SurtrTriggerEffect { surtrCharacter = surtr });
        enemy.Add(touch);
        enemy.Add(new SurtrSoundListener());
        return enemy;
    }

    /// <summary>Returns the projectile template for a model name. Crescents pierce the player.</summary>
    public static ObjectTemplate Bullet(string model)
    {
        if (!bullets.TryGetValue(model, out var template)) bullets[model] = template = new($"Surtr-{model}", () => BuildBullet(model));
        return template;
    }

    static SceneObject BuildBullet(string model)
    {
        bool isCrescent = model == "fire_crescent", isSmall = model == "ember";
        var o = new SceneObject(model);
        var offset = isCrescent ? new Vector3(0, 0.9f - SurtrLateMoves.SwordHeight, 0) : Vector3.Zero;
        var body = new SceneObject("Model") { LocalPosition = offset, LocalScale = new(isCrescent ? 1.5f : isSmall ? 2.2f : 2.6f) };
        var view = body.Add(new ModelView(model) { OutlineColor = GroundIndicator.Danger });
        if (!isSmall) body.Add(new ParticleEffect("surtr_trail"));
        body.Add(new Trail { Width = isSmall ? 0.3f : 0.8f, Seconds = 0.2f, Color = Color.Hex(0xff7a1a), Glow = 1.8f });
        o.Add(new Collider(Shape.Sphere(isCrescent ? 1.7f : isSmall ? 0.5f : 0.8f)) { IsTrigger = true, Offset = offset });
        if (isCrescent)
        {
            o.Add(new SlashSurtrBullet { view = view });
        }
        else
        {
            var hit = new SceneObject("Hit") { Active = false };
            o.Add(new NormalBullet { view = view, hitParticleEffect = hit.Add(new ParticleEffect("fire_burst")) });
            o.Add(hit);
        }

        o.Add(body);
        return o;
    }

    /// <summary>Returns the template of the flying slash. It is only a visual; a separate damage zone deals its damage.</summary>
    public static ObjectTemplate Slash(string model)
    {
        if (!bullets.TryGetValue("*" + model, out var template)) bullets["*" + model] = template = new(model, () => BuildSlash(model));
        return template;
    }

    static SceneObject BuildSlash(string model)
    {
        var o = new SceneObject(model);
        var body = new SceneObject("Model") { LocalScale = new(1.6f) };
        body.Add(new ModelView(model) { OutlineColor = GroundIndicator.Danger });
        body.Add(new Trail { Width = 1.6f, Seconds = 0.22f, Color = Color.Hex(0xff7a1a), Glow = 1.6f });
        o.Add(body);
        return o;
    }
}
