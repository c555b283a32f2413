using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Colours a text according to a value. Not placed in any scene.</summary>
public sealed class UIDoValueColorTextVisual(Text text, params ValueColor<Color>[] colors) : BaseUIDoValueVisual<Color>(colors)
{
    protected override void OnValueMatched(Color matchObj) => text.Color = matchObj;
}
