namespace Kelvara.Presentation;

/// <summary>A countdown that its owner steps with its own frame time.</summary>
public sealed class Timer(float initialValue)
{
    public float TimeValue { get; private set; } = initialValue;
    public bool IsRunning { get; private set; } = initialValue > 0;

    /// <summary>How far the last update went past zero. Subtract it from the next countdown to stay independent of the frame rate.</summary>
    public float Overrun { get; private set; }

    public void StartTimer(float initialValue)
    {
        TimeValue = initialValue;
        IsRunning = true;
    }

    public void UpdateTimer(float deltaTime)
    {
        Overrun = 0;
        if (!IsRunning || TimeValue <= 0) return;
        TimeValue -= deltaTime;
        if (TimeValue > 0) return;
        Overrun = -TimeValue;
        TimeValue = 0;
        IsRunning = false;
    }
}

/// <summary>A cooldown in real time: it runs on while the game is paused or slowed.</summary>
public sealed class SimpleCooldown
{
    double cooldownTime;

    public void SetCooldown(float seconds) => cooldownTime = World.Current.Time.RealNow + seconds;

    public bool IsCooldown() => World.Current.Time.RealNow < cooldownTime;
}
