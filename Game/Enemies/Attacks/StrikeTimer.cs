namespace Kelvara.Enemies;

/// <summary>The cooldown between an enemy's attacks. It belongs to the enemy and not to a state, so knockback or a stun does not reset it.</summary>
public sealed class StrikeTimer
{
    double nextStrike = double.NegativeInfinity;

    static Clock Time => World.Current.Time;

    /// <summary>The seconds until the next attack is allowed, or 0 if it is allowed now.</summary>
    public float SecondsLeft => (float)Math.Max(0, nextStrike - Time.Now);

    /// <summary>Starts the cooldown after an attack. The frame's overshoot is
    /// carried over, so the frame rate does not change the attack rate.</summary>
    public void Restart(float delay) => nextStrike = (Time.Now - nextStrike < Time.Delta ? nextStrike : Time.Now) + delay;

    /// <summary>Ends the cooldown, so that the enemy can attack at once.</summary>
    public void Reset() => nextStrike = double.NegativeInfinity;

    /// <summary>Returns the fill of the attack's warning indicator, which rises
    /// from 0 to 1 over the last <paramref name="warningTime"/> seconds.</summary>
    public float GetWarningFill(float warningTime) => Math.Max(0, 1 - SecondsLeft / warningTime);
}
