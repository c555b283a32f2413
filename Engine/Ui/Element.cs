namespace Kelvara.Engine.Ui;

/// <summary>A rectangle on the canvas: one for each scene object of the UI. y goes up.
/// Without a given size it fits its content.</summary>
public class Element : Component, IPlaced
{
    Vector2 anchorMin = Centre, anchorMax = Centre, pivot = Centre, sizeDelta;
    internal Vector2 Wanted = default;      // size of the content, from the layout pass
    internal bool Stale = true;   // this element or one below needs layout

    public Element()
    {
        var o = new SceneObject(GetType().Name) { Placed = this };
        o.Add(this);
    }

    public Element(Layout? layout, params ReadOnlySpan<Element> children) : this()
    {
        Layout = layout;
        Add(children);
    }

    // ---- tree ----
    public Element? Parent => Object.Parent?.Placed as Element;
    public UiCanvas? Canvas => Object.GetInParents<UiCanvas>();
    /// <summary>The object's own switch.</summary>
    public bool Visible { get => Object.Active; set => Object.Active = value; }
    /// <summary>False: neither drawn nor hit, it and all below it; layout and steps go on.</summary>
    public bool Rendered { get; set; } = true;

    public void Add(params ReadOnlySpan<Element> children) { foreach (var c in children) Object.Add(c.Object); }

    // ---- place: as the rules name it ----
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            anchorMin = value;
            MarkStale();
        }
    }
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            anchorMax = value;
            MarkStale();
        }
    }
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            pivot = value;
            MarkStale();
        }
    }
    /// <summary>Setting it fixes the size: the element no longer fits its content.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            sizeDelta = value;
            FitX = FitY = false;
            MarkStale();
        }
    }
    /// <summary>From the anchor to the pivot. Moving needs no layout, so tweens are cheap.</summary>
    public Vector2 AnchoredPosition { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
    // Shakes and punches come on top of the place, so that layout and other tweens do not disturb them.
    internal Vector2 Shaken;
    internal float Punched;
    /// <summary>Degrees, against the clock.</summary>
    public float Turn { get; set; }

    public Vector2 OffsetMin { get => AnchoredPosition - sizeDelta * pivot; set => SetOffsets(value, OffsetMax); }
    public Vector2 OffsetMax { get => AnchoredPosition + sizeDelta * (Vector2.One - pivot); set => SetOffsets(OffsetMin, value); }
    void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + sizeDelta * pivot;
    }

    public bool FitX
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    } = true;
    public bool FitY
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    } = true;

    /// <summary>The size after the last layout.</summary>
    public Vector2 Size { get; internal set; }
    public void SetSize(int axis, float value)
    {
        var parent = Parent?.Size ?? default;
        sizeDelta[axis] = value - parent[axis] * (anchorMax[axis] - anchorMin[axis]);
        if (axis == 0) FitX = false; else FitY = false;
    }

    // ---- what it passes down ----
    /// <summary>Fades this element and all below it.</summary>
    public float Alpha { get; set; } = 1;
    /// <summary>1 is whole, 0 burnt away: this element and all below it.</summary>
    public float Dissolve { get; set; } = 1;
    public bool Interactable
    {
        get; set
        {
            if (field != value)
            {
                field = value;
                OnInteractableChanged();
            }
        }
    } = true;
    /// <summary>False: the pointer looks through this element and all below it.</summary>
    public bool BlocksPointer { get; set; } = true;
    public bool IgnoreParentGroups { get; set; }
    /// <summary>Cuts off what sticks out.</summary>
    public bool Clips { get; set; }
    /// <summary>The canvas draws and hits it apart from its parent: <see cref="UiCanvas.PutOnTop"/>.</summary>
    internal bool IsOnTop;
    /// <summary>The pointer can hit it.</summary>
    public bool IsTarget { get; set; }

    // ---- layout ----
    public Layout? Layout
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    /// <summary>Share of the room left over in a row or column.</summary>
    public float Grow
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    /// <summary>The parent's layout leaves it alone.</summary>
    public bool Floats
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }

    public void MarkStale()
    {
        Stale = true;
        UiCanvas.Settling?.SettleAgain(this);
        for (var p = Parent; p is { Stale: false }; p = p.Parent) p.Stale = true;
    }

    /// <summary>Layout now instead of at the end of the frame.</summary>
    public void Rebuild() => Canvas?.Settle();

    void IPlaced.OnChildrenChanged() => MarkStale();

    internal void Measure(int axis)
    {
        if (!Stale) return;
        foreach (var o in Object.ChildSpan) if (o.Active && o.Placed is Element e) e.Measure(axis);
        Wanted[axis] = Layout?.Measure(this, axis) ?? MeasureContent(axis);
    }

    protected virtual float MeasureContent(int axis) => 0;

    internal float Wish(int axis) => (axis == 0 ? FitX : FitY) ? Wanted[axis] : sizeDelta[axis];

    /// <summary>How much less than its wish it can do with, because texts in it can shrink or wrap.</summary>
    internal virtual float Slack(int axis) => (axis == 0 ? FitX : FitY) ? Layout?.Slack(this, axis) ?? 0 : 0;

    internal void Resize(int axis, float value)
    {
        if (MathF.Abs(Size[axis] - value) < 0.001f) return;
        var s = Size;
        s[axis] = value;
        Size = s;
        Stale = true;
    }

    internal void Arrange(int axis)
    {
        if (!Stale) return;
        Layout?.Arrange(this, axis);
        foreach (var o in Object.ChildSpan)
        {
            if (!o.Active || o.Placed is not Element e) continue;
            if (Layout == null || e.Floats)
                e.Resize(axis, (axis == 0 ? e.FitX : e.FitY) ? e.Wanted[axis] : Size[axis] * (e.anchorMax[axis] - e.anchorMin[axis]) + e.sizeDelta[axis]);
            e.Arrange(axis);
        }
        if (axis == 0) return;
        Stale = false;
        OnLayout();
    }

    /// <summary>After the size of this element and all below it is settled.</summary>
    protected virtual void OnLayout() { }

    /// <summary>Puts the lower or left edge at a distance from the parent's. For layouts.</summary>
    internal void PutEdge(int axis, float edge, float parentSize)
    {
        var p = AnchoredPosition;
        p[axis] = edge + pivot[axis] * Size[axis] - Anchor(axis, parentSize);
        AnchoredPosition = p;
    }

    float Anchor(int axis, float parentSize) => parentSize * (anchorMin[axis] + (anchorMax[axis] - anchorMin[axis]) * pivot[axis]);

    // ---- where things lie ----
    /// <summary>From this element's lower left corner to the parent's.</summary>
    internal Matrix3x2 Local(Vector2 parentSize)
    {
        var at = new Vector2(Anchor(0, parentSize.X), Anchor(1, parentSize.Y)) + AnchoredPosition + Shaken;
        var corner = pivot * Size;
        var scale = Scale * (1 + Punched);
        if (scale == Vector2.One && Turn == 0) return new(1, 0, 0, 1, at.X - corner.X, at.Y - corner.Y);
        return Matrix3x2.CreateTranslation(-corner) * Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(Turn * MathF.PI / 180) * Matrix3x2.CreateTranslation(at);
    }

    public Matrix3x2 ToCanvas => Parent is { } p ? Local(p.Size) * p.ToCanvas : Matrix3x2.Identity;
    public Vector2 CanvasCentre => Vector2.Transform(Size / 2, ToCanvas);
    /// <summary>Lower left and upper right corner on the canvas.</summary>
    public (Vector2 Min, Vector2 Max) Bounds
    {
        get
        {
            var m = ToCanvas;
            Vector2 a = Vector2.Transform(default, m), b = Vector2.Transform(Size, m);
            return (Vector2.Min(a, b), Vector2.Max(a, b));
        }
    }

    /// <summary>The topmost target under a point of the parent's space.</summary>
    internal Element? Hit(Vector2 point, Vector2 parentSize)
    {
        if (IsOnTop || !BlocksPointer || !Rendered || !Enabled || !Matrix3x2.Invert(Local(parentSize), out var inverse)) return null;
        var p = Vector2.Transform(point, inverse);
        bool inside = p.X >= 0 && p.Y >= 0 && p.X < Size.X && p.Y < Size.Y;
        if (Clips && !inside) return null;
        var kids = Object.ChildSpan;
        for (int i = kids.Length - 1; i >= 0; i--)
            if (kids[i].Active && kids[i].Placed is Element e && e.Hit(p, Size) is { } hit) return hit;
        return IsTarget && inside ? this : null;
    }

    /// <summary>Every target under a point, top first.</summary>
    internal void HitAll(Vector2 point, Vector2 parentSize, List<Element> found)
    {
        if (IsOnTop || !BlocksPointer || !Rendered || !Enabled || !Matrix3x2.Invert(Local(parentSize), out var inverse)) return;
        var p = Vector2.Transform(point, inverse);
        bool inside = p.X >= 0 && p.Y >= 0 && p.X < Size.X && p.Y < Size.Y;
        if (Clips && !inside) return;
        for (int i = Object.Children.Count - 1; i >= 0; i--)
            if (Object.Children[i].Active && Object.Children[i].Placed is Element e) e.HitAll(p, Size, found);
        if (IsTarget && inside) found.Add(this);
    }

    public bool IsInteractable()
    {
        for (var e = this; e != null; e = e.IgnoreParentGroups ? null : e.Parent) if (!e.Interactable) return false;
        return true;
    }

    void OnInteractableChanged()
    {
        if (Object.Owned) foreach (var s in Object.GetInChildren<Selectable>()) s.RefreshState();
    }

    // ---- drawing ----
    internal void Draw(Painter p, in Matrix3x2 parent, Vector2 parentSize, float alpha)
    {
        float a = (IgnoreParentGroups ? 1 : alpha) * Alpha;
        if (a < 0.004f || Dissolve <= 0 || IsOnTop || !Rendered || !Enabled) return;
        var m = Local(parentSize) * parent;
        if (Clips && !p.PushClip(m, Size)) return;
        float outer = p.Dissolve;
        p.Dissolve = outer * Dissolve;
        Paint(p, m, a);
        foreach (var o in Object.ChildSpan) if (o.Active && o.Placed is Element e) e.Draw(p, m, Size, a);
        p.Dissolve = outer;
        if (Clips) p.PopClip();
    }

    protected virtual void Paint(Painter p, in Matrix3x2 m, float alpha) { }
}
