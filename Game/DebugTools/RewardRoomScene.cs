/*
 * Builds a room with the help of GrowthRoomScene and puts a menu over it, from which the screens
 * of a run can be opened one at a time. RewardRoomStart prepares a save and the run's data before
 * the menu appears. A menu entry names a screen by type and key, and its callback sets the data
 * which that screen is to show before showing it.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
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
        var saves = CoreGameManager.Instance.SaveLoadSystem;
        // A save has to be in place before FillRun, so an existing one is loaded and otherwise a
        // new one is created.
        if (saves.IsSaveExist()) saves.LoadGame();
        else saves.CreateNewSave();
        GrowthRoomScene.FillRun();
        var menu = new UIRewardRoom();
        // The menu has no key in the registry, so it is handed to the manager directly.
        UICanvasManager.Instance.AddSceneScreen(menu);
        menu.Show();
    }
}

/// <summary>One button for each of them, in the order in which a run shows them.</summary>
sealed class UIRewardRoom : UIBehaviourInputAction
{
    /// <summary>
    /// Kept so that the menu can be hidden while another screen has the input.
    /// </summary>
    readonly Element menu;

    public UIRewardRoom()
    {
        TextButton[] choices =
        [
            Choice<UIItemFound>("general.itemFound", UIKey.ItemFound, static found =>
            {
                // The items are queued and the box is set before Show, so the screen opens with
                // three finds.
                foreach (string id in (string[])["T3003", "T5001", "T4024"]) found.AddItemFound(id);
                PlayerData.CurrentTreasureBox = 3;
                found.Show();
            }),
            Choice<UILevelUpFate>("general.levelUpFate", UIKey.LevelUpFate, static fates =>
            {
                PlayerData.CurrentLevelUp = 2;
                fates.Show();
            }),
            Choice<UIShop>("general.shop", UIKey.Shop, static shop => shop.Show()),
            Choice<UIBlacksmith>("general.blacksmith", UIKey.Blacksmith, static smith =>
            {
                // Ties the continue event to Hide, so that pressing the button closes the screen
                // without a run going on behind it.
                smith.OnClickedContinue += smith.Hide;
                smith.Show();
            }),
            Choice<UIProphet>("general.prophet", UIKey.Prophet, static prophet =>
            {
                prophet.OnClickClaimRewardButton += prophet.Hide;
                prophet.Show();
            }),
            Choice<UIStatBooster>("general.statBooster", UIKey.StatBooster, static booster =>
            {
                PlayerData.SetAbilityToBoostStat(true, 3);
                booster.Show();
            }),
            Choice<UIGameEnd>("general.gameOver", UIKey.GameEnd, static end =>
            {
                // Adds the offer to revive on top of the game over screen. Both callbacks are
                // null, so nothing is attached to the answer.
                end.ShowGameOver();
                end.ReviveUI(500, null, null);
            }),
            Choice<UIGameEnd>("general.defeated", UIKey.GameEnd, static end => end.ShowBossDefeated("enemy.MUSP_BOSS_001")),
            Choice<UIGameProgress>("general.newRecord", UIKey.GameProgress, static progress =>
            {
                // The mode is set and old data is cleared before the record is reported through
                // the event. Clearing afterwards could wipe what a listener has just stored.
                CoreGameManager.Instance.CurrentGameMode = GameMode.Rank;
                progress.ClearData();
                ActionManager.OnNewRecord?.Invoke(new(RankType.Kill, 900, 1234));
                progress.Show();
            }),
            Choice<UIGameResult>("general.totalPlayTime", UIKey.GameResult, static result =>
            {
                result.SetGameResult(default);
                result.Show();
            }),
            Choice<UIGameResult>("general.giveUp", UIKey.GameResult, static result =>
            {
                // The same screen as in the entry before, with the failed flag set to show the
                // other outcome.
                result.SetGameResult(new() { IsFailed = true });
                result.Show();
            }),
        ];
        First = choices[0];
        Add(menu = Grid(2, 560, 72, 12, choices).Pin(Centre));
    }

    protected override void EnableUIAction()
    {
        // Shown before the base call here and hidden after it in DisableUIAction, so the base
        // class works on a visible menu both times.
        menu.Visible = true;
        base.EnableUIAction();
    }

    /// <summary>Out of the picture of what it has opened.</summary>
    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        menu.Visible = false;
    }

    static PlayerData PlayerData => CoreGameManager.Instance.PlayerData;

    /// <summary>
    /// Makes a button that asks the manager for the screen and hands it to the callback. T must be
    /// the type registered under the key; when the manager delivers null, the press has no effect.
    /// </summary>
    static TextButton Choice<T>(string key, UIKey screen, Action<T> open) where T : class =>
        new(key, () => UICanvasManager.Instance.EnsureUI<T>(screen, found => { if (found != null) open(found); }));
}
