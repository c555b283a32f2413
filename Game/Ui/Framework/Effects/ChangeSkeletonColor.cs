using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Greys a figure out, or gives it its colours back.</summary>
public sealed class ChangeSkeletonColor(Graphic? _skeletonGraphic) : Component
{
    const float Grey = 77 / 255f;

    public void ApplyGrayTintColor() => Apply(new(Grey, Grey, Grey));
    public void ApplyNormalColor() => Apply(Color.White);

    void Apply(Color color)
    {
        if (_skeletonGraphic != null) _skeletonGraphic.Color = color;
    }
}
