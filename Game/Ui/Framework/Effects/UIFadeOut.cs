using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Fades an element out after a delay, which a button can skip. Not placed in any scene.</summary>
public sealed class UIFadeOut(Element _canvasGroup, Button? _skipButton = null) : Component
{
    Tween? _fadeTween;

    public float Duration { get; init; } = 0.5f;
    public float Delay { get; init; }
    public Ease Ease { get; init; } = Ease.Linear;
    public bool PlayOnEnable { get; init; } = true;
    public bool DestroyOnComplete { get; init; }
    public bool DeactivateOnComplete { get; init; }

    public event Action? OnComplete;

    protected override void OnEnable()
    {
        if (_skipButton != null) _skipButton.OnClick += SkipDelay;
        if (PlayOnEnable) FadeOut();
    }

    protected override void OnDisable()
    {
        if (_skipButton != null) _skipButton.OnClick -= SkipDelay;
        _fadeTween?.Stop();
    }

    public void FadeOut()
    {
        _canvasGroup.Alpha = 1;
        Fade(Delay);
    }

    /// <summary>Starts the fade at once during the delay, and finishes it during the fade.</summary>
    public void SkipDelay()
    {
        if (_canvasGroup.Alpha >= 0.99f)
        {
            Fade(0);
            return;
        }

        _fadeTween?.Finish();
        HideSkipButton();
    }

    void Fade(float delay)
    {
        _fadeTween?.Stop();
        _fadeTween = _canvasGroup.FadeTo(0, Duration).Ease(Ease).Delay(delay).Unscaled().Then(Complete);
    }

    void Complete()
    {
        OnComplete?.Invoke();
        if (DestroyOnComplete) _canvasGroup.Object.Destroy();
        else if (DeactivateOnComplete) _canvasGroup.Visible = false;
        HideSkipButton();
    }

    void HideSkipButton()
    {
        if (_skipButton != null) _skipButton.Visible = false;
    }
}
