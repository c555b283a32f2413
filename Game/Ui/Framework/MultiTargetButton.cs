using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The button of most screens.</summary>
public class MultiTargetButton : Button
{
    /// <summary>The first five are those of the UI toolkit.</summary>
    public enum ButtonState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4, Holding = 5 }
}
