namespace Kelvara.Engine;

/// <summary>Plays tweens in sequence or in parallel. It is itself a tween, with its own loops, ease and completion callback.</summary>
public sealed class Sequence() : Tween(0)
{
    readonly List<(Tween Tween, float Start)> parts = [];
    float lastStart;

    /// <summary>Adds a tween after all others.</summary>
    public Sequence Append(Tween tween) => Insert(Seconds, tween);

    /// <summary>Adds a tween that starts together with the last one.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    public Sequence Insert(float start, Tween tween)
    {
        tween.InSequence = true;
        tween.Stop();
        parts.Add((tween, lastStart = start));
        Seconds = MathF.Max(Seconds, start + tween.DelaySeconds + tween.TotalSeconds);
        return this;
    }

    public Sequence Gap(float seconds)
    {
        Seconds += seconds;
        return this;
    }

    protected override void Show(float share)
    {
        float now = share * Seconds;
        foreach (var (tween, start) in parts) tween.PassTo(now - start);
    }
}
