using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Player;

namespace Kelvara.Presentation;

public enum EnemyStatusType
{
    None = 0, Slow = 1, Stun = 2, Burn = 3, Poison = 4, Bleed = 5, Heal = 6, Damage = 7, Speed = 8, Armor = 9, Freeze = 10, Fear = 11
}
public enum PlayerStatusType { None = 0, Unstable = 1, Hallucination = 2, Imprison = 3, Death_Curse = 4 }
public enum W08StatusType { ShadowStep = 0, RisingSun = 1, GoldenWind = 2, MotherLand = 3, HolyRain = 4, Valhalla = 5 }

/// <summary>Shows a character's status effects as particles. Each one stops when the duration of its latest request is over.</summary>
public class BaseStatusVFX : Component
{
    readonly Dictionary<ParticleEffect, Routine> pendingStops = [];
    readonly Dictionary<string, ParticleEffect> effectPool = [];

    public virtual void PlayEffect(EnemyStatusType type, float time) { }
    public virtual void PlayEffect(PlayerStatusType type, float time) { }
    public virtual void PlayEffect(W08StatusType type, float time) { }

    public void PlayEffect(ParticleEffect? particle, float time)
    {
        if (!particle.IsAlive()) return;
        CancelStop(particle);
        particle.Play();
        if (Object.ActiveInHierarchy) pendingStops[particle] = Run(StopAfter(particle, time));
    }

    public void StopEffect(ParticleEffect? particle)
    {
        if (!particle.IsAlive()) return;
        CancelStop(particle);
        particle.Stop();
    }

    public void ClearParticle()
    {
        foreach (var (particle, stop) in pendingStops)
        {
            stop.Stop();
            particle.Alive()?.Stop();
        }

        pendingStops.Clear();
    }

    /// <summary>Stops all effects and removes what they have emitted, which would hang in the air in slow motion.</summary>
    public void RemoveAll()
    {
        ClearParticle();
        foreach (var particle in effectPool.Values) particle.Alive()?.Clear();
    }

    /// <summary>Returns this character's own instance of an effect, creating it on first use.</summary>
    public ParticleEffect? GetEffectInstance(ObjectTemplate? template)
    {
        if (template == null) return null;
        if (effectPool.TryGetValue(template.Name, out var known) && known.IsAlive()) return known;
        var copy = template.Create();
        Object.Add(copy);
        copy.Active = true;
        return effectPool[template.Name] = copy.Require<ParticleEffect>();
    }

    protected override void OnDisable() => ClearParticle();

    /// <summary>Plays a pooled effect at the character's current position. Returns null outside a run.</summary>
    protected SceneObject? Burst(ObjectTemplate? template) =>
        RunEffects.Show(template, Object.Position);

    void CancelStop(ParticleEffect particle)
    {
        if (pendingStops.Remove(particle, out var stop)) stop.Stop();
    }

    IEnumerator<Wait> StopAfter(ParticleEffect particle, float time)
    {
        yield return Wait.Seconds(time);
        if (particle.IsAlive()) particle.Stop();
    }
}

/// <summary>Shows an enemy's status effects and its death effect.</summary>
public sealed class EnemyStatusVFX : BaseStatusVFX
{
    public ObjectTemplate? die { get; set; } = EffectTemplates.EnemyDeath;

    public override void PlayEffect(EnemyStatusType type, float time)
    {
        var particle = GetEffectInstance(EffectTemplates.Of(type));
        if (type == EnemyStatusType.Freeze) particle?.Object.Get<IceFrozenVFX>()?.Setup(time);
        PlayEffect(particle, time);
    }

    public void StopDeBuff(EnemyStatusType type)
    {
        var particle = GetEffectInstance(EffectTemplates.Of(type));
        StopEffect(particle);
        particle?.Object.Get<IceFrozenVFX>()?.Thaw();
    }

    public void Die()
    {
        ClearParticle();
        Burst(die);
    }
}

/// <summary>Shows the player's status effects and the effects of death, revival, dash, healing, level-up and shield.</summary>
public sealed class PlayerStatusVFX : BaseStatusVFX
{
    public ObjectTemplate? die { get; set; } = EffectTemplates.PlayerDeath;
    public ObjectTemplate? revive { get; set; } = EffectTemplates.PlayerRevival;
    /// <summary>The ribbon that a dash draws behind the player.</summary>
    public Trail? dashTrail { get; init; }

    public override void PlayEffect(PlayerStatusType type, float time) => PlayEffect(GetEffectInstance(EffectTemplates.Of(type)), time);

    /// <summary>Plays a god's buff effect.</summary>
    public void PlayEffect(GodType god, float time) => PlayEffect(GetEffectInstance(EffectTemplates.Of(god)), time);

    public void StopDeBuff(PlayerStatusType type) => StopEffect(GetEffectInstance(EffectTemplates.Of(type)));

    public void Heal() => PlayEffect(GetEffectInstance(EffectTemplates.PlayerHeal), 2);
    public void LevelUp() => PlayEffect(GetEffectInstance(EffectTemplates.PlayerLevelUp), 2);

    public void Dash(PlayerController controller)
    {
        PlayEffect(GetEffectInstance(EffectTemplates.PlayerDash), 0.2f);
        if (dashTrail.IsAlive()) dashTrail.Emitting = true;
    }

    public void EndDash(PlayerController controller) { if (dashTrail.IsAlive()) dashTrail.Emitting = false; }

    /// <summary>Starts or stops the shield effect.</summary>
    public void SetShield(bool on)
    {
        var shield = GetEffectInstance(EffectTemplates.PlayerShield);
        if (on) shield?.Play(); else shield?.Stop();
    }

    public void Die()
    {
        ClearParticle();
        Burst(die);
    }

    public void Revive()
    {
        ClearParticle();
        Burst(revive)?.Get<SnapTarget>()?.SetUp(Object, Vector3.Zero);
    }

    protected override void OnEnable()
    {
        ActionManager.OnPlayerDashPerform += Dash;
        ActionManager.OnPlayerDashComplete += EndDash;
    }

    protected override void OnDisable()
    {
        ActionManager.OnPlayerDashPerform -= Dash;
        ActionManager.OnPlayerDashComplete -= EndDash;
        if (dashTrail.IsAlive()) dashTrail.Emitting = false;
        base.OnDisable();
    }
}

/// <summary>Keeps the ice for as long as the freeze lasts; then it bursts.</summary>
public sealed class IceFrozenVFX : Component
{
    double burstTime;

    public List<ParticleEffect> particles { get; init; } = [];
    public List<ParticleEffect> endParticles { get; init; } = [];

    public void Setup(float time)
    {
        foreach (var p in particles) p.Lifetime = time;
        foreach (var p in endParticles)
        {
            p.StartDelay = time;
            p.Restart();
        }

        burstTime = Time.Now + time;
    }

    /// <summary>Ends the freeze. If that is earlier than planned, the ice bursts now.</summary>
    public void Thaw()
    {
        if (Time.Now >= burstTime) return;
        foreach (var p in particles) p.Clear();
        Setup(0);
    }

    protected override void OnDisable() => burstTime = 0;
}
