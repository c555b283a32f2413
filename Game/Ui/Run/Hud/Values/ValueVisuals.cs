using Kelvara.Engine.Ui;
using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>The base of components that draw a widget's value, by default that
/// of their own object. It keeps listening while it is disabled.</summary>
public abstract class BaseUIValueVisual(BaseUIFloatValue? value) : Component
{
    protected BaseUIFloatValue? _baseUIFloatValue = value;

    public bool ActiveEvent => _baseUIFloatValue != null;

    protected override void OnCreate()
    {
        _baseUIFloatValue ??= Object.Get<BaseUIFloatValue>();
        if (_baseUIFloatValue == null) return;
        _baseUIFloatValue.OnValueChanged += OnValueChanged;
        _baseUIFloatValue.OnMaxValueChanged += Redraw;
    }

    protected override void OnStart() => Redraw(0, 0);

    protected override void OnDestroy()
    {
        if (_baseUIFloatValue == null) return;
        _baseUIFloatValue.OnValueChanged -= OnValueChanged;
        _baseUIFloatValue.OnMaxValueChanged -= Redraw;
    }

    protected abstract void OnValueChanged(float previousValue, float currentValue);

    void Redraw(float previousValue, float currentValue)
    {
        if (_baseUIFloatValue is { } widget) OnValueChanged(widget.Value, widget.Value);
    }
}

/// <summary>Fills a picture to the value's fraction of the maximum.</summary>
public class UIValueImageFillVisual(Picture? _fillImage, BaseUIFloatValue? value = null) : BaseUIValueVisual(value)
{
    // PERF: a bar changes with every hit, so it moves by itself instead of starting a tween each time.
    readonly Queue<double> delayedChanges = [];
    float start, target, passed;
    bool isMoving;

    /// <summary>The delay in seconds before a change is shown.</summary>
    public float _valueDelay { get; init; }
    public Ease _fillEase { get; init; } = Ease.Linear;
    public float _easeDuration { get; init; } = 0.2f;

    protected Picture? FillImage => _fillImage;

    protected override void OnEnable()
    {
        if (_fillImage != null && _baseUIFloatValue != null) SetFill(_baseUIFloatValue.GetClampValue01());
    }

    protected override void OnDisable() => delayedChanges.Clear();

    protected override void OnFrame()
    {
        while (delayedChanges.TryPeek(out double due) && due <= Time.Now)
        {
            delayedChanges.Dequeue();
            Animate();
        }

        if (!isMoving) return;
        passed += Time.Delta;
        float share = Math.Min(1, passed / _easeDuration);
        _fillImage!.Fill = float.Lerp(start, target, Eases.Apply(_fillEase, share));
        isMoving = share < 1;
    }

    protected override void OnValueChanged(float previousValue, float currentValue)
    {
        if (_valueDelay > 0 && IsLive) delayedChanges.Enqueue(Time.Now + _valueDelay);
        else Animate();
    }

    void Animate()
    {
        if (_fillImage == null || _baseUIFloatValue == null) return;
        float share = _baseUIFloatValue.GetClampValue01();
        if (_easeDuration <= 0 || share is <= 0 or >= 1)
        {
            SetFill(share);
        }
        else
        {
            start = _fillImage.Fill;
            target = share;
            passed = 0;
            isMoving = true;
        }
    }

    protected void SetFill(float share)
    {
        _fillImage!.Fill = Math.Clamp(share, 0, 1);
        isMoving = false;
    }
}

/// <summary>Draws a skill's remaining cooldown as a radial fill.</summary>
public sealed class UISkillCooldownVisual(Picture? fillImage, BaseUIFloatValue? value = null) : UIValueImageFillVisual(fillImage, value)
{
    public bool reverseValue { get; init; }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (FillImage != null) FillImage.Clockwise = reverseValue;
    }

    protected override void OnValueChanged(float previousValue, float currentValue)
    {
        if (FillImage != null) SetFill(_baseUIFloatValue is { MaxValue: > 0 } cooldown ? cooldown.Value / cooldown.MaxValue : 0);
    }
}

/// <summary>Writes a value and its bounds into texts, rounded down. Each text may be null.</summary>
public class UIValueTextVisual(Text? _valueText, Text? _minValueText = null, Text? _maxValueText = null, BaseUIFloatValue? _baseUIFloatValue = null) : Component
{
    float value = float.NaN, min = float.NaN, max = float.NaN;    // the numbers last written

    BaseUIFloatValue? Widget => _baseUIFloatValue ??= Object.Get<BaseUIFloatValue>();

    protected override void OnEnable()
    {
        if (Widget is not { } widget) return;
        OnValueChanged(widget.Value, widget.Value);
        OnMinValueChanged(widget.Value, widget.Value);
        OnMaxValueChanged(widget.Value, widget.Value);
        if (_valueText != null) widget.OnValueChanged += OnValueChanged;
        if (_minValueText != null) widget.OnMinValueChanged += OnMinValueChanged;
        if (_maxValueText != null) widget.OnMaxValueChanged += OnMaxValueChanged;
    }

    protected override void OnDisable()
    {
        if (Widget is not { } widget) return;
        widget.OnValueChanged -= OnValueChanged;
        widget.OnMinValueChanged -= OnMinValueChanged;
        widget.OnMaxValueChanged -= OnMaxValueChanged;
    }

    protected virtual void OnValueChanged(float previousValue, float currentValue) => Write(_valueText, currentValue, ref value);
    protected virtual void OnMinValueChanged(float previousValue, float currentValue) => Write(_minValueText, Widget!.MinValue, ref min);
    protected virtual void OnMaxValueChanged(float previousValue, float currentValue) => Write(_maxValueText, Widget!.MaxValue, ref max);

    static void Write(Text? text, float number, ref float written)
    {
        number = MathF.Floor(number);
        if (text == null || number == written) return;
        written = number;
        text.Value = number.ToString("F0", Locales.Selected.Culture);
    }
}

/// <summary>Writes the mana and its maximum: 38/100.</summary>
public class UIManaTextVisual(Text? _valueText, BaseUIFloatValue _manaUIFloatValue) : Component
{
    (int Value, int Max) written = (-1, -1);

    protected override void OnEnable()
    {
        OnValueChanged(_manaUIFloatValue.Value, _manaUIFloatValue.Value);
        _manaUIFloatValue.OnValueChanged += OnValueChanged;
        _manaUIFloatValue.OnMaxValueChanged += OnValueChanged;
    }

    protected override void OnDisable()
    {
        _manaUIFloatValue.OnValueChanged -= OnValueChanged;
        _manaUIFloatValue.OnMaxValueChanged -= OnValueChanged;
    }

    protected virtual void OnValueChanged(float previousValue, float currentValue)
    {
        var now = (Whole(currentValue), Whole(_manaUIFloatValue.MaxValue));
        if (_valueText == null || now == written) return;
        written = now;
        _valueText.Value = $"{now.Item1}/{now.Item2}";
    }

    static int Whole(float number) => (int)MathF.Round(number, MidpointRounding.AwayFromZero);
}

/// <summary>Shows the icon of a skill's type.</summary>
public sealed class UISkillTypeVisual(Picture _skillTypeImage, params Sprite[] _skillTypeSprites) : Component
{
    UISkillType? _skillType;

    protected override void OnCreate() => _skillType = Object.Get<UISkillType>();
    protected override void OnEnable() { if (_skillType != null) _skillType.OnValueChanged += ShowType; }
    protected override void OnDisable() { if (_skillType != null) _skillType.OnValueChanged -= ShowType; }

    void ShowType(float previousValue, float currentValue)
    {
        int index = (int)currentValue;
        if (index < _skillTypeSprites.Length) _skillTypeImage.Sprite = _skillTypeSprites[index];
    }
}

public sealed class UIBossBarNameVisual(Text _bossNameText) : Component
{
    UIBossHealthBar? _bossHealthBar;

    protected override void OnCreate() => _bossHealthBar = Object.Get<UIBossHealthBar>();

    protected override void OnEnable()
    {
        if (_bossHealthBar == null) return;
        _bossNameText.Value = _bossHealthBar.BossName;
        _bossHealthBar.OnBossNameChanged += ShowName;
    }

    protected override void OnDisable() { if (_bossHealthBar != null) _bossHealthBar.OnBossNameChanged -= ShowName; }

    void ShowName(string previousName, string currentName) => _bossNameText.Value = currentName;
}

/// <summary>Plays a short punch animation on an element's scale.</summary>
public class UIDoPunchScaleVisual(Element _bodyRectTransform) : Component
{
    public float _punchStrength { get; init; } = 0.2f;
    public float _punchDuration { get; init; } = 0.2f;

    public void DoPunch()
    {
        _bodyRectTransform.StopTweens();
        _bodyRectTransform.Scale = Vector2.One;
        _bodyRectTransform.Punch(_punchStrength, _punchDuration, swings: 1);
    }
}

/// <summary>Plays the punch animation when the god skill is used.</summary>
public sealed class UIGodTrialDoPunchScaleVisual(Element body) : UIDoPunchScaleVisual(body)
{
    protected override void OnEnable() => GodTrailsManager.OnGodStatus += PunchWhenUsed;
    protected override void OnDisable() => GodTrailsManager.OnGodStatus -= PunchWhenUsed;

    void PunchWhenUsed(GodSkillResult result)
    {
        if (result.IsReady) DoPunch();
    }
}
