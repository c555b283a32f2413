using Kelvara.Audio;

namespace Kelvara.Enemies;

public sealed class EmberPearSoundListener : EnemyAttackSoundListener<EmberPearCharacter>
{
    public override EventReference? PlayerHurtSound => Sounds.SFX_PLAYER_DAMAGE_STAB;

    protected override void Listen() => Enemy.onAttackEvent += Play;
    protected override void Ignore() => Enemy.onAttackEvent -= Play;

    void Play(string what)
    {
        switch (what)
        {
            case "charg":
                PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_CHARGING);
                break;
            case "dash":
                PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_DASH);
                break;
            case "bounce":
                PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_BOUNCE);
                break;
            case "explode":
                PlayHere(Sounds.SFX_ENEMY_EMBER_PEAR_EXPLODE);
                break;
        }
    }
}
