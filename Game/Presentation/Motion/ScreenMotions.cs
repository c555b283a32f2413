using Kelvara.Engine.Ui;

namespace Kelvara.Presentation;

/// <summary>Lets a picture grow and fade, over and over. Not placed in any scene.</summary>
public sealed class ExpandFadeWithDelay(Picture picture) : Component
{
    Vector2 originalScale;
    float startAlpha, timer;

    public float duration { get; init; } = 1;
    public float delay { get; init; } = 0.5f;
    public float maxScale { get; init; } = 1.5f;
    public float minAlpha { get; init; }

    protected override void OnStart()
    {
        originalScale = picture.Scale;
        startAlpha = picture.Alpha;
    }

    protected override void OnFrame()
    {
        timer += Time.Delta;
        if (timer >= duration + delay) timer = 0;
        float share = Math.Clamp(timer / duration, 0, 1);
        picture.Scale = originalScale * float.Lerp(1, maxScale, share);
        picture.Alpha = float.Lerp(startAlpha, minAlpha, share);
    }
}

/// <summary>Keeps an element under the pointer. Not placed in any scene.</summary>
public sealed class RectMoveFollowMouse(Element element) : Component
{
    protected override void OnFrame()
    {
        if (element.Canvas is not { } canvas || World.Input.Find(DeviceLayout.Mouse) is not { } mouse) return;
        var point = canvas.FromPixels(mouse.Get("position"));
        element.AnchoredPosition += point - element.CanvasCentre;
    }
}
