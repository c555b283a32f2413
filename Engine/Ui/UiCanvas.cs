namespace Kelvara.Engine.Ui;

/// <summary>The root of all UI. It scales 1920 x 1080 units to fit the window, and grows wider or taller for other aspect ratios.</summary>
public sealed class UiCanvas : Element
{
    internal readonly List<Selectable> Selectables = [];
    /// <summary>The canvas that is being laid out on this thread.</summary>
    [ThreadStatic] internal static UiCanvas? Settling;
    readonly List<Element> tops = [], changedMeanwhile = [];

    public UiCanvas(int width, int height, TextMeasure? measure = null)
    {
        TextMeasure = measure ?? TextMeasure.Default;
        Events = new(this);
        Pivot = default;
        IsTarget = false;
        Resize(width, height);
    }

    public EventSystem Events { get; }
    public TextMeasure TextMeasure { get; }
    /// <summary>Pixels for each unit.</summary>
    public float PixelsPerUnit { get; private set; }
    public int LayoutPasses { get; private set; }

    /// <summary>Raised after the canvas is resized.</summary>
    public event Action? OnResized;

    protected override void OnCreate()
    {
        World.AfterInput += StepEvents;
        World.AfterLateFrame += Settle;
        World.Input.OnActionPerformed += Events.Hear;
    }

    protected override void OnEnable() => World.Single<Drawing.Drawables>().Canvases.Add(this);
    protected override void OnDisable() => World.Single<Drawing.Drawables>().Canvases.Remove(this);

    protected override void OnDestroy()
    {
        World.AfterInput -= StepEvents;
        World.AfterLateFrame -= Settle;
        World.Input.OnActionPerformed -= Events.Hear;
    }

    void StepEvents()
    {
        Events.Input.Read(World.Input, this);
        Events.Step(Time.RealDelta);
    }

    // ---- size ----
    /// <summary>Fits the canvas to a window size in pixels.</summary>
    public void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0) return;    // The window is minimised.
        bool wide = width * 1080 >= height * 1920;
        PixelsPerUnit = wide ? height / 1080f : width / 1920f;
        Resize(0, wide ? width * 1080f / height : 1920);
        Resize(1, wide ? 1080 : height * 1920f / width);
        Stale = true;
        OnResized?.Invoke();
    }

    /// <summary>From window pixels to canvas units; both count from the lower left.</summary>
    public Vector2 FromPixels(Vector2 at) => at / PixelsPerUnit;
    public Vector2 ToPixels(Vector2 at) => at * PixelsPerUnit;

    /// <summary>Lays out whatever changed. Costs nothing when nothing did.</summary>
    public void Settle()
    {
        if (Settling != null) return;
        // A second pass handles changes that elements made in OnLayout.
        for (int pass = 0; pass < 2 && Stale; pass++)
        {
            LayoutPasses++;
            Settling = this;
            try
            {
                for (int axis = 0; axis < 2; axis++)
                {
                    Measure(axis);
                    Arrange(axis);
                }
            }
            finally { Settling = null; }
            foreach (var changed in changedMeanwhile) for (var e = changed; e != null; e = e.Parent) e.Stale = true;
            changedMeanwhile.Clear();
        }
    }

    internal void SettleAgain(Element e) => changedMeanwhile.Add(e);

    // ---- hit tests and drawing ----
    /// <summary>Draws an element above everything else and outside its ancestors' clipping, as an open dropdown list needs.</summary>
    public void PutOnTop(Element e)
    {
        e.IsOnTop = true;
        tops.Add(e);
    }

    public Element? Hit(Vector2 at)
    {
        for (int i = tops.Count - 1; i >= 0; i--)
        {
            if (!IsSeen(tops[i]) || !Matrix3x2.Invert(tops[i].Parent!.ToCanvas, out var inverse)) continue;
            tops[i].IsOnTop = false;
            var hit = tops[i].Hit(Vector2.Transform(at, inverse), tops[i].Parent!.Size);
            tops[i].IsOnTop = true;
            if (hit != null) return hit;
        }

        var kids = Object.ChildSpan;
        for (int i = kids.Length - 1; i >= 0; i--)
            if (kids[i].Active && kids[i].Placed is Element e && e.Hit(at, Size) is { } hit) return hit;
        return null;
    }

    /// <summary>Collects all pointer targets at a point, topmost first.</summary>
    public void HitAll(Vector2 at, List<Element> found)
    {
        found.Clear();
        for (int i = tops.Count - 1; i >= 0; i--)
        {
            if (!IsSeen(tops[i]) || !Matrix3x2.Invert(tops[i].Parent!.ToCanvas, out var inverse)) continue;
            tops[i].IsOnTop = false;
            tops[i].HitAll(Vector2.Transform(at, inverse), tops[i].Parent!.Size, found);
            tops[i].IsOnTop = true;
        }

        for (int i = Object.Children.Count - 1; i >= 0; i--)
            if (Object.Children[i].Active && Object.Children[i].Placed is Element e) e.HitAll(at, Size, found);
    }

    public void Draw(Painter p)
    {
        Settle();
        float s = PixelsPerUnit;
        var toPixels = new Matrix3x2(s, 0, 0, -s, 0, Size.Y * s);    // Flips y from up (canvas) to down (pixels).
        foreach (var o in Object.ChildSpan) if (o.Active && o.Placed is Element e) e.Draw(p, toPixels, Size, 1);
        tops.RemoveAll(static t => !t.IsAlive());
        foreach (var top in tops)
        {
            if (!IsSeen(top)) continue;
            top.IsOnTop = false;
            top.Draw(p, top.Parent!.ToCanvas * toPixels, top.Parent.Size, 1);
            top.IsOnTop = true;
        }
    }

    static bool IsSeen(Element top) => top.IsAlive() && top.Object.ActiveInHierarchy && top.Parent != null;
}
