namespace Kelvara.Engine.Ui;

/// <summary>Shows which part of a scroll view is seen, and moves it when dragged.</summary>
public sealed class Scrollbar : Picture, IPointerDown, IPointerClick, IDrag
{
    const float ShortestHandle = 40;
    readonly Picture handle;

    public Scrollbar(Picture handle, float width)
    {
        IsTarget = true;
        AnchorMin = BottomRight;
        AnchorMax = TopRight;
        Pivot = Right;
        SizeDelta = new(width, 0);
        Add(this.handle = handle.Pin(Top));
    }

    /// <summary>Raised with the new position when the player moves the handle. 1 is the top and 0 is the bottom.</summary>
    public event Action<float>? OnMoved;

    /// <param name="seen">The share of the content that fits into the view.</param>
    public void Show(float position, float seen)
    {
        Rendered = seen < 1;
        float length = MathF.Min(Size.Y, MathF.Max(ShortestHandle, Size.Y * seen));
        handle.AnchoredPosition = new(0, (position - 1) * (Size.Y - length));
        if (MathF.Abs(handle.SizeDelta.Y - length) > 0.5f) handle.SizeDelta = new(Size.X, length);
    }

    public void OnPointerDown(UiEvent e) => MoveTo(e.At);
    public void OnPointerClick(UiEvent e) { }    // Otherwise a dropdown would take the click and close its list.
    public void OnBeginDrag(UiEvent e) { }
    public void OnDrag(UiEvent e) => MoveTo(e.At);
    public void OnEndDrag(UiEvent e) { }

    void MoveTo(Vector2 at)
    {
        var (low, high) = Bounds;
        float half = handle.Size.Y / 2, way = high.Y - low.Y - 2 * half;
        if (way > 0) OnMoved?.Invoke(Math.Clamp((at.Y - low.Y - half) / way, 0, 1));
    }
}
