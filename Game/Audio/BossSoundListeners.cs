/*
 * Turns the events of two mini-boss enemies into sounds. Listen hooks a listener's handlers to its
 * Enemy, and Ignore unhooks the same ones. In between, a handler picks a sound from the current
 * attack type or from an event string. The chili spirit starts its sounds independently, so they
 * may overlap, while the spicy spider sends its attack sounds through Say, which keeps one
 * instance to cut off.
 */
using Kelvara.Enemies;
using Kelvara.Player;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>The chili spirit: swings, calls its tentacles and throws fire.</summary>
public sealed class ChiliSpiritSoundListener : EnemyAttackSoundListener<ChiliSpiritCharacter>
{
    protected override void Listen()
    {
        Enemy.OnAttackPrepare += OnAttackPrepare;
        Enemy.OnAttackEventString += OnAttackEvent;
        Enemy.OnFireBall += OnFireBall;
        Enemy.OnChiliTentacleSpawn += OnTentacle;
    }

    /// <summary>
    /// Mirrors Listen line by line: a handler left out here would go on playing sounds, and would
    /// play twice after the next Listen.
    /// </summary>
    protected override void Ignore()
    {
        Enemy.OnAttackPrepare -= OnAttackPrepare;
        Enemy.OnAttackEventString -= OnAttackEvent;
        Enemy.OnFireBall -= OnFireBall;
        Enemy.OnChiliTentacleSpawn -= OnTentacle;
    }

    protected override LevelMusic? GetEnemyCombatMusic() => LevelMusic.ENEMY_MINI_BOSS;
    protected override void OnAttackedPlayer(PlayerCharacter player) => SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_CHILI_SPIRIT_PLAYER_HIT, player.Object.Position);

    protected override void OnEnemyKilled(EnemyCharacter enemy)
    {
        base.OnEnemyKilled(enemy);
        PlayHere(Sounds.SFX_BOSS_DEFEAT_CHILI_SPIRIT);
    }

    /// <summary>
    /// The swing is attached to the spirit so that it moves along with it. Attack types other than
    /// these two stay silent here.
    /// </summary>
    void OnAttackPrepare(float seconds, ChiliSpiritCharacter spirit)
    {
        if (spirit.CurrentAttackType == ChiliSpiritCharacter.AttackType.SwingLims) SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_SWING_ARM, Object);
        else if (spirit.CurrentAttackType == ChiliSpiritCharacter.AttackType.Tentacles) PlayHere(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_SUMMON_TENTACLE);
    }

    /// <summary>
    /// The match is exact and case-sensitive, so a renamed event string goes silent without an
    /// error.
    /// </summary>
    void OnAttackEvent(string what)
    {
        if (what == "EVENT_ATTACK_OVERLOAD") PlayHere(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH_OVERLOAD);
        else if (what == "EVENT_ATTACK_BASIC") PlayHere(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_BASIC);
    }

    static void OnFireBall(SceneObject ball) => SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_FIREBALL, ball);
    void OnTentacle(EnemyCharacter tentacle) => PlayHere(Sounds.SFX_ENEMY_CHILI_TENTACLE_SPAWN);
}

/// <summary>The spicy spider has one voice: each sound cuts off the one before.</summary>
public sealed class SpicySpiderSoundListener : EnemyAttackSoundListener<SpicySpiderCharacter>
{
    /// <summary>
    /// The last sound started by Say, or null before the first one.
    /// </summary>
    SoundInstance? voice;

    protected override void Listen()
    {
        Enemy.OnAttackPrepare += OnAttackPrepare;
        Enemy.OnAttackEventString += OnAttackEvent;
    }

    protected override void Ignore()
    {
        Enemy.OnAttackPrepare -= OnAttackPrepare;
        Enemy.OnAttackEventString -= OnAttackEvent;
        voice?.Stop(fadeOut: false);
    }

    protected override LevelMusic? GetEnemyCombatMusic() => LevelMusic.ENEMY_MINI_BOSS;

    protected override void OnEnemyKilled(EnemyCharacter enemy)
    {
        base.OnEnemyKilled(enemy);
        // Played outside Say, so it is not held in voice and the stop in Ignore cannot cut it off.
        PlayHere(Sounds.SFX_BOSS_DEFEAT_SPICY_SPIDER);
    }

    void OnAttackPrepare(float seconds, SpicySpiderCharacter spider)
    {
        if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.DashStunt) Say(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_DASH_GRAB);
        else if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.Basic) Say(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_BASIC);
    }

    void OnAttackEvent(string what)
    {
        switch (what)
        {
            case "GRAP_PLAYER_SUCCESS": Say(Sounds.SFX_ENEMY_SPICY_SPIDER_GRAB_SUCCESS); break;
            case "GRAP_PLAYER_FAILED": Say(Sounds.SFX_ENEMY_SPICY_SPIDER_GRAB_FAILED); break;
            case "GROUND_SMASH": Say(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH); break;
            case "ATTACK_WEB": Say(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_WEB); break;
        }
    }

    void Say(EventReference sound)
    {
        // Stops the old sound while it can still be reached. For example, GRAP_PLAYER_SUCCESS cuts
        // off a dash sound that is still running.
        voice?.Stop(fadeOut: false);
        voice = SoundManager.PlaySoundAtInstance(sound, Object.Position);
    }
}
