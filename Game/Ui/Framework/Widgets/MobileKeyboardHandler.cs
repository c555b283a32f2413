using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Lifts a panel so that the field in it stays above an on-screen keyboard.</summary>
public class MobileKeyboardHandler(Element _nameInputRect, Element keyboardMovePanel) : Component
{
    const float keyboardPadding = 40, keyboardLerpSpeed = 15;
    bool _keyboardActive, _keyboardReturning, _uiShowing;
    float _keyboardTargetY, _keyboardRestY;

    public void SetShowing(bool showing) => _uiShowing = showing;

    /// <summary>Puts a lifted panel back at once.</summary>
    public void ResetPanel()
    {
        if (!_keyboardActive && !_keyboardReturning) return;
        MovePanel(_keyboardTargetY = _keyboardRestY);
        _keyboardActive = _keyboardReturning = false;
    }

    /// <summary>Returns the height of the on-screen keyboard in pixels. It is 0 on a desktop computer.</summary>
    protected virtual float GetKeyboardHeightPixels() => 0;

    protected override void OnFrame()
    {
        if (!_uiShowing || _nameInputRect.Canvas is not { } canvas) return;
        float height = GetKeyboardHeightPixels() / canvas.PixelsPerUnit;
        bool isUp = height > 0.15f * canvas.Size.Y;
        if (isUp && !_keyboardActive)
        {
            _keyboardRestY = keyboardMovePanel.AnchoredPosition.Y;
            float overlap = height + keyboardPadding / canvas.PixelsPerUnit - _nameInputRect.Bounds.Min.Y;
            _keyboardTargetY = _keyboardRestY + MathF.Max(0, overlap);
            _keyboardActive = true;
            _keyboardReturning = false;
        }
        else if (!isUp && _keyboardActive)
        {
            _keyboardActive = false;
            _keyboardReturning = true;
            _keyboardTargetY = _keyboardRestY;
        }

        if (_keyboardActive || _keyboardReturning) Move();
    }

    void Move()
    {
        float y = keyboardMovePanel.AnchoredPosition.Y;
        y += (_keyboardTargetY - y) * Math.Clamp(Time.RealDelta * keyboardLerpSpeed, 0, 1);
        if (_keyboardReturning && MathF.Abs(y - _keyboardTargetY) < 0.5f)
        {
            y = _keyboardTargetY;
            _keyboardReturning = false;
        }
        MovePanel(y);
    }

    void MovePanel(float y) => keyboardMovePanel.AnchoredPosition = keyboardMovePanel.AnchoredPosition with { Y = y };
}
