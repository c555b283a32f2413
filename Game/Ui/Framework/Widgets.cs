using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The toolkit's controls as this game draws them.</summary>
public static class Widgets
{
    /// <summary>Scrolls a content that is taller than the view.</summary>
    public static ScrollView Scroll(Element content) => new(content, new Scrollbar(new Picture(Art.Row) { Color = Style.Gold, BorderScale = 0.5f }, width: 8));
}

/// <summary>A box to tick.</summary>
public sealed class TickBox : Toggle
{
    readonly Picture tick = Icon("g_check", 30, Style.Flame).Hidden();

    public TickBox(Action<bool>? changed = null) : base(changed)
    {
        (Sprite, Look) = ("check_off", Style.ButtonLook);
        this.Size(44, 44);
        Add(tick.Pin(Centre), SelectionFrame = new Picture(Art.Select) { BorderScale = 0.6f }.Stretch(-5, -5, -5, -5).Hidden());
    }

    protected override void ShowOn() => tick.Visible = IsOn;
}
