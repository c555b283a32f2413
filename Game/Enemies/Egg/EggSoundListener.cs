using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class EggSoundListener : EnemyAttackSoundListener<EggCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_IMPACT;

    protected override void Listen()
    {
        Enemy.onEggBroken += PlayCrack;
        Enemy.onEggExploding += PlayFuse;
    }

    protected override void Ignore()
    {
        Enemy.onEggBroken -= PlayCrack;
        Enemy.onEggExploding -= PlayFuse;
    }

    void PlayCrack() => PlayHere(Sounds.SFX_CRACKING_EGG);
    void PlayFuse() => PlayHere(Sounds.SFX_EGG_EXPLODE);
}
