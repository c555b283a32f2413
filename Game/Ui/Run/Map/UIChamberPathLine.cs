using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The path between two chambers on the run map: a dotted line that glows where the player can go.</summary>
public sealed class UIChamberPathLine : Element
{
    const float Step = 21, Dot = 10, GlowingDot = 14;

    static readonly Color chosen = new(1, 0, 0), unlit = Style.Bone.Fade(0.55f);

    readonly List<Picture> dots = [];

    public UIChamberPathLine() => this.Pin(Centre).Size(0, 0);

    /// <summary>Lays the dots between two points, given relative to the parent's centre, and leaves a clear distance free at each end.</summary>
    public void Connect(Vector2 start, Vector2 end, float clear)
    {
        float length = Vector2.Distance(start, end);
        var ahead = Vector2.Normalize(end - start);
        int count = Math.Max(1, (int)((length - clear * 2) / Step) + 1);
        while (dots.Count < count)
        {
            var dot = Icon("disc", Dot);
            dots.Add(dot);
            Add(dot);
        }

        float first = (length - (count - 1) * Step) / 2;
        for (int i = 0; i < dots.Count; i++)
        {
            dots[i].Visible = i < count;
            dots[i].AnchoredPosition = start + ahead * (first + i * Step);
        }

        ActiveNormalLine();
    }

    public void ActiveNormalLine() => Show(unlit, Dot);
    public void ActiveGlowingLine() => Show(Color.White, GlowingDot);
    public void ChangeGlowingLineColor(Color color) => Show(color, GlowingDot);

    /// <summary>Highlights the line while the chamber that it leads to is selected.</summary>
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
