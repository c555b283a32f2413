using Kelvara.Core;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Detects dead ends: something that should change stays the same for too long, whatever is pressed.</summary>
sealed class StuckWatch(World world)
{
    const double LongestLoad = 30, LongestGap = 5, LongestOnOneScreen = 150, LongestWithoutProgress = 180;

    readonly Stopwatch load = new(), gap = new(), screen = new(), progress = new();

    static bool IsPaused => GameCore.PauseManager.IsPaused;
    static string? Focus => UICanvasManager.Instance.Canvas.Events.Scope?.GetType().Name;

    /// <summary>Where the player is, for a report.</summary>
    public string Place =>
        $"{world.Scenes.Active.Name}, floor {GameCore.CurrentFloor}, {GameCore.GameplaySceneManager?.GameplayStage}, focus on {Focus ?? "nothing"}"
        + $"{(IsPaused ? ", paused" : "")}{(SceneLoader.Instance.IsLoading ? ", loading" : "")}";

    /// <summary>Call it after each frame. Returns a description of the dead end, or null.</summary>
    public string? FindFault()
    {
        if (!CoreGameManager.hasInstance || !SceneLoader.hasInstance) return null;
        if (world.Scenes.Active.Name == SceneLoader.Instance.handleTimeoutSceneName) return "A load stalled.";

        float seconds = world.Time.RealDelta;
        bool isLoading = SceneLoader.Instance.IsLoading;
        bool isFrozen = world.Time.Scale == 0 && Focus == null && !isLoading && world.HasFocus;
        var run = (world.Scenes.Active, GameCore.CurrentFloor, GameCore.GameplaySceneManager?.GameplayStage,
            GameCore.CurrentGameController?.GetTime(), GameCore.PlayerData.CurrentLevelUp);

        if (load.Lasts(isLoading, seconds) > LongestLoad && isLoading) return "A load does not end.";
        if (gap.Lasts(isFrozen, seconds) > LongestGap && isFrozen) return "Time stands still and no screen takes input.";
        if (screen.Lasts((run, Focus), seconds) > LongestOnOneScreen) return "No input leaves this screen.";

        // Opening and closing the pause menu is no progress in a run.
        bool isPlaying = GameCore.GameplaySceneManager is { GameplayStage: not GameplayStage.END_RUN } && !IsPaused;
        return progress.Lasts(run, isPlaying ? seconds : 0) > LongestWithoutProgress ? "The run does not go on." : null;
    }

    /// <summary>Measures how long a state has stayed the same.</summary>
    sealed class Stopwatch
    {
        object? state;
        double seconds;

        public double Lasts(object now, float passed)
        {
            seconds = now.Equals(state) ? seconds + passed : 0;
            state = now;
            return seconds;
        }
    }
}
