using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Darkens the left side of the scene, so that the choices stand out.</summary>
sealed class SideShade : Element
{
    public SideShade()
    {
        // The gradient runs upwards: turned, it runs to the left.
        var shade = new Picture("fade_up") { Color = Style.Ink.Fade(0.85f), Turn = -90 };
        Add(shade.Size(2200, 1000).Pin(Left));
        shade.Pivot = new(0.5f, 0.5f);
        shade.AnchoredPosition = new(420, 0);
    }
}
