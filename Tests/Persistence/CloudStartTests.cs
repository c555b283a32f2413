using System.Text;
using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Tests.Persistence;

/// <summary>The start of the cloud saves, against a platform that answers what a folder never would.</summary>
public sealed class CloudStartTests : TestWorld
{
    readonly ScriptedPlatform platform = new();

    SaveLoadSystem Saves => Core.SaveLoadSystem;

    void Start(bool isInRun = false)
    {
        if (!isInRun) Core.CurrentGameState = GameState.None;
        World.Add(new SceneObject("Cloud") { new CloudSaveManager(new AndroidCloudService(platform, World.Time)) });
        Run(0.2);
    }

    void PlayAs(string account, string name)
    {
        Core.CurrentGameState = GameState.None;
        Saves.BindToAccount(account, accountHasCloudSave: false);
        Saves.GetCurrentGameData().PlayerName = name;
        Saves.SaveGame(false);
    }

    [Theory]
    [InlineData(SignInStatus.Canceled, "PlayerSave")]
    [InlineData(SignInStatus.InternalError, "PlayerSave_old")]
    public void Only_a_declined_sign_in_switches_to_the_guest(SignInStatus status, string slot)
    {
        PlayAs("old", "Old");
        platform.SignInResult = status;
        Start();
        Saves.SaveGame(false);
        Assert.Equal((slot, 0), (Saves.SaveName, platform.Commits));
    }

    [Theory]
    [InlineData("""{ "PlayerName": "Cloud" }""", "PlayerSave_new", "Cloud")]
    [InlineData("", "PlayerSave_new", "Unknown Viking")]
    [InlineData("""{ "PlayerName": """, "PlayerSave_old", "Old")]
    [InlineData("null", "PlayerSave_old", "Old")]
    [InlineData(null, "PlayerSave_old", "Old")]
    public void One_account_never_gets_the_progress_of_another(string? cloud, string slot, string name)
    {
        PlayAs("old", "Old");
        platform.Json = cloud;
        Start();
        Assert.Equal((slot, name, 0), (Saves.SaveName, Saves.GetCurrentGameData().PlayerName, platform.Commits));

        Saves.SaveGame(false);
        Assert.Equal(slot == "PlayerSave_new" ? 1 : 0, platform.Commits);
    }

    [Fact]
    public void An_answer_during_a_run_waits_for_the_menu_and_keeps_what_the_run_has_earned()
    {
        platform.Json = """{ "PlayerName": "Cloud" }""";
        Start(isInRun: true);
        Core.AllTimeProgressionData.TotalWins = 1;
        Saves.SaveGame(false);
        Assert.Equal((GameData.DefaultPlayerName, 0), (Saves.GetCurrentGameData().PlayerName, platform.Commits));

        Core.CurrentGameState = GameState.None;
        Run(0.1);
        Assert.Equal(("Cloud", 1), (Saves.GetCurrentGameData().PlayerName, Core.AllTimeProgressionData.TotalWins));
        Assert.Contains("\"TotalWins\": 1", platform.Json);

        int commits = platform.Commits;
        Core.CurrentGameMode = GameMode.Rank;
        Saves.SaveGame(false);
        Assert.Equal(commits, platform.Commits);
    }

    [Fact]
    public void A_held_change_tells_its_caller_when_it_is_done_or_has_failed()
    {
        var told = new List<bool>();
        Saves.BindToAccount("new", accountHasCloudSave: false, told.Add);
        Saves.LoadGameFromJson("{ half", told.Add);
        Saves.SwitchToGuestSave(told.Add);
        Run(0.1);
        Assert.Empty(told);

        Core.CurrentGameState = GameState.None;
        Run(0.1);
        Assert.Equal([true, false, true], told);
    }

    [Theory]
    [InlineData(5, 5, "stored")]
    [InlineData(5, 6, "competing")]
    public void A_conflict_of_unreadable_versions_goes_to_the_one_played_longer(int storedHours, int competingHours, string chosen)
    {
        var stored = new SavedGame("PlayerSave", "stored", TimeSpan.FromHours(storedHours), [0xff]);
        var competing = new SavedGame("PlayerSave", "competing", TimeSpan.FromHours(competingHours), "{ half"u8.ToArray());
        Assert.False(new AndroidCloudService(platform, World.Time).TryResolveConflictByMerging(stored, competing, localJson: "no", out var resolved));
        Assert.Equal(chosen, resolved.Description);
    }

    sealed class ScriptedPlatform : ISavedGamesPlatform
    {
        public SignInStatus SignInResult { get; set; }

        /// <summary>Null makes every read fail.</summary>
        public string? Json { get; set; } = "";
        public int Commits { get; private set; }
        public string UserId => "new";

        public void SignIn(bool isInteractive, Action<SignInStatus> done) => done(SignInResult);
        public void Dispatch(TimeSpan patience) { }

        public void Open(string name, ConflictResolver resolve, Action<SavedGameStatus, SavedGame?> done)
        {
            if (Json == null) done(SavedGameStatus.TimeoutError, null);
            else done(SavedGameStatus.Success, new(name, "", TimeSpan.Zero, Encoding.UTF8.GetBytes(Json)));
        }

        public void Commit(SavedGame game, Action<SavedGameStatus, SavedGame?> done)
        {
            Commits++;
            Json = Encoding.UTF8.GetString(game.Data);
            done(SavedGameStatus.Success, game);
        }
    }
}
