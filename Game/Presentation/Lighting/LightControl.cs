/*
 * Moves the intensity of the lamp on the same object towards a sine wave between two bounds, a
 * little each frame.
 */
namespace Kelvara.Presentation;

/// <summary>Pulses a lamp's intensity smoothly, with a random phase. Not placed in any scene.</summary>
public sealed class LightControl : Component
{
    PointLight? light;
    float randomSeed, currentIntensity;

    public float minIntensity { get; set; } = 0.7f;
    public float maxIntensity { get; set; } = 1.3f;
    public float speed { get; set; } = 1;
    public float smoothness { get; set; } = 0.5f;

    public void ResetValues()
    {
        if (light.IsAlive())
        {
            // Takes the range from the lamp's present intensity, which OnFrame keeps changing: at
            // 2 the bounds become 1.6 and 2.4.
            minIntensity = 0.8f * light.Intensity;
            maxIntensity = 1.2f * light.Intensity;
        }
    }

    protected override void OnStart()
    {
        light = Object.Get<PointLight>();
        randomSeed = Effects.Random.Range(0f, 1f) * 100;
        currentIntensity = light?.Intensity ?? 0;
    }

    protected override void OnFrame()
    {
        if (!light.IsAlive()) return;
        float wave = (MathF.Sin((float)Time.Now * speed + randomSeed) + 1) / 2;
        float goal = float.Lerp(minIntensity, maxIntensity, wave);
        // Closes part of the gap: smoothness 0.5 and a 0.02 second frame give 0.1 of it. The clamp
        // prevents overshooting on long frames.
        currentIntensity += (goal - currentIntensity) * Math.Clamp((1 - smoothness) * Time.Delta * 10, 0, 1);
        light.Intensity = currentIntensity;
    }
}
