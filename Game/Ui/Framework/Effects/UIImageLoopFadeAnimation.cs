using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Lets a picture come and go along a curve, again and again.</summary>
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
