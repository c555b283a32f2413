using Kelvara.Audio;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>Plays the spicy dog's attack sound.</summary>
public sealed class SpicyRattatouilleSoundListener : BaseEnemyCharacterStateListener
{
    protected override void OnAttackedPlayer(PlayerCharacter player) => SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_ENIGMA_ATTACK, player.Object.Position);
}
