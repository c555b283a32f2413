using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A snapshot of an element's anchors, position, size, scale and rotation that can be restored later.</summary>
public sealed class RectTransformCache(Element rect)
{
    readonly Vector2 anchorMin = rect.AnchorMin;
    readonly Vector2 anchorMax = rect.AnchorMax;
    readonly Vector2 anchoredPosition = rect.AnchoredPosition;
    readonly Vector2 sizeDelta = rect.SizeDelta;
    readonly Vector2 localScale = rect.Scale;
    readonly float localRotation = rect.Turn;

    public void Apply(Element rect)
    {
        rect.AnchorMin = anchorMin;
        rect.AnchorMax = anchorMax;
        rect.AnchoredPosition = anchoredPosition;
        rect.SizeDelta = sizeDelta;
        rect.Scale = localScale;
        rect.Turn = localRotation;
    }
}

/// <summary>Keeps a panel centred in the window, at the nearest of three supported aspect ratios.</summary>
public sealed class SafeArea(Element rect) : Component
{
    static readonly (float Ratio, Vector2 Design)[] references =
    [
        (16 / 9f, new(1920, 1080)), (16 / 10f, new(1920, 1200)), (21 / 9f, new(2560, 1080)),
    ];

    readonly List<Vector2> originalScale = [];
    RectTransformCache originalRect = null!;     // set in OnCreate
    UiCanvas? canvas;
    Routine? apply;

    /// <summary>The aspect ratio that was chosen last, or 0 before the first choice.</summary>
    public static float SyncRatio { get; private set; }

    public bool SyncWithAspectRatio { get; init; } = true;
    /// <summary>Elements that are scaled down when the window is narrower than the chosen aspect ratio.</summary>
    public IReadOnlyList<Element> ManualSizingRect { get; init; } = [];

    protected override void OnCreate()
    {
        originalRect = new(rect);
        foreach (var e in ManualSizingRect) originalScale.Add(e.Scale);
    }

    protected override void OnEnable()
    {
        canvas = rect.Canvas;
        if (canvas != null) canvas.OnResized += ApplyLater;
        if (SyncWithAspectRatio) UICanvasManager.OnResolutionChanged += ApplySafeArea;
        ApplyLater();
    }

    protected override void OnDisable()
    {
        if (canvas != null) canvas.OnResized -= ApplyLater;
        UICanvasManager.OnResolutionChanged -= ApplySafeArea;
        apply?.Stop();
    }

    public void ApplySafeArea(Resolution resolution)
    {
        originalRect.Apply(rect);
        // A desktop window has no notch, so the safe area is the whole window.
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        if (!SyncWithAspectRatio || resolution.Height <= 0 || canvas == null) return;

        float aspect = (float)resolution.Width / resolution.Height;
        var (ratio, design) = Choose(aspect);
        SyncRatio = ratio;
        var room = canvas.Size;
        if (aspect > ratio + 0.001f)
        {
            rect.AnchorMin = new(0.5f, 0);
            rect.AnchorMax = new(0.5f, 1);
            rect.SizeDelta = new(design.X * room.Y / design.Y, rect.SizeDelta.Y);
        }
        else if (aspect < ratio - 0.001f)
        {
            rect.AnchorMin = new(0, 0.5f);
            rect.AnchorMax = new(1, 0.5f);
            rect.SizeDelta = new(rect.SizeDelta.X, design.Y * room.X / design.X);
        }

        float share = room.Y > 0 ? MathF.Min(1, room.X / room.Y / ratio) : 1;
        for (int i = 0; i < originalScale.Count; i++) ManualSizingRect[i].Scale = originalScale[i] * share;
    }

    /// <summary>Returns the widest supported aspect ratio that is not wider than the window, or 16:9 if none fits.</summary>
    static (float Ratio, Vector2 Design) Choose(float aspect)
    {
        var best = references[0];
        foreach (var reference in references)
            if (reference.Ratio <= aspect + 0.001f && (best.Ratio > aspect + 0.001f || reference.Ratio > best.Ratio)) best = reference;
        return best;
    }

    void ApplyLater()
    {
        apply?.Stop();
        apply = Run(ApplyAtEndOfFrame());
    }

    IEnumerator<Wait> ApplyAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        var pixels = canvas?.ToPixels(canvas.Size) ?? default;
        ApplySafeArea(new((int)MathF.Round(pixels.X), (int)MathF.Round(pixels.Y)));
    }
}
