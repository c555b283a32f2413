using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A framed bar. What is lost stays for a moment as a pale trail.</summary>
public sealed class Bar : Picture
{
    readonly Picture fill, trail, extra;
    readonly Text? numbers;
    float shown = -1;
    (int, int) written = (-1, -1);

    public Bar(float width, float height, Color color, bool thin = false, bool withNumbers = false)
    {
        Sprite = thin ? Art.ThinBar : Art.Bar;
        float edge = thin ? 4 : 6;
        this.Size(width, height);
        Add(trail = Part(Style.Bone), extra = Part(Style.Snow), fill = Part(color));
        if (withNumbers) Add(numbers = Value(Style.Number).Aligned(TextAlign.Centre).Pin(Centre, 0, 1));

        Picture Part(Color c) => new Picture("fill") { Color = c, FillMode = FillMode.Right }.Stretch(edge, edge, edge, edge + (thin ? 0 : 1));
    }

    /// <summary>The shield follows the filled part; together they may be longer than the maximum.</summary>
    public void Show(float value, float max, float shield = 0)
    {
        float total = MathF.Max(max, value + shield), share = total > 0 ? MathF.Max(0, value / total) : 0;
        extra.Fill = total > 0 ? (value + shield) / total : 0;
        if (share != shown)
        {
            fill.Fill = share;
            if (share < shown) trail.FillTo(share, 0.4f).Delay(0.35f).Ease(Ease.InOutSine);
            else trail.Fill = share;
            shown = share;
        }

        var now = ((int)MathF.Ceiling(value), (int)max);
        if (numbers == null || now == written) return;
        written = now;
        numbers.Value = $"{now.Item1} / {now.Item2}";
    }
}

/// <summary>A round skill with its cooldown running off clockwise, charges and the glyph of its key.</summary>
public sealed class SkillButton : MultiTargetButton
{
    readonly Picture shade, icon;
    readonly Text seconds;
    readonly Picture[] charges;
    int left;

    public SkillButton(float size, Sprite icon, Color color, string action, int maxCharges = 0)
    {
        this.Size(size, size);
        Navigation = UiNavigation.None;
        float rim = size * 0.08f, font = size * 0.24f;
        charges = Make(maxCharges, () => Icon("exp", 30));
        Add(new Picture("orb") { Color = color }.Stretch(rim, rim, rim, rim), this.icon = Icon(icon, size * 0.5f),
            shade = new Picture("disc") { Color = Style.Ink.Fade(0.78f), FillMode = FillMode.Radial, Clockwise = false, Fill = 0 }.Stretch(rim, rim, rim, rim),
            seconds = Value(Style.Clock with { Size = font }).Pin(Centre),
            new Picture("ring").Stretch(),
            Row(4, charges).Pin(Top, 0, -10),
            new KeyHint(action, 52).Pin(Bottom, 0, -20));
    }

    public void Show(float cooldown, float max, int ready = 0)
    {
        shade.Fill = max > 0 ? cooldown / max : 0;
        icon.Alpha = cooldown > 0 ? 0.35f : 1;
        int tenths = (int)MathF.Ceiling(cooldown * 10);
        if (tenths != left)
        {
            left = tenths;
            seconds.Value = tenths > 0 ? $"{tenths / 10f:0.0}" : "";
            if (tenths == 0) this.Punch();
        }

        for (int i = 0; i < charges.Length; i++) charges[i].Color = i < ready ? Color.White : Style.Stone;
    }
}

/// <summary>A status effect with the time it has left.</summary>
public sealed class StatusIcon : Element
{
    readonly Picture icon = Icon("g_flame", 38);
    readonly Picture shade = new(Art.Row, 48) { Color = Style.Ink.Fade(0.6f), FillMode = FillMode.Radial, Clockwise = false };

    public StatusIcon()
    {
        this.Size(50, 50);
        Add(new Picture(Art.Slot).Stretch(), icon.Pin(Centre), shade.Stretch(4, 4, 4, 4));
    }

    /// <summary>Left: 1 is all of its time, 0 none.</summary>
    public void Show(Sprite sprite, Color color, float left) => (icon.Sprite, icon.Color, shade.Fill) = (sprite, color, 1 - left);
}
