using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A bare button that is framed while keys or pad are on it.</summary>
sealed class FramedButton : MultiTargetButton
{
    public FramedButton(Action? click = null, float outside = 5, float scale = 0.8f) : base(click)
    {
        Look = Style.ButtonLook;
        SelectionFrame = Widgets.Frame(outside, scale);
    }

    /// <summary>The frame lies on top of all that.</summary>
    public FramedButton Holding(params ReadOnlySpan<Element> content)
    {
        Add(content);
        Add(SelectionFrame!);
        return this;
    }
}
