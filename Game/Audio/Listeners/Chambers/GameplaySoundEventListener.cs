using Kelvara.Core;
using Kelvara.Enemies;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Audio;

/// <summary>Chooses the music for each chamber and for the end of a fight, and plays the sounds of enemy spawns.</summary>
public sealed class GameplaySoundEventListener : BaseSoundEventListener
{
    const float MusicStopSeconds = 0.5f;    // the music stops when this many seconds are left
    // each delay lets a sound effect finish before the music starts
    const float EscapeDelay = 3.5f, WinDelay = 6.5f, LoseDelay = 2, LastPhaseDelay = 1.5f;

    static readonly LevelMusic[] contest = [LevelMusic.CHAMBER_CONTEST_1, LevelMusic.CHAMBER_CONTEST_2, LevelMusic.CHAMBER_CONTEST_3];
    static readonly LevelMusic[] horde = [LevelMusic.CHAMBER_HORDE_1, LevelMusic.CHAMBER_HORDE_2, LevelMusic.CHAMBER_HORDE_3];
    static readonly LevelMusic[] combat = [LevelMusic.CHAMBER_COMBAT_1, LevelMusic.CHAMBER_COMBAT_2, LevelMusic.CHAMBER_COMBAT_3];
    static readonly LevelMusic[] endless = [.. contest, LevelMusic.ENEMY_BOSS_1, LevelMusic.ENEMY_BOSS_2];

    bool _isEndWaveMusicStopped;

    static bool IsFinalFloor => GameCore.MaxFloor == GameCore.CurrentFloor;
    static bool IsEndless => GameCore.RunProgressionData is { IsEndless: true };

    public override void RegisterEvents()
    {
        ActionManager.OnEndGameController += OnEndFloor;
        ActionManager.OnStartChamber += OnStartChamber;
        ActionManager.OnEndChamber += OnEndChamber;
        ActionManager.OnChamberTimeUpdate += OnGameTimer;
        ActionManager.OnBossChangePhase += OnBossChangePhase;
        ActionManager.OnComicPlay += OnComicPlay;
        ActionManager.OnComicStop += OnComicStop;
        ActionManager.OnPreEnemySpawning += OnPreEnemySpawning;
        ActionManager.OnEnemySpawning += OnEnemySpawning;
    }

    public override void UnRegisterEvents()
    {
        ActionManager.OnEndGameController -= OnEndFloor;
        ActionManager.OnStartChamber -= OnStartChamber;
        ActionManager.OnEndChamber -= OnEndChamber;
        ActionManager.OnChamberTimeUpdate -= OnGameTimer;
        ActionManager.OnBossChangePhase -= OnBossChangePhase;
        ActionManager.OnComicPlay -= OnComicPlay;
        ActionManager.OnComicStop -= OnComicStop;
        ActionManager.OnPreEnemySpawning -= OnPreEnemySpawning;
        ActionManager.OnEnemySpawning -= OnEnemySpawning;
    }

    public void OnShopEnter() => PlayMusic(LevelMusic.CHAMBER_BLACKSMITH);
    public void OnProphetEnter() => PlayMusic(LevelMusic.CHAMBER_PROPHET);
    public void ResetFadeMusic() => _isEndWaveMusicStopped = false;

    // ---- a chamber ----

    void OnStartChamber()
    {
        // ORDER: every list takes one random draw, even a list of one track, because a resumed run repeats the draws.
        switch (GameCore.CurrentChamberController?.MapType)
        {
            case MapType.Contest: PlayOneOf(contest); break;
            case MapType.Horde: PlayOneOf(horde); break;
            case MapType.Prophet: PlayMusic(LevelMusic.CHAMBER_PROPHET); break;
            case MapType.Blacksmith: PlayMusic(LevelMusic.CHAMBER_BLACKSMITH); break;
            case MapType.Boss: PlayOneOf([GameCore.DifficultyLevel == DifficultyLevel.Ragnarok ? LevelMusic.ENEMY_BOSS_2 : LevelMusic.ENEMY_BOSS_1]); break;
            case MapType.Endless: SoundManager.GetLevelMusicManager().StartPlayList(Shuffled(endless)); break;
            case not null: PlayCombatMusic(); break;
        }

        ResetFadeMusic();
    }

    void PlayCombatMusic()
    {
        if (GameCore.PlayerData.GetCharacterConfig() is not { } character) return;
        if (character.CharacterMusic == LevelMusic.NONE) PlayOneOf(combat);
        else PlayMusic(character.CharacterMusic);
    }

    void PlayOneOf(LevelMusic[] pieces) => PlayMusic(pieces[World.Random.Range(0, pieces.Length)]);

    LevelMusic[] Shuffled(LevelMusic[] pieces)
    {
        LevelMusic[] list = [.. pieces];
        for (int i = 0; i < list.Length; i++)
        {
            int other = World.Random.Range(i, list.Length);
            (list[i], list[other]) = (list[other], list[i]);
        }

        return list;
    }

    void OnGameTimer(float left, float full)
    {
        if (_isEndWaveMusicStopped || left > MusicStopSeconds) return;
        _isEndWaveMusicStopped = true;
        if (!IsFinalFloor && !IsEndless) StopMusic();
    }

    void OnEndChamber()
    {
        var music = SoundManager.GetLevelMusicManager();
        if (IsEndless && music.HasPlayList()) music.StopPlayList();
    }

    // ---- the end of a fight ----

    void OnEndFloor()
    {
        if (GameCore.CurrentGameState == GameState.Playing) CheckWinTheGame();
    }

    void CheckWinTheGame()
    {
        bool isAlive = GameCore.Player is { isDie: false } && !GameCore.PlayerData.ResultGameData.PlayerDead;
        if (!isAlive)
        {
            SoundManager.PlaySound(Sounds.UI_GAMEPLAY_DEFEAT);
            if (IsFinalFloor) SwitchMusicAfter(LevelMusic.BOSS_FIGHT_LOSE, LoseDelay);
            else PlayMusic(LevelMusic.PLAYER_DIE);
        }
        else if (!IsFinalFloor)
        {
            SoundManager.PlaySound(Sounds.UI_GAMEPLAY_ENDWAVE);
        }
        else if (GameCore.CurrentGameController is { } fight && fight.GetTime() <= 0)
        {
            SoundManager.PlaySound(Sounds.UI_GAMEPLAY_ENDWAVE);
            SwitchMusicAfter(LevelMusic.BOSS_FIGHT_ESCAPE, EscapeDelay);
        }
        else
        {
            SoundManager.PlaySound(Sounds.UI_GAMEPLAY_VICTORY);
            SwitchMusicAfter(LevelMusic.BOSS_FIGHT_WIN, WinDelay);
        }
    }

    void SwitchMusicAfter(LevelMusic music, float delay)
    {
        StopMusic();
        PlayMusic(music, delay);
    }

    void OnBossChangePhase(EnemyPhase phase)
    {
        if (phase != EnemyPhase.PHASE_THREE) return;
        if (GameCore.DifficultyLevel == DifficultyLevel.Hell) SwitchMusicAfter(LevelMusic.ENEMY_BOSS_2, LastPhaseDelay);
        else if (GameCore.DifficultyLevel == DifficultyLevel.Ragnarok) SwitchMusicAfter(LevelMusic.ENEMY_BOSS_3, LastPhaseDelay);
    }

    void OnComicPlay() => PlayMusic(LevelMusic.UI_CUTSCENE_BOSS);
    static void OnComicStop() => SoundManager.PlaySound(Sounds.UI_SCENE_TRANSITION_IN);

    // ---- enemy spawns ----

    static void OnPreEnemySpawning(EnemyCharacterConfigSO config, Vector3 at, float delay)
    {
        if (config is { SpawnVFX.Length: > 0, EnemyType: EnemyType.MINIBOSS or EnemyType.BOSS }) SoundManager.PlaySoundAt(Sounds.SFX_ENEMY_BOSS_SUMMON, at);
    }

    static void OnEnemySpawning(Vector3 at) => SoundManager.PlaySoundAt(Sounds.SFX_GAMEPLAY_MARK_ENEMY_SPAWNING, at);
}
