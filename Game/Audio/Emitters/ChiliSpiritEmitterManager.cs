namespace Kelvara.Audio;

/// <summary>Plays the Chili Spirit's sound for moving or attacking. Not placed in any scene.</summary>
public sealed class ChiliSpiritEmitterManager()
    : CharacterEmitterManager<ChiliSpiritEmitterManager.ChiliSpiritState>(SoundManager.Sounds.SFX_CHARACTER_CHILLI_SPIRIT, "chili_spirit_state")
{
    public enum ChiliSpiritState { MOVING, ATTACK }
}
