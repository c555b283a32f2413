namespace Kelvara.Engine.Ui;

/// <summary>Helpers for building screens in code: factory functions for containers and chainable methods for placement.</summary>
public static class Build
{
    /// <summary>Lays out children from left to right, centred vertically.</summary>
    public static Element Row(float gap, params ReadOnlySpan<Element> children) => new(new LineLayout(Axis.Horizontal, spacing: gap), children);
    /// <summary>Lays out children from top to bottom, centred horizontally.</summary>
    public static Element Column(float gap, params ReadOnlySpan<Element> children) => new(new LineLayout(Axis.Vertical, spacing: gap), children);
    /// <summary>Lays out children from top to bottom, aligned left.</summary>
    public static Element Lines(float gap, params ReadOnlySpan<Element> children) => new(new LineLayout(Axis.Vertical, spacing: gap) { Align = 0 }, children);
    /// <summary>Lays out children from top to bottom, stretched to the full width.</summary>
    public static Element List(float gap, params ReadOnlySpan<Element> children) =>
        new(new LineLayout(Axis.Vertical, spacing: gap) { Stretch = true, Spread = Spread.Start }, children);
    public static Element Grid(int columns, float width, float height, float gap, params ReadOnlySpan<Element> children) =>
        new(new GridLayout(columns, width, height, gap), children);
    /// <summary>Stacks children on top of each other, each positioned by its own anchors.</summary>
    public static Element Layered(params ReadOnlySpan<Element> children) => new(null, children);
    /// <summary>Creates a spacer of a fixed size, or with size 0 one that fills the remaining space.</summary>
    public static Element Gap(float size = 0) => size > 0 ? new Element().Size(size, size) : new Element { Grow = 1 };

    public static Picture Icon(Sprite sprite, float size, Color? color = null) => new(sprite, size) { Color = color ?? Color.White };
    /// <summary>Creates a localised text from a key.</summary>
    public static Text Label(string key, TextStyle style) => new(style, key);
    /// <summary>Creates a text whose content is set by code.</summary>
    public static Text Value(TextStyle style, string value = "") => new(style) { Value = value };

    public static T[] Make<T>(int count, Func<T> one) => [.. Enumerable.Range(0, count).Select(_ => one())];

    // ---- placement ----
    /// <summary>Anchors the element to a corner, edge or the centre of its parent. x and
    /// y are offsets inwards from an edge, or right and up from the centre.</summary>
    public static T Pin<T>(this T e, Vector2 to, float x = 0, float y = 0) where T : Element
    {
        e.AnchorMin = e.AnchorMax = e.Pivot = to;
        e.AnchoredPosition = new(to.X == 1 ? -x : x, to.Y == 1 ? -y : y);
        return e;
    }

    /// <summary>Fills the parent, less these margins.</summary>
    public static T Stretch<T>(this T e, float left = 0, float top = 0, float right = 0, float bottom = 0) where T : Element
    {
        e.AnchorMin = Vector2.Zero;
        e.AnchorMax = Vector2.One;
        e.SizeDelta = new(-left - right, -top - bottom);
        e.AnchoredPosition = new Vector2(left, bottom) + e.SizeDelta * e.Pivot;
        return e;
    }

    /// <summary>Stretches the element to its parent's width, with a fixed height, at the top, middle or bottom.</summary>
    public static T Across<T>(this T e, Vector2 to, float height, float y = 0) where T : Element
    {
        e.Pin(to, 0, y);
        e.AnchorMin = new(0, to.Y);
        e.AnchorMax = new(1, to.Y);
        e.SizeDelta = new(0, height);
        return e;
    }

    public static T Size<T>(this T e, float width, float height) where T : Element
    {
        e.SizeDelta = new(width, height);
        return e;
    }
    public static T Width<T>(this T e, float width) where T : Element
    {
        e.SetSize(0, width);
        e.MarkStale();
        return e;
    }
    public static T Height<T>(this T e, float height) where T : Element
    {
        e.SetSize(1, height);
        e.MarkStale();
        return e;
    }
    public static T Grow<T>(this T e, float share = 1) where T : Element
    {
        e.Grow = share;
        return e;
    }
    /// <summary>Adds children and returns the element, for chaining after an object initializer.</summary>
    public static T With<T>(this T e, params ReadOnlySpan<Element> children) where T : Element
    {
        e.Add(children);
        return e;
    }
    public static T Hidden<T>(this T e) where T : Element
    {
        e.Visible = false;
        return e;
    }
    public static Text Aligned(this Text t, TextAlign align)
    {
        t.Align = align;
        return t;
    }
    /// <summary>Disables rich text, so that tags appear literally.</summary>
    public static Text Plain(this Text t)
    {
        t.Style = t.Style with { IsPlain = true };
        return t;
    }

    public static Text Wrapped(this Text t, float width = 0)
    {
        t.Wraps = true;
        return width > 0 ? t.Width(width) : t;
    }
}
