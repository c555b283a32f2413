using Kelvara.Enemies;

namespace Kelvara.Core;

/// <summary>Shows designers how a realm grows from floor to floor. The game itself never asks.</summary>
public static class DesignCurve
{
    public enum GraphType { FloorTime = 0, SpawnTime = 1, EnemyPerFloor = 2, CoinPerFloor = 3, ExpPerFloor = 4, CpPerFloor = 5 }

    /// <summary>One value for each recipe that belongs to a floor; it holds until the next one. The last two are what a coin and an experience orb are worth on average.</summary>
    public static List<(int Floor, float Value)> Build(GameplayDataConfigSO realm, GraphType type, CoinsDropChanceConfig drops, float coinValue, float expValue)
    {
        var curve = new List<(int, float)>();
        for (int i = 0; i < realm.BaseFloorConfigs.Count; i++)
        {
            var floor = realm.BaseFloorConfigs[i];
            if (floor.Floor == -1) continue;
            float coinChance = Math.Clamp((drops.BaseChance - drops.DecreaseRate * i) / 100, 0, 1);
            curve.Add((floor.Floor, type switch
            {
                GraphType.FloorTime => floor.FloorTime,
                GraphType.SpawnTime => floor.SpawnTime,
                GraphType.EnemyPerFloor => PerFloor(floor, _ => 1),
                GraphType.CoinPerFloor => coinChance * coinValue * PerFloor(floor, enemy => enemy.CoinDropAmount),
                GraphType.ExpPerFloor => expValue * PerFloor(floor, enemy => enemy.ExpDropAmount),
                _ => PerFloor(floor, enemy => GetCombatPower(enemy, floor.Floor)),
            }));
        }

        return curve;
    }

    /// <summary>The sum over an average wave, times the waves that a chamber sees.</summary>
    static float PerFloor(BaseFloorConfig floor, Func<EnemyCharacterConfigSO, float> value)
    {
        var waves = floor.GetAllPreset();
        float sum = waves.SelectMany(wave => wave.Value.PresetEnemyDatas).Sum(line => value(line.EnemyConfigSo) * line.Amount);
        return sum / waves.Count * (floor.FloorTime / floor.SpawnTime);
    }

    static float GetCombatPower(EnemyCharacterConfigSO enemy, int floor) =>
        enemy.CharacterStats.Sum(stat => GetWeight(stat.statType) * stat.baseValue) +
        enemy.EnemyGrowths.Sum(stat => GetWeight(stat.statType) * stat.baseValue) * (floor - enemy.StartGrowth);

    static float GetWeight(CharacterStatType type) => type switch
    {
        CharacterStatType.MOVEMENT_SPEED => 1,
        CharacterStatType.ATTACK_DELAY => 100,
        CharacterStatType.PHYSICAL_DAMAGE => 3,
        CharacterStatType.ARMOR => 2,
        CharacterStatType.MAX_HP => 0.2f,
        _ => 0,
    };
}
