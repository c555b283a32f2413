using Kelvara.Audio;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>Which template builds which kind of enemy: one line for each.</summary>
public static class EnemyTemplates
{
    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var enemy = BuildKind(config);
        enemy.Add(EnemySounds.For(enemy.Require<EnemyCharacter>()));
        return enemy;
    }

    static SceneObject BuildKind(EnemyCharacterConfigSO config) => config switch
    {
        SurtrConfigSO => SurtrTemplate.Build(config),
        SurtrHorseConfigSO => SurtrHorseCharacter.Build(config),
        SpicySpiderConfigSO => SpicySpiderCharacter.Build(config),
        ChiliSpiritConfigSO => ChiliSpiritCharacter.Build(config),
        SpicyDogConfigSO => MeleeEnemyCharacter.Build<SpicyDogCharacter, SpicyDogState>(config),
        BlazeBehemothConfigSO => MeleeEnemyCharacter.Build<BlazeBehemothCharacter, BlazeBehemothState>(config),
        EnigmaConfigSO => MeleeEnemyCharacter.Build<EnigmaCharacter, EnigmaState>(config),
        FlameFiendConfigSO => FlameFiendCharacter.Build(config),
        FiremelonSpecterConfigSO => FiremelonSpecterCharacter.Build(config),
        CherryAssassinConfigSO => CherryAssassinCharacter.Build(config),
        EmberPearConfigSO => EmberPearCharacter.Build(config),
        BjornFlameConfigSO => BjornFlameCharacter.Build(config),
        PepperTitanConfigSO => PepperTitanCharacter.Build(config),
        TreasureBoxConfigSO => TreasureBoxCharacter.Build(config),
        HotOfTamerConfigSO => HotOfTamerCharacter.Build(config),
        EggCharacterConfigSO egg => EggCharacter.Build(egg),
        ChiliTentacleConfigSO => ChiliTentacleCharacter.Build(config),
        TanngrisnirpepConfigSO => TanngrisnirpepCharacter.Build(config),
        PepperElementalConfigSO => PepperElementalCharacter.Build(config),
        DummyConfigSO => DummyCharacter.Build(config),
        _ => MeleeEnemyCharacter.Build<EnigmaCharacter, EnigmaState>(config),    // a kind without moves of its own bites
    };

    /// <summary>What every enemy consists of before its own parts: model, body, way, looks of its states.</summary>
    internal static (SceneObject Enemy, ModelView Model, Collider Collider) BuildBody(EnemyCharacterConfigSO config, string animator = "enemy")
    {
        var enemy = new SceneObject(config.Id, Layers.Enemy) { Tag = "Enemy" };
        var body = new SceneObject("Model");
        var model = body.Add(new ModelView(config.Model, animator));
        enemy.Add(body);

        float height = model.Model?.Height ?? 1.6f, radius = Math.Clamp((model.Model?.Radius ?? 0.5f) * 0.8f, 0.35f, 2);
        var collider = enemy.Add(new Collider(Shape.Capsule(radius, MathF.Max(height, radius * 2))) { Offset = new(0, height / 2, 0) });
        enemy.Add(new NavAgent { Radius = radius, TurnSpeed = 540 });
        enemy.Add(new CharacterShaderController());
        enemy.Add(new EnemyStatusVFX());
        return (enemy, model, collider);
    }

    /// <summary>A warning on the ground below the enemy, hidden for now.</summary>
    internal static GroundIndicator AddSign(SceneObject enemy, GroundIndicator sign, Vector3 at = default)
    {
        var ground = new SceneObject("Sign") { LocalPosition = at };
        enemy.Add(ground);
        ground.Add(sign);
        sign.Enabled = false;
        return sign;
    }

    /// <summary>An effect on the enemy that waits to be played.</summary>
    internal static ParticleEffect AddEffect(SceneObject enemy, string effect, Vector3 at = default)
    {
        var o = new SceneObject(effect) { LocalPosition = at };
        enemy.Add(o);
        return o.Add(new ParticleEffect(effect) { PlaysOnEnable = false });
    }

    /// <summary>An effect that burns on the enemy while its object is active.</summary>
    internal static SceneObject AddGlow(SceneObject enemy, string effect)
    {
        var o = new SceneObject(effect) { Active = false };
        enemy.Add(o);
        o.Add(new ParticleEffect(effect));
        return o;
    }

    /// <summary>A volume that hurts the player while it is switched on.</summary>
    internal static DamageDealerAttack AddStrike(SceneObject enemy, Shape shape, Vector3 at)
    {
        var o = new SceneObject("Strike") { Active = false, LocalPosition = at };
        enemy.Add(o);
        return o.Add(new DamageDealerAttack { sphereCollider = o.Add(new Collider(shape) { IsTrigger = true }) });
    }
}
