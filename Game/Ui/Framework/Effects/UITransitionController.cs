using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The effects that a transition combines. They play at the same time.</summary>
[Flags]
public enum TransitionType { None = 0, AlphaFade = 1, Animation = 2, Shader = 4, FeedbackPlayer = 8 }

/// <summary>Plays a panel's show and hide transitions. They run in real time, so menus also animate while the game is paused.</summary>
public class UITransitionController : Component
{
    readonly List<Routine> runningRoutines = [];
    Vector2? rest;

    public TransitionType Type { get; set; } = TransitionType.AlphaFade;
    /// <summary>The duration in seconds, used when the caller passes no custom duration.</summary>
    public float Duration { get; set; } = 0.2f;
    /// <summary>Maps linear progress to eased progress for the fade and the dissolve.</summary>
    public Curve Curve { get; set; } = new(new CurveKey(0, 0), new CurveKey(1, 1));
    public UiClip? ShowClip { get; set; }
    public UiClip? HideClip { get; set; }
    /// <summary>The elements that the dissolve shader burns in and out.</summary>
    public List<Element> Images { get; } = [];
    public FeedbackPlayer? FeedbackPlayer { get; set; }

    Element Panel => Object.Require<Element>();

    public IEnumerator<Wait> Play(bool forward, float customDuration)
    {
        Stop();
        return Object.ActiveInHierarchy ? Play(forward, Type, customDuration) : Nothing();
    }

    public IEnumerator<Wait> Play(bool forward, TransitionType specificType, float customDuration)
    {
        Stop();
        float seconds = customDuration > 0 ? customDuration : Duration;
        if (specificType.HasFlag(TransitionType.AlphaFade)) Start(Step(Panel.Alpha, forward ? 1 : 0, seconds, SetAlpha));
        if (specificType.HasFlag(TransitionType.Animation) && (forward ? ShowClip : HideClip) is { } clip) Start(PlayAnimation(clip, seconds));
        if (specificType.HasFlag(TransitionType.Shader)) Start(PlayShader(forward, seconds));
        if (specificType.HasFlag(TransitionType.FeedbackPlayer)) Start(PlayFeedbackPlayer(forward, seconds));
        foreach (var part in runningRoutines.ToArray())
            if (part.IsRunning) yield return part;
    }

    /// <summary>Stops the transition and leaves all values where they are.</summary>
    public void Stop()
    {
        foreach (var part in runningRoutines) part.Stop();
        runningRoutines.Clear();
    }

    public void SetAlpha(float alpha) => Panel.Alpha = alpha;

    /// <summary>Sets the dissolve of all images: 1 is fully visible, 0 is burnt away.</summary>
    public void SetShader(float value)
    {
        foreach (var image in Images) if (image.IsAlive()) image.Dissolve = value;
    }

    protected virtual void UpdateShaderValue(float value) => SetShader(value);

    void Start(IEnumerator<Wait> part) => runningRoutines.Add(Run(part));

    IEnumerator<Wait> PlayAnimation(UiClip clip, float seconds)
    {
        var panel = Panel;
        rest ??= panel.AnchoredPosition;
        return Step(0, clip.Seconds, seconds, time => clip.Show(panel, rest.Value, time), linear: true);
    }

    IEnumerator<Wait> PlayShader(bool forward, float seconds)
    {
        yield return Wait.Frame;
        if (Images.Count > 0) yield return Wait.For(Step(Images[0].Dissolve, forward ? 1 : 0, seconds, UpdateShaderValue));
    }

    IEnumerator<Wait> PlayFeedbackPlayer(bool forward, float seconds)
    {
        if ((FeedbackPlayer ??= Object.Get<FeedbackPlayer>()) is not { } player)
        {
            Log.Error($"[UITransitionController] '{Object.Name}' has no feedback player assigned.");
            yield break;
        }

        player.Unscaled = true;
        player.DurationMultiplier = player.TotalDuration > 0 ? seconds / player.TotalDuration : 1;
        player.Play(forward);
        if (player.IsPlaying) yield return Wait.Until(() => !player.IsPlaying);
    }

    IEnumerator<Wait> Step(float start, float end, float seconds, Action<float> set, bool linear = false)
    {
        for (float t = 0; t < seconds;)
        {
            t += Time.RealDelta;
            float share = Math.Clamp(t / seconds, 0, 1);
            set(start + (end - start) * (linear ? share : Math.Clamp(Curve.At(share), 0, 1)));
            yield return Wait.Frame;
        }

        set(end);
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> Nothing() { yield break; }
}

/// <summary>The transition between chambers. It shows the icon of the next chamber's type.</summary>
public sealed class UIChamberTransitionController(Picture? _mapIconImage) : UITransitionController
{
    public void SetMapType(MapType type)
    {
        if (Icon(type) is not { } icon)
        {
            Log.Error("Texture is null for the specified MapType.");
            return;
        }

        if (_mapIconImage == null) Log.Error("Map Icon Image is not assigned.");
        else _mapIconImage.Sprite = icon;
    }

    protected override void UpdateShaderValue(float value)
    {
        base.UpdateShaderValue(value);
        if (_mapIconImage != null) _mapIconImage.Dissolve = value;
    }

    static Sprite? Icon(MapType type) => Enum.IsDefined(type) ? $"Icon_chamber_{type.ToString().ToLowerInvariant()}" : (Sprite?)null;
}

/// <summary>Lets an element burn away or appear out of the flames.</summary>
public sealed class UIFireDissolve : Component
{
    /// <summary>The dissolve progress: 1 is fully visible, 0 is burnt away.</summary>
    public float Value
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            Apply();
        }
    } = 1;

    protected override void OnEnable() => Apply();

    public Tween TweenFireDissolve(float endValue, float duration)
    {
        float from = Value, to = Math.Clamp(endValue, 0, 1);
        return World.Tweens.Start(this, duration, t => Value = float.Lerp(from, to, t)).Ease(Ease.Linear).WhileInactive();
    }

    public Tween Reveal(float duration) => TweenFireDissolve(1, duration);
    public Tween Burn(float duration) => TweenFireDissolve(0, duration);

    void Apply()
    {
        if (Object.Get<Element>() is { } element) element.Dissolve = Value;
    }
}
