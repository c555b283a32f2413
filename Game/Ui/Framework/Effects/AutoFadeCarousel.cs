using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Cross-fades a background through a list of pictures, while it slowly zooms and drifts.</summary>
public sealed class AutoFadeCarousel(Picture? _targetImage, params Sprite[] _sprites) : Component
{
    Picture _fadeOverlay = null!;     // set in OnStart
    Vector2 _initialAnchoredPosition, _initialScale;
    int _lastIndex = -1;

    public float DisplayTime { get; init; } = 5;
    public float FadeDuration { get; init; } = 1;
    public bool Lean { get; init; }
    public float LeanSpeed { get; init; } = 0.5f;
    public float LeanScaleAmount { get; init; } = 1.05f;
    public Vector2 LeanMoveAmount { get; init; } = new(10, 10);

    protected override void OnStart()
    {
        _targetImage ??= Object.Get<Picture>();
        if (_targetImage == null)
        {
            Log.Error("[AutoFadeCarousel] No target image is assigned or found.");
            return;
        }

        _initialAnchoredPosition = _targetImage.AnchoredPosition;
        _initialScale = _targetImage.Scale;
        if (_sprites.Length == 0)
        {
            Log.Warning("[AutoFadeCarousel] No sprites assigned.");
            return;
        }

        _fadeOverlay = new Picture { PreserveAspect = _targetImage.PreserveAspect, Color = _targetImage.Color.Fade(0), Floats = true }.Stretch();
        _fadeOverlay.Object.Name = "FadeOverlay";
        _targetImage.Add(_fadeOverlay);
        _targetImage.Sprite = NextSprite();
        Run(Cycle());
    }

    protected override void OnFrame()
    {
        if (!Lean || _targetImage == null) return;
        float t = (float)(Time.Now * LeanSpeed % (MathF.Tau * 70));    // wraps where all three sine waves repeat
        _targetImage.Scale = _initialScale * (1 + (LeanScaleAmount - 1) * (MathF.Sin(t) + 1) / 2);
        _targetImage.AnchoredPosition = _initialAnchoredPosition + LeanMoveAmount * new Vector2(MathF.Sin(0.7f * t), MathF.Cos(0.8f * t));
    }

    Sprite NextSprite() => _sprites[_lastIndex = (_lastIndex + 1) % _sprites.Length];

    IEnumerator<Wait> Cycle()
    {
        var image = _targetImage!;
        while (true)
        {
            yield return Wait.Seconds(DisplayTime);
            _fadeOverlay.Sprite = NextSprite();
            for (float t = 0; t < FadeDuration; t += Time.Delta)
            {
                _fadeOverlay.Color = image.Color.Fade(Math.Clamp(t / FadeDuration, 0, 1));
                yield return Wait.Frame;
            }

            image.Sprite = _fadeOverlay.Sprite;
            _fadeOverlay.Color = image.Color.Fade(0);
        }
    }
}
