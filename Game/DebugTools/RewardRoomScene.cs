using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>Opens each screen between two fights, and those at the end of a run, in a run that has come far.</summary>
public static class RewardRoomScene
{
    public static void Build(Scene scene)
    {
        GrowthRoomScene.BuildRoom(scene);
        var canvas = UICanvasManager.Build(ScreenTable.Registry);
        canvas.Object.Add(new RewardRoomStart());
        scene.Add(canvas.Object);
    }
}

sealed class RewardRoomStart : Component
{
    protected override void OnStart()
    {
        UICanvasManager.Instance.Activate();
        GrowthRoomScene.FillRun();
        var menu = new UIRewardRoom();
        UICanvasManager.Instance.AddSceneScreen(menu);
        menu.Show();
    }
}

/// <summary>One button for each of them, in the order in which a run shows them.</summary>
sealed class UIRewardRoom : UIBehaviourInputAction
{
    public UIRewardRoom()
    {
        TextButton[] choices =
        [
            Choice<UIShop>("general.shop", UIKey.Shop, static shop => shop.Show()),
            Choice<UIBlacksmith>("general.blacksmith", UIKey.Blacksmith, static smith =>
            {
                smith.OnClickedContinue += smith.Hide;
                smith.Show();
            }),
        ];
        First = choices[0];
        Add(new Backdrop(0.3f), Grid(2, 480, 72, 16, choices).Pin(Centre));
    }


    static TextButton Choice<T>(string key, UIKey screen, Action<T> open) where T : class =>
        new(key, () => UICanvasManager.Instance.EnsureUI<T>(screen, found => { if (found != null) open(found); }));
}
