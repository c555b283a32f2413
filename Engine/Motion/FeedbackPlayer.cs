namespace Kelvara.Engine;

/// <summary>One timed step of a <see cref="FeedbackPlayer"/>, such as a movement, an activation or a text reveal.</summary>
public abstract class FeedbackStep
{
    /// <summary>When the step begins, in seconds from the start of playback.</summary>
    public float Start { get; init; }
    public float Seconds { get; init; }

    /// <summary>Applies the step at a progress from 0 (initial state) to 1 (finished).</summary>
    protected internal abstract void Show(float share);
}

/// <summary>A step that passes its eased progress to a callback.</summary>
public sealed class MoveStep(Action<float> show, Ease ease = Ease.OutQuad) : FeedbackStep
{
    protected internal override void Show(float share) => show(Eases.Apply(ease, share));
}

/// <summary>A step that activates or deactivates an object.</summary>
public sealed class ActivateStep(SceneObject target, bool on = true) : FeedbackStep
{
    protected internal override void Show(float share)
    {
        if (target.IsAlive()) target.Active = share > 0 == on;
    }
}

/// <summary>Plays a timeline of feedback steps forwards or backwards.</summary>
public sealed class FeedbackPlayer(params FeedbackStep[] steps) : Component, IRunning
{
    float position;    // In seconds, before DurationMultiplier is applied.
    bool forward;

    public IReadOnlyList<FeedbackStep> Steps => steps;
    /// <summary>The length of the timeline in seconds, before <see cref="DurationMultiplier"/> is applied.</summary>
    public float TotalDuration { get; } = steps.Length == 0 ? 0 : steps.Max(static s => s.Start + s.Seconds);
    public float DurationMultiplier { get; set; } = 1;
    public bool Unscaled { get; set; }
    public bool IsPlaying { get; private set; }
    bool IRunning.IsRunning => IsPlaying;

    /// <summary>Raised when playback starts. The argument is true for forward playback.</summary>
    public event Action<bool>? Started;
    /// <summary>Raised when playback reaches the end. A timeline of length zero completes inside <see cref="Play"/>.</summary>
    public event Action? Completed;

    public void Play(bool forward = true)
    {
        this.forward = forward;
        position = forward ? 0 : TotalDuration;
        IsPlaying = true;
        Started?.Invoke(forward);
        MoveTo(position);
    }

    /// <summary>Stops playback and leaves all steps in their current state.</summary>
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
        // If two steps write the same value, the later one in the list wins.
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
