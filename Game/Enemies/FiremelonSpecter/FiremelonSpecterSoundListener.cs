using Kelvara.Audio;

namespace Kelvara.Enemies;

/// <summary>Plays the specter's jump sound and stops it if the specter dies.</summary>
public sealed class FiremelonSpecterSoundListener : EnemyAttackSoundListener<FiremelonSpecterCharacter>
{
    SoundInstance jump = new();

    protected override void Listen() => Enemy.OnJumpAttack += PlayJump;
    protected override void Ignore() => Enemy.OnJumpAttack -= PlayJump;
    protected override void OnDieState() => SoundManager.End(jump);

    void PlayJump(FiremelonSpecterCharacter enemy) => jump = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_FIREMELON_SPECTER_JUMP_ATTACK, Object.Position);
}
