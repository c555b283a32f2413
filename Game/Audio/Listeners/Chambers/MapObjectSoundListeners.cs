using Kelvara.Items;

namespace Kelvara.Audio;

/// <summary>Plays a breakable object's sound when it breaks.</summary>
public sealed class ObjectInteractionSoundEventListener : BaseSoundEventListener
{
    public required EventReference activeEventReference { get; init; }

    public override void RegisterEvents() => Object.Require<BaseObjectInteraction>().OnObjectInteractionActive += PlayBreak;
    public override void UnRegisterEvents() => Object.Require<BaseObjectInteraction>().OnObjectInteractionActive -= PlayBreak;

    void PlayBreak() => PlayHere(activeEventReference);
}

/// <summary>Plays the sound of a falling rock.</summary>
public sealed class RockTrapSoundEventListener : BaseSoundEventListener
{
    public override void RegisterEvents() => Object.Require<RockTrap>().OnStoneFallingStart += PlayFall;
    public override void UnRegisterEvents() => Object.Require<RockTrap>().OnStoneFallingStart -= PlayFall;

    void PlayFall() => SoundManager.PlaySoundAttachToObject(Sounds.AMBIENCE_STONE_FALLING, Object);
}

/// <summary>Plays the sound of a spike trap when it triggers.</summary>
public sealed class TrapSoundEventListener : BaseSoundEventListener
{
    public override void RegisterEvents() => Object.Require<GroundTrap>().onTrapTrigger += PlaySpikes;
    public override void UnRegisterEvents() => Object.Require<GroundTrap>().onTrapTrigger -= PlaySpikes;

    void PlaySpikes() => PlayHere(Sounds.SFX_TRAP);
}
