/*
 * Starts one endless routine that gives the lamp on the same object a new random intensity after
 * each wait.
 */
namespace Kelvara.Presentation;

/// <summary>Makes a lamp flicker like a fire. Not placed in any scene.</summary>
public sealed class FireLightController : Component
{
    public float minIntensity { get; init; } = 0.5f;
    public float maxIntensity { get; init; } = 1.5f;
    public float minFlickerSpeed { get; init; } = 0.1f;
    public float maxFlickerSpeed { get; init; } = 0.1f;

    protected override void OnStart() => Run(Flicker(Object.Require<PointLight>()));

    IEnumerator<Wait> Flicker(PointLight fireLight)
    {
        while (true)
        {
            fireLight.Intensity = Effects.Random.Range(minIntensity, maxIntensity);
            // The "speeds" are waits in seconds, so larger values flicker more slowly. The
            // defaults are equal, giving a steady 0.1.
            yield return Wait.Seconds(Effects.Random.Range(minFlickerSpeed, maxFlickerSpeed));
        }
    }
}
