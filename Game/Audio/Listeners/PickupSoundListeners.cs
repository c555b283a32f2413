using Kelvara.Items;

namespace Kelvara.Audio;

/// <summary>A chest thuds down, also the red one.</summary>
public class BoxItemInteractionSoundEventListener : BaseSoundEventListener
{
    public override void RegisterEvents() => Object.Require<BoxItemInteraction>().OnBoxSpawned += PlayThud;
    public override void UnRegisterEvents() => Object.Require<BoxItemInteraction>().OnBoxSpawned -= PlayThud;

    void PlayThud() => PlayHere(Sounds.SFX_ITEM_SPAWN_BOX);
}

public sealed class RedBoxItemInteractionSoundEventListener : BoxItemInteractionSoundEventListener;
