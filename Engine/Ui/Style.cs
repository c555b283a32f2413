namespace Kelvara.Engine.Ui;

/// <summary>Colours, type sizes and states of the whole game. Screens take them from here and write no number of their own.</summary>
public static class Style
{
    public static readonly Color
        Ink = Color.Hex(0x1b1424), Panel = Color.Hex(0x241c30), Stone = Color.Hex(0x565068), Ash = Color.Hex(0xa59db5),
        Bone = Color.Hex(0xefe0bd), Snow = Color.Hex(0xe9eef5), Gold = Color.Hex(0xf2b33d), Flame = Color.Hex(0xffd24a),
        Rune = Color.Hex(0x5fe3ff), Ice = Color.Hex(0x8fd0ee), Teal = Color.Hex(0x35c9b4), Blue = Color.Hex(0x3f8fd8), Violet = Color.Hex(0x9a6be8),
        Danger = Color.Hex(0xee3a1c), Good = Color.Hex(0x7fe3a0), Bad = Color.Hex(0xff7a5c);

    // Display is the carved face, for titles and names. Numbers never: its digits are old-style.
    public static readonly TextStyle
        Title = new(56, Gold, Display: true, Outline: 3), Heading = new(34, Gold, Display: true, Outline: 2.5f), Name = new(28, Bone, Display: true, Outline: 2),
        Body = new(21, Bone), Strong = new(24, Snow, Outline: 2), Small = new(18, Ash), Number = new(20, Snow, Outline: 2), Price = new(32, Flame, Outline: 2.5f), Clock = new(46, Snow, Outline: 3), Button = new(28, Snow, Display: true, Outline: 2.5f);

    public static readonly ButtonLook ButtonLook = new(
        Normal: new(Color.Hex(0xdcd6e6)), Highlighted: new(Color.White, 1.03f), Pressed: new(Color.Hex(0xa79cba), 0.96f),
        Selected: new(Color.White, 1.03f), Disabled: new(Color.Hex(0x77708a)));
}
