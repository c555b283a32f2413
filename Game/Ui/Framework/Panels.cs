using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The knotwork panel: heading on top, content below it, stretched to the frame.</summary>
public sealed class KnotPanel : Picture
{
    public KnotPanel(string? title, params ReadOnlySpan<Element> content)
    {
        (Sprite, BorderScale, IsTarget) = (Art.Knot, 0.58f, true);
        Layout = new LineLayout(1, 14) { Padding = new(34, 32, 34, 34), Stretch = true, Spread = Spread.Start };
        if (title != null) Add(Label(title, Style.Heading).Aligned(TextAlign.Centre));
        Add(content);
    }
}

/// <summary>Darkens the scene behind a screen and keeps the pointer off it.</summary>
public sealed class Backdrop : Element
{
    public Backdrop(float darkness = 0.62f)
    {
        this.Stretch();
        IsTarget = true;
        Add(new Picture(Art.White) { Color = Style.Ink.Fade(darkness) }.Stretch(), new Picture("vignette") { Color = Style.Ink }.Stretch());
    }
}

/// <summary>An icon with a number beside it.</summary>
public sealed class Counter : Element
{
    readonly Text number = Value(Style.Strong);

    public Counter(Sprite icon, Color? color = null)
    {
        Layout = new LineLayout(0, 6);
        Add(Icon(icon, 38, color), number);
    }

    public int? Shown { get; private set; }

    public void Show(int value)
    {
        if (value == Shown) return;
        Shown = value;
        number.Value = value.ToString("N0", Locales.Selected.Culture);
    }
}

/// <summary>Icon, name and value of a stat; green when it helps, red when it hurts.</summary>
public sealed class StatRow : Picture
{
    readonly Picture icon = Icon("g_heart", 26, Style.Bone);
    readonly Text name = Value(Style.Body), value = Value(Style.Number);

    public StatRow(bool striped = false)
    {
        (Sprite, Color) = (Art.Row, Color.Hex(0x000000, striped ? 0.22f : 0));
        Layout = new LineLayout(0, 10) { Padding = new(8, 0, 10, 0) };
        this.Height(striped ? 35 : 32);
        Add(icon, name.Grow(), value);
    }

    /// <summary>The name is a text's id; the value is written as given.</summary>
    public void Show(Sprite sign, string nameKey, string amount, float goodness)
    {
        (icon.Sprite, name.Key, value.Value) = (sign, nameKey, amount);
        value.Color = goodness < 0 ? Style.Bad : goodness > 0 ? Style.Good : Style.Ash;
    }
}
