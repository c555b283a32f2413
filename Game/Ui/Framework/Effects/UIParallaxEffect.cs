using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Moves the layers of a picture against each other as the pointer moves.</summary>
public sealed class UIParallaxEffect(params UIParallaxEffect.Layer[] parallaxLayers) : Component
{
    public sealed class Layer(Element rectTransform, float moveSpeed = 10)
    {
        internal Vector2 StartPosition;
        public Element RectTransform => rectTransform;
        public float MoveSpeed => moveSpeed;
    }

    public float SmoothTime { get; init; } = 10;

    protected override void OnStart()
    {
        foreach (var layer in parallaxLayers) layer.StartPosition = layer.RectTransform.AnchoredPosition;
    }

    protected override void OnFrame()
    {
        if (Object.GetInParents<UiCanvas>() is not { } canvas) return;
        var hands = canvas.Events.Input;
        var input = hands.UsesPointer ? Vector2.Clamp((hands.Pointer / canvas.Size - new Vector2(0.5f)) * 2, -Vector2.One, Vector2.One) : Vector2.Zero;
        float share = Math.Clamp(Time.Delta * SmoothTime, 0, 1);
        foreach (var layer in parallaxLayers)
        {
            var target = layer.StartPosition + input * layer.MoveSpeed;
            layer.RectTransform.AnchoredPosition = Vector2.Lerp(layer.RectTransform.AnchoredPosition, target, share);
        }
    }
}
