namespace Kelvara.Engine;

/// <summary>A world's clock. Delta and Now are affected by the time scale; RealDelta and RealNow are not.</summary>
public sealed class Clock
{
    /// <summary>Scaled seconds of this frame.</summary>
    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    /// <summary>Scaled seconds since the world began.</summary>
    public double Now { get; private set; }
    public double RealNow { get; private set; }
    /// <summary>Real seconds since the world began, without the <see cref="MaxDelta"/> cap on long frames.</summary>
    public double Uptime { get; private set; }
    public long Frame { get; private set; }

    /// <summary>The time scale, effective from the next frame. 0 freezes gameplay, while menus keep running on real time.</summary>
    public float Scale { get; set => field = float.IsFinite(value) ? MathF.Max(0, value) : field; } = 1;
    /// <summary>The longest time step of one frame, so that a hitch does not make the fight jump ahead.</summary>
    public float MaxDelta { get; set; } = 0.1f;
    public float PhysicsDelta => 0.02f;

    /// <summary>The source of the current date and time. Tests replace it to skip days.</summary>
    public TimeProvider Calendar { get; set; } = TimeProvider.System;
    public DateTime UtcNow => Calendar.GetUtcNow().UtcDateTime;

    internal void Advance(float seconds)
    {
        if (!(seconds >= 0)) seconds = 0;
        Frame++;
        RealDelta = MathF.Min(seconds, MaxDelta);
        // At triple speed a slow machine plays slower instead of skipping: longer steps would outrun the physics, and short attacks would fall between them.
        Delta = MathF.Min(RealDelta * Scale, MaxDelta);
        Uptime += seconds;
        RealNow += RealDelta;
        Now += Delta;
    }
}
