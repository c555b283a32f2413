using System.Text;
using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Persistence;

namespace Kelvara.Tests.Persistence;

/// <summary>Starts the save system over a folder of its own, as often as a test wants.</summary>
public sealed class SaveFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kelvara-saves").FullName;
    readonly Preferences preferences = new();
    readonly LogRecord log = Log.Record();

    public void Dispose()
    {
        log.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void First_start_writes_a_document_and_a_restart_loads_it_equal()
    {
        var first = Start();
        var written = first.GetCurrentGameData();
        Assert.Equal(1, written.SaveCounter);
        Assert.Equal("PlayerSave", Assert.Single(Slots()));

        Fill(written);
        var run = first.TempRunProgression!;
        FillRun(run);
        first.SaveGame(true);
        string expected = Text(written);

        var loaded = Start().GetCurrentGameData();
        Assert.Equal(expected, Text(loaded));
        Assert.Equal([3, 1, 2], loaded.RunProgressionData.InGameActions.Keys);
        Assert.Equal("Ragnhild Ægir 🔥", loaded.PlayerName);
        Assert.Equal(float.PositiveInfinity, loaded.AllTimeProgressionData.HighestStats[CharacterStatType.THORN]);
        Assert.Equal(float.MaxValue, loaded.AllTimeProgressionData.LowestDamageTaken);
    }

    [Fact]
    public void The_text_form_keeps_its_keys_and_numbers()
    {
        var data = Start().GetCurrentGameData();
        data.CurrencyData.fertilizer = new(150);
        data.GeneralData.LastReviewPromptTime = new DateTime(2026, 3, 1, 12, 30, 5, DateTimeKind.Utc).AddTicks(5000000);
        data.RunProgressionData.ItemSaveStats[CharacterStatType.MAX_HP] = 12;
        data.RunProgressionData.AddInGameAction(4, new(InGameAction.AddItem, "T1002"));
        data.RunProgressionData.LockedFateItems[0] = new() { FateDetail = new() { Type = GodType.Eir } };

        string text = Text(data);
        string[] expected =
        [
            "  \"CurrencyData\": {\n    \"<Id>k__BackingField\": \"" + data.CurrencyData.Id
                + "\",\n    \"fertilizer\": {\n      \"<Value>k__BackingField\": 150.0\n    },\n    \"TotalReceivedInGame\": 0.0,",
            "\"ItemSaveStats\": {\n      \"MAX_HP\": 12.0\n    }",
            "\"InGameActions\": {\n      \"4\": [\n        {\n          \"Action\": 1,\n          \"Id\": \"T1002\"\n        }\n      ]\n    }",
            "\"<Type>k__BackingField\": 4,\n          \"<Level>k__BackingField\": 0",
            "\"LastReviewPromptTime\": \"2026-03-01T12:30:05.5Z\"",
            "\"LastDailyFertilizerClaimTime\": \"0001-01-01T00:00:00\"",
            "\"LowestDamageTaken\": 3.4028235E+38",
            "\"SelectedChamber\": []",
            "\"NationalFlag\": null",
        ];
        foreach (string part in expected) Assert.Contains(part, text);
        Assert.DoesNotContain("IsUpdateRequired", text);
    }

    [Fact]
    public void Plain_text_loads_is_repaired_and_is_encoded_from_then_on()
    {
        Write(
            "PlayerSave",
            """
            {
                "PlayerName": "Åsa", "SaveName": "../x", "Unknown": [1],
                "RunProgressionData": { "PlayerData": { "NewEnemyKilledData": {} } },
                "CurrencyData": { "fertilizer": { "<Value>k__BackingField": 40 } }
            }
            """);
        var data = Start().GetCurrentGameData();
        Assert.Equal(("Åsa", "Åsa", "PlayerSave"), (data.PlayerName, data.LastServerPlayerName, data.SaveName));
        Assert.Equal(40, data.CurrencyData.TotalReceivedInGame);
        Assert.NotEmpty(data.AllTimeProgressionData.Id);
        Assert.DoesNotContain("Åsa", File.ReadAllText(PathOf("PlayerSave")));
        Assert.Equal("Åsa", Start().GetCurrentGameData().PlayerName);
        Assert.Single(Directory.GetFiles(folder));
    }

    [Fact]
    public void Plain_text_on_a_full_disk_is_progress_all_the_same()
    {
        Write("PlayerSave", """{ "PlayerName": "Åsa" }""");
        Directory.CreateDirectory(PathOf("PlayerSave") + ".new");    // nothing can be written there now
        Assert.Equal("Åsa", Start().GetCurrentGameData().PlayerName);
        Assert.Equal("Åsa", Start().GetCurrentGameData().PlayerName);
    }

    public static TheoryData<string> Damages => ["empty", "cut", "random", "null", "wrong types", "holes"];

    [Theory, MemberData(nameof(Damages))]
    public void A_damaged_file_is_kept_aside_and_the_game_starts(string damage)
    {
        Start().GetCurrentGameData();
        byte[] good = File.ReadAllBytes(PathOf("PlayerSave"));
        byte[] noise = new byte[5000];
        for (int i = 0; i < noise.Length; i++) noise[i] = (byte)(i * i * 31 + i * 7);
        byte[] bad = damage switch
        {
            "empty" => [],
            "cut" => good[..(good.Length / 2)],
            "random" => noise,
            "null" => "null"u8.ToArray(),
            "holes" => Encode("""{ "CurrencyData": { "fertilizer": null }, "RunProgressionData": { "InGameActions": { "1": null } } }"""),
            _ => """{ "SaveCounter": { "a": 1 }, "CurrencyData": [ "NaN" ] }"""u8.ToArray(),
        };

        for (int i = 1; i <= 2; i++)
        {
            File.WriteAllBytes(PathOf("PlayerSave"), bad);
            Assert.Equal(1, Start().GetCurrentGameData().SaveCounter);
            Assert.Equal(i, Directory.GetFiles(folder).Count(f => File.ReadAllBytes(f).SequenceEqual(bad)));
        }

        Assert.NotEmpty(log.Errors);
        Assert.DoesNotContain(log.Entries, e => e.Message.Contains(CryptoKeys.Current.SaveKey));
    }

    [Theory]
    [InlineData("""{ "CurrentFloor": "third" }""")]
    [InlineData("""{ "InGameActions": { "1": null } }""")]
    public void A_damaged_run_takes_no_upgrade_or_unlock_with_it(string run)
    {
        Write("PlayerSave", $$"""{ "UnlockedContentData": { "WeaponIds": ["W003"] }, "RunProgressionData": {{run}} }""");
        var saves = Start();
        Assert.Equal(["W003"], saves.GetCurrentGameData().UnlockedContentData.WeaponIds);
        Assert.True(saves.TempRunProgression!.IsCompleted);
    }

    [Fact]
    public void A_second_copy_of_the_game_cannot_take_the_folder_until_the_first_has_ended()
    {
        using (var first = FolderLock.TryTake(folder))
        {
            Assert.NotNull(first);
            Assert.Null(FolderLock.TryTake(folder));
        }

        using var second = FolderLock.TryTake(folder);
        Assert.NotNull(second);
    }

    /// <summary>An interrupted save leaves a partial new file beside the old one, and so does a full disk.</summary>
    [Fact]
    public void A_save_that_fails_halfway_leaves_the_last_one()
    {
        var saves = Start();
        saves.GetCurrentGameData().PlayerName = "Old";
        saves.SaveGame(true);

        Directory.CreateDirectory(PathOf("PlayerSave") + ".new");    // nothing can be written there now
        saves.GetCurrentGameData().PlayerName = "New";
        saves.SaveGame(true);
        Assert.NotEmpty(log.Errors);
        Directory.Delete(PathOf("PlayerSave") + ".new");

        File.WriteAllBytes(PathOf("PlayerSave") + ".new", "half a fi"u8);
        Assert.Equal("Old", Start().GetCurrentGameData().PlayerName);
    }

    [Fact]
    public void Slots_never_write_into_each_other()
    {
        var saves = Start();
        saves.GetCurrentGameData().PlayerName = "Guest";
        saves.SaveGame(true);
        string guest = Text(saves.GetCurrentGameData());

        saves.BindToAccount("a1:b2", accountHasCloudSave: false);    // takes the guest's progress along
        Assert.Equal(["PlayerSave_a1-b2"], Slots());
        Assert.Equal("Guest", Start().GetCurrentGameData().PlayerName);

        saves.LoadGameFromJson(guest.Replace("\"Guest\"", "\"Cloud\"").Replace("\"PlayerSave\"", "\"PlayerSave_c3\""));
        saves.SaveGame(true);
        Assert.Equal(["PlayerSave_a1-b2"], Slots());

        saves.BindToAccount("c3", accountHasCloudSave: false);    // from another account nothing comes along
        Assert.Equal("Unknown Viking", saves.GetCurrentGameData().PlayerName);
        saves.SwitchToGuestSave();
        Assert.Equal("Unknown Viking", saves.GetCurrentGameData().PlayerName);
        Assert.Equal(["PlayerSave", "PlayerSave_a1-b2", "PlayerSave_c3"], Slots());
        Assert.False(preferences.Has(SaveLoadSystem.RecentAccountIdKey));

        saves.BindToAccount("a1:b2", accountHasCloudSave: true);
        Assert.Equal("Cloud", saves.GetCurrentGameData().PlayerName);
    }

    [Fact]
    public void The_cloud_fills_the_slot_of_an_account_that_has_no_file()
    {
        var saves = Start();
        saves.BindToAccount("a1", accountHasCloudSave: true);
        Assert.Empty(Slots());
        saves.LoadGameFromJson("""{ "PlayerName": "Cloud" }""");
        Assert.Equal(["PlayerSave_a1"], Slots());
        Assert.Equal("Cloud", Start().GetCurrentGameData().PlayerName);

        saves.BindToAccount("b2", accountHasCloudSave: true);
        saves.SaveGame(false);    // the cloud copy is still on its way
        Assert.Equal(["PlayerSave_a1"], Slots());
        saves.CancelBinding();
        Assert.Equal(("PlayerSave_a1", "a1"), (saves.SaveName, preferences.GetString(SaveLoadSystem.RecentAccountIdKey)));
    }

    [Fact]
    public void The_run_in_progress_is_saved_only_when_asked()
    {
        var saves = Start();
        saves.GetCurrentGameData();
        saves.SaveGame(true);
        Assert.Equal(0, saves.GetCurrentGameData().RunProgressionData.LastPlayedUtcTicks);

        saves.TempRunProgression!.IsCompleted = false;
        saves.TempRunProgression.CurrentFloor = 3;
        saves.SaveGame(false);
        Assert.Equal(0, Start().GetCurrentGameData().RunProgressionData.CurrentFloor);
        saves.SaveGame(true);
        saves.TempRunProgression.AddInGameAction(3, new(InGameAction.StartChamber));

        var restarted = Start();
        Assert.Equal(3, restarted.GetCurrentGameData().RunProgressionData.CurrentFloor);
        Assert.NotEqual(0, restarted.TempRunProgression!.LastPlayedUtcTicks);
        Assert.Empty(restarted.TempRunProgression.InGameActions);
    }

    [Fact]
    public void A_binding_gets_its_own_section_after_each_save()
    {
        var saves = Start();
        var shown = new List<string>();
        var binding = new BindWrapper<ISaveable, CurrencyData>(new Shown(shown));
        saves.RegisterBinding(binding);
        var data = saves.GetCurrentGameData();
        data.CurrencyData.AddFertilizer(new(5));
        saves.SaveGame(false);
        saves.UnregisterBinding(binding);
        saves.SaveGame(false);
        Assert.Equal(["0", "5"], shown);
    }

    sealed class Shown(List<string> shown) : IBind<CurrencyData>
    {
        public string Id { get; set; } = "";
        public void Bind(CurrencyData data) => shown.Add($"{data.fertilizer.Value}");
    }

    SaveLoadSystem Start()
    {
        var world = new World(seed: 1) { Preferences = preferences };
        var saves = world.Add(new SceneObject("Saves")).Add(new SaveLoadSystem { Folder = folder });
        saves.Initialize();
        return saves;
    }

    static void Fill(GameData data)
    {
        data.PlayerName = "Ragnhild Ægir 🔥";
        data.CurrencyData.AddFertilizer(new(0.1f));
        data.UnlockedContentData.WeaponIds.Add("W003");
        data.UpgradedPermaStatData.StatList.Add(new("PMS001", 3));
        data.GeneralData.LastDailyFertilizerClaimTime = new(2026, 1, 2, 3, 4, 5, DateTimeKind.Utc);
        data.AllTimeProgressionData.WinGodIds["DFC001"] = ["G02"];
        data.AllTimeProgressionData.HighestStats[CharacterStatType.THORN] = float.PositiveInfinity;
        data.AllTimeProgressionData.LowestStats[CharacterStatType.ARMOR] = -1.5f;
    }

    static void FillRun(RunProgression run)
    {
        run.IsCompleted = false;
        run.CurrentChamberState = RunProgression.ChamberState.PreState | RunProgression.ChamberState.Main;
        foreach (int floor in (int[])[3, 1, 2]) run.AddInGameAction(floor, new(InGameAction.AddItem, $"T100{floor}"));
        run.SelectedChamber.Add(new() { MapType = MapType.Horde, OutAdjacentNode = [new() { Depth = 2 }] });
        run.LockedFateItems[1] = new() { FateDetail = new() { Id = "G01_F01", Description = ["a", "b"], Type = GodType.Forseti, Level = 1 }, IsLock = true };
        run.LockedShopSaleItems[0] = new() { ItemId = "T2005", Price = 42 };
        run.FateSaveStats["G08_F11"] = new() { [CharacterStatType.LIFE_STEAL] = 2 };
        run.PlayerData = new()
        {
            CharacterId = "PC001",
            ReceivedFertilizer = new(7),
            SelectedLoadoutData = new("PC001", "W001", "G01"),
            BuyItemShopData = [new(2, [new("T1002", "23")])],
            NewEnemyKilledData = new() { EnemyKilled = { [1] = new() { ["MUSP_ENEMY_001"] = 12 } } },
        };
    }

    static string Text(GameData data) => new JsonSerializer().Serialize(data);
    static byte[] Encode(string text) => [.. text.Select((c, i) => (byte)(c ^ CryptoKeys.Current.SaveKey[i % CryptoKeys.Current.SaveKey.Length]))];
    string PathOf(string slot) => Path.Combine(folder, slot + ".json");
    void Write(string slot, string text) => File.WriteAllBytes(PathOf(slot), Encoding.UTF8.GetBytes(text));
    IEnumerable<string> Slots() => Directory.GetFiles(folder, "*.json").Select(f => Path.GetFileNameWithoutExtension(f)).Order();
}
