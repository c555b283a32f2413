using Kelvara.Core;
using static Kelvara.Online.AchievementType;

namespace Kelvara.Online;

/// <summary>Which achievement belongs to which content or mark. The rules during play and those at start-up both read these tables.</summary>
static class AchievementTables
{
    public const int EndlessKills = 200;

    public static readonly Dictionary<string, AchievementType> Characters = new()
    {
        ["PC001"] = ACH_WIN_RUN_MIDGUARIAN,
        ["PC002"] = ACH_WIN_RUN_VALKYRIAN,
        ["PC003"] = ACH_WIN_RUN_MIMIR_FOLLOWER,
        ["PC004"] = ACH_WIN_RUN_VORUNDR,
        ["PC005"] = ACH_WIN_RUN_NORN_WEAVER,
        ["PC006"] = ACH_WIN_RUN_SPECTRAL_WARDEN,
        ["PC007"] = ACH_WIN_RUN_ETERNAL_KEEPER,
        ["PC011"] = ACH_WIN_RUN_PC011,
        ["PC013"] = ACH_WIN_RUN_PC013,
        ["PC015"] = ACH_WIN_RUN_PC015,
        ["PC016"] = ACH_WIN_RUN_PC016,
        ["PC018"] = ACH_WIN_RUN_PC018,
    };

    public static readonly Dictionary<string, AchievementType> Weapons = new()
    {
        ["W001"] = ACH_WIN_USING_WEAPON_WARHAMMER,
        ["W002"] = ACH_WIN_USING_WEAPON_ELEMENTAL_SPEAR,
        ["W003"] = ACH_WIN_USING_WEAPON_W003,
        ["W004"] = ACH_WIN_USING_WEAPON_W004,
        ["W008"] = ACH_WIN_USING_WEAPON_BOW_AND_ARROW,
        ["W011"] = ACH_WIN_USING_WEAPON_YGGDRAZILL_STICK,
        ["W015"] = ACH_WIN_USING_WEAPON_RUNARS_VEX,
    };

    public static readonly Dictionary<DifficultyLevel, AchievementType> Difficulties = new()
    {
        [DifficultyLevel.Normal] = ACH_WIN_DIFFICULTY_NORMAL,
        [DifficultyLevel.Hard] = ACH_WIN_DIFFICULTY_HARD,
        [DifficultyLevel.Hell] = ACH_WIN_DIFFICULTY_HELL,
        [DifficultyLevel.Ragnarok] = ACH_WIN_DIFFICULTY_RAGNAROK,
    };

    public static readonly Dictionary<string, AchievementType> Bosses = new()
    {
        ["MUSP_BOSS_001"] = ACH_KILL_SURTR,
        ["MUSP_MINIBOSS_001"] = ACH_KILL_CHILI_SPIRIT,
        ["MUSP_MINIBOSS_002"] = ACH_KILL_SPICY_SPIDER,
    };

    public static readonly Dictionary<int, AchievementType> Levels = new()
    {
        [5] = ACH_REACH_LEVEL_5,
        [10] = ACH_REACH_LEVEL_10,
        [15] = ACH_REACH_LEVEL_15,
        [20] = ACH_REACH_LEVEL_20,
    };

    public static readonly Dictionary<int, AchievementType> EndlessSeconds = new()
    {
        [300] = ACH_ENDLESS_SURVIVE_5_MINUTE,
        [600] = ACH_ENDLESS_SURVIVE_10_MINUTE,
        [900] = ACH_ENDLESS_SURVIVE_15_MINUTE,
    };

    public static readonly Dictionary<CharacterStatType, (float AtLeast, AchievementType Achievement)> Stats = new()
    {
        [CharacterStatType.MAX_HP] = (100, ACH_REACH_MAX_HEALTH_100),
        [CharacterStatType.MOVEMENT_SPEED] = (100, ACH_REACH_MOVE_SPEED_100),
        [CharacterStatType.ATTACK_SPEED] = (300, ACH_REACH_ATTACK_SPEED_300),
    };
}
