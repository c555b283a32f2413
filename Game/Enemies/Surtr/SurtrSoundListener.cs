using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Enemies;

/// <summary>Plays the final boss's music, the sound loops of Surtr and his horse, and a sound for each move event.</summary>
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
        ["MOVE11"] = Sounds.SFX_BOSS_SURTR_ATTACK_MOVE11,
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
    SoundInstance? moveSound;    // of a whole move, with the blows that follow its warning

    protected override void Listen()
    {
        Enemy.onSurtrMoveEventAction += OnMove;
        Enemy.OnDie += OnDie;
    }

    protected override void Ignore()
    {
        Enemy.onSurtrMoveEventAction -= OnMove;
        Enemy.OnDie -= OnDie;
        StopLoops();
    }

    void StopLoops()
    {
        boss.StopEmitters();
        horse.StopEmitters();
        moveSound?.Stop(fadeOut: false);
    }

    protected override LevelMusic? GetEnemyCombatMusic() =>
        GameCore.DifficultyLevel is DifficultyLevel.Hell or DifficultyLevel.Ragnarok ? LevelMusic.ENEMY_BOSS_2 : LevelMusic.ENEMY_BOSS_1;

    protected override void OnEnemyKilled(EnemyCharacter enemy) => PlayHere(Sounds.SFX_BOSS_DEFEAT_SURTR);

    void OnDie(BaseCharacter surtr, DamageCauseType cause) => StopLoops();

    void OnMove(string move, SceneObject at)
    {
        boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_IDLE, Object);
        horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_STANDING, Object);
        if (moves.TryGetValue(move, out var sound))
        {
            bool isWholeMove = char.IsAsciiDigit(move[^1]);    // "MOVE02_ATTACK" is a part of one.
            if (isWholeMove) moveSound = SoundManager.PlaySoundAtInstance(sound, at.Position);
            else SoundManager.PlaySoundAt(sound, at.Position);
        }

        switch (move)
        {
            case "MOVE09":
                moveSound = SoundManager.PlaySoundAttachToObject(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE9, at);
                break;
            case "MOVE13_ATTACK_FIRE":
                SoundManager.PlaySoundAttachToObject(Sounds.SFX_BOSS_SURTR_ATTACK_MOVE13_FIRE, at);
                break;
            case "P1TOP2":
                boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_ENTER_PHASE_TWO, Object);
                break;
            case "P2TOP3":
                boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_ENTER_PHASE_THREE, Object);
                break;
            case "RetreatMoveAroundPlayer" when Enemy.CurrentPhase == EnemyPhase.PHASE_ONE:
                horse.SetSoundState(HorseHellBossEmitterManager.HorseHellBossState.HORSE_FOOTSTEP, Object);
                break;
            case "RetreatMoveAroundPlayer":
                boss.SetSoundState(HellBossEmitterManager.HellBossState.BOSS_FOOTSTEP, Object);
                break;
        }
    }
}
