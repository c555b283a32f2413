using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The way from one chamber to the next on the run map: a trail of dots that glows where the player can go.</summary>
public sealed class UIChamberPathLine : Element
{
    const float Step = 21, Dot = 9, GlowingDot = 13;

    static readonly Color chosen = new(1, 0, 0), unlit = Style.Ash.Fade(0.55f);

    readonly List<Picture> dots = [];

    /// <summary>Both ends lie on the line; it keeps clear of what stands there.</summary>
    public UIChamberPathLine(Vector2 start, Vector2 end, float clear)
    {
        this.Pin(BottomLeft).Size(0, 0);
        var way = end - start;
        int count = Math.Max(1, (int)((way.Length() - clear * 2) / Step) + 1);
        var from = start + Vector2.Normalize(way) * ((way.Length() - (count - 1) * Step) / 2);
        for (int i = 0; i < count; i++)
        {
            var at = from + Vector2.Normalize(way) * (i * Step);
            var dot = Icon("disc", Dot);
            (dot.AnchorMin, dot.AnchorMax, dot.AnchoredPosition) = (Vector2.Zero, Vector2.Zero, at);
            dots.Add(dot);
            Add(dot);
        }

        ActiveNormalLine();
    }

    public void ActiveNormalLine() => Show(unlit, Dot);
    public void ActiveGlowingLine() => Show(Color.White, GlowingDot);
    public void ChangeGlowingLineColor(Color color) => Show(color, GlowingDot);

    /// <summary>The player looks at the chamber to which it leads.</summary>
    public void Choose(bool on) => ChangeGlowingLineColor(on ? chosen : Color.White);

    void Show(Color color, float size)
    {
        foreach (var dot in dots)
        {
            dot.Color = color;
            dot.SizeDelta = new(size);
        }
    }
}
