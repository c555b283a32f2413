using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>The achievements that lifetime statistics have earned: for players who began without the platform.</summary>
public static class EarnedAchievements
{
    static readonly (string Id, AchievementType Achievement)[] bosses =
    [
        ("MUSP_BOSS_001", AchievementType.ACH_KILL_SURTR), ("MUSP_MINIBOSS_001", AchievementType.ACH_KILL_CHILI_SPIRIT),
        ("MUSP_MINIBOSS_002", AchievementType.ACH_KILL_SPICY_SPIDER),
    ];

    static readonly (string Id, AchievementType Achievement)[] characters =
    [
        ("PC001", AchievementType.ACH_WIN_RUN_MIDGUARIAN), ("PC002", AchievementType.ACH_WIN_RUN_VALKYRIAN),
        ("PC003", AchievementType.ACH_WIN_RUN_MIMIR_FOLLOWER), ("PC004", AchievementType.ACH_WIN_RUN_VORUNDR),
        ("PC005", AchievementType.ACH_WIN_RUN_NORN_WEAVER), ("PC006", AchievementType.ACH_WIN_RUN_SPECTRAL_WARDEN),
        ("PC007", AchievementType.ACH_WIN_RUN_ETERNAL_KEEPER), ("PC011", AchievementType.ACH_WIN_RUN_PC011),
        ("PC013", AchievementType.ACH_WIN_RUN_PC013), ("PC015", AchievementType.ACH_WIN_RUN_PC015),
        ("PC016", AchievementType.ACH_WIN_RUN_PC016), ("PC018", AchievementType.ACH_WIN_RUN_PC018),
    ];

    static readonly (string Id, AchievementType Achievement)[] weapons =
    [
        ("W001", AchievementType.ACH_WIN_USING_WEAPON_WARHAMMER), ("W002", AchievementType.ACH_WIN_USING_WEAPON_ELEMENTAL_SPEAR),
        ("W003", AchievementType.ACH_WIN_USING_WEAPON_W003), ("W004", AchievementType.ACH_WIN_USING_WEAPON_W004),
        ("W008", AchievementType.ACH_WIN_USING_WEAPON_BOW_AND_ARROW), ("W011", AchievementType.ACH_WIN_USING_WEAPON_YGGDRAZILL_STICK),
        ("W015", AchievementType.ACH_WIN_USING_WEAPON_RUNARS_VEX),
    ];

    static readonly (string Id, AchievementType Achievement)[] difficulties =
    [
        (DifficultyConfig.GenerateId(DifficultyLevel.Normal), AchievementType.ACH_WIN_DIFFICULTY_NORMAL),
        (DifficultyConfig.GenerateId(DifficultyLevel.Hard), AchievementType.ACH_WIN_DIFFICULTY_HARD),
        (DifficultyConfig.GenerateId(DifficultyLevel.Hell), AchievementType.ACH_WIN_DIFFICULTY_HELL),
        (DifficultyConfig.GenerateId(DifficultyLevel.Ragnarok), AchievementType.ACH_WIN_DIFFICULTY_RAGNAROK),
    ];

    public static IEnumerable<AchievementType> Of(AllTimeProgressionData data)
    {
        (bool IsEarned, AchievementType Achievement)[] marks =
        [
            (data.HighestLevelReached >= 5, AchievementType.ACH_REACH_LEVEL_5),
            (data.HighestLevelReached >= 10, AchievementType.ACH_REACH_LEVEL_10),
            (data.HighestLevelReached >= 15, AchievementType.ACH_REACH_LEVEL_15),
            (data.HighestLevelReached >= 20, AchievementType.ACH_REACH_LEVEL_20),
            (Highest(CharacterStatType.MAX_HP) >= 100, AchievementType.ACH_REACH_MAX_HEALTH_100),
            (Highest(CharacterStatType.MOVEMENT_SPEED) >= 100, AchievementType.ACH_REACH_MOVE_SPEED_100),
            (Highest(CharacterStatType.ATTACK_SPEED) >= 300, AchievementType.ACH_REACH_ATTACK_SPEED_300),
            (data.LowestDamageTaken == 0, AchievementType.ACH_WIN_RUN_WITH_NO_DAMAGE),
            (data.TotalTrapDeaths >= 1, AchievementType.ACH_DIE_FROM_TRAP),
            (data.EndlessHighestSurvivalTime >= 300, AchievementType.ACH_ENDLESS_SURVIVE_5_MINUTE),
            (data.EndlessHighestSurvivalTime >= 600, AchievementType.ACH_ENDLESS_SURVIVE_10_MINUTE),
            (data.EndlessHighestSurvivalTime >= 900, AchievementType.ACH_ENDLESS_SURVIVE_15_MINUTE),
            (data.EndlessHighestEnemiesKilled >= 200, AchievementType.ACH_ENDLESS_ENEMY_KILLED_200),
            (data.HasDancedAsSpectralWarden, AchievementType.ACH_SPECTRAL_WARDEN_DANCE),
        ];
        return marks.Where(m => m.IsEarned).Select(m => m.Achievement)
            .Concat(Among(bosses, data.KilledBossIds))
            .Concat(Among(characters, data.WinCharacterIds.Values.SelectMany(ids => ids)))
            .Concat(Among(weapons, data.WinWeaponIds.Values.SelectMany(ids => ids)))
            .Concat(Among(difficulties, data.WinDifficultyIds));

        float Highest(CharacterStatType stat) => data.HighestStats.GetValueOrDefault(stat);
    }

    static IEnumerable<AchievementType> Among((string Id, AchievementType Achievement)[] table, IEnumerable<string> ids)
    {
        var earned = ids.ToHashSet();
        return table.Where(entry => earned.Contains(entry.Id)).Select(entry => entry.Achievement);
    }
}
