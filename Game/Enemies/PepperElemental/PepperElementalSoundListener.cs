using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class PepperElementalSoundListener : EnemyAttackSoundListener<PepperElementalCharacter>
{
    readonly PepperElementalEmitterManager emitter = new();

    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_BULLET_HIT;

    protected override void Listen() => Enemy.OnFireBall += PlayFireBall;

    protected override void Ignore()
    {
        Enemy.OnFireBall -= PlayFireBall;
        emitter.StopEmitters();
    }

    protected override void OnMovingState() => emitter.SetSoundState(PepperElementalEmitterManager.PepperElementalState.MOVING, Object);
    protected override void OnAttackState() => emitter.SetSoundState(PepperElementalEmitterManager.PepperElementalState.ATTACK, Object);

    void PlayFireBall(SceneObject fireBall) => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_PEPPER_ELEMENTAL_ATTACK, fireBall);
}
