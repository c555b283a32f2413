using Kelvara.Audio;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Enemies;

/// <summary>Plays the spicy spider's sounds and music. Each attack sound stops the previous one.</summary>
public sealed class SpicySpiderSoundListener : EnemyAttackSoundListener<SpicySpiderCharacter>
{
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
        voice?.Stop(fadeOut: false);    // The sound of her stomping run holds all its blows.
        PlayHere(Sounds.SFX_BOSS_DEFEAT_SPICY_SPIDER);
    }

    void OnAttackPrepare(float seconds, SpicySpiderCharacter spider)
    {
        if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.DashStunt) PlayVoice(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_DASH_GRAB);
        else if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.Basic) PlayVoice(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_BASIC);
    }

    void OnAttackEvent(string what)
    {
        switch (what)
        {
            case "GRAP_PLAYER_SUCCESS":
                PlayVoice(Sounds.SFX_ENEMY_SPICY_SPIDER_GRAB_SUCCESS);
                break;
            case "GRAP_PLAYER_FAILED":
                PlayVoice(Sounds.SFX_ENEMY_SPICY_SPIDER_GRAB_FAILED);
                break;
            case "GROUND_SMASH":
                PlayVoice(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH);
                break;
            case "ATTACK_WEB":
                PlayVoice(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_WEB);
                break;
        }
    }

    void PlayVoice(EventReference sound)
    {
        voice?.Stop(fadeOut: false);
        voice = SoundManager.PlaySoundAtInstance(sound, Object.Position);
    }
}
