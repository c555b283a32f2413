using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class BjornFlameSoundListenerListener : EnemyAttackSoundListener<BjornFlameCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_STAB;

    protected override void Listen() => Enemy.OnAttack += PlayBlow;
    protected override void Ignore() => Enemy.OnAttack -= PlayBlow;

    void PlayBlow() => PlayHere(Sounds.SFX_CHARACTER_BJORN_ATTACK);
}
