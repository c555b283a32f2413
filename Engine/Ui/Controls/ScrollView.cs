namespace Kelvara.Engine.Ui;

/// <summary>A vertical scroll view. It scrolls by mouse wheel, by dragging with inertia, and automatically to the selected element.</summary>
public sealed class ScrollView : Element, IScroll, IDrag
{
    const float Friction = 6, WheelStep = 90, SpeedMemory = 0.05f;
    readonly Scrollbar? bar;
    float offset;    // How far the content is moved up.
    float dragged;    // How far it was dragged in this frame.
    bool isDragged;

    /// <param name="bar">An optional scrollbar for the right edge.</param>
    public ScrollView(Element content, Scrollbar? bar = null)
    {
        Content = content.Pin(Top);
        Clips = true;
        IsTarget = true;
        Add(content);
        if (bar == null) return;
        Add(this.bar = bar);
        bar.OnMoved += position => Position = position;
    }

    public Element Content { get; }
    /// <summary>The scroll speed in canvas units per second. Positive y moves the content up.</summary>
    public Vector2 Velocity { get; set; }
    public float Sensitivity { get; set; } = 10;
    /// <summary>Whether content shorter than the view is centred vertically instead of placed at the top.</summary>
    public bool CentresShort { get; init; }
    /// <summary>Whether the view scrolls automatically to a descendant that becomes selected.</summary>
    public bool FollowsSelection { get; set; } = true;
    /// <summary>The scroll position, where 1 is the top and 0 is the bottom.</summary>
    public float Position { get => Room > 0 ? 1 - offset / Room : 1; set => MoveTo((1 - value) * Room); }
    /// <summary>True when the content is taller than the view and contains nothing selectable.</summary>
    public bool IsLongText => Room > 1 && !Content.Object.GetInChildren<Selectable>(includeInactive: false).Any();
    float Room => MathF.Max(0, Content.Size.Y - Size.Y);

    public void OnScroll(UiEvent e) => MoveTo(offset - e.Wheel.Y * WheelStep);
    public void OnBeginDrag(UiEvent e)
    {
        isDragged = true;
        dragged = 0;
    }
    public void OnDrag(UiEvent e)
    {
        MoveTo(offset + e.Moved.Y);
        dragged += e.Moved.Y;
    }
    public void OnEndDrag(UiEvent e) => isDragged = false;

    /// <summary>Returns false for a descendant that is scrolled out of view.</summary>
    public bool Shows(Element e) => e.CanvasCentre.Y > Bounds.Min.Y && e.CanvasCentre.Y < Bounds.Max.Y;

    /// <summary>Scrolls just far enough to make a descendant visible.</summary>
    public void Reveal(Element e)
    {
        Rebuild();
        var (min, max) = e.Bounds;
        var (low, high) = Bounds;
        if (max.Y > high.Y) MoveTo(offset - (max.Y - high.Y) - 8);
        else if (min.Y < low.Y) MoveTo(offset + (low.Y - min.Y) + 8);
    }

    protected override void OnFrame()
    {
        if (isDragged)
        {
            MeasureSpeed(MathF.Max(Time.RealDelta, 0.001f));
            return;
        }
        if (MathF.Abs(Velocity.Y) < 5 || Canvas is { Events.Input.IsHeld: true })    // A press stops the content.
        {
            Velocity = default;
            return;
        }
        MoveTo(offset + Velocity.Y * Time.RealDelta);
        Velocity *= MathF.Exp(-Friction * Time.RealDelta);
    }

    /// <summary>Remembers how fast the content is dragged, for when it is let go. Until then it stays under the finger.</summary>
    void MeasureSpeed(float seconds)
    {
        Velocity = Vector2.Lerp(Velocity, new(0, dragged / seconds), 1 - MathF.Exp(-seconds / SpeedMemory));
        dragged = 0;
    }

    protected override void OnLayout() => MoveTo(offset);

    void MoveTo(float value)
    {
        offset = Math.Clamp(value, 0, Room);
        float free = CentresShort ? MathF.Max(0, Size.Y - Content.Size.Y) / 2 : 0;
        Content.AnchoredPosition = new(Content.AnchoredPosition.X, offset - free);
        bar?.Show(Position, Content.Size.Y > 0 ? Size.Y / Content.Size.Y : 1);
    }
}
