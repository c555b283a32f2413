using Kelvara.Audio;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Enemies;

/// <summary>Plays the spicy spider's sounds and music.</summary>
public sealed class SpicySpiderSoundListener : EnemyAttackSoundListener<SpicySpiderCharacter>
{
    protected override void Listen()
    {
        Enemy.OnAttackPrepare += OnAttackPrepare;
        Enemy.OnAttackReady += OnAttackReady;
        Enemy.OnAttackEventString += OnAttackEvent;
    }

    protected override void Ignore()
    {
        Enemy.OnAttackPrepare -= OnAttackPrepare;
        Enemy.OnAttackReady -= OnAttackReady;
        Enemy.OnAttackEventString -= OnAttackEvent;
    }

    protected override LevelMusic? GetEnemyCombatMusic() => LevelMusic.ENEMY_MINI_BOSS;

    protected override void OnEnemyKilled(EnemyCharacter enemy)
    {
        base.OnEnemyKilled(enemy);
        PlayHere(Sounds.SFX_BOSS_DEFEAT_SPICY_SPIDER);
    }

    void OnAttackPrepare(float seconds, SpicySpiderCharacter spider)
    {
        if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.DashStunt) PlayAttack(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_DASH_GRAB);
        else if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.Basic) PlayAttack(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_BASIC);
    }

    void OnAttackReady(SpicySpiderCharacter spider)
    {
        if (spider.CurrentAttackType == SpicySpiderCharacter.AttackType.GroundSmash) PlayAttack(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH);
    }

    void OnAttackEvent(string what)
    {
        switch (what)
        {
            case "GRAP_PLAYER_SUCCESS":
                PlayAttack(Sounds.SFX_ENEMY_SPICY_SPIDER_GRAB_SUCCESS);
                break;
            case "GRAP_PLAYER_FAILED":
                PlayAttack(Sounds.SFX_ENEMY_SPICY_SPIDER_GRAB_FAILED);
                break;
            case "ATTACK_WEB":
                PlayAttack(Sounds.SFX_ENEMY_SPICY_SPIDER_ATTACK_WEB);
                break;
        }
    }
}
