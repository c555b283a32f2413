namespace Kelvara.Audio;

/// <summary>Fades a bus between silence and the user's volume. A second fade does not end the first.</summary>
public static class SoundUtils
{
    public static void FadeInMasterVolume(float duration) => Fade(SoundManager.SetMasterVolume, 0, SoundManager.UserMasterVolume, duration);
    public static void FadeInSfxVolume(float duration) => Fade(SoundManager.SetSfxVolume, 0, SoundManager.UserSfxVolume, duration);
    public static void FadeInAmbienceVolume(float duration) => Fade(SoundManager.SetAmbienceVolume, 0, SoundManager.UserAmbienceVolume, duration);
    public static void FadeInMusicVolume(float duration) => Fade(SoundManager.SetMusicVolume, 0, SoundManager.UserMusicVolume, duration);

    public static void FadeOutMasterVolume(float duration, float to) => Fade(SoundManager.SetMasterVolume, SoundManager.UserMasterVolume, to, duration);
    public static void FadeOutSFXVolume(float duration, float to) => Fade(SoundManager.SetSfxVolume, SoundManager.UserSfxVolume, to, duration);
    public static void FadeOutAmbienceVolume(float duration, float to) => Fade(SoundManager.SetAmbienceVolume, SoundManager.UserAmbienceVolume, to, duration);
    public static void FadeOutMusicVolume(float duration, float to) => Fade(SoundManager.SetMusicVolume, SoundManager.UserMusicVolume, to, duration);

    static void Fade(Action<float> set, float from, float to, float duration)
    {
        if (SoundManager.hasInstance) SoundManager.Instance.Tween(duration, share => set(from + (to - from) * share), Ease.OutExpo);
    }
}

public static class SoundExtension
{
    /// <summary>Seconds.</summary>
    public static float GetSongLength(this EventReference sound) => World.Current.Sound.LengthMilliseconds(sound) / 1000f;
}
