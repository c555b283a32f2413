namespace Kelvara.Engine.Ui;

/// <summary>The direction in which a layout lines up its children.</summary>
public enum Axis { Horizontal, Vertical }

/// <summary>Places the children of an element. Inactive and floating ones take no room.</summary>
public abstract class Layout
{
    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding { get; init; }

    internal abstract float Measure(Element e, int axis);
    internal abstract void Arrange(Element e, int axis);

    protected (float Before, float After) Pads(int axis) => axis == 0 ? (Padding.X, Padding.Z) : (Padding.W, Padding.Y);
    protected static bool Counts(SceneObject o, out Element child) { child = (o.Placed as Element)!; return o.Active && child is { Floats: false }; }
}

public enum Spread { Start, Centre, End, Between }

/// <summary>One after another, from left to right or from top to bottom. When a row is too long, its texts get smaller.</summary>
public sealed class LineLayout(Axis direction, float spacing) : Layout
{
    readonly int along = (int)direction;

    public float Spacing => spacing;
    /// <summary>Where the children stand across the line: 0 start (left, top), 0.5 middle, 1 end.</summary>
    public float Align { get; init; } = 0.5f;
    /// <summary>Children fill the line's breadth.</summary>
    public bool Stretch { get; init; }
    public Spread Spread { get; init; } = Spread.Centre;
    public bool Reverse { get; init; }

    internal override float Measure(Element e, int axis)
    {
        float sum = 0, most = 0;
        int n = 0;
        foreach (var o in e.Object.ChildSpan)
            if (Counts(o, out var c)) { sum += c.Wish(axis); most = MathF.Max(most, c.Wish(axis)); n++; }
        var (before, after) = Pads(axis);
        return before + after + (axis == along ? sum + spacing * Math.Max(0, n - 1) : most);
    }

    internal override void Arrange(Element e, int axis)
    {
        var (before, after) = Pads(axis);
        float room = e.Size[axis] - before - after;
        if (axis != along) { Across(e, axis, before, room); return; }

        float used = 0, grow = 0, texts = 0;
        int n = 0;
        foreach (var o in e.Object.ChildSpan)
            if (Counts(o, out var c)) { used += c.Wish(axis); grow += c.Grow; texts += Gives(c) ? c.Wish(axis) : 0; n++; }
        if (n == 0) return;
        float gap = spacing, rest = room - used - spacing * (n - 1);
        float share = grow > 0 ? MathF.Max(0, rest) / grow : 0, squeeze = rest < 0 && texts > 0 && axis == 0 ? MathF.Max(0.3f, 1 + rest / texts) : 1;
        if (squeeze < 1) rest = 0;
        if (grow > 0) rest = 0;
        if (Spread == Spread.Between && n > 1 && rest > 0) { gap += rest / (n - 1); rest = 0; }
        float at = Spread switch { Spread.Centre => rest / 2, Spread.End => rest, _ => 0 };
        bool fromHigh = axis == 1 != Reverse;
        foreach (var o in e.Object.ChildSpan)
        {
            if (!Counts(o, out var c)) continue;
            float size = c.Wish(axis) * (Gives(c) ? squeeze : 1) + share * c.Grow;
            c.Resize(axis, size);
            c.PutEdge(axis, fromHigh ? before + room - at - size : before + at, e.Size[axis]);
            at += size + gap;
        }
    }

    static bool Gives(Element c) => c is Text { Shrinks: true, Wraps: false };

    void Across(Element e, int axis, float before, float room)
    {
        foreach (var o in e.Object.ChildSpan)
        {
            if (!Counts(o, out var c)) continue;
            c.Resize(axis, Stretch ? room : c.Wish(axis));
            c.PutEdge(axis, before + (room - c.Size[axis]) * (axis == 1 ? 1 - Align : Align), e.Size[axis]);
        }
    }
}

/// <summary>Equal cells, row by row from the top left.</summary>
public sealed class GridLayout(int columns, float width, float height, float spacing) : Layout
{
    /// <summary>Between rows, when it differs.</summary>
    public float? RowSpacing { get; init; }

    internal override float Measure(Element e, int axis)
    {
        int n = 0;
        foreach (var o in e.Object.ChildSpan) if (Counts(o, out _)) n++;
        int cells = axis == 0 ? Math.Min(n, columns) : (n + columns - 1) / columns;
        var (before, after) = Pads(axis);
        return before + after + cells * Cell(axis) + Math.Max(0, cells - 1) * Gap(axis);
    }

    internal override void Arrange(Element e, int axis)
    {
        int i = 0;
        foreach (var o in e.Object.ChildSpan)
        {
            if (!Counts(o, out var c)) continue;
            c.Resize(axis, Cell(axis));
            float step = Cell(axis) + Gap(axis);
            c.PutEdge(axis, axis == 0 ? Padding.X + i % columns * step : e.Size.Y - Padding.Y - i / columns * step - height, e.Size[axis]);
            i++;
        }
    }

    float Cell(int axis) => axis == 0 ? width : height;
    float Gap(int axis) => axis == 1 && RowSpacing is { } own ? own : spacing;
}
