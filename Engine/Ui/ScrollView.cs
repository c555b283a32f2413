namespace Kelvara.Engine.Ui;

/// <summary>Shows a part of a taller content. Scrolls by wheel, drag, velocity and by itself to what is selected.</summary>
public sealed class ScrollView : Element, IScroll, IDrag
{
    const float Friction = 6, WheelStep = 90;
    readonly Element content;
    readonly Picture bar;
    float offset;     // how far the content is moved up

    public ScrollView(Element content)
    {
        this.content = content.Pin(Top);
        bar = new Picture("row") { Color = Style.Gold, BorderScale = 0.5f }.Pin(TopRight).Size(6, 40);
        (Clips, IsTarget) = (true, true);
        Add(content, bar);
    }

    public float Velocity { get; set; }
    float Room => MathF.Max(0, content.Size.Y - Size.Y);
    /// <summary>1 is the top, 0 the bottom.</summary>
    public float Position { get => Room > 0 ? 1 - offset / Room : 1; set => MoveTo((1 - value) * Room); }

    public void OnScroll(UiEvent e) => MoveTo(offset - e.Wheel.Y * WheelStep);
    public void OnBeginDrag(UiEvent e) => Velocity = 0;
    public void OnDrag(UiEvent e) { MoveTo(offset + e.Moved.Y); Velocity = e.Moved.Y / MathF.Max(Time.RealDelta, 0.001f); }
    public void OnEndDrag(UiEvent e) { }

    /// <summary>Scrolls just as far as needed to show an element below it.</summary>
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
        if (MathF.Abs(Velocity) < 5) { Velocity = 0; return; }
        MoveTo(offset + Velocity * Time.RealDelta);
        Velocity *= MathF.Exp(-Friction * Time.RealDelta);
    }

    protected override void OnLayout() => MoveTo(offset);

    void MoveTo(float value)
    {
        offset = Math.Clamp(value, 0, Room);
        content.AnchoredPosition = new(content.AnchoredPosition.X, offset);
        bar.Alpha = Room > 0 ? 1 : 0;
        if (Room > 0) bar.AnchoredPosition = new(0, -offset / Room * (Size.Y - bar.Size.Y));
    }
}
