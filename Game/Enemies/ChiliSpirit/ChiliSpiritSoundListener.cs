/*
 * Turns the chili spirit's events into sounds. Listen and Ignore add and remove the same four
 * handlers, so an event added to one has to be added to the other, or its handler stays attached.
 * Wind-ups and named attack events pick a sound by the kind of attack, while fireballs, tentacles,
 * player hits and the defeat have one sound each.
 */
using Kelvara.Audio;
using Kelvara.Player;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Enemies;

/// <summary>Plays the chili spirit's attack sounds, music and defeat sound.</summary>
public sealed class ChiliSpiritSoundListener : EnemyAttackSoundListener<ChiliSpiritCharacter>
{
    protected override void Listen()
    {
        Enemy.OnAttackPrepare += OnAttackPrepare;
        Enemy.OnAttackEventString += OnAttackEvent;
        Enemy.OnFireBall += OnFireBall;
        Enemy.OnChiliTentacleSpawn += OnTentacle;
    }

    protected override void Ignore()
    {
        Enemy.OnAttackPrepare -= OnAttackPrepare;
        Enemy.OnAttackEventString -= OnAttackEvent;
        Enemy.OnFireBall -= OnFireBall;
        Enemy.OnChiliTentacleSpawn -= OnTentacle;
    }

    protected override LevelMusic? GetEnemyCombatMusic() => LevelMusic.ENEMY_MINI_BOSS;
    protected override void OnAttackedPlayer(PlayerCharacter player) =>
        SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_CHILI_SPIRIT_PLAYER_HIT, player.Object.Position);

    protected override void OnEnemyKilled(EnemyCharacter enemy)
    {
        base.OnEnemyKilled(enemy);
        PlayHere(Sounds.SFX_BOSS_DEFEAT_CHILI_SPIRIT);
    }

    void OnAttackPrepare(float seconds, ChiliSpiritCharacter spirit)
    {
        // Fireballs match neither branch, so their wind-up adds no sound here and OnFireBall plays
        // one on the ball instead. The swing sound is attached to the spirit's object.
        if (spirit.CurrentAttackType == ChiliSpiritCharacter.AttackType.SwingLims)
            SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_SWING_ARM, Object);
        else if (spirit.CurrentAttackType == ChiliSpiritCharacter.AttackType.Tentacles)
            PlayHere(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_SUMMON_TENTACLE);
    }

    void OnAttackEvent(string what)
    {
        // The names must match exactly, including case, because any other event string plays
        // nothing.
        if (what == "EVENT_ATTACK_OVERLOAD") PlayHere(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH_OVERLOAD);
        else if (what == "EVENT_ATTACK_BASIC") PlayHere(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_BASIC);
        else if (what == "EVENT_ATTACK_SWING") PlayHere(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK);
    }

    static void OnFireBall(SceneObject ball) => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_FIREBALL, ball);
    void OnTentacle(EnemyCharacter tentacle) => PlayHere(Sounds.SFX_ENEMY_CHILI_TENTACLE_SPAWN);
}
