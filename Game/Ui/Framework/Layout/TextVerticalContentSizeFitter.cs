using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Makes a text's element as high as the text, up to a limit. Not placed in any scene.</summary>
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
