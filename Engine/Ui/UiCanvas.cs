namespace Kelvara.Engine.Ui;

/// <summary>The root of all UI. 1920 x 1080 units fit into any window; what is left over widens the canvas.</summary>
public sealed class UiCanvas : Element
{
    internal readonly List<Selectable> Selectables = [];

    public UiCanvas(int width, int height, TextMeasure? measure = null)
    {
        TextMeasure = measure ?? TextMeasure.Plain;
        Events = new(this);
        (Pivot, IsTarget) = (default, false);
        Resize(width, height);
    }

    public EventSystem Events { get; }
    public TextMeasure TextMeasure { get; }
    /// <summary>Pixels for each unit.</summary>
    public float PixelsPerUnit { get; private set; }
    public int LayoutPasses { get; private set; }

    /// <summary>The window's size in pixels.</summary>
    public void Resize(int width, int height)
    {
        bool wide = width * 1080 >= height * 1920;
        PixelsPerUnit = wide ? height / 1080f : width / 1920f;
        Resize(0, wide ? width * 1080f / height : 1920);
        Resize(1, wide ? 1080 : height * 1920f / width);
        Stale = true;
    }

    /// <summary>From window pixels, y down, to canvas units, y up.</summary>
    public Vector2 FromPixels(Vector2 at) => new(at.X / PixelsPerUnit, Size.Y - at.Y / PixelsPerUnit);
    public Vector2 ToPixels(Vector2 at) => new(at.X * PixelsPerUnit, (Size.Y - at.Y) * PixelsPerUnit);

    protected override void OnCreate() => World.AfterLateFrame += Settle;

    /// <summary>Lays out whatever changed. Costs nothing when nothing did.</summary>
    public void Settle()
    {
        if (!Stale) return;
        LayoutPasses++;
        for (int axis = 0; axis < 2; axis++) { Measure(axis); Arrange(axis); }
    }

    /// <summary>A whole frame: devices, events, game, layout. Drawing comes after it and is not needed.</summary>
    public void Step(float seconds)
    {
        Events.Step(seconds);
        World.Step(seconds);
    }

    public Element? Hit(Vector2 at)
    {
        var kids = Object.ChildSpan;
        for (int i = kids.Length - 1; i >= 0; i--)
            if (kids[i].Active && kids[i].Placed is Element e && e.Hit(at, Size) is { } hit) return hit;
        return null;
    }

    public void HitAll(Vector2 at, List<Element> found)
    {
        found.Clear();
        for (int i = Object.Children.Count - 1; i >= 0; i--)
            if (Object.Children[i].Active && Object.Children[i].Placed is Element e) e.HitAll(at, Size, found);
    }

    public void Draw(Painter p)
    {
        Settle();
        float s = PixelsPerUnit;
        var toPixels = new Matrix3x2(s, 0, 0, -s, 0, Size.Y * s);     // the one place where y turns over
        foreach (var o in Object.ChildSpan) if (o.Active && o.Placed is Element e) e.Draw(p, toPixels, Size, 1);
    }
}
