using Kelvara.Engine.Drawing;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Fades a background through a list of pictures, with a slow breath and drift.</summary>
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

        (_initialAnchoredPosition, _initialScale) = (_targetImage.AnchoredPosition, _targetImage.Scale);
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
        float t = (float)(Time.Now * LeanSpeed % (MathF.Tau * 70));      // a whole number of all three swings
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

/// <summary>Fades an element out after a while; a button can hurry it.</summary>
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

    /// <summary>During the delay the fade begins at once; during the fade it ends.</summary>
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

/// <summary>Lets a picture come and go along a curve, again and again.</summary>
public sealed class UIImageLoopFadeAnimation(Picture image, float circleTime, Curve curve) : Component
{
    float timer;

    protected override void OnStart() => timer = 0;

    protected override void OnFrame()
    {
        if (circleTime <= 0 || curve.Keys.Count == 0) return;
        timer = (timer + Time.Delta) % circleTime;
        image.Color = image.Color with { A = curve.At(timer / circleTime) };
    }
}

/// <summary>Writes a text letter by letter, or word by word, the newest in a colour of its own.</summary>
public sealed class TextWritingEffect(Text _text) : Component
{
    Tween? _tweener;
    string _inputText = "";

    public bool UseWord { get; init; }
    public Ease Ease { get; init; } = Ease.Linear;
    public Color TextCharacterColor { get; init; } = new(0.5f, 0.5f, 0.5f);
    public Color TextHiddenCharacterColor { get; init; } = new(0, 0, 0);
    public float WritingDurationPerCharacter { get; init; } = 0.01f;

    public void PlayEffect(string inputText, Action? onDone = null)
    {
        _tweener?.Stop();
        _inputText = inputText;
        var units = Units(inputText);
        if (units.Count < 2)     // nothing to write: whoever waits must go on all the same
        {
            SkipEffect(onDone);
            return;
        }

        int shown = -1;
        Write(0);
        _tweener = World.Tweens.Start(this, WritingDurationPerCharacter * units.Count, t => Write((int)MathF.Round(t * (units.Count - 1)))).Ease(Ease).WhileInactive();
        _tweener.Then(() => SkipEffect(onDone));

        void Write(int unit)
        {
            if (unit == shown) return;
            shown = unit;
            var (from, to) = units[unit];
            _text.Value = $"{inputText[..from]}<color={Code(TextCharacterColor)}>{inputText[from..to]}</color><color={Code(TextHiddenCharacterColor)}>{inputText[to..]}</color>";
        }
    }

    /// <summary>Shows the whole text at once.</summary>
    public void SkipEffect(Action? onDone = null)
    {
        _tweener?.Stop();
        _tweener = null;
        _text.Value = _inputText;
        onDone?.Invoke();
    }

    public void ClearText() => _text.Value = "";
    public void Enable() => _text.Visible = true;
    public void Disable() => _text.Visible = false;

    List<(int From, int To)> Units(string text)
    {
        var units = new List<(int, int)>();
        if (UseWord)
        {
            for (int from = 0; text.Length > 0 && from <= text.Length;)
            {
                int space = text.IndexOf(' ', from), to = space < 0 ? text.Length : space;
                units.Add((from, to));
                from = to + 1;
            }
        }
        else
        {
            int[] starts = [.. System.Globalization.StringInfo.ParseCombiningCharacters(text), text.Length];
            for (int i = 0; i + 1 < starts.Length; i++) units.Add((starts[i], starts[i + 1]));
        }

        return units;
    }

    static string Code(Color c) => $"#{(int)MathF.Round(c.R * 255):X2}{(int)MathF.Round(c.G * 255):X2}{(int)MathF.Round(c.B * 255):X2}";
}

/// <summary>Moves the layers of a picture against each other as the pointer moves.</summary>
public sealed class UIParallaxEffect(params UIParallaxEffect.Layer[] parallaxLayers) : Component
{
    public sealed class Layer(Element rectTransform, float moveSpeed = 10)
    {
        internal Vector2 StartPosition;
        public Element RectTransform => rectTransform;
        public float MoveSpeed => moveSpeed;
    }

    public float SmoothTime { get; init; } = 10;

    protected override void OnStart()
    {
        foreach (var layer in parallaxLayers) layer.StartPosition = layer.RectTransform.AnchoredPosition;
    }

    protected override void OnFrame()
    {
        if (Object.GetInParents<UiCanvas>() is not { } canvas) return;
        var hands = canvas.Events.Input;
        var input = hands.UsesPointer ? Vector2.Clamp((hands.Pointer / canvas.Size - new Vector2(0.5f)) * 2, -Vector2.One, Vector2.One) : Vector2.Zero;
        float share = Math.Clamp(Time.Delta * SmoothTime, 0, 1);
        foreach (var layer in parallaxLayers)
        {
            var target = layer.StartPosition + input * layer.MoveSpeed;
            layer.RectTransform.AnchoredPosition = Vector2.Lerp(layer.RectTransform.AnchoredPosition, target, share);
        }
    }
}

/// <summary>Lets a model in the world fade together with a panel.</summary>
public sealed class SpriteCanvasGroupSync(ModelView spriteRenderer, Element canvasGroup) : Component
{
    float value;

    protected override void OnEnable() => Fade(0);

    protected override void OnFrame()
    {
        if (canvasGroup.Alpha != value) Fade(canvasGroup.Alpha);
    }

    void Fade(float alpha)
    {
        value = alpha;
        spriteRenderer.Fade = 1 - alpha;
    }
}

/// <summary>Greys a figure out, or gives it its colours back.</summary>
public sealed class ChangeSkeletonColor(Graphic? _skeletonGraphic) : Component
{
    const float Grey = 77 / 255f;

    public void ApplyGrayTintColor() => Apply(new(Grey, Grey, Grey));
    public void ApplyNormalColor() => Apply(Color.White);

    void Apply(Color color)
    {
        if (_skeletonGraphic != null) _skeletonGraphic.Color = color;
    }
}
