namespace Kelvara.Enemies;

/// <summary>Records the damage an enemy took in the last ten seconds, in slots of 0.2 seconds. It uses real time, not game time.</summary>
sealed class DamageHistory
{
    const float Duration = 10, Interval = 0.2f;

    readonly float[] damages = new float[50];
    int index;
    double lastTime;

    public void Advance(double now)
    {
        if (now - lastTime <= Interval) return;
        lastTime = now;
        index = (index + 1) % damages.Length;
        damages[index] = 0;
    }

    public void Add(float damage) => damages[index] += damage;
    public void Clear() => Array.Clear(damages);

    public float Sum(float seconds)
    {
        float sum = 0;
        int slots = (int)(Math.Clamp(seconds, 0, Duration) / Interval);
        for (int i = 0; i < slots; i++) sum += damages[(index - i + damages.Length) % damages.Length];
        return sum;
    }
}
