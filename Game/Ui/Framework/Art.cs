namespace Kelvara.Ui;

/// <summary>The nine-sliced pieces that panels, buttons and bars are made of. Borders are in texels.</summary>
public static class Art
{
    public static readonly Sprite
        Knot = Sprite.Sliced("panel", 80, period: 96), Card = Sprite.Sliced("card", 30), CardHot = Sprite.Sliced("card_hot", 30),
        CardRim = Sprite.Sliced("card_rim", 30),
        Button = Sprite.Sliced("button", 24), ButtonGold = Sprite.Sliced("button_gold", 24), ButtonDark = Sprite.Sliced("button_dark", 24),
        Select = Sprite.Sliced("select", 30), Well = Sprite.Sliced("well", 12), Row = Sprite.Sliced("row", 8),
        Bar = Sprite.Sliced("bar", 12), ThinBar = Sprite.Sliced("bar_thin", 9), Tab = Sprite.Sliced("tab", 22), Ribbon = Sprite.Sliced("ribbon", 30),
        Header = "header", White = "white", Slot = "slot";
}
