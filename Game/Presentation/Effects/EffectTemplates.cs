using Kelvara.Core;
using Kelvara.Gods;

namespace Kelvara.Presentation;

/// <summary>The effects that the game shows, by their names in Content/effects, as templates for pools.</summary>
public static class EffectTemplates
{
    static readonly Dictionary<string, ObjectTemplate> bursts = [], playing = [], lasting = [];

    public static ObjectTemplate EnemyDeath => Burst("death_puff");
    public static ObjectTemplate PlayerDeath => Burst("player_death");
    public static ObjectTemplate PlayerRevival => riding;
    public static ObjectTemplate PlayerHeal => Lasting("status_heal");
    public static ObjectTemplate PlayerLevelUp => Lasting("level_up");
    public static ObjectTemplate PlayerDash => Lasting("dash");
    public static ObjectTemplate PlayerShield => Lasting("player_shield");

    static readonly ObjectTemplate freeze = new("status_freeze", BuildFreeze);
    static readonly ObjectTemplate riding = new("player_revival", () =>
    {
        var burst = BuildBurst("player_revival");
        burst.Add(new SnapTarget());
        return burst;
    });

    /// <summary>Returns the template of an effect that plays once and then returns itself to its pool.</summary>
    public static ObjectTemplate Burst(string effect) => Find(bursts, effect, BuildBurst);

    /// <summary>Returns the template of an effect that plays while it is active. Zones and damage objects use it and end it themselves.</summary>
    public static ObjectTemplate Playing(string effect) => Find(playing, effect, static e => BuildParticle(e, playsOnEnable: true));

    /// <summary>Returns the template of an effect that its owner starts and stops.</summary>
    public static ObjectTemplate Lasting(string effect) => Find(lasting, effect, static e => BuildParticle(e, playsOnEnable: false));

    public static ObjectTemplate? Of(EnemyStatusType type) => type switch
    {
        EnemyStatusType.Slow => Lasting("status_slow"),
        EnemyStatusType.Stun => Lasting("status_stun"),
        EnemyStatusType.Burn => Lasting("status_burn"),
        EnemyStatusType.Poison => Lasting("status_poison"),
        EnemyStatusType.Bleed => Lasting("status_bleed"),
        EnemyStatusType.Heal => Lasting("status_heal"),
        EnemyStatusType.Damage => Lasting("status_damage"),
        EnemyStatusType.Speed => Lasting("status_speed"),
        EnemyStatusType.Armor => Lasting("status_armor"),
        EnemyStatusType.Freeze => freeze,
        EnemyStatusType.Fear => Lasting("status_fear"),
        _ => null,
    };

    public static ObjectTemplate? Of(PlayerStatusType type) => type switch
    {
        PlayerStatusType.Unstable => Lasting("player_unstable"),
        PlayerStatusType.Hallucination => Lasting("player_hallucination"),
        PlayerStatusType.Imprison => Lasting("player_imprison"),
        PlayerStatusType.Death_Curse => Lasting("player_death_curse"),
        _ => null,
    };

    public static ObjectTemplate? Of(GodType god) => god is GodType.None or GodType.ETC ? null : Lasting(NameOf(god, "buff"));

    /// <summary>The name of one of a god's own effects, such as "mimir_call".</summary>
    public static string NameOf(GodType god, string effect) => $"{god}_{effect}".ToLowerInvariant();

    /// <summary>The pool of the run's effects; null outside a run.</summary>
    public static Dictionary<int, List<SceneObject>>? RunPool => CoreGameManager.hasInstance ? GameCore.GameplaySceneManager?.effectPool : null;

    static ObjectTemplate Find(Dictionary<string, ObjectTemplate> known, string effect, Func<string, SceneObject> build)
    {
        if (!known.TryGetValue(effect, out var template)) known[effect] = template = NewTemplate(effect, build);
        return template;
    }

    // PERF: inside Find, the closure would be allocated at every call.
    static ObjectTemplate NewTemplate(string effect, Func<string, SceneObject> build) => new(effect, () => build(effect));

    static SceneObject BuildBurst(string effect)
    {
        var o = new SceneObject(effect);
        var particle = o.Add(new ParticleEffect(effect));
        var data = EffectData.Find(effect);
        bool ends = data is { Duration: < 60 };    // If it were stopped as its last part begins, that part would be lost.
        float seconds = (ends ? data!.Duration : 0) + (data?.LongestLife ?? 0);
        o.Add(new AutoStopParticleAndHide { particle = particle, lifetime = seconds, particleLifeTime = ends ? seconds : 0 });
        return o;
    }

    static SceneObject BuildParticle(string effect, bool playsOnEnable)
    {
        var o = new SceneObject(effect);
        o.Add(new ParticleEffect(effect) { PlaysOnEnable = playsOnEnable });
        return o;
    }

    static SceneObject BuildFreeze()
    {
        var o = new SceneObject("status_freeze");
        var ice = o.Add(new ParticleEffect("status_freeze") { PlaysOnEnable = false });
        var end = new SceneObject("status_freeze_end");
        o.Add(end);
        var burst = end.Add(new ParticleEffect("status_freeze_end") { PlaysOnEnable = false });
        o.Add(new IceFrozenVFX { particles = { ice }, endParticles = { burst } });
        return o;
    }
}
