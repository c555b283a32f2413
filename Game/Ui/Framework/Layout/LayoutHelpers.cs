using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Makes a text's element as high as the text, up to a limit.</summary>
public sealed class TextVerticalContentSizeFitter(Text? _targetText = null) : Component
{
    const float _stepSize = 5;

    public float MaxHeight { get; init; } = 1000;

    /// <summary>Call it after the text was set.</summary>
    public void UpdateContentSize()
    {
        if (!Object.ActiveInHierarchy) return;
        if ((_targetText ?? Object.Get<Text>()) is { } text) Run(Fit(text));
        else Log.Error($"[TextVerticalContentSizeFitter] '{Object.Name}' has no target text or rect transform assigned.");
    }

    IEnumerator<Wait> Fit(Text text)
    {
        text.Height(MathF.Ceiling(text.PreferredSize(text.Size.X).Y));
        yield return Wait.Frame;
        while (text.IsOverflowing && text.Size.Y < MaxHeight)
        {
            text.Height(text.Size.Y + _stepSize);
            yield return Wait.Frame;
        }
    }
}

/// <summary>Makes texts larger as a group.</summary>
public sealed class UITextScaling(float _scale, params Text?[] _textList) : Component
{
    protected override void OnCreate()
    {
        foreach (var text in _textList)
        {
            if (text == null) Log.Error("UITextScaling: One of the text objects in the list is null. Please check the list and remove any null entries.");
            else text.Style = text.Style with { Size = text.Style.Size * _scale };
        }
    }
}

/// <summary>The measures of a grid.</summary>
public sealed record CustomLayout(Vector4 Padding, Vector2 CellSize, Vector2 Spacing, int ConstraintCount);

/// <summary>Lays a grid out by a preset.</summary>
public sealed class GridLayoutControl(CustomLayout stanalone) : Component
{
    protected override void OnCreate() => SetLayout(stanalone);

    public void SetLayout(CustomLayout layout) => Object.Require<Element>().Layout =
        new GridLayout(layout.ConstraintCount, layout.CellSize.X, layout.CellSize.Y, layout.Spacing.X) { RowSpacing = layout.Spacing.Y, Padding = layout.Padding };
}

/// <summary>Puts its element at a depth among its siblings whenever it is switched on; higher lies on top.</summary>
public sealed class OrderLayerChanger(int sortingOrder) : Component
{
    protected override void OnEnable() => Object.SiblingIndex = sortingOrder;
}

/// <summary>Switches another object on and off together with its own.</summary>
public sealed class UIActivateSync(SceneObject other) : Component
{
    protected override void OnEnable() => other.Active = true;
    protected override void OnDisable() => other.Active = false;
}

/// <summary>Marks what only computers show.</summary>
public sealed class HideOnNonPCPlatform : Component;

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

    /// <summary>In pixels; a computer has none.</summary>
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
            (_keyboardActive, _keyboardReturning) = (true, false);
        }
        else if (!isUp && _keyboardActive)
        {
            (_keyboardActive, _keyboardReturning, _keyboardTargetY) = (false, true, _keyboardRestY);
        }

        if (_keyboardActive || _keyboardReturning) Move();
    }

    void Move()
    {
        float y = keyboardMovePanel.AnchoredPosition.Y;
        y += (_keyboardTargetY - y) * Math.Clamp(Time.RealDelta * keyboardLerpSpeed, 0, 1);
        if (_keyboardReturning && MathF.Abs(y - _keyboardTargetY) < 0.5f) (y, _keyboardReturning) = (_keyboardTargetY, false);
        MovePanel(y);
    }

    void MovePanel(float y) => keyboardMovePanel.AnchoredPosition = keyboardMovePanel.AnchoredPosition with { Y = y };
}
