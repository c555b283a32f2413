using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Ui;
using static Kelvara.Tests.RankedGame;

namespace Kelvara.Tests.Ui;

public class RankingScreenTests
{
    [Theory]
    [InlineData("Ragnhild Ægir", null)]
    [InlineData("Weiß Ñ ğ Ярл", null)]
    [InlineData("FifteenLetters1", null)]
    [InlineData("Good sh1t", null)]
    [InlineData("SixteenLetters12", "general.msg_wrongNameLength")]
    [InlineData("Ulf", "general.msg_wrongNameLength")]
    [InlineData("", "general.msg_whiteSpace")]
    [InlineData("Two  spaces", "general.msg_whiteSpace")]
    [InlineData("Trailing ", "general.msg_whiteSpace")]
    [InlineData("snake_case", "general.msg_notAllowCharacter")]
    [InlineData("SHIT happens", "general.msg_inappropriateWords")]
    public void A_name_fails_with_the_first_rule_that_it_breaks(string name, string? message)
    {
        bool isValid = UIPlayerNameInput.BuildValidator(isFlagChosen: () => true).IsValidateInput(name, out var rule);
        Assert.Equal(message, isValid ? null : UIPlayerNameInput.MessageOf(rule));
    }

    [Theory]
    [InlineData("Ulf", ' ', true)]
    [InlineData("Ulf ", ' ', false)]
    [InlineData("shh11", 't', false)]
    public void A_single_character_is_judged_after_the_filters(string text, char added, bool isAccepted) =>
        Assert.Equal(isAccepted ? added : '\0', UIPlayerNameInput.BuildValidator(() => false).ValidateChar(text, text.Length, added));

    [Theory]
    [InlineData(new float[0], 1000, 500, 1000)]
    [InlineData(new float[] { 800, 600, 400, 200 }, 1000, 100, 1000)]
    [InlineData(new float[] { 800, 600, 400, 200 }, 1000, 500, 625)]
    [InlineData(new float[] { 800, 600, 400, 200 }, 100, 850, 51)]
    [InlineData(new float[] { 1000, 600 }, 1000, 1000, 1)]
    public void A_rank_outside_the_list_is_estimated_from_the_ladder(float[] ladder, int total, int kills, int rank)
    {
        var board = LeaderboardData.Empty();
        board.totalRecords = total;
        board.stats = new() { kills = [.. ladder] };
        board.topKills = [new() { matchId = "best", enemiesKill = 1000 }];
        Assert.Equal(rank, RankingUtility.RankOf(new() { matchId = "mine", enemiesKill = kills }, board, RankType.Kill));
    }

    [Fact]
    public void A_listed_run_has_the_place_where_it_is_listed()
    {
        var board = LeaderboardData.Empty();
        board.topKills = [.. Enumerable.Range(0, 50).Select(static i => new RankingData { matchId = $"{i}", enemiesKill = 100 - i })];
        Assert.Equal((1, 50), (RankingUtility.RankOf(board.topKills[0], board, RankType.Kill), RankingUtility.RankOf(board.topKills[49], board, RankType.Kill)));
    }

    [Theory]
    [InlineData("2025-03-01T10:15:00Z", "2025-03-01 ( 10:15  UTC )")]
    [InlineData("2025-03-01T10:15:00+07:00", "2025-03-01 ( 10:15  UTC )")]
    [InlineData("yesterday", "")]
    public void The_time_of_the_data_is_shown_in_its_own_clock(string stamp, string shown) => Assert.Equal(shown, UIRankCategory.FormatTimestamp(stamp));

    [Fact]
    public void A_new_player_gets_from_the_rules_into_the_loadout_with_only_a_gamepad()
    {
        using var game = StartNew(server: null);
        var form = game.Board.PlayerNameInput;
        Save.AllTimeProgressionData.WinDifficultyIds.Clear();
        Assert.False(form.IsShowing);    // it waits for the rules to be closed
        Bounded.Until(() => Save.GeneralData.IsShownRankedInfo, () => game.PressPad("buttonSouth"), atMost: 2);
        Assert.True(form.IsShowing);

        game.Push(0, -1);
        for (int i = 0; i < 4; i++) game.PressPad("buttonSouth");
        game.PressPad("select");
        Assert.True(form.IsShowing);    // no flag yet
        game.Push(0, 1);
        game.Push(0, 1);
        game.PressPad("buttonSouth");
        game.Push(1, 0);
        game.PressPad("buttonSouth");
        game.PressPad("select");
        game.PressPad("select");
        Assert.Matches("^[A-Z][a-z]{3}$", Save.PlayerName);
        Assert.Equal("ae", Save.NationalFlag);

        game.PressPad("select");
        Assert.True(game.World.Find<UIConfirmationPopup>() is { IsShowing: true });    // still locked
        game.PressPad("buttonSouth");
        Save.AllTimeProgressionData.WinDifficultyIds.Add(DifficultyConfig.GenerateId(DifficultyLevel.Normal));
        game.PressPad("select");
        game.Arrive("CharacterSelection");
        Assert.Equal(GameMode.Rank, CoreGameManager.Instance.CurrentGameMode);
    }

    [Fact]
    public void A_second_rename_has_to_wait_fifteen_days()
    {
        using var game = StartNew(server: null);
        game.Press("general.confirm");
        game.EnterName("Astrid", flag: "no");

        Save.LastNameChangeUtcTicks -= TimeSpan.FromMinutes(1).Ticks;
        game.Press("ranked.changeName");
        Assert.Contains(game.World.FindAll<Text>(), text => text.Value.StartsWith("14d 23h 5"));
        game.EnterName("Freydis");
        Assert.Equal("Astrid", Save.PlayerName);

        Save.LastNameChangeUtcTicks -= TimeSpan.FromDays(15).Ticks;
        game.Press("ranked.changeName");
        game.EnterName("Freydis");
        Assert.Equal(("Freydis", "no"), (Save.PlayerName, Save.NationalFlag));
    }

    [Fact]
    public void A_rename_to_the_default_name_is_refused()
    {
        using var game = StartNew(server: null);
        game.Press("general.confirm");
        game.EnterName("Astrid", flag: "no");
        Save.LastNameChangeUtcTicks = 0;

        game.Press("ranked.changeName");
        game.EnterName(Kelvara.Persistence.GameData.DefaultPlayerName);

        Assert.False(game.Board.RequiresPlayerIdentitySetup());
        Assert.Contains(game.World.FindAll<Text>(), text => text.Value == LocalizeManager.Get("general.msg_invalidName"));
    }

    [Fact]
    public void A_player_without_a_name_is_unknown_in_the_selected_language()
    {
        using var ui = new TestUi(config: GameDataCenter.GameConfig);
        var row = ui.Show(new UILeaderBoardList());
        LocalizeManager.ChangeLanguage("de");
        row.SetMyName();
        string shown = row.PlayerName;
        LocalizeManager.ChangeLanguage("en");
        Assert.Equal("Namenloser Wikinger", shown);
    }

    [Fact]
    public void Whatever_a_server_puts_into_a_row_is_shown_as_plain_text()
    {
        const string Name = "<size=900%>Big\uFFFC";
        using var game = StartNew(server: null);
        using var log = Log.Record();
        GameDataCenter.leaderboardData!.topDamageReceived.Add(
            new() { playerName = Name + "\n", playerUid = "<b>", nationalFlag = "../>", character = "PC999", damageReceived = 1234.6f });

        game.Board.Categories.OnSubmitCategory(game.Board.Categories.Tabs[(int)RankType.TakeDamage]);
        game.Run(0.1);

        var texts = game.World.FindAll<Text>().ToList();
        var names = texts.FindAll(text => text.Value == Name);
        Assert.Equal(2, names.Count);    // the row and the podium
        var markup = new TextMarkup();
        foreach (var text in names.Append(texts.Single(text => text.Value == "#<b>")))
        {
            markup.Parse(text.Value, text.Style, size: 20);
            Assert.Equal(text.Value.TrimEnd('\uFFFC'), markup.Characters.ToString());
        }
        Assert.Equal(["1,235", "1,234"], texts.Select(text => text.Value).Where(value => value.StartsWith("1,23")));
        Faults.AssertNone(log.Errors);
    }

    [Fact]
    public void The_board_in_memory_shows_at_once_and_scrolls_by_arrow_keys_and_stick()
    {
        using var ui = new TestUi(ScreenTable.Registry, config: GameDataCenter.GameConfig);
        var screen = RankingPreview.Open(rows: 50);
        var list = screen.LeaderBoard.Object.GetInChildren<ScrollView>().Single();
        ui.Run(0.5f);
        Assert.Equal("2", screen.TopScore.BestRow.RankText);

        ui.Keys.Press("downArrow");
        ui.Run(1);
        ui.Keys.Release("downArrow");
        ui.Run(1);
        Assert.InRange(list.Position, 0.2f, 0.8f);

        ui.Pad.Set("rightStick", Vector2.UnitY);
        ui.Run(2);
        Assert.Equal(1, list.Position);
    }

    [Fact]
    public void Every_flag_has_its_picture() => Assert.All(NationFlagDatabaseSO.Default.Flags,
        flag => Assert.True(File.Exists(Path.Combine(ContentFolder.Path, "pictures", "flags", flag.flagSprite.Name + ".png")), flag.isoCode));
}
