namespace Kelvara.Audio;

/// <summary>Plays a sound at its object's position, on request or whenever it is enabled. Not placed in any scene.</summary>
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
