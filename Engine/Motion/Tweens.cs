namespace Kelvara.Engine;

/// <summary>Updates all tweens of a world in the order in which they started. If two write the same value, the later one wins.</summary>
public sealed class Tweens
{
    readonly World world;
    readonly List<Tween> running = [];

    internal Tweens(World world) => this.world = world;

    public int Count => running.Count;

    /// <summary>Starts a tween that calls apply every frame with the eased progress from 0 to 1. It stops with its target, if it has one.</summary>
    public Tween Start(EngineObject? target, float seconds, Action<float> apply) => Start(target, null, new ActionTween(seconds, apply));

    /// <summary>Starts a callback tween, first stopping any running tween with the same target and subject.</summary>
    public Tween Start(EngineObject? target, object subject, float seconds, Action<float> apply) => Start(target, subject, new ActionTween(seconds, apply));

    /// <summary>Tweens a property of the target, first stopping any running tween of that property.</summary>
    public Tween Start<TTarget, TValue>(TTarget target, Changing<TTarget, TValue> what, TValue to, float seconds) where TTarget : EngineObject =>
        Start(target, what, new ValueTween<TTarget, TValue>(target, what, to, seconds));

    /// <summary>Starts an empty sequence to which tweens can be added.</summary>
    public Sequence Sequence(EngineObject? target = null) => (Sequence)Start(target, null, new Sequence()).Ease(Ease.Linear);

    /// <summary>Stops all tweens of the target at their current values.</summary>
    public void StopAll(EngineObject target)
    {
        foreach (var t in running) if (t.Target == target) t.Stop();
    }

    internal Tween Start(EngineObject? target, object? subject, Tween tween)
    {
        if (subject != null)
            foreach (var t in running) if (t.Target == target && t.Subject == subject) t.Stop();
        tween.Runner = this;
        tween.Target = target;
        tween.Subject = subject;
        tween.Start();
        return tween;
    }

    internal void Add(Tween tween)
    {
        if (!running.Contains(tween)) running.Add(tween);
    }

    internal void Step(bool late)
    {
        int kept = 0, n = running.Count;
        for (int i = 0; i < n; i++)
        {
            var tween = running[i];
            if (tween.IsRunning && tween.IsLate == late && !tween.InSequence) StepOne(tween);
            if (tween.IsRunning && !tween.InSequence) running[kept++] = tween;
        }
        running.RemoveRange(kept, n - kept);
    }

    void StepOne(Tween tween)
    {
        try { tween.Step(world.Time); }
        catch (Exception e)
        {
            tween.Stop();
            world.OnError(tween.Target ?? (object)tween, e);
        }
    }
}
