using Kelvara.Combat;
using Kelvara.Core;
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

    void OnAttackPrepare(float seconds, ChiliSpiritCharacter spirit)
    {
        if (spirit.CurrentAttackType == ChiliSpiritCharacter.AttackType.SwingLims) SoundManager.PlaySoundAttachToObject(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_SWING_ARM, Object);
        else if (spirit.CurrentAttackType == ChiliSpiritCharacter.AttackType.Tentacles) PlayHere(Sounds.SFX_ENEMY_CHILI_SPIRIT_ATTACK_SUMMON_TENTACLE);
    }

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
        voice?.Stop(fadeOut: false);
        voice = SoundManager.PlaySoundAtInstance(sound, Object.Position);
    }
}

/// <summary>The final boss: a loop for himself, one for his horse, and a sound for each move and what comes of it.</summary>
public sealed class SurtrSoundListener : EnemyAttackSoundListener<SurtrCharacter>
{
    static readonly Dictionary<string, EventReference> moves = new()
    {
        ["MOVE01"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE1,
        ["MOVE02"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE2,
        ["MOVE02_ATTACK"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE2_ATTACK,
        ["MOVE02_ATTACK_MISSED"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE2_ATTACK_MISSED,
        ["MOVE03"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE3,
        ["MOVE03PunchHit"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE3_PUNCH_HIT,
        ["MOVE04"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE4,
        ["MOVE05"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE5,
        ["MOVE05_EXPLODE_PLACE"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE5_EXPLODE_PLACE,
        ["MOVE05_EXPLODE"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE5_EXPLODE,
        ["MOVE06"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE6,
        ["MOVE07"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE7,
        ["MOVE08"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE8,
        ["MOVE09_ATTACK"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE9_ATTACK,
        ["MOVE10"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE10,
        ["MOVE11_BREATHFIRE"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE11_BRAETHFIRE,
        ["MOVE12"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE12,
        ["MOVE12_ATTACK"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE12_ATTACK,
        ["MOVE13"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE13,
        ["MOVE13_ATTACK"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE13_ATTACK,
        ["MOVE14"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE14_ATTACK,
        ["METEOR_SPAWN"] = Sounds.SFX_BOSS_SURTR_METEOR_SPAWN,
        ["METEOR_EXPLODE"] = Sounds.SFX_BOSS_SURTR_METEOR_EXPLODE,
    };

    readonly HellBossEmitterManager boss = new();
    readonly HorseHellBossEmitterManager horse = new();
    SoundInstance? breath;

    protected override void Listen()
    {
        Enemy.onSurtrMoveEventAction += OnMove;
        Enemy.OnDie += OnDie;
    }

    protected override void Ignore()
    {
        Enemy.onSurtrMoveEventAction -= OnMove;
        Enemy.OnDie -= OnDie;
        boss.StopEmitters();
        horse.StopEmitters();
        breath?.Stop(fadeOut: false);
    }

    protected override LevelMusic? GetEnemyCombatMusic() =>
        CoreGameManager.Instance.DifficultyLevel is DifficultyLevel.Hell or DifficultyLevel.Ragnarok ? LevelMusic.ENEMY_BOSS_2 : LevelMusic.ENEMY_BOSS_1;

    protected override void OnEnemyKilled(EnemyCharacter enemy) => PlayHere(Sounds.SFX_BOSS_DEFEAT_SURTR);

    void OnDie(BaseCharacter surtr, DamageCauseType cause) => breath?.Stop(fadeOut: false);

    void OnMove(string move, SceneObject at)
    {
        boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_IDLE, Object);
        horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_STANDING, Object);
        if (moves.TryGetValue(move, out var sound)) SoundManager.PlaySoundAt(sound, at.Position);
        switch (move)
        {
            case "MOVE09": SoundManager.PlaySoundAttachToObject(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE9, at); break;
            case "MOVE13_ATTACK_FIRE": SoundManager.PlaySoundAttachToObject(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE13_FIRE, at); break;
            case "MOVE11": breath = SoundManager.PlaySoundAtInstance(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE11, at.Position); break;
            case "P1TOP2": boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_ENTER_PHASE_TWO, Object); break;
            case "P2TOP3": boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_ENTER_PHASE_THREE, Object); break;
            case "RetreatMoveAroundPlayer" when Enemy.CurrentPhase == EnemyPhase.PHASE_ONE: horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP, Object); break;
            case "RetreatMoveAroundPlayer": boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_FOOTSTEP, Object); break;
        }
    }
}

/// <summary>The horse on its own: gallops, and skids before it charges.</summary>
public sealed class SurtrHorseSoundStateListener : EnemyAttackSoundListener<SurtrHorseCharacter>
{
    const float CueCooldown = 2;    // real seconds

    readonly HorseHellBossEmitterManager horse = new();
    double readyAt;

    protected override void Listen()
    {
        horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP, Object);
        Enemy.surtrHorseAnimation.OnHorseAnimationChanged += OnAnimation;
    }

    protected override void Ignore()
    {
        Enemy.surtrHorseAnimation.OnHorseAnimationChanged -= OnAnimation;
        horse.StopEmitters();
    }

    void OnAnimation(SurtrHorseAnimationType animation)
    {
        if (animation == SurtrHorseAnimationType.RETEAT) horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP, Object);
        else if (animation == SurtrHorseAnimationType.RUN) horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_BRAKE, Object);
        if (animation != SurtrHorseAnimationType.MOVE1 || Time.RealNow < readyAt) return;
        readyAt = Time.RealNow + CueCooldown;
        PlayHere(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE2);
    }
}
