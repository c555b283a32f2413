namespace Kelvara.Audio;

/// <summary>Fades a bus between silence and the user's volume. A second fade does not end the first.
/// A fade is a share of the user's volume as it is in each frame, so the sliders work during a fade and no fade goes above them.</summary>
public static class SoundUtils
{
    public static void FadeInMasterVolume(float duration) => Fade(SetMasterShare, from: 0, to: 1, duration);
    public static void FadeInSfxVolume(float duration) => Fade(SetSfxShare, from: 0, to: 1, duration);
    public static void FadeInAmbienceVolume(float duration) => Fade(SetAmbienceShare, from: 0, to: 1, duration);
    /// <summary>Starts where the volume stands, so that music that was only lowered does not drop out.</summary>
    public static void FadeInMusicVolume(float duration) =>
        Fade(SetMusicShare, SoundManager.GetMusicVolume() / MathF.Max(SoundManager.UserMusicVolume, 0.001f), to: 1, duration);

    public static void FadeOutMasterVolume(float duration, float toShare) => Fade(SetMasterShare, from: 1, toShare, duration);
    public static void FadeOutSFXVolume(float duration, float toShare) => Fade(SetSfxShare, from: 1, toShare, duration);
    public static void FadeOutAmbienceVolume(float duration, float toShare) => Fade(SetAmbienceShare, from: 1, toShare, duration);
    public static void FadeOutMusicVolume(float duration, float toShare) => Fade(SetMusicShare, from: 1, toShare, duration);

    static void Fade(Action<float> setShare, float from, float to, float duration)
    {
        if (!SoundManager.hasInstance) return;
        SoundManager.Instance.Tween(duration, progress => setShare(Math.Clamp(float.Lerp(from, to, progress), 0, 1)), Ease.OutExpo);
    }

    static void SetMasterShare(float share) => SoundManager.SetMasterVolume(share * SoundManager.UserMasterVolume);
    static void SetSfxShare(float share) => SoundManager.SetSfxVolume(share * SoundManager.UserSfxVolume);
    static void SetAmbienceShare(float share) => SoundManager.SetAmbienceVolume(share * SoundManager.UserAmbienceVolume);
    static void SetMusicShare(float share) => SoundManager.SetMusicVolume(share * SoundManager.UserMusicVolume);
}
