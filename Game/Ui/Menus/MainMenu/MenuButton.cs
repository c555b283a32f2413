/*
 * Lays out a main menu button and offers two effects that its owner triggers: a gold look and a
 * delayed fade-in.
 */
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A button of the main menu, with a left-aligned icon and label.</summary>
sealed class MenuButton : MultiTargetButton
{
    readonly Picture sign;

    public MenuButton(string key, Sprite sign, Action click) : this(key, Icon(sign, 36, Style.Gold), click) { }

    public MenuButton(string key, Picture sign, Action click) : base(click)
    {
        this.sign = sign;
        Sprite = Art.Button;
        Look = Style.ButtonLook;
        this.Size(400, 76);
        var content = new Element(new LineLayout(Axis.Horizontal, spacing: 20) { Padding = new(30, 0, 24, 6), Spread = Spread.Start },
            sign, Label(key, Style.MenuEntry).Grow());
        Add(content.Stretch(), SelectionFrame = new Picture(Art.Select) { Floats = true }.Stretch(-7, -7, -7, -3).Hidden());
    }

    /// <summary>
    /// Changes the plate and the icon colour together, because the gold icon would hardly show on
    /// the gold plate.
    /// </summary>
    public void ShowGold(bool on)
    {
        Sprite = on ? Art.ButtonGold : Art.Button;
        sign.Color = on ? Style.Ink : Style.Gold;
    }

    /// <summary>
    /// Changes only the opacity. Alpha drops to 0 at once, so the button stays invisible during the
    /// delay.
    /// </summary>
    public void SlideIn(float delay)
    {
        Alpha = 0;
        this.FadeTo(1, 0.3f).Delay(delay).Unscaled();
    }
}
