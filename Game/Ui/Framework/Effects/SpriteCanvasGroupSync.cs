using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Lets a model in the world fade together with a panel. Not placed in any scene.</summary>
public sealed class SpriteCanvasGroupSync(ModelView spriteRenderer, Element canvasGroup) : Component
{
    float value;

    protected override void OnEnable() => Fade(0);

    protected override void OnFrame()
    {
        if (canvasGroup.Alpha != value) Fade(canvasGroup.Alpha);
    }

    void Fade(float alpha)
    {
        value = alpha;
        spriteRenderer.Fade = 1 - alpha;
    }
}
