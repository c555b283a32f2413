namespace Kelvara.Presentation;

/// <summary>Scenery that can turn see-through where it hides the player. Not placed in any scene.</summary>
public sealed class EnvironmentFade : Component
{
    float originalOpacity;
    Routine? fadeRoutine;

    public required ModelView render { get; init; }
    /// <summary>The fade's speed: it takes 1 / fadeSpeed seconds.</summary>
    public float fadeSpeed { get; init; } = 10;
    /// <summary>The opacity while it is faded.</summary>
    public float fadeAmount { get; init; } = 0.2f;
    public bool isFade { get; private set; }

    public void SetIsFade(bool value)
    {
        if (!IsLive) return;
        isFade = value;
        fadeRoutine?.Stop();
        fadeRoutine = Run(FadeTo(value ? fadeAmount : originalOpacity));
    }

    protected override void OnStart() => originalOpacity = 1 - render.Fade;

    IEnumerator<Wait> FadeTo(float opacity)
    {
        float start = 1 - render.Fade;
        for (float t = 0; t < 1;)
        {
            t += fadeSpeed * Time.Delta;
            render.Fade = 1 - float.Lerp(start, opacity, Math.Clamp(t, 0, 1));
            yield return Wait.Frame;
        }
    }
}
