namespace Kelvara.Engine.Ui;

/// <summary>The base of all UI: a rectangle on the canvas, with y pointing up. Each
/// UI scene object has one. Unless it is given a size, it fits its content.</summary>
public class Element : Component, IPlaced
{
    Vector2 anchorMin = Centre, anchorMax = Centre, pivot = Centre, sizeDelta;
    internal Vector2 Wanted = default;    // The content size measured by the layout pass.
    internal bool Stale = true;    // True when this element or a descendant needs layout.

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
    /// <summary>Gets or sets whether the element's scene object is active.</summary>
    public bool Visible { get => Object.Active; set => Object.Active = value; }
    /// <summary>If false, the element and its descendants are neither drawn nor hit by the pointer, but are still laid out and updated.</summary>
    public bool Rendered { get; set; } = true;

    public void Add(params ReadOnlySpan<Element> children) { foreach (var c in children) Object.Add(c.Object); }

    // ---- anchors, position and size ----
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
    /// <summary>The size relative to the anchors. Setting it stops the element from fitting its content.</summary>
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
    /// <summary>The offset from the anchor to the pivot. Changing it triggers no layout, so tweening it is cheap.</summary>
    public Vector2 AnchoredPosition { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
    // Shake and punch offsets are added on top of position and scale, so that they do not conflict with layout or other tweens.
    internal Vector2 Shaken;
    internal float Punched;
    /// <summary>The rotation in degrees, counter-clockwise.</summary>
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

    // ---- properties that also affect descendants ----
    /// <summary>The opacity of this element and its descendants.</summary>
    public float Alpha { get; set; } = 1;
    /// <summary>The dissolve effect on this element and its descendants, from 1 (whole) to 0 (burnt away).</summary>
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
    /// <summary>If false, the pointer passes through this element and its descendants.</summary>
    public bool BlocksPointer { get; set; } = true;
    public bool IgnoreParentGroups { get; set; }
    /// <summary>Whether descendants are clipped to this element's rectangle.</summary>
    public bool Clips { get; set; }
    /// <summary>True when the canvas draws and hit-tests it separately from its parent. See <see cref="UiCanvas.PutOnTop"/>.</summary>
    internal bool IsOnTop;
    /// <summary>Whether the pointer can hit this element.</summary>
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
    /// <summary>The element's weight when the leftover space of a row or column is distributed.</summary>
    public float Grow
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    /// <summary>If true, the parent's layout ignores this element.</summary>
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

    /// <summary>Runs the layout immediately instead of at the end of the frame.</summary>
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

    /// <summary>Returns how far the element can shrink below its preferred size by shrinking or wrapping its texts.</summary>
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

    /// <summary>Called after this element and its descendants have been laid out.</summary>
    protected virtual void OnLayout() { }

    /// <summary>Positions the left or bottom edge at a distance from the parent's. Used by layouts.</summary>
    internal void PutEdge(int axis, float edge, float parentSize)
    {
        var p = AnchoredPosition;
        p[axis] = edge + pivot[axis] * Size[axis] - Anchor(axis, parentSize);
        AnchoredPosition = p;
    }

    float Anchor(int axis, float parentSize) => parentSize * (anchorMin[axis] + (anchorMax[axis] - anchorMin[axis]) * pivot[axis]);

    // ---- coordinates and hit tests ----
    /// <summary>Returns the transform from this element's space to its parent's. Both have their origin at the lower left.</summary>
    internal Matrix3x2 Local(Vector2 parentSize)
    {
        var at = new Vector2(Anchor(0, parentSize.X), Anchor(1, parentSize.Y)) + AnchoredPosition + Shaken;
        var corner = pivot * Size;
        var scale = Scale * (1 + Punched);
        if (scale == Vector2.One && Turn == 0) return new(1, 0, 0, 1, at.X - corner.X, at.Y - corner.Y);
        return Matrix3x2.CreateTranslation(-corner) * Matrix3x2.CreateScale(scale)
            * Matrix3x2.CreateRotation(Turn * MathF.PI / 180) * Matrix3x2.CreateTranslation(at);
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

    /// <summary>Returns the topmost pointer target at a point in the parent's space, or null.</summary>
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

    /// <summary>Collects all pointer targets at a point, topmost first.</summary>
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
