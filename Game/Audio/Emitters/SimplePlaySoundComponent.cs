namespace Kelvara.Audio;

/// <summary>Plays a sound where it is: by a call, or whenever it is switched on. Not placed in any scene.</summary>
public sealed class SimplePlaySoundComponent : Component
{
    public bool playOnEnable { get; init; }
    public EventReference sound { get; init; }

    protected override void OnEnable()
    {
        if (playOnEnable) PlaySound();
    }

    public void PlaySound() => SoundManager.PlaySoundAt(sound, Object.Position);
}
