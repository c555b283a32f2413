using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class PepperTitanSoundListener : EnemyAttackSoundListener<PepperTitanCharacter>
{
    readonly PepperTitanEmitterManager emitter = new();

    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_STAB;

    protected override void Listen() => Enemy.OnStartAttackDash += PlayDash;

    protected override void Ignore()
    {
        Enemy.OnStartAttackDash -= PlayDash;
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(PepperTitanEmitterManager.PepperTitanState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(PepperTitanEmitterManager.PepperTitanState.ATTACK, Object);

    void PlayDash() => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_PEPPER_TITAN_ATTACK, Object);
}
