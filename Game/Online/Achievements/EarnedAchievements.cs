using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>Brings the save and the game service into step at start-up: this catches up on unlocks that were missed during play.</summary>
public static class EarnedAchievements
{
    static GameServiceManager Service => GameServiceManager.Instance;

    /// <summary>Copies the won difficulties from the service into the save, then unlocks what the save has earned.
    /// It waits for the service's achievements, which usually arrive when the main menu is already open.</summary>
    public static IEnumerator<Wait> Synchronise()
    {
        if (!Service.AreAchievementsReady) yield return Wait.Until(static () => Service.AreAchievementsReady);
        var core = CoreGameManager.Instance;
        bool hasNews = false;
        foreach (var (level, achievement) in AchievementTables.Difficulties)
        {
            yield return Wait.For(Service.IsAchievementUnlocked(achievement, isUnlocked =>
            {
                if (isUnlocked) hasNews |= core.AllTimeProgressionData.WinDifficultyIds.Add(DifficultyConfig.GenerateId(level));
            }));
        }

        if (hasNews) core.SaveLoadSystem.SaveGame(false);
        foreach (var achievement in Of(core.AllTimeProgressionData)) Service.UnlockAchievement(achievement);
    }

    /// <summary>The achievements that these lifetime statistics have earned.</summary>
    public static List<AchievementType> Of(AllTimeProgressionData data)
    {
        List<AchievementType> earned =
        [
            .. Among(AchievementTables.Levels, level => data.HighestLevelReached >= level),
            .. AchievementTables.Stats.Where(stat => data.HighestStats.GetValueOrDefault(stat.Key) >= stat.Value.AtLeast)
                .Select(stat => stat.Value.Achievement),
            .. Among(AchievementTables.Bosses, data.KilledBossIds.Contains),
            .. Among(AchievementTables.Characters, id => HasWon(data.WinCharacterIds, id)),
            .. Among(AchievementTables.Weapons, id => HasWon(data.WinWeaponIds, id)),
            .. Among(AchievementTables.Difficulties, level => data.WinDifficultyIds.Contains(DifficultyConfig.GenerateId(level))),
        ];
        if (data.LowestDamageTaken == 0) earned.Add(AchievementType.ACH_WIN_RUN_WITH_NO_DAMAGE);
        if (data.TotalTrapDeaths > 0) earned.Add(AchievementType.ACH_DIE_FROM_TRAP);
        earned.AddRange(Among(AchievementTables.EndlessSeconds, seconds => data.EndlessHighestSurvivalTime >= seconds));
        if (data.EndlessHighestEnemiesKilled >= AchievementTables.EndlessKills) earned.Add(AchievementType.ACH_ENDLESS_ENEMY_KILLED_200);
        if (data.HasDancedAsSpectralWarden) earned.Add(AchievementType.ACH_SPECTRAL_WARDEN_DANCE);
        return earned;
    }

    static bool HasWon(Dictionary<string, HashSet<string>> winsByDifficulty, string id) => winsByDifficulty.Values.Any(ids => ids?.Contains(id) == true);

    static IEnumerable<AchievementType> Among<TKey>(Dictionary<TKey, AchievementType> table, Func<TKey, bool> isEarned) where TKey : notnull =>
        table.Where(entry => isEarned(entry.Key)).Select(entry => entry.Value);
}
