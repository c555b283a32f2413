using System.Globalization;
using System.Text;
using Kelvara.Enemies;

namespace Kelvara.Core;

/// <summary>Reports how a realm's enemies and rewards grow from floor to floor. It is a tool for designers and is not used in play.</summary>
public static class DesignCurve
{
    public enum GraphType { FloorTime = 0, SpawnTime = 1, EnemyPerFloor = 2, CoinPerFloor = 3, ExpPerFloor = 4, CpPerFloor = 5 }

    const float AveragePickup = 2;    // a coin or an experience shard is worth 1 to 3

    /// <summary>Returns a text table of all curves for all realms, floor by floor.</summary>
    public static string Describe()
    {
        var text = new StringBuilder();
        var types = Enum.GetValues<GraphType>();
        foreach (var realm in GameDataCenter.Assets.All<GameplayDataConfigSO>())
        {
            text.Append($"{realm.Id,-18}").AppendJoin("", types.Select(type => $"{type,14}")).Append('\n');
            var curves = types.Select(type => CheckGraph(realm, type)).ToList();
            for (int i = 0; i < curves[0].Count; i++)
            {
                text.Append($"{curves[0][i].Floor,-18}")
                    .AppendJoin("", curves.Select(curve => string.Format(CultureInfo.InvariantCulture, "{0,14:0.0}", curve[i].Value))).Append('\n');
            }
        }

        return text.ToString();
    }

    /// <summary>Returns one value for each floor config that has a floor number.</summary>
    public static List<(int Floor, float Value)> CheckGraph(GameplayDataConfigSO realm, GraphType type)
    {
        var drops = GameDataCenter.GameConfig.CoinsDropChanceConfig;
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
                GraphType.CoinPerFloor => coinChance * AveragePickup * PerFloor(floor, enemy => enemy.CoinDropAmount),
                GraphType.ExpPerFloor => AveragePickup * PerFloor(floor, enemy => enemy.ExpDropAmount),
                _ => PerFloor(floor, enemy => GetCombatPower(enemy, floor.Floor)),
            }));
        }

        return curve;
    }

    /// <summary>Returns the value summed over an average wave, multiplied by the number of waves in the chamber.</summary>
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
