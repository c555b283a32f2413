using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The colours, text styles and button looks of the whole game. Screens use these names instead of numbers of their own.</summary>
public static class Style
{
    public static readonly Color
        Ink = Color.Hex(0x1b1424), Panel = Color.Hex(0x241c30), Stone = Color.Hex(0x565068), Ash = Color.Hex(0xa59db5),
        Bone = Color.Hex(0xefe0bd), Snow = Color.Hex(0xe9eef5), Gold = Color.Hex(0xf2b33d), Flame = Color.Hex(0xffd24a),
        Rune = Color.Hex(0x5fe3ff), Ice = Color.Hex(0x8fd0ee), Teal = Color.Hex(0x35c9b4), Blue = Color.Hex(0x3f8fd8), Violet = Color.Hex(0x9a6be8),
        Danger = Color.Hex(0xee3a1c), Good = Color.Hex(0x7fe3a0), Bad = Color.Hex(0xff7a5c),
        Black = Color.Hex(0x000000), Lavender = Color.Hex(0xc2b6ff), Fire = Color.Hex(0xff5a16), Ember = Color.Hex(0xd8321a);

    // Colours with one job each. Pure red is hard to read on violet, so a price that is too high is a lighter red.
    public static readonly Color
        Unaffordable = Color.Hex(0xff6b5e), Dimmed = Color.Hex(0x77708a), CardFace = Color.Hex(0x2b2239),
        OpenTab = Color.Hex(0x5a4a78), ClosedTab = Color.Hex(0x332a44), ChosenRow = Color.Hex(0x8a70c8);

    // The decorative fonts, for titles and names. Do not use them for numbers: their digits are old-style.
    public static readonly TextStyle
        Logo = new(150, Gold, FontDataSO.H1, Outline: 8),
        Banner = new(92, Gold, FontDataSO.H1, Outline: 4),
        Title = new(56, Gold, FontDataSO.H1, Outline: 3),
        Subtitle = new(44, Gold, FontDataSO.H1, Outline: 3),
        Heading = new(34, Gold, FontDataSO.H1, Outline: 2.5f),
        Ribbon = new(30, Gold, FontDataSO.H1, Outline: 4),
        MenuEntry = new(31, Snow, FontDataSO.H2, Outline: 2.5f),
        Button = new(28, Snow, FontDataSO.H2, Outline: 2.5f),
        Name = new(28, Bone, FontDataSO.H2, Outline: 2),
        SmallName = new(23, Bone, FontDataSO.H2, Outline: 2);

    // The plain font, for sentences.
    public static readonly TextStyle
        Story = new(36, Bone, FontDataSO.C1),
        Offer = new(28, Bone, FontDataSO.C1),
        Large = new(25, Bone, FontDataSO.C1),
        Body = new(21, Bone, FontDataSO.C1),
        Effect = new(21, Lavender, FontDataSO.C1),
        Detail = new(19, Bone, FontDataSO.C1),
        Flavour = new(19, Ash, FontDataSO.C1),
        Small = new(18, Ash, FontDataSO.C1);

    // The bold plain font, for numbers and short labels.
    public static readonly TextStyle
        Score = new(64, Snow, FontDataSO.C2, Outline: 3),
        Clock = new(46, Snow, FontDataSO.C2, Outline: 3),
        KeyGlyphs = new(44, Snow, FontDataSO.C2),
        Price = new(32, Flame, FontDataSO.C2, Outline: 2.5f),
        Location = new(28, Gold, FontDataSO.C2, Outline: 2),
        Strong = new(24, Snow, FontDataSO.C2, Outline: 2),
        Number = new(20, Snow, FontDataSO.C2, Outline: 2),
        Caption = new(20, Gold, FontDataSO.C2, Outline: 2),
        SmallNumber = new(18, Snow, FontDataSO.C2, Outline: 2);

    public static readonly ButtonLook ButtonLook = new(
        Normal: new(Color.Hex(0xdcd6e6)), Highlighted: new(Color.White, 1.03f), Pressed: new(Color.Hex(0xa79cba), 0.96f),
        Selected: new(Color.White, 1.03f), Disabled: new(Dimmed));

    /// <summary>Marks a part of a text as secondary, such as the kind of a weapon after its name.</summary>
    public static string Secondary(string text) => Tint(text, "#A59DB5");

    /// <summary>Colours a text, but not the space that it may begin with.</summary>
    public static string Tint(string text, string color)
    {
        string words = text.TrimStart();
        return $"{text[..^words.Length]}<color={color}>{words}</color>";
    }
}
