using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class FlameFiendSoundListener : EnemyAttackSoundListener<FlameFiendCharacter>
{
    SoundInstance fuse = new();

    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_IMPACT;

    protected override void Listen()
    {
        Enemy.OnExplode += PlayFuse;
        Enemy.OnFuseCancelled += EndFuse;
    }

    protected override void Ignore()
    {
        Enemy.OnExplode -= PlayFuse;
        Enemy.OnFuseCancelled -= EndFuse;
    }

    void PlayFuse(FlameFiendCharacter enemy) => fuse = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_FLAME_FLEND_EXPLODE, Object.Position);
    void EndFuse() => SoundManager.End(fuse);    // Otherwise it would go on to the blast.
}
