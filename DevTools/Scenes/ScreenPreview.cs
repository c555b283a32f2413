using Kelvara.Core;
using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Opens one screen with sample data from the growth room's run. The name is a text's id.</summary>
/// <param name="Key">None for a screen that belongs to a scene.</param>
public sealed record ScreenPreview(string Name, UIKey? Key, Action Open)
{
    /// <summary>The time that the slowest screen needs to open and finish its animation.</summary>
    public const float Seconds = 3;

    const int MapFloor = 7;

    /// <summary>Names it in file names and test reports.</summary>
    public string Title => Key?.ToString() ?? Name;

    public static IReadOnlyList<ScreenPreview> All { get; } =
    [
        For<UIGameplay>("chamber.normal", UIKey.Gameplay, static hud => hud.Show()),
        For<UIGameplayInfo>("general.details", UIKey.GameplayInfo, static header => header.Show()),
        For<UIChamberSelection>("chamber.normal", UIKey.ChamberSelection, static map =>
        {
            GameCore.CurrentGameplayData = GameCore.GameConfig.GetDifficultyConfig(DifficultyLevel.Normal).GameplayData!.Value;
            map.GenerateNewPathUI(GameCore.CurrentGameplayData.PathData.Value);
            var run = GameCore.RunProgressionData!;
            run.SelectedChamber.Clear();
            var node = map.GeneratedPath[0][0];
            for (GameCore.CurrentFloor = 0; GameCore.CurrentFloor < MapFloor; GameCore.CurrentFloor++)
            {
                run.SelectedChamber.Add(node.ToDTO());
                node = node.GetOutAdjacentNode().MaxBy(static next => next.GetOutAdjacentNode().Count())!;
            }
            map.Bind(run);
            map.Show();
        }),
        For<UIItemFound>("general.itemFound", UIKey.ItemFound, static found =>
        {
            foreach (string id in (string[])["T3003", "T5001", "T4024"]) found.AddItemFound(id);
            GameCore.PlayerData.CurrentTreasureBox = 3;
            found.Show();
        }),
        For<UILevelUpFate>("general.levelUpFate", UIKey.LevelUpFate, static fates =>
        {
            GameCore.PlayerData.CurrentLevelUp = 2;
            fates.Show();
        }),
        For<UIShop>("general.shop", UIKey.Shop, static shop => shop.Show()),
        For<UIBlacksmith>("general.blacksmith", UIKey.Blacksmith, static smith =>
        {
            smith.IsNotShowAugment = false;
            smith.OnClickedContinue += smith.Hide;
            smith.Show();
        }),
        For<UIProphet>("general.prophet", UIKey.Prophet, static prophet =>
        {
            prophet.OnDialogEnd += prophet.SkipSpeech;
            prophet.OnClickClaimRewardButton += prophet.Hide;
            prophet.Show();
        }),
        For<UIStatBooster>("general.statBooster", UIKey.StatBooster, static booster =>
        {
            GameCore.PlayerData.SetAbilityToBoostStat(true, 3);
            booster.Show();
        }),
        For<UIGodAndFateInfoPanel>("general.godsAndFates", UIKey.GodAndFateInfoPanel, static gods => gods.Show()),
        new(
            "general.paused",
            UIKey.PauseMenu,
            static () => UICanvasManager.Instance.EnsureUI<UIGameplay>(UIKey.Gameplay, static hud => hud?.Show(GameCore.PauseManager.Pause))),
        For<UIGameEnd>("general.gameOver", UIKey.GameEnd, static end =>
        {
            end.ShowGameOver();
            end.ReviveUI(500, null, null);
        }),
        For<UIGameEnd>("enemy.MUSP_BOSS_001", UIKey.GameEnd, static end => end.ShowBossDefeated("enemy.MUSP_BOSS_001")),
        For<UIGameProgress>("general.newRecord", UIKey.GameProgress, static progress =>
        {
            GameCore.CurrentGameMode = GameMode.Rank;
            progress.ClearData();
            ActionManager.OnNewRecord?.Invoke(new(RankType.Kill, 900, 1234));
            progress.Show();
        }),
        For<UIGameProgress>("general.unlockedContent", UIKey.GameProgress, static progress =>
        {
            GameCore.AllTimeProgressionData.TotalDashes = 600;
            GameCore.AllTimeProgressionData.HighestCoinsReceived = 600;
            progress.ClearData();
            progress.Bind(GameCore.UnlockedContentData);
            progress.Show();
        }),
        For<UIGameResult>("general.totalPlayTime", UIKey.GameResult, static result =>
        {
            result.SetGameResult(default);
            result.Show();
        }),
        For<UIGameResult>("general.giveUp", UIKey.GameResult, static result =>
        {
            result.SetGameResult(new() { IsFailed = true });
            result.Show();
        }),
        For<UIDifficultySelection>("menu.difficulty", UIKey.DifficultySelection, static difficulties => difficulties.Show()),
        For<UIOptionMenu>("general.options", UIKey.OptionMenu, static options => options.Show()),
        For<UIKelvaraCodex>("general.codex", UIKey.KelvaraCodex, static codex => codex.Show()),
        For<UIGameShop>("menu.shop", UIKey.GameShop, static shop => shop.Show()),
        For<UIConfirmationPopup>("general.notice", UIKey.ConfirmationPopup, static popup =>
        {
            popup.SetMessage("general.notice", "general.newGame_caution");
            popup.ShowDontShowAgainToggle(3);
            popup.Show();
        }),
        new("general.noData", Key: null, static () => RankingPreview.Open(rows: 0)),
        new("ranked.yourBest", Key: null, static () => RankingPreview.Open(rows: 2)),
        new("ranked.title", Key: null, static () => RankingPreview.Open(rows: 50)),
        new("ranked.nameForm_title", Key: null, RankingPreview.OpenNameForm),
        new("ranked.chooseFlag", Key: null, RankingPreview.OpenFlagPicker),
        For<UISceneLoading>("general.loading", UIKey.SceneLoading, static loading =>
        {
            loading.SetLoadingType(UISceneLoading.LoadingType.Main);
            loading.Show();
            loading.UpdateProgression(0.6f, "");
        }),
    ];

    static ScreenPreview For<T>(string name, UIKey key, Action<T> open) where T : class =>
        new(name, key, () => UICanvasManager.Instance.EnsureUI<T>(key, screen => { if (screen != null) open(screen); }));
}
