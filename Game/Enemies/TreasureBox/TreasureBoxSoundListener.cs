/*
 * Keeps the latest walk and teleport sounds in fields, so that a later enemy event can fade out
 * what an earlier one started.
 */
using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>Plays the treasure box's walking, teleporting and coin sounds. A hit stops the teleport sound.</summary>
public sealed class TreasureBoxSoundListener : EnemyAttackSoundListener<TreasureBoxCharacter>
{
    /// <summary>
    /// Fresh instances give End an argument even before either sound has played.
    /// </summary>
    SoundInstance walk = new(), teleport = new();

    protected override void Listen()
    {
        Enemy.OnWalking += PlayWalk;
        Enemy.OnTeleporting += PlayTeleport;
        Enemy.OnCoinDrop += PlayCoins;
        Enemy.OnDie += EndWalk;
    }

    protected override void Ignore()
    {
        Enemy.OnWalking -= PlayWalk;
        Enemy.OnTeleporting -= PlayTeleport;
        Enemy.OnCoinDrop -= PlayCoins;
        Enemy.OnDie -= EndWalk;
        // Once unsubscribed, no event can end these sounds, so they are ended here.
        SoundManager.End(teleport, fadeOut: true);
        SoundManager.End(walk, fadeOut: true);
    }

    void PlayWalk()
    {
        // The field holds one instance, so the old one is ended before its reference is lost.
        SoundManager.End(walk, fadeOut: true);
        walk = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_TREASUREBOX_IDLE, Object.Position);
    }

    void PlayTeleport()
    {
        SoundManager.End(walk, fadeOut: true);
        teleport = SoundManager.PlaySoundAtInstance(Sounds.SFX_ENEMY_TREASUREBOX_TELEPORTING, Object.Position);
    }

    void PlayCoins()
    {
        SoundManager.End(teleport, fadeOut: true);
        PlayHere(Sounds.SFX_ENEMY_TREASUREBOX_COINDROP);
    }

    /// <summary>
    /// Leaves a teleport sound to PlayCoins or Ignore.
    /// </summary>
    void EndWalk(BaseCharacter enemy, DamageCauseType cause) => SoundManager.End(walk, fadeOut: true);
}
