using Kelvara.Items;

namespace Kelvara.Audio;

/// <summary>Plays the landing sound when a treasure box or red box spawns.</summary>
public class BoxItemInteractionSoundEventListener : BaseSoundEventListener
{
    public override void RegisterEvents() => Object.Require<BoxItemInteraction>().OnBoxSpawned += PlayThud;
    public override void UnRegisterEvents() => Object.Require<BoxItemInteraction>().OnBoxSpawned -= PlayThud;

    void PlayThud() => PlayHere(Sounds.SFX_ITEM_SPAWN_BOX);
}

public sealed class RedBoxItemInteractionSoundEventListener : BoxItemInteractionSoundEventListener;
