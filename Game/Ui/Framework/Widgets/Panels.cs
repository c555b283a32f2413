using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The knotwork panel: heading on top, content below it, stretched to the frame.</summary>
public sealed class KnotPanel : Picture
{
    public KnotPanel(string? title, params ReadOnlySpan<Element> content)
    {
        Sprite = Art.Knot;
        BorderScale = 0.58f;
        IsTarget = true;
        Layout = new LineLayout(Axis.Vertical, spacing: 14) { Padding = new(34, 32, 34, 34), Stretch = true, Spread = Spread.Start };
        if (title != null) Add(Label(title, Style.Heading).Aligned(TextAlign.Centre));
        Add(content);
    }

    /// <summary>Keeps more distance to the frame, for panels that hold running text.</summary>
    public KnotPanel Roomy()
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 14) { Padding = new(52, 40, 52, 44), Stretch = true, Spread = Spread.Start };
        return this;
    }
}

/// <summary>Keeps a screen's content centred in the window, at the nearest supported aspect ratio.</summary>
public sealed class ScreenFrame : Element
{
    public ScreenFrame(params ReadOnlySpan<Element> content)
    {
        this.Stretch();
        Object.Add(new SafeArea(this));
        Add(content);
    }
}

/// <summary>Hides what lies behind a screen's title, and fades out below it.</summary>
public sealed class TitleShade : Element
{
    public TitleShade(float solid, float fading)
    {
        this.Across(Top, solid + fading);
        Add(new Picture(Art.White) { Color = Style.Ink }.Across(Top, solid + 2),
            new Picture("fade_up") { Color = Style.Ink, Turn = 180 }.Stretch(0, solid, 0, 0),
            new Picture("fade_up") { Color = Style.Ink, Turn = 180 }.Stretch(0, solid, 0, fading / 2));
    }
}

/// <summary>Darkens the scene behind a screen and blocks the pointer from reaching it.</summary>
public sealed class Backdrop : Element
{
    public Backdrop(float darkness = 0.62f)
    {
        this.Stretch();
        IsTarget = true;
        Add(new Picture(Art.White) { Color = Style.Ink.Fade(darkness) }.Stretch(), new Picture("vignette") { Color = Style.Ink }.Stretch());
    }
}
