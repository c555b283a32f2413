namespace Kelvara.Engine.Drawing;

/// <summary>Plays an effect from Content/effects/*.txt with its object's position, direction and scale. Its playback state is computed from time
/// alone, so it is also correct without a window.</summary>
public sealed class ParticleEffect(string effect) : Component
{
    const double Never = -1;

    internal readonly ParticleSystem.Emission Emission = new();
    double started = Never, stopped;
    bool isPlaying;

    public string Effect { get; set; } = effect;
    /// <summary>Whether the effect starts automatically each time its object is enabled.</summary>
    public bool PlaysOnEnable { get; set; } = true;
    /// <summary>Multiplies the effect's own colours.</summary>
    public Color Tint { get; set; } = Color.White;
    /// <summary>Multiplies how long each particle lives.</summary>
    public float Lifetime { get; set; } = 1;
    public float StartDelay { get; set; }
    /// <summary>Multiplies the radius of the area in which particles spawn.</summary>
    public float Spread { get; set; } = 1;

    /// <summary>The seconds until the effect stops emitting. Infinite for an effect that runs until it is stopped.</summary>
    public float Duration => EffectData.Find(Effect)?.Duration ?? 0;
    /// <summary>True while the effect is spawning particles.</summary>
    public bool IsEmitting => isPlaying && IsLive && Time.Now < started + StartDelay + Duration;
    /// <summary>True while particles are alive or have yet to spawn.</summary>
    public bool HasParticles => IsLive && Time.Now < LastEnd;

    double LastEnd
    {
        get
        {
            if (started == Never || EffectData.Find(Effect) is not { } data) return Never;
            double end = started + StartDelay + data.Duration + data.LongestLife * Lifetime;
            return isPlaying ? end : Math.Min(end, stopped + data.LongestLife * Lifetime);
        }
    }

    /// <summary>Starts the effect unless it is already emitting.</summary>
    public void Play()
    {
        if (!IsEmitting) Restart();
    }

    /// <summary>Removes the existing particles and starts the effect from the beginning.</summary>
    public void Restart()
    {
        Clear();
        if (IsLive)
        {
            started = Time.Now;
            isPlaying = true;
        }
    }

    /// <summary>Stops emitting. Existing particles finish their lifetime.</summary>
    public void Stop()
    {
        if (!isPlaying) return;
        isPlaying = false;
        stopped = Time.Now;
    }

    /// <summary>Stops emitting and removes all existing particles.</summary>
    public void Clear()
    {
        isPlaying = false;
        started = Never;
        Emission.Reset();
    }

    internal float Age => (float)(Time.Now - started) - StartDelay;
    internal bool IsPlaying => isPlaying;

    protected override void OnEnable()
    {
        World.Single<Drawables>().Effects.Add(this);
        if (PlaysOnEnable) Restart();
    }

    protected override void OnDisable()
    {
        Clear();
        World.Single<Drawables>().Effects.Remove(this);
    }
}
