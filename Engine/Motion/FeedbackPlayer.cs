namespace Kelvara.Engine;

/// <summary>Something that a feedback player shows at its time: a movement, a switch, a text that writes itself.</summary>
public abstract class FeedbackStep
{
    /// <summary>Seconds after the player began.</summary>
    public float Start { get; init; }
    public float Seconds { get; init; }

    /// <summary>Shows the step at a share of its way; 0 is as it was before.</summary>
    protected internal abstract void Show(float share);
}

/// <summary>Moves something from its start to its end.</summary>
public sealed class MoveStep(Action<float> show, Ease ease = Ease.OutQuad) : FeedbackStep
{
    protected internal override void Show(float share) => show(Eases.Apply(ease, share));
}

/// <summary>Switches an object on or off.</summary>
public sealed class ActivateStep(SceneObject target, bool on = true) : FeedbackStep
{
    protected internal override void Show(float share)
    {
        if (target.IsAlive()) target.Active = share > 0 == on;
    }
}

/// <summary>Plays a prepared list of steps, forwards from the first to the last or backwards from the last to the first.</summary>
public sealed class FeedbackPlayer(params FeedbackStep[] steps) : Component, IRunning
{
    float position;      // in seconds of the unchanged list
    bool forward;

    public IReadOnlyList<FeedbackStep> Steps => steps;
    /// <summary>Seconds of the whole list, before the multiplier.</summary>
    public float TotalDuration { get; } = steps.Length == 0 ? 0 : steps.Max(static s => s.Start + s.Seconds);
    public float DurationMultiplier { get; set; } = 1;
    public bool Unscaled { get; set; }
    public bool IsPlaying { get; private set; }
    bool IRunning.IsRunning => IsPlaying;

    /// <summary>True: forward.</summary>
    public event Action<bool>? Started;
    /// <summary>It has run to its end. A list without length ends inside <see cref="Play"/>.</summary>
    public event Action? Completed;

    public void Play(bool forward = true)
    {
        this.forward = forward;
        position = forward ? 0 : TotalDuration;
        IsPlaying = true;
        Started?.Invoke(forward);
        MoveTo(position);
    }

    /// <summary>Everything stays as far as it has come.</summary>
    public void Stop() => IsPlaying = false;

    public void ResetToInitialValues()
    {
        Stop();
        for (int i = steps.Length - 1; i >= 0; i--) steps[i].Show(0);
    }

    protected override void OnFrame()
    {
        if (!IsPlaying) return;
        float dt = (Unscaled ? Time.RealDelta : Time.Delta) / MathF.Max(DurationMultiplier, 1e-4f);
        MoveTo(position + (forward ? dt : -dt));
    }

    protected override void OnDisable() => Stop();

    void MoveTo(float at)
    {
        position = Math.Clamp(at, 0, TotalDuration);
        // What comes later in the list wins a value that two steps write.
        foreach (var step in steps)
        {
            if (position >= step.Start) step.Show(ShareOf(step));
            else if (!forward) step.Show(0);
        }

        if (position != (forward ? TotalDuration : 0)) return;
        IsPlaying = false;
        Completed?.Invoke();
    }

    float ShareOf(FeedbackStep step)
    {
        float since = position - step.Start;
        if (step.Seconds > 0) return MathF.Min(1, since / step.Seconds);
        return forward || since > 0 ? 1 : 0;
    }
}
