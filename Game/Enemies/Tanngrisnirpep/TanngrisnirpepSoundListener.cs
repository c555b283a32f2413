using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class TanngrisnirpepSoundListener : EnemyAttackSoundListener<TanngrisnirpepCharacter>
{
    protected override void Listen() => Enemy.onAttackEvent += Play;
    protected override void Ignore() => Enemy.onAttackEvent -= Play;

    void Play(string what) { if (what == TanngrisnirpepCharacter.EVENT_LAVA_SPAWN) PlayHere(Sounds.SFX_ENEMY_EMBER_TANNGRISNIRPEP_ATTACK); }
}
