using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class CherryAssassinSoundListener : EnemyAttackSoundListener<CherryAssassinCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_STAB;

    protected override void Listen() => Enemy.OnSpinShoot += PlayKnives;
    protected override void Ignore() => Enemy.OnSpinShoot -= PlayKnives;

    void PlayKnives(CherryAssassinCharacter enemy) => PlayHere(Sounds.SFX_ENEMY_CHERRY_ASSASSIN_SPIN_SHOOT);
}
