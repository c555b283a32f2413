using Kelvara.Core;
using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The ranking screen with a made-up leaderboard, on its own stage in the place of whatever the scene shows.</summary>
static class RankingPreview
{
    static readonly (string Name, string Flag)[] players =
    [
        ("Ragnhild Ægir", "no"), ("Ярослав", "ua"), ("さくらもち", "jp"), ("WWWWWWWWWWWWWWW", "us"), ("สมชายใจดี", "th"), ("अर्जुन सिंह", "in"),
        ("大家得道", "cn"), ("강건 가객", "kr"), ("မောင်မောင်", "mm"), ("Nguyễn Đức", "vn"), ("Jörg Weiß", "de"), ("João Conceição", "br"),
        ("Çağrı Işık", "tr"), ("Řehoř Čížek", "cz"), ("Begoña", "es"), ("Œdipe Roi", "fr"), ("Thandiwe", "za"),
    ];

    static readonly string[] platforms = ["WindowsPlayer", "LinuxPlayer", "Android", "OSXPlayer", "XboxOne"];

    /// <param name="rows">How many runs the board lists. The second one is the player's own.</param>
    public static UIRanking Open(int rows)
    {
        var core = CoreGameManager.Instance;
        var save = core.SaveLoadSystem.GetCurrentGameData();
        (save.PlayerName, save.NationalFlag) = players[1];
        core.GeneralData.IsShownRankedInfo = true;
        GameDataCenter.leaderboardData = MakeBoard(rows);

        var others = World.Current.FindAll<ChamberView>().Select(view => view.Object).ToList();
        foreach (var chamber in others) chamber.Active = false;
        var (stage, places) = RankingScene.BuildStage();
        World.Current.Add(stage);

        var screen = new UIRanking(places);
        UICanvasManager.Instance.AddSceneScreen(screen);
        screen.OnHide += () =>
        {
            stage.Destroy();
            screen.Object.Destroy();
            foreach (var chamber in others) chamber.Active = true;
        };
        screen.Show();
        return screen;
    }

    public static void OpenNameForm() => Open(LeaderboardFetcher.MAX_TOP_LIST).PlayerNameInput.Show();

    public static void OpenFlagPicker()
    {
        var form = Open(LeaderboardFetcher.MAX_TOP_LIST).PlayerNameInput;
        form.Show();
        form.FlagSelector.PreSelectFlag("br");
        form.FlagSelector.Show();
    }

    static LeaderboardData MakeBoard(int rows)
    {
        var board = LeaderboardData.Empty();
        var runs = Enumerable.Range(0, rows).Select(MakeRun).ToList();
        board.totalRecords = rows;
        foreach (var category in LeaderboardData.Categories)
        {
            board.Top(category).AddRange(runs.OrderByDescending(run => run.Score(category)));
            board.myBest!.Of(category) = runs.ElementAtOrDefault(1);
        }
        return board;
    }

    static RankingData MakeRun(int place) => new()
    {
        matchId = $"run {place}",
        playerUid = $"{(place + 7) * 0x3D4D51CB2F6B3:x16}",
        playerName = players[place % players.Length].Name,
        nationalFlag = players[place % players.Length].Flag,
        platform = platforms[place % platforms.Length],
        character = Pick(GameDataCenter.CharacterConfigDatabase.GetAll(), place * 5),
        weapon = Pick(GameDataCenter.WeaponConfigDatabase.GetAll(), place),
        godTrail = Pick(GameDataCenter.GodsTrailsConfigDatabase.GetAll(), place * 3),
        endlessTime = 3900.37f / (1 + place * 0.31f),
        enemiesKill = 2000 + (place + 3) * 7919 % 21000,
        damageReceived = 900.6f + (place + 5) * 4177 % 9000,
        totalGold = 3000 + (place + 2) * 30011 % 140000,
    };

    static string Pick<T>(List<T> configs, int index) where T : Asset => configs[index % configs.Count].Id;
}
