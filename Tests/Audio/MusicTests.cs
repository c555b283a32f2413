using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Enemies;
using LevelMusic = Kelvara.Audio.MusicEmitterManager.LevelMusic;

namespace Kelvara.Tests.Audio;

public sealed class MusicTests : SoundWorld
{
    readonly GameplaySoundEventListener listener;

    public MusicTests()
    {
        listener = World.Add(new SceneObject("Sounds")).Add(new GameplaySoundEventListener());
        World.Step(0.01f);
    }

    protected override PlayerCharacterConfigSO Character => base.Character with { CharacterMusic = LevelMusic.PLAYER_CHARACTER_PC001 };

    [Theory]
    [InlineData(MapType.Normal, DifficultyLevel.Normal, "PLAYER_CHARACTER_PC001")]
    [InlineData(MapType.MiniBoss, DifficultyLevel.Normal, "PLAYER_CHARACTER_PC001")]
    [InlineData(MapType.Contest, DifficultyLevel.Normal, "CHAMBER_CONTEST_")]
    [InlineData(MapType.Horde, DifficultyLevel.Hell, "CHAMBER_HORDE_")]
    [InlineData(MapType.Prophet, DifficultyLevel.Normal, "CHAMBER_PROPHET")]
    [InlineData(MapType.Blacksmith, DifficultyLevel.Normal, "CHAMBER_BLACKSMITH")]
    [InlineData(MapType.Boss, DifficultyLevel.Hell, "ENEMY_BOSS_1")]
    [InlineData(MapType.Boss, DifficultyLevel.Ragnarok, "ENEMY_BOSS_2")]
    public void A_chamber_has_its_music_from_the_first_note(MapType kind, DifficultyLevel difficulty, string music)
    {
        Core.DifficultyLevel = difficulty;
        Enter(kind);
        Hear(() => ActionManager.OnStartChamber?.Invoke());
        Assert.StartsWith(music, Recorder.Music);
        Assert.Single(Recorder.Heard);
    }

    [Theory]
    [InlineData(3, false, 9f, "UI_GAMEPLAY_ENDWAVE", "")]
    [InlineData(3, true, 9f, "UI_GAMEPLAY_DEFEAT", "PLAYER_DIE")]
    [InlineData(12, true, 9f, "UI_GAMEPLAY_DEFEAT", "BOSS_FIGHT_LOSE")]
    [InlineData(12, false, 9f, "UI_GAMEPLAY_VICTORY", "BOSS_FIGHT_WIN")]
    [InlineData(12, false, 0f, "UI_GAMEPLAY_ENDWAVE", "BOSS_FIGHT_ESCAPE")]
    public void The_end_of_a_fight_is_told_by_a_cue_and_then_by_music(int floor, bool isDead, float left, string cue, string music)
    {
        Core.CurrentFloor = floor;
        Enter(MapType.Normal);
        Core.CurrentGameController!.SetTime((int)left);
        PlayerData.ResultGameData.PlayerDead = isDead;
        Assert.StartsWith(cue, Hear(() => ActionManager.OnEndGameController?.Invoke()));
        Run(7);
        Assert.Equal(music, Recorder.Music);
    }

    [Fact]
    public void An_endless_chamber_changes_its_piece_every_two_minutes_of_play()
    {
        Enter(MapType.Endless);
        Hear(() => ActionManager.OnStartChamber?.Invoke());
        World.Time.Scale = 0;
        Run(130);
        World.Time.Scale = 1;
        Assert.Single(Recorder.Heard);
        Run(601);
        string[] pieces = Recorder.Music.Split(", ");
        Assert.Equal((6, 5, pieces[0]), (pieces.Length, pieces.Distinct().Count(), pieces[5]));
    }

    [Theory]
    [InlineData(DifficultyLevel.Normal, "")]
    [InlineData(DifficultyLevel.Hell, "ENEMY_BOSS_2")]
    [InlineData(DifficultyLevel.Ragnarok, "ENEMY_BOSS_3")]
    public void The_last_phase_of_the_boss_brings_new_music_after_a_silence(DifficultyLevel difficulty, string music)
    {
        Core.DifficultyLevel = difficulty;
        Hear(() => ActionManager.OnBossChangePhase?.Invoke(EnemyPhase.PHASE_THREE));
        Run(1.4);
        Assert.Empty(Recorder.Music);
        Run(0.2);
        Assert.Equal(music, Recorder.Music);
    }

    [Theory]
    [InlineData(MapType.Normal, "PLAYER_CHARACTER_PC001, ENEMY_MINI_BOSS, PLAYER_CHARACTER_PC001")]
    [InlineData(MapType.MiniBoss, "PLAYER_CHARACTER_PC001")]
    public void A_guardian_among_others_brings_its_own_music_for_its_life(MapType kind, string music)
    {
        Enter(kind);
        var guardian = World.Add(EnemyTemplates.Build(new SpicySpiderConfigSO())).Require<EnemyCharacter>();
        foreach (var happens in new Action[]
        {
            () => ActionManager.OnStartChamber?.Invoke(),
            () => ActionManager.OnEnemySpawned?.Invoke(guardian),
            () => ActionManager.OnKillEnemy?.Invoke(new(Player), guardian),
        })
        {
            happens();
            World.Step(0.02f);
        }

        Assert.Equal(music, Recorder.Music);
        Assert.Contains("SFX_ENEMY_DEATH, SFX_BOSS_DEFEAT_SPICY_SPIDER", Recorder.Names);
    }

    [Fact]
    public void A_guardian_that_outlived_one_fight_leaves_the_music_of_the_next_alone()
    {
        var guardian = World.Add(EnemyTemplates.Build(new SpicySpiderConfigSO())).Require<EnemyCharacter>();
        foreach (var kind in (MapType[])[MapType.Normal, MapType.MiniBoss])
        {
            Enter(kind);
            ActionManager.OnStartChamber?.Invoke();
            guardian.Object.Active = true;
            ActionManager.OnEnemySpawned?.Invoke(guardian);
            World.Step(0.02f);
            if (kind == MapType.Normal) guardian.Object.Active = false;    // the time is over, and it returns to its pool
        }

        Assert.DoesNotContain("MUSIC", Hear(() => ActionManager.OnKillEnemy?.Invoke(new(Player), guardian)));
    }

    [Fact]
    public void Of_two_delayed_pieces_only_the_later_plays_and_its_listener_takes_it_along()
    {
        listener.PlayMusic(LevelMusic.BOSS_FIGHT_WIN, 2);
        Run(1);
        listener.PlayMusic(LevelMusic.PLAYER_DIE, 2);
        Run(2.1);
        Assert.Equal("PLAYER_DIE", Recorder.Music);
        listener.PlayMusic(LevelMusic.BOSS_FIGHT_WIN, 1);
        listener.Object.Destroy();
        Run(2);
        Assert.Equal("PLAYER_DIE", Recorder.Music);
    }

    [Fact]
    public void Music_ends_with_the_time_unless_it_is_the_last_floor()
    {
        foreach (var (floor, isPlaying) in new[] { (3, false), (12, true) })
        {
            Core.CurrentFloor = floor;
            Enter(MapType.Normal);
            ActionManager.OnStartChamber?.Invoke();
            World.Step(0.02f);
            ActionManager.OnChamberTimeUpdate?.Invoke(0.4f, 60);
            Assert.Equal(isPlaying, World.Sound.Playing[^1].State == PlaybackState.Playing);
        }
    }

    [Fact]
    public void Two_enemies_are_announced_by_sound_where_they_come()
    {
        var boss = new EnigmaConfigSO { EnemyType = EnemyType.MINIBOSS, SpawnVFX = "smoke" };
        Vector3 at = new(3, 0, 4);
        Assert.Equal("SFX_ENEMY_BOSS_SUMMON", Hear(() => ActionManager.OnPreEnemySpawning?.Invoke(boss, at, 1)));
        Assert.Equal(at, Recorder.Heard[0].At);
        Assert.Empty(Hear(() => ActionManager.OnPreEnemySpawning?.Invoke(boss with { EnemyType = EnemyType.ELITE }, at, 1)));
        Assert.Equal("SFX_GAMEPLAY_MARK_ENEMY_SPAWNING", Hear(() => ActionManager.OnEnemySpawning?.Invoke(at)));
    }
}
