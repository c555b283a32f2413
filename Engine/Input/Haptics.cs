namespace Kelvara.Engine;

/// <summary>The vibration of what the player holds. The window listens and moves the motors; without one nothing happens.
/// Reach it with <c>World.Single&lt;Haptics&gt;()</c>.</summary>
public sealed class Haptics
{
    /// <summary>Amplitude and frequency from 0 to 1, and for how many seconds at most.</summary>
    public event Action<float, float, float>? OnVibrate;
    public event Action? OnStop;

    public void Vibrate(float amplitude, float frequency, float seconds) => OnVibrate?.Invoke(amplitude, frequency, seconds);
    public void Stop() => OnStop?.Invoke();
}
