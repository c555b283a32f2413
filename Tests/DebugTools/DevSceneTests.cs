using Kelvara.Core;
using Kelvara.DebugTools;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Tests;

/// <summary>Opens the developer scenes and presses their buttons.</summary>
public sealed class DevSceneTests
{
    public static TheoryData<string> Scenes => [.. DevScenes.All.Select(scene => scene.Name)];

    [Theory, MemberData(nameof(Scenes))]
    public void Every_scene_opens_and_its_buttons_work_without_an_error(string name)
    {
        using var log = Log.Record();
        using var game = new TestGame(scene: name);
        game.Run(1);
        game.Until(static () => !SceneLoader.hasInstance || !SceneLoader.Instance.IsLoading);
        game.Run(1);
        Assert.NotEqual(GameScenes.Boot, game.Scene);
        Assert.NotEqual("BlackRoom", game.Scene);

        var buttons = game.World.FindAll<ShowcasePanel>().SelectMany(panel => panel.Object.GetInChildren<Button>()).ToList();
        foreach (var button in buttons.OrderBy(button => button is DebugButton { Caption: "ReloadScene" }))
        {
            button.OnSubmit();
            game.Run(0.2);
        }

        Faults.AssertNone(log.Errors);
    }

    [Fact]
    public void The_pool_room_clears_one_pool_at_a_time()
    {
        using var game = Open("PoolRoom");
        Assert.Equal(20, CountItems());
        Click(game, "ClearPoolA");
        Assert.Equal(10, CountItems());
        game.Tap("w", "e", "e", "d");
        Assert.Equal(13, CountItems());
        game.Tap("q");
        Click(game, "SetInActive");
        Assert.Equal(1, CountItems());

        int CountItems() => game.World.FindAll<PoolItem>().Count(item => item.Object.Active);
    }

    [Fact]
    public void The_tour_leaves_one_player_who_can_walk_at_the_chosen_place()
    {
        using var game = Open("Tour");
        game.Click(game.World.FindAll<Toggle>().ElementAt(1));
        var player = Assert.Single(game.World.FindAll<PlayerCharacter>());
        Assert.Equal(18, player.Object.Position.Z, precision: 1);
        game.Keys.Press("s");
        game.Run(0.5);
        Assert.True(player.Object.Position.Z < 17);
    }

    static TestGame Open(string scene)
    {
        var game = new TestGame(scene: scene);
        game.Run(0.5);
        return game;
    }

    static void Click(TestGame game, string caption) => game.Click(game.World.FindAll<DebugButton>().First(button => button.Caption == caption));
}
