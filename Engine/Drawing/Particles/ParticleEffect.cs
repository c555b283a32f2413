namespace Kelvara.Engine.Drawing;

/// <summary>Plays an effect of Content/effects/*.txt at its object's place, along its forward direction and in its size.
/// Whether particles are left is known without a window as well.</summary>
public sealed class ParticleEffect(string effect) : Component
{
    const double Never = -1;

    internal readonly ParticleSystem.Emission Emission = new();
    double started = Never, stopped;
    bool isPlaying;

    public string Effect { get; set; } = effect;
    /// <summary>Starts by itself whenever its object is switched on.</summary>
    public bool PlaysOnEnable { get; set; } = true;
    /// <summary>Multiplies the effect's own colours.</summary>
    public Color Tint { get; set; } = Color.White;
    /// <summary>Multiplies how long each particle lives.</summary>
    public float Lifetime { get; set; } = 1;
    public float StartDelay { get; set; }
    /// <summary>Multiplies the area in which particles are born.</summary>
    public float Spread { get; set; } = 1;

    /// <summary>Seconds from the start until no more particles are born; infinite for one that must be stopped.</summary>
    public float Duration => EffectData.Find(Effect)?.Duration ?? 0;
    /// <summary>New particles are born.</summary>
    public bool IsEmitting => isPlaying && IsLive && Time.Now < started + StartDelay + Duration;
    /// <summary>Particles are in the air or still to come.</summary>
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

    /// <summary>From the start, unless it is playing already.</summary>
    public void Play() { if (!IsEmitting) Restart(); }

    /// <summary>From the start, with nothing left of before.</summary>
    public void Restart()
    {
        Clear();
        if (IsLive)
        {
            started = Time.Now;
            isPlaying = true;
        }
    }

    /// <summary>No new particles; those in the air live on.</summary>
    public void Stop() { if (isPlaying) (isPlaying, stopped) = (false, Time.Now); }

    /// <summary>Stops, and takes away what is in the air.</summary>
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
