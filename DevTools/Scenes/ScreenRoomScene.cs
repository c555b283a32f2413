using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Every screen of the game at hand, in a run that has come far.</summary>
public static class ScreenRoomScene
{
    public static void Build(Scene scene) => Build(scene, static () =>
    {
        var menu = new UIScreenRoom();
        UICanvasManager.Instance.AddSceneScreen(menu);
        menu.Show();
    });

    /// <summary>Opens them one after another: a picture every four seconds has each of them.</summary>
    public static void BuildTour(Scene scene) => Build(scene, static () => UICanvasManager.Instance.Run(Tour()));

    static void Build(Scene scene, Action start)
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
            CoreGameManager.Instance.PauseManager.Resume();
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
        var saves = CoreGameManager.Instance.SaveLoadSystem;
        if (saves.IsSaveExist()) saves.LoadGame();
        else saves.CreateNewSave();
        GrowthRoomScene.FillLateRun();
        start();
    }
}

/// <summary>A button for each screen.</summary>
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

    /// <summary>Out of the picture of what it has opened.</summary>
    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        menu.Visible = false;
    }
}
