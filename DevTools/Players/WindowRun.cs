using System.Threading;
using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The game in its real window, played from the main menu to the result of a run:
/// <c>./play --whole-run FIGHT-SECONDS OPTIONS</c>, with the options of the game itself. It takes as long as it needs, but fails when it gets stuck.</summary>
static class WindowRun
{
    const float Strength = 5000;
    const double LongestOnOneScreen = 180;    // in the game's seconds, so a slow machine changes nothing
    static readonly TimeSpan longestFrame = TimeSpan.FromMinutes(5);

    /// <summary>False when the run did not end or something went wrong.</summary>
    public static bool Play(int fightSeconds, string[] arguments)
    {
        var options = RunOptions.Parse(arguments) with { Seconds = float.PositiveInfinity };
        if (options.IsOffscreen) Launcher.DrawWithoutDisplay();
        using var log = Log.Record();
        using var hangWatch = new Timer(static _ => Environment.FailFast("A frame does not end."), null, longestFrame, Timeout.InfiniteTimeSpan);
        using var host = new GameHost(options, Launcher.BeginLoading(), static world => GameScenes.Start(world));
        var keys = host.World.Input.Add(new(DeviceLayout.Keyboard));
        var player = new ScriptedPlayer(keys);
        var stuckWatch = new StuckWatch(host.World);
        var places = new HashSet<string>();
        bool isBlessed = false, isOver = false;
        int floor = 0;
        double end = LongestOnOneScreen;
        host.World.OnDraw += Act;
        host.Run();
        var errors = log.Errors.ToList();
        foreach (string error in errors) Terminal.Print(error);
        Terminal.Print($"{(isOver ? "The run is over" : "The run got stuck")} ({stuckWatch.Place}), {errors.Count} errors.");
        return isOver && errors.Count == 0;

        void Act()
        {
            hangWatch.Change(longestFrame, Timeout.InfiniteTimeSpan);
            double now = host.World.Time.RealNow;
            if (now > end) host.World.Quit();
            if (isOver || !CoreGameManager.hasInstance || SceneLoader.Instance is not { } loader) return;

            // Every floor has its own screens, so the run goes on as long as there is a new one now and then.
            if (places.Add(stuckWatch.Place)) end = now + LongestOnOneScreen;
            var core = CoreGameManager.Instance;
            if (core.GameplaySceneManager is not { } run)
            {
                if (!loader.IsLoading) player.Press(core.CurrentSceneManager is SceneManagerCharSelection { UI.IsShowing: true } ? "c" : "enter");
                return;
            }

            if (!isBlessed) ScriptedPlayer.Bless(Strength);
            isBlessed = true;
            if (core.CurrentFloor != floor) Terminal.Print($"{now:0} s: floor {floor = core.CurrentFloor}, {run.InGameMapType}");
            if (core.CurrentGameController is { IsInGameplay: true } fight && fight.GetTime() > fightSeconds) fight.SetTime(fightSeconds);
            if (run.GameplayStage != GameplayStage.END_RUN)
            {
                player.Act();
            }
            else if (UICanvasManager.Instance.GetUI<UIGameResult>(UIKey.GameResult) is not { IsShowing: true })
            {
                player.Press("enter");
            }
            else
            {
                isOver = true;
                end = now + 3;
            }
        }
    }
}
