using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class FiremelonSpecterSoundListener : EnemyAttackSoundListener<FiremelonSpecterCharacter>
{
    protected override void Listen() => Enemy.OnJumpAttack += PlayJump;
    protected override void Ignore() => Enemy.OnJumpAttack -= PlayJump;

    void PlayJump(FiremelonSpecterCharacter enemy) => PlayAttack(Sounds.SFX_ENEMY_FIREMELON_SPECTER_JUMP_ATTACK);
}
