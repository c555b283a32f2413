using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class FlameFiendSoundListener : EnemyAttackSoundListener<FlameFiendCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_IMPACT;

    protected override void Listen() => Enemy.OnExplode += PlayFuse;
    protected override void Ignore() => Enemy.OnExplode -= PlayFuse;

    void PlayFuse(FlameFiendCharacter enemy) => PlayHere(Sounds.SFX_ENEMY_FLAME_FLEND_EXPLODE);
}
