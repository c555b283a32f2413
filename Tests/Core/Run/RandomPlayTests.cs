/*
 * Plays the game unattended in two ways. A random player, repeatable by its seed, goes on for 300
 * seconds and must collect no faults; a scripted player repeats one short trip from the main menu
 * to the second floor and back, and the memory still in use afterwards is compared with that
 * before.
 */
using Kelvara.Core;
using Xunit.Abstractions;

namespace Kelvara.Tests.Core;

/// <summary>Long play through all menus and runs. <c>./play --random-players</c> plays many more seeds.</summary>
public sealed class RandomPlayTests(ITestOutputHelper output)
{
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    [InlineData(7)]
    public void Random_input_meets_no_error_and_no_dead_end(int seed)
    {
        var player = new RandomPlayer(seed);
        player.Play(seconds: 300);
        Assert.Equal("", string.Join("\n", player.Faults));
    }

    [Fact]
    public void Twenty_runs_leave_less_than_a_megabyte_each_on_the_heap()
    {
        const int WarmUpRuns = 2, Runs = 20;
        string folder = Directory.CreateTempSubdirectory("kelvara-heap-").FullName;
        using var run = ScriptedRun.Start(folder, seed: 1);
        run.Player.FightSeconds = 1;
        // What is built once and then kept would count as growth, so two trips fill it before the
        // first measurement.
        for (int i = 0; i < WarmUpRuns; i++) PlayToSecondFloorAndLeave(run);

        long before = GC.GetTotalMemory(forceFullCollection: true);
        for (int i = 0; i < Runs; i++) PlayToSecondFloorAndLeave(run);
        long growth = (GC.GetTotalMemory(forceFullCollection: true) - before) / Runs;

        Directory.Delete(folder, recursive: true);
        output.WriteLine($"The heap grew by {growth} bytes a run.");
        // Growth may be negative when the heap shrinks, so there is no real lower bound.
        Assert.InRange(growth, long.MinValue, 1_000_000);
    }

    static void PlayToSecondFloorAndLeave(ScriptedRun run)
    {
        Assert.True(run.PlayUntil(() => ScriptedRun.IsInMainMenu, seconds: 30));
        GameCore.CurrentGameMode = GameMode.Casual;
        SceneLoader.Instance.LoadScene(LoadoutScene.Name);
        Assert.True(run.PlayUntil(() =>
        {
            // The condition also acts: it runs once a frame and presses a key until the loadout
            // scene is gone.
            if (GameCore.CurrentSceneManager is SceneManagerCharSelection loadout) run.Player.Press(loadout.UI.IsShowing ? "c" : "enter");
            return GameCore is { CurrentFloor: 2, GameplaySceneManager.GameplayStage: GameplayStage.START_GAME };
        }, seconds: 120));
        Assert.True(run.LeaveToMainMenu());
    }
}
