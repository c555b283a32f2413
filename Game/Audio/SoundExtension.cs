namespace Kelvara.Audio;

/// <summary>Gives the length of a sound event. Not placed in any scene.</summary>
public static class SoundExtension
{
    /// <summary>Returns the length in seconds.</summary>
    public static float GetSongLength(this EventReference sound) => World.Current.Sound.LengthMilliseconds(sound) / 1000f;
}
