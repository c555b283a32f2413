using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The parts of a transition; they run together.</summary>
[Flags]
public enum TransitionType { None = 0, AlphaFade = 1, Animation = 2, Shader = 4, FeedbackPlayer = 8 }

/// <summary>Plays a panel's way in and, backwards, its way out. Always in real time: menus move while the game stands still.</summary>
public class UITransitionController : Component
{
    readonly List<Routine> runningRoutines = [];

    public TransitionType Type { get; set; } = TransitionType.AlphaFade;
    /// <summary>Seconds, when a play names none.</summary>
    public float Duration { get; set; } = 0.2f;
    public Ease Ease { get; set; } = Ease.InOutSine;
    /// <summary>Burn in and out with the shader part.</summary>
    public List<Element> Images { get; } = [];
    Element Panel => Object.Require<Element>();

    public IEnumerator<Wait> Play(bool forward, float customDuration)
    {
        Stop();
        if (!Object.ActiveInHierarchy) yield break;
        yield return Wait.For(Play(forward, Type, customDuration));
    }

    public IEnumerator<Wait> Play(bool forward, TransitionType specificType, float customDuration)
    {
        Stop();
        float seconds = customDuration > 0 ? customDuration : Duration;
        if (specificType.HasFlag(TransitionType.AlphaFade)) runningRoutines.Add(Run(PlayAlphaFade(forward, seconds)));
        if (specificType.HasFlag(TransitionType.Shader)) runningRoutines.Add(Run(PlayShader(forward, seconds)));
        foreach (var part in runningRoutines.ToArray()) yield return part;
    }

    /// <summary>Everything stays as far as it has come.</summary>
    public void Stop()
    {
        foreach (var part in runningRoutines) part.Stop();
        runningRoutines.Clear();
    }

    public void SetAlpha(float alpha) => Panel.Alpha = alpha;

    public void SetShader(float value) => UpdateShaderValue(value);

    protected virtual void UpdateShaderValue(float value)
    {
        foreach (var image in Images) if (image.IsAlive()) image.Dissolve = value;
    }

    IEnumerator<Wait> PlayAlphaFade(bool forward, float seconds) => Step(Panel.Alpha, forward ? 1 : 0, seconds, SetAlpha);

    IEnumerator<Wait> PlayShader(bool forward, float seconds)
    {
        yield return Wait.Frame;
        if (Images.Count > 0) yield return Wait.For(Step(Images[0].Dissolve, forward ? 1 : 0, seconds, UpdateShaderValue));
    }

    IEnumerator<Wait> Step(float start, float end, float seconds, Action<float> set)
    {
        for (float t = 0; t < seconds;)
        {
            t += Time.RealDelta;
            set(start + (end - start) * Eases.Apply(Ease, Math.Clamp(t / seconds, 0, 1)));
            yield return Wait.Frame;
        }

        set(end);
        yield return Wait.Frame;
    }
}
