namespace Kelvara.Enemies;

/// <summary>Spaces an enemy's strikes by its attack delay. It belongs to the enemy, not to a state, so a push or a stun does not reset it.</summary>
public sealed class StrikeTimer
{
    double nextStrike = double.NegativeInfinity;

    static Clock Time => World.Current.Time;

    /// <summary>Seconds until the next strike is allowed; 0 when it is.</summary>
    public float SecondsLeft => (float)Math.Max(0, nextStrike - Time.Now);

    /// <summary>Starts the delay after a strike. What the frame was late counts towards it, so the frame rate does not change the pace.</summary>
    public void Restart(float delay) => nextStrike = (Time.Now - nextStrike < Time.Delta ? nextStrike : Time.Now) + delay;

    /// <summary>Allows a strike at once.</summary>
    public void Reset() => nextStrike = double.NegativeInfinity;

    /// <summary>How full the warning of the next strike is: 0 until its last seconds, then rising to 1.</summary>
    public float GetWarningFill(float warningTime) => Math.Max(0, 1 - SecondsLeft / warningTime);
}
