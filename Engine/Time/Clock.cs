namespace Kelvara.Engine;

/// <summary>The times of one world. Delta and Now follow the time scale, the Real ones do not.</summary>
public sealed class Clock
{
    /// <summary>Scaled seconds of this frame.</summary>
    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    /// <summary>Scaled seconds since the world began.</summary>
    public double Now { get; private set; }
    public double RealNow { get; private set; }
    /// <summary>Real seconds since the world began, also those of a frame that took too long to count fully.</summary>
    public double Uptime { get; private set; }
    public long Frame { get; private set; }

    /// <summary>0 stops the game but not its menus. Counts from the next frame.</summary>
    public float Scale { get; set => field = float.IsFinite(value) ? MathF.Max(0, value) : field; } = 1;
    /// <summary>No frame counts for more: a hitch must not jump the fight.</summary>
    public float MaxDelta { get; set; } = 0.1f;
    public float PhysicsDelta => 0.02f;

    /// <summary>The calendar. Tests set it to wait for days.</summary>
    public TimeProvider Calendar { get; set; } = TimeProvider.System;
    public DateTime UtcNow => Calendar.GetUtcNow().UtcDateTime;

    internal void Advance(float seconds)
    {
        if (!(seconds >= 0)) seconds = 0;
        Frame++;
        RealDelta = MathF.Min(seconds, MaxDelta);
        Delta = RealDelta * Scale;
        Uptime += seconds;
        RealNow += RealDelta;
        Now += Delta;
    }
}
