using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>Colours, type sizes and states of the whole game. Screens take them from here and write no number of their own.</summary>
public static class Style
{
    public static readonly Color
        Ink = Color.Hex(0x1b1424), Panel = Color.Hex(0x241c30), Stone = Color.Hex(0x565068), Ash = Color.Hex(0xa59db5),
        Bone = Color.Hex(0xefe0bd), Snow = Color.Hex(0xe9eef5), Gold = Color.Hex(0xf2b33d), Flame = Color.Hex(0xffd24a),
        Rune = Color.Hex(0x5fe3ff), Ice = Color.Hex(0x8fd0ee), Teal = Color.Hex(0x35c9b4), Blue = Color.Hex(0x3f8fd8), Violet = Color.Hex(0x9a6be8),
        Danger = Color.Hex(0xee3a1c), Good = Color.Hex(0x7fe3a0), Bad = Color.Hex(0xff7a5c),
        Unaffordable = Color.Hex(0xff0000);

    // H1 and H2 are the carved faces, for titles and names. Numbers never: their digits are old-style.
    public static readonly TextStyle
        Title = new(56, Gold, FontDataSO.H1, Outline: 3),
        Heading = new(34, Gold, FontDataSO.H1, Outline: 2.5f),
        Name = new(28, Bone, FontDataSO.H2, Outline: 2),
        Button = new(28, Snow, FontDataSO.H2, Outline: 2.5f),
        Body = new(21, Bone, FontDataSO.C1),
        Small = new(18, Ash, FontDataSO.C1),
        Strong = new(24, Snow, FontDataSO.C2, Outline: 2),
        Number = new(20, Snow, FontDataSO.C2, Outline: 2),
        Price = new(32, Flame, FontDataSO.C2, Outline: 2.5f),
        Clock = new(46, Snow, FontDataSO.C2, Outline: 3);

    public static readonly ButtonLook ButtonLook = new(
        Normal: new(Color.Hex(0xdcd6e6)), Highlighted: new(Color.White, 1.03f), Pressed: new(Color.Hex(0xa79cba), 0.96f),
        Selected: new(Color.White, 1.03f), Disabled: new(Color.Hex(0x77708a)));

    public static Color Of(ItemTier tier) => tier switch
    {
        ItemTier.TIER_TWO => Ice,
        ItemTier.TIER_THREE => Color.Hex(0xd0a2ff),
        ItemTier.TIER_FOUR => Flame,
        ItemTier.TIER_CURSE => Bad,
        _ => Ash,
    };
}
