using Kelvara.Audio;
using Kelvara.Player;

namespace Kelvara.Enemies;

public sealed class EnigmaSoundListener : BaseEnemyCharacterStateListener
{
    readonly EnigmaEmitterManager emitter = new();

    protected override void OnDisable()
    {
        base.OnDisable();
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(EnigmaEmitterManager.EnigmaState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(EnigmaEmitterManager.EnigmaState.ATTACK, Object);
    protected override void OnAttackedPlayer(PlayerCharacter player) => SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_ENIGMA_ATTACK, player.Object.Position);
}
