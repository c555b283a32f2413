namespace Kelvara.Audio;

/// <summary>Plays the music: one event whose parameter selects the track. Each
/// request restarts the music, even for the track that is already playing.</summary>
public sealed class MusicEmitterManager : BaseEmitterManager
{
    public const string MUSIC_EVENT_NAME = "main_music";

    const float PlaylistSeconds = 120;    // for each piece, in game time

    LevelMusic[] playlist = [];
    int playlistIndex;
    Routine? playlistTimer;

    public enum LevelMusic
    {
        NONE = -1,
        CHAMBER_COMBAT_1 = 0,
        CHAMBER_COMBAT_2 = 1,
        CHAMBER_COMBAT_3 = 2,
        ENEMY_BOSS_1 = 3,
        ENEMY_BOSS_2 = 4,
        ENEMY_BOSS_3 = 5,
        ENEMY_MINI_BOSS = 6,
        CHAMBER_FATE_UPGRADE = 7,
        CHAMBER_BLACKSMITH = 8,
        CHAMBER_PROPHET = 9,
        CHAMBER_HORDE_1 = 10,
        CHAMBER_HORDE_2 = 11,
        CHAMBER_HORDE_3 = 12,
        CHAMBER_CONTEST_1 = 13,
        CHAMBER_CONTEST_2 = 14,
        CHAMBER_CONTEST_3 = 15,
        CHAMBER_ENDLESS = 16,
        CHAMBER_RANKING = 17,
        UI_MAIN_MENU = 18,
        UI_CUTSCENE_BOSS = 19,
        BOSS_FIGHT_WIN = 20,
        BOSS_FIGHT_LOSE = 21,
        BOSS_FIGHT_ESCAPE = 22,
        UI_CHARACTER_SELECTION = 23,
        PLAYER_DIE = 24,
        PLAYER_CHARACTER_PC001 = 25,
    }

    /// <summary>The track that was requested last.</summary>
    public LevelMusic CurrentLevelMusic { get; set; }

    static EventReference Music => SoundManager.Sounds.MUSIC_MAIN;

    public void PlayMusic(LevelMusic levelMusic)
    {
        StopPlayList();
        CurrentLevelMusic = levelMusic;
        StartEmitter(Music);
        SetState(Music, MUSIC_EVENT_NAME, (int)levelMusic);    // takes effect together with the start
    }

    public void StopMusic() => RemoveEmitter(Music, fadeOut: true);
    public void PauseMusic(bool pause) => PauseEmitter(Music, pause);

    /// <summary>Fades the piece that plays now to a share of its volume. Other sounds on the music bus stay as they are.</summary>
    public void FadeMusic(float volume, float seconds) => eventInstances.GetValueOrDefault(Music)?.FadeTo(volume, seconds);

    // ---- playlists ----

    public void StartPlayList(LevelMusic[] playlist)
    {
        this.playlist = playlist;
        playlistIndex = 0;
        StopPlayList();
        StartPlayList();
    }

    public void StartPlayList()
    {
        if (!HasPlayList()) return;
        PlayMusic(GetCurrentPlayListSong());
        if (SoundManager.hasInstance) playlistTimer = SoundManager.Instance.After(PlaylistSeconds, PlayNext);
    }

    /// <summary>Stops the playlist and keeps its position, so that it can be continued.</summary>
    public void StopPlayList()
    {
        StopMusic();
        playlistTimer?.Stop();
        playlistTimer = null;
    }

    /// <summary>Continues the playlist from the beginning of its current track.</summary>
    public void ContinuePlayList()
    {
        if (!HasPlayList()) return;
        StopPlayList();
        StartPlayList();
    }

    public bool HasPlayList() => playlist.Length > 0;
    public LevelMusic GetCurrentPlayListSong() => GetSongFromPlayListByIndex(playlistIndex);
    public int GetNextPlayListIndex() => (playlistIndex + 1) % playlist.Length;
    public LevelMusic GetSongFromPlayListByIndex(int index) => playlist[index];

    void PlayNext()
    {
        playlistIndex = GetNextPlayListIndex();
        StartPlayList();
    }
}
