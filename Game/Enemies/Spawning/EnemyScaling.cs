using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>Scales an enemy's stats by floor, difficulty, time in an endless run, and the player's enemy-related stats.</summary>
static class EnemyScaling
{
    public static void UpdateStatFloor(this EnemyCharacter enemy, EnemyCharacterConfigSO configSO)
    {
        int floors = Math.Max(0, GameCore.CurrentFloor - configSO.StartGrowth);
        for (int i = 0; i < configSO.EnemyGrowths.Count; i++)
        {
            var growth = configSO.EnemyGrowths[i];
            enemy.SetStatValue(growth.statType, enemy.GetFinalStatValue(growth.statType) + floors * growth.baseValue);
        }
    }

    public static void ApplyDifficultyStat(this EnemyCharacter enemy, DifficultyLevel level)
    {
        var (health, damage, speed) = GetFactors(level, enemy.GetEnemyType());
        Scale(enemy, CharacterStatType.MAX_HP, health);
        Scale(enemy, CharacterStatType.PHYSICAL_DAMAGE, damage);
        Scale(enemy, CharacterStatType.MOVEMENT_SPEED, speed);
    }

    public static (float Health, float Damage, float Speed) GetFactors(DifficultyLevel level, EnemyType type) => (level, type) switch
    {
        (DifficultyLevel.Normal, _) => (1, 0.8f, 1),
        (DifficultyLevel.Hard, _) => (1.8f, 1.12f, 1.1f),
        (DifficultyLevel.Hell, EnemyType.BOSS) => (10.4f, 1.2f, 1.2f),
        (DifficultyLevel.Hell, _) => (2.6f, 1.2f, 1.2f),
        (DifficultyLevel.Ragnarok, EnemyType.MINIBOSS) => (3, 1, 1.4f),
        (DifficultyLevel.Ragnarok, EnemyType.BOSS) => (16, 1.4f, 1.4f),
        (DifficultyLevel.Ragnarok, _) => (4, 1.6f, 1.4f),
        _ => (1, 1, 1),
    };

    public static void ApplyEndlessStat(this EnemyCharacter enemy)
    {
        var core = CoreGameManager.Instance;
        if (core.CurrentGameController is not { } chamber || core.RunProgressionData is not { IsEndless: true }) return;
        var (health, damage) = GetEndlessFactors(chamber.GetEndlessGameTime(), chamber.GetEndlessWave());
        Scale(enemy, CharacterStatType.MAX_HP, health);
        Scale(enemy, CharacterStatType.PHYSICAL_DAMAGE, damage);
    }

    /// <summary>Returns the health and damage multipliers of an endless run. Both
    /// grow per wave, and health also jumps every 5, 10, 30 and 60 minutes.</summary>
    public static (float Health, float Damage) GetEndlessFactors(float seconds, int wave)
    {
        float leaps = 1 + 0.3f * MathF.Floor(seconds / 300) + 0.6f * MathF.Floor(seconds / 600) + MathF.Floor(seconds / 1800) + 7 * MathF.Floor(seconds / 3600);
        float late = 1 + 0.2f * (wave / 600) + 0.1f * (wave / 1800) + 0.4f * (wave / 3600);
        return ((1 + 0.2f * wave) * leaps, 1 + 0.035f * wave * late);
    }

    public static void ModifyStatWithPlayerCharacterStat(this EnemyCharacter enemy, PlayerCharacter? player)
    {
        if (!player.IsAlive()) return;
        Modify(enemy, CharacterStatType.MAX_HP, player, CharacterStatType.ENEMY_HEALTH);
        Modify(enemy, CharacterStatType.MOVEMENT_SPEED, player, CharacterStatType.ENEMY_SPEED);
    }

    static void Modify(EnemyCharacter enemy, CharacterStatType type, PlayerCharacter player, CharacterStatType by) =>
        enemy.SetStatValue(type, player.CalculateResultValueFromCurrentStat(by, enemy.GetFinalStatValue(type)));

    static void Scale(EnemyCharacter enemy, CharacterStatType type, float factor) => enemy.SetStatValue(type, enemy.GetFinalStatValue(type) * factor);
}
