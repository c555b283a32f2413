namespace Kelvara.Audio;

/// <summary>Plays the music that fits the scene and the chamber.</summary>
public sealed class MusicEmitterManager : Component
{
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
}
