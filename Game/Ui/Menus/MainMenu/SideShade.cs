using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Darkens the left side of the scene, so that the menu buttons stand out.</summary>
sealed class SideShade : Element
{
    public SideShade()
    {
        // The sprite's gradient is vertical, so it is rotated to run sideways.
        var shade = new Picture("fade_up") { Color = Style.Ink.Fade(0.85f), Turn = -90 };
        Add(shade.Size(2200, 1000).Pin(Left));
        shade.Pivot = new(0.5f, 0.5f);
        shade.AnchoredPosition = new(420, 0);
    }
}
