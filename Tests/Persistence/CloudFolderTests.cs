using System.Text;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Tests.Persistence;

/// <summary>The whole game on two computers that share one cloud folder. The laptop's clock is five hours ahead.</summary>
public sealed class CloudFolderTests : IDisposable
{
    const string Account = "../ragna";    // it must not lead out of the cloud folder

    readonly TempFolder disk = new();
    readonly LogRecord log = Log.Record();

    public CloudFolderTests() => Directory.CreateDirectory(disk["cloud"]);

    static SaveLoadSystem Saves => GameCore.SaveLoadSystem;
    string[] CloudFiles => [.. Directory.GetFiles(disk["cloud"], "*", SearchOption.AllDirectories).Order()];

    public void Dispose()
    {
        log.Dispose();
        disk.Dispose();
    }

    /// <summary>One start of the game, from its main menu to quitting.</summary>
    void Play(string computer, Action<TestGame>? play = null, string cloud = "cloud")
    {
        var settings = new ServiceSettings { CloudFolder = cloud == "" ? "" : disk[cloud], Account = Account };
        using var game = new TestGame(inFolder: disk[computer], prepare: world =>
        {
            ServiceSettings.Current = settings;
            if (computer == "laptop") world.Time.Calendar = new ClockAhead();
        });
        game.UntilInRealTime(() => CloudSaveManager.hasInstance && CloudSaveManager.Instance.HasStarted);
        game.Until(() => Saves.IsSaveExist());
        GameCore.GeneralData.IsDefaultLanguageSelected = true;
        GameCore.GeneralData.IsConsentFormSubmitted = true;
        game.Arrive(GameScenes.MainMenu);
        play?.Invoke(game);
        game.World.Quit();
    }

    /// <summary>Returns the price.</summary>
    static float Buy(string character)
    {
        float before = GameCore.CurrencyData.fertilizer.Value;
        Assert.True(GameDataCenter.CharacterConfigDatabase.GetById(character)!.TryToUnlock());
        Saves.SaveGame(false);
        return before - GameCore.CurrencyData.fertilizer.Value;
    }

    [Fact]
    public void Two_computers_that_played_apart_end_with_everything_and_the_fertilizer_adds_up()
    {
        Play("desk", _ => GameCore.CurrencyData.AddFertilizer(new(5000)));
        Play("laptop", _ => Assert.Equal(5000, GameCore.CurrencyData.fertilizer.Value));

        // The laptop travels with its own copy of the folder. Its tool brings its file home afterwards.
        string deskFile = CloudFiles.Single(file => file.Contains(ComputerId("desk")));
        string laptopFile = CloudFiles.Single(file => file != deskFile);
        string Away(string file) => file.Replace(disk["cloud"], disk["away"]);
        Directory.CreateDirectory(Path.GetDirectoryName(Away(deskFile))!);
        foreach (string file in CloudFiles) File.Copy(file, Away(file));
        float spent = 0;
        Play("desk", _ => spent += Buy("PC002"));
        Play("laptop", cloud: "away", play: _ =>
        {
            GameCore.CurrencyData.AddFertilizer(new(700));
            spent += Buy("PC005");
        });
        File.Copy(Away(laptopFile), laptopFile, overwrite: true);

        var players = new HashSet<string>();
        foreach (string computer in new[] { "third", "desk", "laptop" })
        {
            Play(computer, _ =>
            {
                Assert.Superset(new HashSet<string> { "PC002", "PC005" }, GameCore.UnlockedContentData.CharacterIds);
                Assert.Equal(5700 - spent, GameCore.CurrencyData.fertilizer.Value);
                players.Add(Saves.GetCurrentGameData().PlayerUid);
            });
        }

        Assert.True(spent > 0);
        Assert.Single(players);
        Assert.Equal(3, CloudFiles.Length);
        Assert.False(Directory.Exists(disk["ragna"]));
        Faults.AssertNone(log.Warnings.Concat(log.Errors));
    }

    [Fact]
    public void Upgrades_that_one_computer_gave_back_stay_so_and_later_earnings_are_kept()
    {
        string[] first = ["PMS001", "PMS001", "PMS001"], second = ["PMS002", "PMS002"], third = ["PMS003", "PMS003", "PMS003"];
        Play("desk", game =>
        {
            GameCore.CurrencyData.AddFertilizer(new(200));
            ChangeUpgrades(game, isReset: false, first);
        });
        Play("laptop");
        Play("desk", game => ChangeUpgrades(game, isReset: true, second));
        Play("laptop", _ => Assert.Equal([new("PMS002", 2)], GameCore.PermaStatData.StatList));

        // Apart, both computers spend the same fertilizer.
        Play("desk", cloud: "", play: game => ChangeUpgrades(game, isReset: false, first));
        Play("laptop", game => ChangeUpgrades(game, isReset: false, third));
        Play("desk", _ =>
        {
            Assert.Equal(["PMS001", "PMS002", "PMS003"], GameCore.PermaStatData.StatList.Select(upgrade => upgrade.Id).Order());
            Assert.Equal(0, GameCore.CurrencyData.fertilizer.Value);
            GameCore.CurrencyData.AddFertilizer(new(70));
        });
        Play("laptop", _ => Assert.Equal(70, GameCore.CurrencyData.fertilizer.Value));
    }

    static void ChangeUpgrades(TestGame game, bool isReset, string[] bought)
    {
        game.DoubleClick(game.Find("menu.newGame"));
        game.Arrive("CharacterSelection");
        game.Click(game.Find("menu.upgrades"));
        game.Run(0.5);
        if (isReset)
        {
            game.Keys.Press("r");
            game.Run(1.5);
            game.Keys.Release("r");
        }

        foreach (string id in bought) game.Click(game.World.FindAll<UIPermaStatItem>().Single(tile => tile.Visible && tile.Data!.Id == id).Button);
    }

    [Fact]
    public void What_was_done_last_counts_although_the_clocks_differ()
    {
        Play("laptop", game =>
        {
            SaveRun(floor: 3);
            AllowPlayData(game, true);
        });
        Play("desk", game =>
        {
            Assert.Equal((3, true), (Saves.TempRunProgression!.CurrentFloor, GameCore.GeneralData.IsConsentAllowed));
            SaveRun(floor: 8);
            AllowPlayData(game, false);
        });
        Play("laptop", _ =>
        {
            Assert.Equal((8, false), (Saves.TempRunProgression!.CurrentFloor, GameCore.GeneralData.IsConsentAllowed));
            SaveRun(floor: 12);
        });
        Play("desk", _ => SaveRun(floor: 12, isCompleted: true));
        Play("laptop", _ => Assert.True(Saves.TempRunProgression!.IsCompleted));

        static void AllowPlayData(TestGame game, bool isAllowed)
        {
            UICanvasManager.Instance.GetUI<UIOptionMenu>(UIKey.OptionMenu)!.Show();
            game.Run(0.5);
            game.Click(game.Find("menu.settings"));
            game.Run(0.5);
            var row = game.World.FindAll<Text>().Last(text => text.Key == "menu.dataCollection").Parent!;
            game.Click(row.Object.GetInChildren<TickBox>().Single());
            Assert.Equal(isAllowed, GameCore.GeneralData.IsConsentAllowed);
        }
    }

    static void SaveRun(int floor, bool isCompleted = false)
    {
        var run = Saves.TempRunProgression!;
        run.CurrentFloor = floor;
        run.IsCompleted = isCompleted;
        Saves.SaveGame(true);
    }

    string ComputerId(string computer) => new Preferences(Path.Combine(disk[computer], "preferences.json")).GetString("CLOUD_COMPUTER_ID");

    [Fact]
    public void A_run_begun_on_one_computer_is_continued_on_the_other()
    {
        string before = "";
        static string Describe() =>
            $"{GameCore.CurrentFloor} {GameCore.PlayerData.CurrentNorseCoin} {GameCore.PlayerData.CurrentExp} {GameCore.AbilityManager.CurrentWeaponData!.Id}";
        static bool IsOnMap() => UICanvasManager.Instance.GetUI<UIChamberSelection>(UIKey.ChamberSelection) is { IsShowing: true }
            && GameCore.RunProgressionData is { IsCompletedChamber: true, IsCompleted: false } && !SceneLoader.Instance.IsLoading;

        Play("desk", game =>
        {
            game.Until(() => GameServiceManager.Instance.AreAchievementsReady);
            SceneLoader.Instance.LoadScene("QuickRun");
            var player = new ScriptedPlayer(game.Keys) { FightSeconds = 8 };
            game.Until(atMost: 90, condition: () =>
            {
                player.Act();
                return IsOnMap();
            });
            before = Describe();
        });
        Play("laptop", game =>
        {
            game.DoubleClick(game.Find("menu.continue"));
            game.Until(IsOnMap);
            Assert.Equal(before, Describe());
        });
    }

    [Theory]
    [InlineData(GameState.None)]
    [InlineData(GameState.Playing)]
    public void What_another_computer_writes_meanwhile_is_not_undone_by_later_uploads(GameState state)
    {
        Play("desk", game =>
        {
            int Uploads() => log.Entries.Count(entry => entry.Message.Contains("Successfully saved game data to cloud"));
            void SaveAndWait()
            {
                int uploads = Uploads();
                Saves.SaveGame(false);
                game.UntilInRealTime(() => Uploads() > uploads);
            }

            SaveAndWait();
            var running = Saves.GetCurrentGameData();
            GameCore.CurrentGameState = state;
            ChangeAsOtherComputer(save => save.AllTimeProgressionData.KilledBossIds.Add("MUSP_BOSS_001"));
            running.AllTimeProgressionData.TotalWins = 3;
            Saves.SaveGame(false);    // two at once: the second must not overtake the merge of the first
            SaveAndWait();
            SaveAndWait();
            ChangeAsOtherComputer(save => Assert.Equal((3, 1), (save.AllTimeProgressionData.TotalWins, save.AllTimeProgressionData.KilledBossIds.Count)));
            if (state == GameState.Playing) Assert.Same(running, Saves.GetCurrentGameData());

            GameCore.CurrentGameState = GameState.None;
            game.UntilInRealTime(() => GameCore.AllTimeProgressionData is { TotalWins: 3, KilledBossIds.Count: 1 });
        });
    }

    void ChangeAsOtherComputer(Action<GameData> change)
    {
        var serializer = new JsonSerializer();
        var other = new FolderSavedGames(disk["cloud"], Account, computerId: "other");
        var status = SavedGameStatus.InternalError;
        other.Open(CloudSaveManager.CLOUD_SAVE_KEY, resolve: (stored, _) => stored, done: (_, game) =>
        {
            var save = serializer.Deserialize<GameData>(Encoding.UTF8.GetString(game!.Data))!;
            change(save);
            other.Commit(game with { Data = Encoding.UTF8.GetBytes(serializer.Serialize(save)) }, (result, _) => status = result);
        });
        other.Dispatch(patience: TimeSpan.FromSeconds(10));
        Assert.Equal(SavedGameStatus.Success, status);
    }

    [Theory]
    [InlineData("newer build")]
    [InlineData("missing folder")]
    [InlineData("not writable")]
    public void A_cloud_that_cannot_be_used_changes_neither_side(string fault)
    {
        Play("desk", _ => GameCore.AllTimeProgressionData.TotalWins = 7);
        Play("laptop", cloud: "", play: _ => GameCore.AllTimeProgressionData.TotalWins = 2);
        Faults.AssertNone(log.Warnings.Concat(log.Errors));    // playing without a cloud folder is no fault

        string file = CloudFiles.Single();
        string text = File.ReadAllText(file);
        if (fault == "newer build") SafeFile.Write(file, text.Replace($"\"Build\": \"{GameData.ProgramVersion}\"", "\"Build\": \"999.0.0\""));
        if (fault == "not writable")    // by a file in the place of the account's folder: permissions do not stop every user
        {
            Directory.Move(Path.GetDirectoryName(file)!, disk["cloud/kept"]);
            SafeFile.Write(Path.GetDirectoryName(file)!, "");
        }

        var cloudBefore = CloudFiles.Select(File.ReadAllText).ToList();
        Play("laptop", cloud: fault == "missing folder" ? "unplugged" : "cloud", play: _ =>
        {
            Assert.Equal((2, SaveLoadSystem.DefaultSaveName), (GameCore.AllTimeProgressionData.TotalWins, Saves.SaveName));
            Saves.SaveGame(false);
        });
        Assert.Equal(cloudBefore, CloudFiles.Select(File.ReadAllText));
        Assert.False(Directory.Exists(disk["unplugged"]));
        Assert.Contains(log.Warnings, warning => warning.StartsWith("[FolderSavedGames]"));
        Faults.AssertNone(log.Errors);
    }

    [Theory]
    [InlineData("half written")]
    [InlineData("changed")]
    [InlineData("foreign")]
    public void A_broken_file_is_left_out_until_its_own_computer_writes_it_again(string fault)
    {
        Play("desk", _ => GameCore.AllTimeProgressionData.TotalWins = 7);
        string file = CloudFiles.Single(), text = File.ReadAllText(file);
        SafeFile.Write(file, fault switch
        {
            "half written" => text[..(text.Length / 2)],
            "changed" => text.Replace("TotalWins", "TotalWinz"),
            _ => "[]",
        });

        Play("laptop", _ => GameCore.AllTimeProgressionData.TotalDeaths = 2);
        Play("third", _ => Assert.Equal((0, 2), (GameCore.AllTimeProgressionData.TotalWins, GameCore.AllTimeProgressionData.TotalDeaths)));
        Assert.Equal([true, true], log.Warnings.Select(warning => warning.Contains(file)));    // one line for each start
        foreach (string computer in new[] { "desk", "laptop" })
        {
            Play(computer, _ => Assert.Equal((7, 2), (GameCore.AllTimeProgressionData.TotalWins, GameCore.AllTimeProgressionData.TotalDeaths)));
        }

        Faults.AssertNone(log.Errors);
    }

    /// <summary>The local save is read in frame 9. The last answer comes only after the player has begun a new run, from which he returns.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_save_is_the_same_in_whichever_frame_the_cloud_answers(bool canWrite)
    {
        long[] frames = [3, 8, 9, 10, 60, 200];
        foreach (long frame in frames)
        {
            Play($"{frame}", cloud: "", play: _ =>
            {
                SaveRun(floor: 2);
                SaveRun(floor: 2, isCompleted: true);
            });
        }

        Play("desk", _ =>
        {
            GameCore.CurrencyData.AddFertilizer(new(5000));
            SaveRun(floor: 7);
        });
        foreach (long frame in frames)
        {
            if (!canWrite)
            {
                Directory.Delete(disk[$"{frame}/saves"], recursive: true);
                SafeFile.Write(disk[$"{frame}/saves"], "");    // a file in the place of the folder
            }

            using var game = new TestGame(inFolder: disk[$"{frame}"]);
            game.Until(() => CloudSaveManager.hasInstance);
            CloudSaveManager.Instance.Destroy();
            game.Until(() => !CloudSaveManager.hasInstance);
            var cloud = new LateCloud(new(disk["cloud"], Account, computerId: $"{frame}"), game.World.Time, frame);
            game.World.Add(new SceneObject("Cloud") { new CloudSaveManager(new AndroidCloudService(cloud, game.World.Time)) });
            game.Arrive(GameScenes.MainMenu);
            if (frame == frames[^1])
            {
                Assert.InRange(game.World.Time.Frame, 0, frame - 1);
                GameCore.GeneralData.IsDefaultLanguageSelected = GameCore.GeneralData.IsConsentFormSubmitted = true;
                game.DoubleClick(game.Find("menu.newGame"));
                game.Arrive(LoadoutScene.Name);
                GameCore.AllTimeProgressionData.HasDancedAsSpectralWarden = true;
                game.Tap("escape");
                game.Arrive(GameScenes.MainMenu);
                Assert.True(GameCore.AllTimeProgressionData.HasDancedAsSpectralWarden);
            }

            Assert.True(CloudSaveManager.Instance.IsInStep);
            Assert.Equal((5000, 7, false), (GameCore.CurrencyData.fertilizer.Value, Saves.TempRunProgression!.CurrentFloor, Saves.TempRunProgression.IsCompleted));
        }
    }

    /// <summary>The cloud folder, which gives no answer before the given frame and every answer at once from then on.</summary>
    sealed class LateCloud(FolderSavedGames folder, Clock clock, long frame) : ISavedGamesPlatform
    {
        public string UserId => folder.UserId;
        public void SignIn(bool isInteractive, Action<SignInStatus> done) => folder.SignIn(isInteractive, done);
        public void Open(string name, ConflictResolver resolve, Action<SavedGameStatus, SavedGame?> done) => folder.Open(name, resolve, done);
        public void Commit(SavedGame game, Action<SavedGameStatus, SavedGame?> done) => folder.Commit(game, done);

        public void Dispatch(TimeSpan patience)
        {
            if (clock.Frame >= frame) folder.Dispatch(patience: TimeSpan.FromSeconds(10));
        }
    }

    [Fact]
    public void File_work_that_hangs_holds_up_no_frame_and_ends_in_a_timeout()
    {
        using var drive = new ManualResetEventSlim();
        var jobs = new BackgroundJobs(timeLimit: TimeSpan.FromMilliseconds(300));
        var faults = new List<Exception>();
        jobs.Start(() => drive.Wait(TimeSpan.FromSeconds(20)), done: _ => Assert.Fail("It cannot be done."), faults.Add);
        jobs.Start(() => true, done: _ => Assert.Fail("It must wait for its turn."), faults.Add);

        Assert.True(SpinWait.SpinUntil(() =>
        {
            jobs.Dispatch(patience: TimeSpan.Zero);
            return faults.Count == 2;
        }, TimeSpan.FromSeconds(10)));
        Assert.All(faults, fault => Assert.IsType<TimeoutException>(fault));
        drive.Set();
    }

    sealed class ClockAhead : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow().AddHours(5);
    }
}
