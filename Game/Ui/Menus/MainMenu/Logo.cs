using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The game's logo. Falls back to the name as text if the picture is not loaded.</summary>
sealed class Logo : Element
{
    public Logo()
    {
        var picture = new Picture("logo") { PreserveAspect = true }.Stretch();
        if (Sprite.Get("logo").IsLoaded) Add(picture);
        else Add(Value(Style.Logo, "Kelvara").Pin(Left));
    }
}
