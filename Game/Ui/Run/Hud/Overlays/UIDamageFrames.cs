using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A glow around the edge of the screen that can fade and flash.</summary>
public sealed class UIScreenFrame : Picture
{
    float from, to, seconds, passed;
    bool returns;

    public UIScreenFrame(Sprite sprite, Color color)
    {
        Sprite = sprite;
        Color = color;
        Alpha = 0;
        this.Stretch();
    }

    public bool Unscaled { get; init; }
    public bool IsMoving { get; private set; }

    public void Approach(float alpha, float seconds)
    {
        from = Alpha;
        to = alpha;
        this.seconds = seconds;
        passed = 0;
        returns = false;
        IsMoving = true;
    }

    /// <summary>Fades to this alpha and back to 0. Each half takes the given time.</summary>
    public void Flash(float alpha, float seconds)
    {
        Approach(alpha, seconds);
        returns = true;
    }

    public void Clear()
    {
        Alpha = 0;
        IsMoving = false;
    }

    protected override void OnLateFrame()
    {
        if (!IsMoving) return;
        passed += Unscaled ? Time.RealDelta : Time.Delta;
        Alpha = float.Lerp(from, to, Math.Min(1, passed / seconds));
        if (passed < seconds) return;
        IsMoving = false;
        if (returns) Approach(0, seconds);
    }
}

/// <summary>The screen-edge effects for damage taken, shield hits and low HP.</summary>
public sealed class UIDamageFrames : Element
{
    const int FlashCount = 3;    // the number of hits that can be seen at once
    const float ShieldAlpha = 0.1f, ShieldSeconds = 0.25f, VeryLowAlpha = 0.5f, VeryLowSeconds = 1;

    readonly Sprite[] _normalDamageSprites = ["hurt_1", "hurt_2"], _heavyDamageSprites = ["hurt_heavy"];
    readonly UIScreenFrame _lowHpFrameBlack = new("edge_glow", Style.Ink) { Unscaled = true };
    readonly UIScreenFrame _veryLowHpFrame = new("edge_glow", Style.Danger.Fade(0.5f)), _shieldFrame = new("edge_glow", Style.Rune);
    readonly UIScreenFrame[] _damageFlashPool = Make(FlashCount, static () => new UIScreenFrame("hurt_1", Style.Danger.Fade(0.33f)) { Unscaled = true });
    int _damageFlashPoolIndex;
    bool _isShowLowHpFrame, _isShowVeryLowHpFrame;
    float _currentHpPercentage;

    public UIDamageFrames()
    {
        BlocksPointer = false;
        // The red frame is a child of the dark one, so that both fade together.
        _lowHpFrameBlack.Add(new Picture("edge_glow") { Color = Style.Danger.Fade(0.35f) }.Stretch());
        Add(_lowHpFrameBlack, _veryLowHpFrame, _shieldFrame);
        Add(_damageFlashPool);
    }

    /// <summary>Long enough that quick hits do not make the edge flicker, which can cause seizures.</summary>
    public float _fadeSpeedTakeDamageFrame { get; init; } = 0.25f;
    public float _fadeSpeedLowHpFrame { get; init; } = 0.6f;
    /// <summary>The HP percentage at which the frame's pulse is deepest. The pulse gets shallower as HP falls below it.</summary>
    public float _lowHpThresholdPercentage { get; init; } = 30;

    public void ShowTakeDamage(bool hasShield, bool isHeavy)
    {
        if (hasShield)
        {
            if (!_shieldFrame.IsMoving) _shieldFrame.Flash(ShieldAlpha, ShieldSeconds);
            return;
        }

        var flash = _damageFlashPool[_damageFlashPoolIndex];
        _damageFlashPoolIndex = (_damageFlashPoolIndex + 1) % FlashCount;
        flash.Sprite = Effects.Random.Pick(isHeavy ? _heavyDamageSprites : _normalDamageSprites);
        flash.Flash(1, _fadeSpeedTakeDamageFrame);
    }

    public void ShowLowHp(float currentHpPercentage)
    {
        _currentHpPercentage = currentHpPercentage;
        _isShowLowHpFrame = true;
    }

    public void HideLowHp()
    {
        if (_lowHpFrameBlack.Alpha > 0 || _isShowLowHpFrame) _lowHpFrameBlack.Approach(0, _fadeSpeedLowHpFrame);
        _isShowLowHpFrame = false;
    }

    public void ShowVeryLowHp(bool isShown)
    {
        if (isShown == _isShowVeryLowHpFrame) return;
        _isShowVeryLowHpFrame = isShown;
        _veryLowHpFrame.Approach(isShown ? VeryLowAlpha : 0, VeryLowSeconds);
    }

    public void ResetDamageFlash()
    {
        foreach (var flash in _damageFlashPool) flash.Clear();
    }

    /// <summary>Pulses the low-HP frame. The lower the HP, the less it fades between peaks.</summary>
    protected override void OnFrame()
    {
        if (!_isShowLowHpFrame || _lowHpFrameBlack.IsMoving) return;
        float trough = 0.2f + 0.6f * (1 - Math.Clamp(_currentHpPercentage / _lowHpThresholdPercentage, 0, 1));
        _lowHpFrameBlack.Approach(_lowHpFrameBlack.Alpha >= 1 ? trough : 1, _fadeSpeedLowHpFrame);
    }
}
