namespace Kelvara.Enemies;

/// <summary>The cooldown between an enemy's attacks, and the sign on the ground that warns of the next one. It belongs to the enemy and not to a
/// state, so knockback or a stun does not reset it. An attack waits until its warning has been seen, even if the player runs into the enemy.</summary>
public sealed class StrikeTimer(GroundIndicator warning)
{
    const float ShortestWarning = 0.3f, LongestBreak = 0.2f;

    double nextStrike = double.NegativeInfinity, warnedSince, lastWarning = double.NegativeInfinity;

    static Clock Time => World.Current.Time;

    /// <summary>The seconds until the cooldown ends, or 0 if it has ended.</summary>
    public float SecondsLeft => (float)Math.Max(0, nextStrike - Time.Now);

    /// <summary>The seconds until the next attack is allowed, or 0 if it is allowed now.</summary>
    public float SecondsUntilStrike => MathF.Max(SecondsLeft, ShortestWarning - (IsWarning ? (float)(Time.Now - warnedSince) : 0));

    bool IsWarning => Time.Now - lastWarning < LongestBreak;

    /// <summary>Starts the cooldown after an attack. The frame's overshoot is
    /// carried over, so the frame rate does not change the attack rate.</summary>
    public void Restart(float delay) => nextStrike = (Time.Now - nextStrike < Time.Delta ? nextStrike : Time.Now) + delay;

    /// <summary>Ends the cooldown, so that the enemy can attack at once.</summary>
    public void Reset() => nextStrike = double.NegativeInfinity;

    /// <summary>Returns the fill of the attack's warning indicator, which rises
    /// from 0 to 1 over the last <paramref name="warningTime"/> seconds.</summary>
    public float GetWarningFill(float warningTime) => Math.Max(0, 1 - SecondsUntilStrike / warningTime);

    /// <summary>Sets the fill of the warning. At 0 it goes out after a moment, so that it does not flicker when the enemy changes its state.</summary>
    public void Warn(float fill)
    {
        if (fill > 0)
        {
            if (!IsWarning) warnedSince = Time.Now;
            lastWarning = Time.Now;
            warning.Fill = fill;
        }

        warning.Enabled = IsWarning;
    }

    /// <summary>Hides the warning at once, because the attack lands or is cancelled.</summary>
    public void HideWarning()
    {
        lastWarning = double.NegativeInfinity;
        warning.Enabled = false;
    }
}
