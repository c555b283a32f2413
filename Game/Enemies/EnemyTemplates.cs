using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>Builds each kind of enemy from its config, and provides the parts that they share.</summary>
public static class EnemyTemplates
{
    /// <summary>Brighter than any enemy's body, so that also those who cannot tell red from yellow find the elites in a crowd.</summary>
    static readonly Color eliteOutline = Color.Hex(0xffe9a0);

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var build = FindTemplate(config) ?? throw new ArgumentException($"{config.GetType().Name} has no template.", nameof(config));
        var enemy = build(config);
        if (enemy.Get<BaseEnemyCharacterStateListener>() == null) enemy.Add(new EnemySoundListener());
        return enemy;
    }

    /// <summary>Returns false for a config class that is missing from the table below. The content loader reports that as an error.</summary>
    public static bool CanBuild(EnemyCharacterConfigSO config) => FindTemplate(config) != null;

    static Func<EnemyCharacterConfigSO, SceneObject>? FindTemplate(EnemyCharacterConfigSO config) => config switch
    {
        SurtrConfigSO => SurtrTemplate.Build,
        SurtrHorseConfigSO => SurtrHorseCharacter.Build,
        SpicySpiderConfigSO => SpicySpiderCharacter.Build,
        ChiliSpiritConfigSO => ChiliSpiritCharacter.Build,
        SpicyDogConfigSO => MeleeEnemyCharacter.Build<SpicyDogCharacter, SpicyDogState, SpicyRattatouilleSoundListener>,
        BlazeBehemothConfigSO => MeleeEnemyCharacter.Build<BlazeBehemothCharacter, BlazeBehemothState, BlazeBehemothSoundListener>,
        EnigmaConfigSO => MeleeEnemyCharacter.Build<EnigmaCharacter, EnigmaState, EnigmaSoundListener>,
        FlameFiendConfigSO => FlameFiendCharacter.Build,
        FiremelonSpecterConfigSO => FiremelonSpecterCharacter.Build,
        CherryAssassinConfigSO => CherryAssassinCharacter.Build,
        EmberPearConfigSO => EmberPearCharacter.Build,
        BjornFlameConfigSO => BjornFlameCharacter.Build,
        PepperTitanConfigSO => PepperTitanCharacter.Build,
        TreasureBoxConfigSO => TreasureBoxCharacter.Build,
        HotOfTamerConfigSO => HotOfTamerCharacter.Build,
        EggCharacterConfigSO => static egg => EggCharacter.Build((EggCharacterConfigSO)egg),
        ChiliTentacleConfigSO => ChiliTentacleCharacter.Build,
        TanngrisnirpepConfigSO => TanngrisnirpepCharacter.Build,
        PepperElementalConfigSO => PepperElementalCharacter.Build,
        DummyConfigSO => DummyCharacter.Build,
        // A config without a subclass gets the basic melee enemy.
        _ when config.GetType() == typeof(EnemyCharacterConfigSO) => MeleeEnemyCharacter.Build<EnigmaCharacter, EnigmaState, EnigmaSoundListener>,
        _ => null,
    };

    /// <summary>Builds the parts that every enemy has: model, collider, navigation agent and status effect visuals.</summary>
    internal static (SceneObject Enemy, ModelView Model, Collider Collider) BuildBody(EnemyCharacterConfigSO config, string animator = "enemy")
    {
        var enemy = new SceneObject(config.Id, Layers.Enemy) { Tag = "Enemy" };
        var body = new SceneObject("Model");
        var model = body.Add(new ModelView(config.Model, animator) { OutlineColor = config.EnemyType == EnemyType.ELITE ? eliteOutline : null });
        body.Add(new JiggleRig(GameDataCenter.GameConfig.EnemyCharacterJiggleSettings));
        CharacterModelController.AddTo(model);
        enemy.Add(body);

        float height = model.Model?.Height ?? 1.6f, radius = Math.Clamp((model.Model?.Radius ?? 0.5f) * 0.8f, 0.35f, 2);
        var collider = enemy.Add(new Collider(Shape.Capsule(radius, MathF.Max(height, radius * 2))) { Offset = new(0, height / 2, 0) });
        enemy.Add(new NavAgent { Radius = radius, TurnSpeed = 540 });
        enemy.Add(new CharacterShaderController());
        enemy.Add(new EnemyStatusVFX());
        return (enemy, model, collider);
    }

    /// <summary>Adds a hidden ground indicator to the enemy.</summary>
    internal static GroundIndicator AddSign(SceneObject enemy, GroundIndicator sign, Vector3 at = default)
    {
        var ground = new SceneObject("Sign") { LocalPosition = at };
        enemy.Add(ground);
        ground.Add(sign);
        sign.Enabled = false;
        return sign;
    }

    /// <summary>Adds a particle effect to the enemy that does not play until it is started.</summary>
    internal static ParticleEffect AddEffect(SceneObject enemy, string effect, Vector3 at = default)
    {
        var o = new SceneObject(effect) { LocalPosition = at };
        enemy.Add(o);
        return o.Add(new ParticleEffect(effect) { PlaysOnEnable = false });
    }

    /// <summary>Adds an inactive child object whose particle effect plays while it is active.</summary>
    internal static SceneObject AddGlow(SceneObject enemy, string effect)
    {
        var o = new SceneObject(effect) { Active = false };
        enemy.Add(o);
        o.Add(new ParticleEffect(effect));
        return o;
    }

    /// <summary>Adds an inactive trigger collider that damages the player while it is active.</summary>
    internal static DamageDealerAttack AddStrike(SceneObject enemy, Shape shape, Vector3 at)
    {
        var o = new SceneObject("Strike") { Active = false, LocalPosition = at };
        enemy.Add(o);
        return o.Add(new DamageDealerAttack { sphereCollider = o.Add(new Collider(shape) { IsTrigger = true }) });
    }
}
