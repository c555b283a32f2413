using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The name of the game; in letters until the picture is there.</summary>
sealed class Logo : Element
{
    public Logo()
    {
        var picture = new Picture("logo") { PreserveAspect = true }.Stretch();
        if (Sprite.Get("logo").IsLoaded) Add(picture);
        else Add(Value(Style.Logo, "Kelvara").Pin(Left));
    }
}
