namespace Kelvara.Presentation;

/// <summary>Fades a post-processing look in, such as that of death or victory.</summary>
public sealed class VolumeControl : Component
{
    public required PostVolume volume { get; init; }

    public void SetVolumeWeight(float weight) => volume.Weight = weight;
    public float GetVolumeWeight() => volume.Weight;

    /// <summary>Animates the volume's weight, in real time.</summary>
    public void StartVolumeWeight(float start, float end, float time) => Run(Ramp(start, end, time));

    /// <summary>Gives the volume a look and eases it in, in real time.</summary>
    public void FadeIn(VolumeLook look, float time)
    {
        look.ApplyTo(volume);
        StartVolumeWeight(0, 1, time);
    }

    IEnumerator<Wait> Ramp(float start, float end, float time)
    {
        float mark = start + time;
        for (float e = start; mark > e;)
        {
            e += Time.RealDelta;
            volume.Weight = Maths.SmoothStep((end - start) * Math.Clamp(e / mark, 0, 1));
            yield return Wait.Frame;
        }
    }
}
