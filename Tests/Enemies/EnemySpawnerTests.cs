using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Tests.Enemies;

public class EnemySpawnerTests : Arena
{
    [Fact]
    public void Waves_are_announced_and_stop_at_the_cap()
    {
        Spawner.ExecuteSpawningStrategy(MapSpawnType.GROUP);
        Run(1.7);
        Assert.Equal(0, Spawner.CountEnemyActive);
        Run(0.4);
        Assert.Equal(5, Spawner.CountEnemyActive);
        Assert.All(Spawner.GetEnemyCharacterObjectsActive(), e => Assert.InRange(Maths.FlatDistance(e.Object.Position, Player.Object.Position), 0, 32));

        Bounded.Until(() => Spawner.CountEnemyActive >= Core.GameConfig.EnemyMaxPerFloor, () => Spawn(Dog, new(20, 0, 5)));
        int full = Spawner.CountEnemyActive;
        Spawner.ExecuteSpawningStrategy(MapSpawnType.GROUP);
        Run(2.5);
        Assert.Equal(full, Spawner.CountEnemyActive);
    }

    [Fact]
    public void Points_fill_in_order_and_the_rest_stands_round_the_player()
    {
        Spawner.bossSpawnPoints = [.. Enumerable.Range(0, 4).Select(i => World.Add(new SceneObject("Point") { LocalPosition = new(25, 0, i * 4) }))];
        var wave = Wave((Dog, 2), (Enigma, 2), (Behemoth, 2));
        var now = Spawner.SpawnOnPoint(wave, spawnDelay: 0);
        Assert.Equal([0, 4, 8, 12], now.Take(4).Select(e => e.Object.Position.Z));
        Assert.Equal([Dog, Dog, Enigma, Enigma, Behemoth, Behemoth], now.Select(e => e.enemyId));

        Assert.Empty(Spawner.SpawnOnPoint(wave, spawnDelay: 6));
        Run(5.9);
        Assert.Equal(6, Spawner.CountEnemyActive);
        Run(0.2);
        Assert.Equal(12, Spawner.CountEnemyActive);
    }

    [Fact]
    public void A_missing_wave_costs_a_log_line()
    {
        using var log = Log.Record();
        Chamber.Floor = new BossFloorConfig();
        Spawner.SpawnBoss();
        Spawner.ExecuteSpawningStrategy(MapSpawnType.GROUP);
        Run(7);
        Assert.Equal((1, 0), (log.Errors.Count(), Spawner.CountEnemyActive));
    }

    [Theory]
    [InlineData(MapType.Normal, 2, 2)]
    [InlineData(MapType.Contest, 0, 2)]
    public void The_dead_pay_for_every_started_unit(MapType map, int coins, int shards)
    {
        Chamber.Kind = map;
        var enemy = Spawner.SpawnObject(Kind(Dog) with { CoinDropAmount = 2, ExpDropAmount = 1.5f, ItemDropRate = 0, ConsumableDropRate = 0 }, new(20, 0, 0))!;
        Hit(enemy, 1000);
        Run(0.45);
        Assert.Empty(Pickups<BaseItemInteraction>());
        Run(0.3);
        Assert.Equal((coins, shards), (Pickups<CoinInteraction>().Length, Pickups<ExpInteraction>().Length));
    }

    [Theory]
    [InlineData(EnemyType.MINIBOSS, DifficultyLevel.Normal, true)]
    [InlineData(EnemyType.MINIBOSS, DifficultyLevel.Hard, false)]
    [InlineData(EnemyType.BOSS, DifficultyLevel.Hard, true)]
    public void The_last_boss_ends_the_chamber(EnemyType type, DifficultyLevel level, bool ends)
    {
        Core.DifficultyLevel = level;
        Core.CurrentFloor = Core.MaxFloor;
        var boss = Spawner.SpawnObject(Kind(Dog) with { EnemyType = type }, new(20, 0, 0))!;
        Hit(boss, 1e6f);
        Assert.Equal(ends, Chamber.End is { EndWhenBossDefeated: true } report && report.BossCharacter == boss);
        Run(1);
        Assert.Equal(ends ? 0 : 1, Pickups<RedBoxItemInteraction>().Length);
    }

    [Fact]
    public void Marks_on_enemies_go_with_the_chamber()
    {
        var marks = Spawner.GetEnemyCharacterAnimationController();
        var enemy = Spawn(Dog, new(10, 0, 0));
        marks.AddEnemyCondition(enemy);
        Assert.True(marks.Condition(enemy));
        Spawner.SetEnemyInactive(force: true);
        Assert.False(marks.Condition(enemy));
    }

    [Fact]
    public void Lists_of_enemies_survive_the_death_of_their_members()
    {
        for (int i = 0; i < 5; i++) Spawn(Dog, new(10, 0, i));
        foreach (var enemy in Spawner.GetEnemyAroundPlayer(50)) Hit(enemy, 1000);
        Assert.Equal(0, Spawner.CountEnemyActive);
        Assert.Null(Spawner.GetRandomEnemy(count: 3));
        Assert.Null(Spawner.GetRandomEnemy());
    }
}
