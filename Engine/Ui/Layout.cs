namespace Kelvara.Engine.Ui;

/// <summary>The direction in which a layout lines up its children.</summary>
public enum Axis { Horizontal, Vertical }

/// <summary>Places the children of an element. Inactive and floating ones take no room.</summary>
public abstract class Layout
{
    /// <summary>The padding at the left, top, right and bottom.</summary>
    public Vector4 Padding { get; init; }

    internal abstract float Measure(Element e, int axis);
    internal abstract void Arrange(Element e, int axis);
    internal virtual float Slack(Element e, int axis) => 0;

    protected (float Before, float After) Pads(int axis) => axis == 0 ? (Padding.X, Padding.Z) : (Padding.W, Padding.Y);
    protected static bool Counts(SceneObject o, out Element child)
    {
        child = (o.Placed as Element)!;
        return o.Active && child is { Floats: false };
    }
}

public enum Spread { Start, Centre, End, Between }

/// <summary>Lays out children in a row or column, from left to right or top to bottom. If they do not fit, their texts shrink.</summary>
public sealed class LineLayout(Axis direction, float spacing) : Layout
{
    readonly int along = (int)direction;

    public float Spacing => spacing;
    /// <summary>The alignment on the cross axis: 0 is left or top, 0.5 is centred, and 1 is right or bottom.</summary>
    public float Align { get; init; } = 0.5f;
    /// <summary>Whether children are stretched to fill the cross axis.</summary>
    public bool Stretch { get; init; }
    public Spread Spread { get; init; } = Spread.Centre;
    public bool Reverse { get; init; }

    internal override float Measure(Element e, int axis)
    {
        float sum = 0, most = 0;
        int n = 0;
        foreach (var o in e.Object.ChildSpan)
        {
            if (Counts(o, out var c))
            {
                sum += c.Wish(axis);
                most = MathF.Max(most, c.Wish(axis));
                n++;
            }
        }

        var (before, after) = Pads(axis);
        return before + after + (axis == along ? sum + spacing * Math.Max(0, n - 1) : most);
    }

    internal override void Arrange(Element e, int axis)
    {
        var (before, after) = Pads(axis);
        float room = e.Size[axis] - before - after;
        if (axis != along)
        {
            Across(e, axis, before, room);
            return;
        }

        float used = 0, grow = 0;
        int n = 0;
        foreach (var o in e.Object.ChildSpan)
        {
            if (Counts(o, out var c))
            {
                used += c.Wish(axis);
                grow += c.Grow;
                n++;
            }
        }

        if (n == 0) return;
        float gap = spacing, rest = room - used - spacing * (n - 1);
        float share = grow > 0 ? MathF.Max(0, rest) / grow : 0;
        float slack = rest < -0.5f ? Slack(e, axis) : 0;
        float squeeze = slack > 0 ? MathF.Min(1, -rest / slack) : 0;    // The fraction of its slack by which each child shrinks.
        rest = grow > 0 ? 0 : rest + squeeze * slack;
        if (Spread == Spread.Between && n > 1 && rest > 0)
        {
            gap += rest / (n - 1);
            rest = 0;
        }
        float at = Spread switch { Spread.Centre => rest / 2, Spread.End => rest, _ => 0 };
        bool fromHigh = axis == 1 != Reverse;
        foreach (var o in e.Object.ChildSpan)
        {
            if (!Counts(o, out var c)) continue;
            float size = c.Wish(axis) + share * c.Grow - (squeeze > 0 ? squeeze * c.Slack(axis) : 0);
            c.Resize(axis, size);
            c.PutEdge(axis, fromHigh ? before + room - at - size : before + at, e.Size[axis]);
            at += size + gap;
        }
    }

    internal override float Slack(Element e, int axis)
    {
        float sum = 0, widest = 0, least = 0;
        foreach (var o in e.Object.ChildSpan)
        {
            if (!Counts(o, out var c)) continue;
            float slack = c.Slack(axis);
            sum += slack;
            widest = MathF.Max(widest, c.Wish(axis));
            least = MathF.Max(least, c.Wish(axis) - slack);
        }
        return axis == along ? sum : widest - least;
    }

    void Across(Element e, int axis, float before, float room)
    {
        foreach (var o in e.Object.ChildSpan)
        {
            if (!Counts(o, out var c)) continue;
            float wish = c.Wish(axis);
            if (Stretch) c.Resize(axis, room);
            else c.Resize(axis, wish > room + 0.5f ? MathF.Max(room, wish - c.Slack(axis)) : wish);
            c.PutEdge(axis, before + (room - c.Size[axis]) * (axis == 1 ? 1 - Align : Align), e.Size[axis]);
        }
    }
}

/// <summary>Lays out children in cells of equal size, row by row from the top left.</summary>
public sealed class GridLayout(int columns, float width, float height, float spacing) : Layout
{
    /// <summary>The spacing between rows, or null to use the column spacing.</summary>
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
