using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Animates a picture's alpha along a curve, in an endless loop.</summary>
public sealed class UIImageLoopFadeAnimation(Picture image, float circleTime, Curve curve) : Component
{
    float timer;

    protected override void OnStart() => timer = 0;

    protected override void OnFrame()
    {
        if (circleTime <= 0 || curve.Keys.Count == 0) return;
        timer = (timer + Time.Delta) % circleTime;
        image.Color = image.Color with { A = curve.At(timer / circleTime) };
    }
}
