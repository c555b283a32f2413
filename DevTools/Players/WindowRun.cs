using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The game in its real window, played from the main menu to the result of a run:
/// <c>./play --whole-run FIGHT-SECONDS OPTIONS</c>, with the options of the game itself.</summary>
static class WindowRun
{
    const float Strength = 5000;

    /// <summary>False when the run did not end or something went wrong.</summary>
    public static bool Play(int fightSeconds, string[] options)
    {
        using var log = Log.Record();
        using var host = new GameHost(RunOptions.Parse(options), Launcher.BeginLoading(), static world => GameScenes.Start(world));
        var keys = host.World.Input.Add(new(DeviceLayout.Keyboard));
        var player = new ScriptedPlayer(keys);
        bool isBlessed = false, isOver = false;
        int floor = 0;
        double end = 0;
        host.World.OnDraw += Act;
        host.Run();
        var errors = log.Errors.ToList();
        foreach (string error in errors) Terminal.Print(error);
        Terminal.Print($"{(isOver ? "The run is over" : "The run did not end")} on floor {floor}, {errors.Count} errors.");
        return isOver && errors.Count == 0;

        void Act()
        {
            if (!CoreGameManager.hasInstance || SceneLoader.Instance is not { } loader) return;
            var core = CoreGameManager.Instance;
            if (core.GameplaySceneManager is not { } run)
            {
                if (!loader.IsLoading) player.Press(core.CurrentSceneManager is SceneManagerCharSelection { UI.IsShowing: true } ? "c" : "enter");
                return;
            }

            if (!isBlessed) ScriptedPlayer.Bless(Strength);
            isBlessed = true;
            if (core.CurrentFloor != floor) Terminal.Print($"{host.World.Time.Uptime:0} s: floor {floor = core.CurrentFloor}, {run.InGameMapType}");
            if (core.CurrentGameController is { IsInGameplay: true } fight && fight.GetTime() > fightSeconds) fight.SetTime(fightSeconds);
            if (run.GameplayStage != GameplayStage.END_RUN)
            {
                player.Act();
            }
            else if (UICanvasManager.Instance.GetUI<UIGameResult>(UIKey.GameResult) is not { IsShowing: true })
            {
                player.Press("enter");
            }
            else if (!isOver)
            {
                isOver = true;
                end = host.World.Time.Uptime + 3;
            }
            if (isOver && host.World.Time.Uptime > end) host.World.Quit();
        }
    }
}
