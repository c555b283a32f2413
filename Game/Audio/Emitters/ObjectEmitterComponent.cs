/*
 * Runs one looping sound in step with the chamber: enabling hooks it to the chamber's start and
 * end, and disabling unhooks it. Separately, the object's trigger fades the music as the player
 * enters and leaves, provided fadeOtherSound is set.
 */
using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Audio;

/// <summary>Plays a sound on its object during a chamber, and fades the music out while the player is close. Not placed in any scene.</summary>
public sealed class ObjectEmitterComponent : Component
{
    const float FadeSeconds = 3;

    readonly ObjectEmitterManager objectEmitterManager = new();

    public bool fadeOtherSound { get; init; } = true;
    public EventReference eventReference { get; init; }

    protected override void OnEnable()
    {
        ActionManager.OnStartChamber += StartSound;
        ActionManager.OnEndChamber += objectEmitterManager.StopEmitters;
    }

    /// <summary>
    /// Only unhooks the events; a sound that is already playing is left for OnDestroy to end.
    /// </summary>
    protected override void OnDisable()
    {
        ActionManager.OnStartChamber -= StartSound;
        ActionManager.OnEndChamber -= objectEmitterManager.StopEmitters;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (fadeOtherSound && other.Object.Get<PlayerCharacter>() != null) SoundUtils.FadeOutMusicVolume(FadeSeconds, 0);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (fadeOtherSound && other.Object.Get<PlayerCharacter>() != null) SoundUtils.FadeInMusicVolume(FadeSeconds);
    }

    protected override void OnDestroy() => objectEmitterManager.CleanUp();

    /// <summary>
    /// If the event is still playing, this attaches it again without restarting it.
    /// </summary>
    void StartSound() => objectEmitterManager.StartEmitterAttachToObject(eventReference, Object);
}
