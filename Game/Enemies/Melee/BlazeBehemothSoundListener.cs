using Kelvara.Audio;
using Kelvara.Player;

namespace Kelvara.Enemies;

public sealed class BlazeBehemothSoundListener : BaseEnemyCharacterStateListener
{
    readonly BlazeBehemothEmitterManager emitter = new();

    protected override void OnDisable()
    {
        base.OnDisable();
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(BlazeBehemothEmitterManager.BlazeBehemothState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(BlazeBehemothEmitterManager.BlazeBehemothState.ATTACK, Object);
    protected override void OnAttackedPlayer(PlayerCharacter player) => PlayHere(Sounds.SFX_ENEMY_BLAZE_BEHEMOTH_ATTACK);
}
