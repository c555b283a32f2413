/*
 * Tests the core manager inside the small world that TestWorld sets up, where Core is the manager
 * already running. The tests cover its being the only one, its count of play time, the run record
 * it hands out in ranked mode and its search for the first floor of a chamber kind. They change
 * the mode, the scene manager or the gameplay data on Core directly and then read the result.
 */
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Weapons;

namespace Kelvara.Tests.Core;

public class CoreGameManagerTests : TestWorld
{
    [Fact]
    public void A_second_core_manager_does_nothing_and_goes()
    {
        int ticks = 0;
        void Count() => ticks++;
        ActionManager.OnTickUpdate += Count;
        var second = World.Add(new SceneObject("Second core"));
        second.Add(new CoreGameManager
        {
            GameConfig = GameConfig,
            PlayerData = new PlayerData(),
            AbilityManager = new AbilityManager(),
            ItemCollector = new ItemCollector(),
            PauseManager = new PauseManager(),
            SaveLoadSystem = new SaveLoadSystem { Folder = "nowhere" },
        });
        // Two steps have to give two ticks. A second manager that also ticked, even once before it
        // goes, would raise the count.
        World.Step(0.01f);
        World.Step(0.01f);
        // The event is static and would keep calling Count after the test.
        ActionManager.OnTickUpdate -= Count;

        Assert.Equal(2, ticks);
        Assert.False(second.IsAlive());
        Assert.Same(Core, CoreGameManager.Instance);
    }

    [Fact]
    public void Time_in_the_background_is_no_play_time()
    {
        double before = Core.AllTimeProgressionData.TotalPlayTimeSeconds;
        Run(10);
        World.Pause(true);
        // These 60 seconds pass while paused and must not count: 10 before and 5 after make 15.
        World.Step(60);
        World.Pause(false);
        Run(5);
        // The total is brought up to date here, before it is read.
        Core.UpdatePlayTime();
        Assert.Equal(15, Core.AllTimeProgressionData.TotalPlayTimeSeconds - before, tolerance: 0.1);
    }

    [Fact]
    public void Outside_its_scene_a_ranked_run_has_no_record_to_keep()
    {
        var ofScene = Core.RunProgressionData;
        Core.CurrentGameMode = GameMode.Rank;
        Assert.NotSame(ofScene, Core.RunProgressionData);
        // While there is a scene manager, repeated reads give the same record. Without one, each
        // read makes a new record with its own id, so nothing written to it is kept.
        Assert.Same(Core.RunProgressionData, Core.RunProgressionData);
        Core.CurrentSceneManager = null;
        Assert.NotEqual(Core.RunProgressionData!.Id, Core.RunProgressionData!.Id);
    }

    [Theory]
    [InlineData(MapType.Normal, 1)]
    [InlineData(MapType.Contest, 2)]    // a weight of 0 counts as well
    [InlineData(MapType.Boss, -1)]
    public void The_first_floor_of_a_chamber_kind_is_known(MapType kind, int floor)
    {
        Core.CurrentGameplayData = new()
        {
            PathData = new ChamberPathDataSO
            {
                FloorData =
                [
                    new() { Chambers = new Dictionary<MapType, int> { [MapType.Normal] = 100 } },
                    new() { Chambers = new Dictionary<MapType, int> { [MapType.Normal] = 1, [MapType.Contest] = 0 } },
                ],
            },
            NormalScenes = ["Any"],
            FloorConfigs = new FloorConfigSetSO { Fallback = new NormalFloorConfig(), Configs = [] },
        };
        // The search goes by the keys of each floor and not by their weights, and gives -1 when no
        // floor has the kind.
        Assert.Equal(floor, Core.GetMapTypeFloor(kind));
    }
}
