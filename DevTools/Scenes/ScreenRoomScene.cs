using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Opens any screen of the game, filled with the data of a late run.</summary>
public static class ScreenRoomScene
{
    public static void Build(Scene scene) => Build(scene, static () =>
    {
        var menu = new UIScreenRoom();
        UICanvasManager.Instance.AddSceneScreen(menu);
        menu.Show();
    });

    /// <summary>Opens a new screen every four seconds, so that screenshots at that interval capture each one.</summary>
    public static void BuildTour(Scene scene) => Build(scene, static () => UICanvasManager.Instance.Run(Tour()));

    /// <summary>Builds the room, fills a late run and then calls <paramref name="start"/>.</summary>
    internal static void Build(Scene scene, Action start)
    {
        GrowthRoomScene.BuildRoom(scene);
        scene.Add(new SceneObject("Daily pack") { new DailyRewardManager() });
        var canvas = UICanvasManager.Build(ScreenTable.Registry);
        canvas.Object.Add(new ScreenRoomStart(start));
        scene.Add(canvas.Object);
    }

    static IEnumerator<Wait> Tour()
    {
        var time = World.Current.Time;
        for (int i = 0; i < ScreenPreview.All.Count; i++)
        {
            yield return Wait.Until(() => time.RealNow >= 4 * (i + 1) - ScreenPreview.Seconds);
            ScreenPreview.All[i].Open();
            yield return Wait.RealSeconds(ScreenPreview.Seconds + 0.1f);
            GameCore.PauseManager.Resume();
            UICanvasManager.Instance.GetUI<UIGameplayInfo>(UIKey.GameplayInfo)?.Hide();
            yield return Wait.For(UICanvasManager.Instance.HideAllRoutine());
        }
    }
}

sealed class ScreenRoomStart(Action start) : Component
{
    protected override void OnStart()
    {
        UICanvasManager.Instance.Activate();
        var saves = GameCore.SaveLoadSystem;
        if (saves.IsSaveExist()) saves.LoadGame();
        else saves.CreateNewSave();
        GrowthRoomScene.FillLateRun();
        start();
    }
}

/// <summary>A menu with a button for each screen.</summary>
sealed class UIScreenRoom : UIBehaviourInputAction
{
    readonly Element menu;

    public UIScreenRoom()
    {
        TextButton[] choices = [.. ScreenPreview.All.Select(static stop => new TextButton(stop.Name, stop.Open))];
        First = choices[0];
        Add(menu = Grid(3, 500, 72, 12, choices).Pin(Centre));
    }

    protected override void EnableUIAction()
    {
        menu.Visible = true;
        base.EnableUIAction();
    }

    /// <summary>Hides the menu while the screen that it opened has the focus.</summary>
    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        menu.Visible = false;
    }
}
