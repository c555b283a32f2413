/*
 * Plays the tentacle's attack and hit sounds, with Listen and Ignore attaching and detaching the
 * one handler.
 */
using Kelvara.Audio;
using Kelvara.Player;

namespace Kelvara.Enemies;

public sealed class ChiliTentacleSoundListener : EnemyAttackSoundListener<ChiliTentacleCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_IMPACT;

    protected override void Listen() => Enemy.OnAttackPrepare += PlaySlam;
    protected override void Ignore() => Enemy.OnAttackPrepare -= PlaySlam;
    protected override void OnAttackedPlayer(PlayerCharacter player) =>
        SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_CHILI_TENTACLE_PLAYER_HIT, player.Object.Position);

    /// <summary>
    /// Runs on the wind-up event, so the sound starts 0.8 seconds before the strike becomes active.
    /// </summary>
    void PlaySlam(float seconds, ChiliTentacleCharacter enemy) => PlayAttack(Sounds.SFX_ENEMY_CHILI_TENTACLE_ATTACK);
}
