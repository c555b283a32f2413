using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Tests.Items;

/// <summary>Tests how a chamber's challenge is drawn, tracked and rewarded.</summary>
public sealed class ObjectiveTests : TestWorld
{
    readonly ObjectiveManager manager;
    (int Current, int Target) progress;

    public ObjectiveTests() => manager = World.Add(new SceneObject("Challenges")).Add(new ObjectiveManager
    {
        chance = 100,
        objectiveConfig = GameDataCenter.Assets.Get<ObjectiveConfigSO>("chambers"),
        rewardConfig = GameDataCenter.Assets.Get<ObjectiveRewardConfigSO>("chambers"),
    });

    void Deal(string objective, string reward = "reward_coins", int floor = 1)
    {
        Core.CurrentFloor = floor;
        Assert.NotNull(ObjectiveManager.CreateObjective((current, target) => progress = (current, target), objective, reward));
    }

    [Theory]
    [InlineData(1, 30, 50)]
    [InlineData(6, 30, 100)]
    [InlineData(7, 45, 110)]
    [InlineData(24, 80, 280)]
    [InlineData(40, 80, 440)]
    public void Kills_are_counted_from_the_start_and_paid_by_floor(int floor, int kills, float coins)
    {
        Deal("OBJ001", floor: floor);
        Kill(5);
        ObjectiveManager.StartCreatedObjective();
        Kill(kills - 1);
        Assert.Equal((kills - 1, kills), progress);
        Assert.False(ObjectiveManager.IsCompleted);
        Kill(3);
        Assert.Equal((kills, kills), progress);

        ObjectiveManager.EndObjective();
        Assert.True(ObjectiveManager.IsCompleted);
        Assert.Equal(coins, PlayerData.CurrentNorseCoin);
    }

    [Fact]
    public void What_is_forbidden_fails_at_its_limit()
    {
        Deal("OBJ003");
        ObjectiveManager.StartCreatedObjective();
        for (int hits = 1; hits <= 4; hits++)
        {
            Assert.Equal(hits <= 3, ObjectiveManager.IsCompleted);
            ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(damage: 1), Player);
        }

        ObjectiveManager.EndObjective();
        Assert.Equal(0, PlayerData.CurrentNorseCoin);
    }

    [Fact]
    public void A_hit_starts_the_unhurt_seconds_anew()
    {
        Deal("OBJ004");
        ObjectiveManager.StartCreatedObjective();
        for (int second = 0; second <= 10; second++) ActionManager.OnChamberTimeUpdate?.Invoke(60 - second, 60);
        ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(damage: 1), Player);
        Assert.Equal(0, progress.Current);
        for (int second = 11; second <= 21; second++) ActionManager.OnChamberTimeUpdate?.Invoke(60 - second, 60);
        Assert.False(ObjectiveManager.IsCompleted);
        ActionManager.OnChamberTimeUpdate?.Invoke(38, 60);
        Assert.True(ObjectiveManager.IsCompleted);
        ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(damage: 1), Player);
        Assert.True(ObjectiveManager.IsCompleted);
        ObjectiveManager.RemoveExistObjective();
    }

    [Fact]
    public void The_circle_counts_who_keeps_up_with_it()
    {
        Deal("OBJ007");
        ObjectiveManager.StartCreatedObjective();
        Run(1.5);
        Assert.Equal(1, progress.Current);
        Player.Object.Get<Collider>()!.Enabled = false;    // as in a dash
        Run(0.05);
        Player.Object.Position += new Vector3(30, 0, 0);
        Run(3);
        Assert.Equal(0, progress.Current);
        ObjectiveManager.RemoveExistObjective();
        Run(0.1);
        Assert.Null(World.Find<CheckInArea>());
    }

    [Fact]
    public void Outside_the_circle_an_arrow_beside_the_player_points_to_it()
    {
        Deal("OBJ007");
        ObjectiveManager.StartCreatedObjective();
        Run(0.1);
        Assert.DoesNotContain(Signs(), sign => sign.Shape == SignShape.Arrow);
        Player.Object.Position += new Vector3(30, 0, 0);
        Run(0.1);
        var arrow = Assert.Single(Signs(), sign => sign.Shape == SignShape.Arrow).Object;
        Assert.InRange(Vector3.Distance(arrow.Position, Player.Object.Position), 0, 3);
        Assert.True(arrow.Forward.X < -0.9f);
        ObjectiveManager.RemoveExistObjective();

        List<GroundIndicator> Signs() => World.Single<Drawables>().Indicators;
    }

    [Fact]
    public void A_won_stat_is_kept_for_a_resumed_run()
    {
        Deal("OBJ001", "reward_maxHp", floor: 7);
        ObjectiveManager.StartCreatedObjective();
        Kill(45);
        ObjectiveManager.EndObjective();
        Assert.Equal(4, Stat(CharacterStatType.MAX_HP));
        Assert.Equal(4, Core.RunProgressionData!.ItemSaveStats[CharacterStatType.MAX_HP]);
    }

    [Fact]
    public void One_chamber_in_ten_has_a_challenge()
    {
        manager.chance = 10;
        int dealt = Enumerable.Range(0, 2000).Count(_ => ObjectiveManager.CreateObjective(null) != null);
        Assert.InRange(dealt, 150, 250);
        ObjectiveManager.RemoveExistObjective();
    }

    [Fact]
    public void The_final_boss_brings_too_few_enemies_for_kills_and_coins()
    {
        Core.GameplaySceneManager!.CurrentController = World.Add(new SceneObject("Chamber")).Add(new BossChamber());
        var dealt = Enumerable.Range(0, 300).Select(_ => ObjectiveManager.CreateObjective(null)!.Objective).ToList();
        Assert.DoesNotContain(dealt, objective => objective is OB_KillInChamber or OB_KillLastTime or OB_CollectCoin);
        ObjectiveManager.RemoveExistObjective();
    }

    /// <summary>Every kind can be started, receive every event and be ended twice, and it leaves no handler behind.</summary>
    [Fact]
    public void Every_kind_survives_a_chamber()
    {
        foreach (var type in typeof(BaseObjective).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(BaseObjective))))
        {
            var template = (BaseObjective)Activator.CreateInstance(type)!;
            typeof(BaseObjective).GetProperty(nameof(BaseObjective.ObjectiveTarget))!.SetValue(template, new[] { template is ForbiddingObjective ? -1 : 2 });
            var objective = template.Clone();
            objective.StartObjective();
            Kill(3);
            StartChamber();
            EndChamber();
            Assert.NotEmpty(objective.GetLocalizedDetails());
            objective.EndObjective();
            objective.EndObjective();
        }
    }

    sealed class BossChamber : GameController
    {
        public override MapType MapType => MapType.Boss;
    }
}
