using Kelvara.Audio;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

public sealed class HotOfTamerSoundListener : EnemyAttackSoundListener<HotOfTamerCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_BULLET_HIT;

    protected override void Listen()
    {
        Enemy.OnSummonEnemy += PlaySummons;
        Enemy.OnMage += PlayBolt;
    }

    protected override void Ignore()
    {
        Enemy.OnSummonEnemy -= PlaySummons;
        Enemy.OnMage -= PlayBolt;
    }

    void PlaySummons(EnemyCharacter minion, Vector3 at) => SoundManager.PlaySoundAt(Sounds.SFX_GAMEPLAY_MARK_ENEMY_SPAWNING, at);
    void PlayBolt(BaseBullet bolt) => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_HOT_OF_TAMER_SHOOT, bolt.Object);
}
