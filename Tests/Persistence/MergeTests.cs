using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Tests.Persistence;

/// <summary>Tests the merge of two saves that have diverged.</summary>
public sealed class MergeTests : TestWorld
{
    readonly JsonSerializer serializer = new();

    GameData Save(long savedAt, Action<GameData>? change = null)
    {
        var data = new GameData("PlayerSave") { LastSavedUtcTicks = savedAt };
        Core.SaveLoadSystem.ValidateGameData(data);
        change?.Invoke(data);
        return data;
    }

    public static TheoryData<string> Statistics =>
        [.. typeof(AllTimeProgressionData).GetFields().Where(f => f.FieldType.IsPrimitive && f.FieldType != typeof(bool)).Select(f => f.Name)];

    /// <summary>Also fails for a statistic that is added to the save and forgotten in the merge.</summary>
    [Theory, MemberData(nameof(Statistics))]
    public void Every_statistic_keeps_the_better_value_of_either_side(string name)
    {
        var field = typeof(AllTimeProgressionData).GetField(name)!;
        GameData With(long savedAt, int value) =>
            Save(savedAt, save => field.SetValue(save.AllTimeProgressionData, Convert.ChangeType(value, field.FieldType)));
        foreach (var merged in new[] { GameDataMerger.Merge(With(2, 3), With(1, 7)), GameDataMerger.Merge(With(2, 7), With(1, 3)) })
        {
            Assert.Equal(name == "LowestDamageTaken" ? 3 : 7, Convert.ToInt32(field.GetValue(merged!.AllTimeProgressionData)));
        }
    }

    [Fact]
    public void Nothing_that_the_older_side_has_earned_is_lost()
    {
        var claimed = new DateTime(2030, 1, 2, 0, 0, 0, DateTimeKind.Utc);
        var local = Save(savedAt: 2, save =>
        {
            save.SaveCounter = 4;
            save.UnlockedContentData.GodIds = null!;
            save.UpgradedPermaStatData.StatList = [new("PMS001", 3), new("PMS002", 2)];
            save.AllTimeProgressionData.WinWeaponIds["DFC000"] = ["W001"];
            save.AllTimeProgressionData.HighestStats[CharacterStatType.ARMOR] = 5;
            save.AllTimeProgressionData.LowestStats[CharacterStatType.ARMOR] = 5;
        });
        var cloud = Save(savedAt: 1, save =>
        {
            save.SaveCounter = 9;
            save.PlayerName = "Ragna";
            save.NationalFlag = "no";
            save.GeneralData.IsShownRankedInfo = true;
            save.GeneralData.LastDailyFertilizerClaimTime = claimed;
            save.UnlockedContentData.GodIds = ["G02"];
            save.UpgradedPermaStatData.StatList = [new("PMS001", 5), new("PMS002", 1), new("PMS003", 1)];
            save.AllTimeProgressionData.WinWeaponIds["DFC000"] = ["W002"];
            save.AllTimeProgressionData.EnemiesKilledByWeapons["W002"] = 40;
            save.AllTimeProgressionData.HighestStats[CharacterStatType.ARMOR] = 9;
            save.AllTimeProgressionData.LowestStats[CharacterStatType.ARMOR] = -2;
        });

        var merged = GameDataMerger.Merge(local, cloud)!;
        Assert.Equal((cloud.PlayerUid, "Ragna", "no", 10), (merged.PlayerUid, merged.PlayerName, merged.NationalFlag, merged.SaveCounter));
        Assert.Equal((true, claimed), (merged.GeneralData.IsShownRankedInfo, merged.GeneralData.LastDailyFertilizerClaimTime));
        Assert.Equal(["G02"], merged.UnlockedContentData.GodIds);
        Assert.Equal([5, 2, 1], merged.UpgradedPermaStatData.StatList.Select(upgrade => upgrade.CurrentLevel));
        var statistics = merged.AllTimeProgressionData;
        Assert.Equal(["W001", "W002"], statistics.WinWeaponIds["DFC000"].Order());
        Assert.Equal(40, statistics.EnemiesKilledByWeapons["W002"]);
        Assert.Equal((9, -2), (statistics.HighestStats[CharacterStatType.ARMOR], statistics.LowestStats[CharacterStatType.ARMOR]));
    }

    [Theory]
    [InlineData(2, 1, 1, 9, "Local")]
    [InlineData(1, 9, 2, 1, "Cloud")]
    [InlineData(1, 1, 1, 2, "Cloud")]
    [InlineData(1, 1, 1, 1, "Local")]
    public void The_newer_side_keeps_its_name(long localTime, long localCounter, long cloudTime, long cloudCounter, string name)
    {
        var local = Save(localTime, save => (save.PlayerName, save.SaveCounter) = ("Local", localCounter));
        var cloud = Save(cloudTime, save => (save.PlayerName, save.SaveCounter) = ("Cloud", cloudCounter));
        Assert.Equal(name, GameDataMerger.Merge(local, cloud)!.PlayerName);
    }

    [Theory]
    [InlineData(500, false, 900, true, true)]
    [InlineData(900, true, 500, false, false)]
    [InlineData(500, true, 500, false, true)]
    [InlineData(500, false, 500, false, false)]
    public void The_run_that_was_played_last_is_kept(long newerPlayed, bool isNewerOver, long olderPlayed, bool isOlderOver, bool takesOlder)
    {
        var newer = Save(savedAt: 2, save => save.RunProgressionData = new("newer") { LastPlayedUtcTicks = newerPlayed, IsCompleted = isNewerOver });
        var older = Save(savedAt: 1, save => save.RunProgressionData = new("older") { LastPlayedUtcTicks = olderPlayed, IsCompleted = isOlderOver });
        Assert.Equal(takesOlder ? "older" : "newer", GameDataMerger.Merge(newer, older)!.RunProgressionData.Id);
    }

    [Theory]
    [InlineData("PMS001", true)]
    [InlineData("FROM_A_LATER_BUILD", false)]
    public void The_balance_is_rebuilt_only_when_every_price_is_known(string upgrade, bool isKnown)
    {
        using var log = Log.Record();
        var newer = Save(savedAt: 2, save =>
        {
            save.CurrencyData.AddFertilizer(new(1000));
            save.CurrencyData.SpendTransientFertilizer(new(100));
        });
        var older = Save(savedAt: 1, save =>
        {
            save.CurrencyData.AddFertilizer(new(1200));
            save.CurrencyData.SpendTransientFertilizer(new(60));
            save.UpgradedPermaStatData.StatList = [new(upgrade, 1)];
        });

        float price = GameDataCenter.PermaStatItemDatabase.GetById("PMS001")!.GetUpgradeCost(level: 0, isStable: false);
        Assert.Equal(isKnown ? 1100 - price : 900, GameDataMerger.Merge(newer, older)!.CurrencyData.fertilizer.Value);
        Assert.Equal(isKnown, !log.Warnings.Any());
    }

    [Fact]
    public void Payloads_that_cannot_be_read_are_skipped()
    {
        using var log = Log.Record();
        string Payload(string weapon) => serializer.Serialize(Save(savedAt: 1, save => save.UnlockedContentData.WeaponIds = [weapon]));
        string merged = CloudSaveJsonMerger.MergeJsonPayloads([Payload("W001"), "{ half", null, "{}", Payload("W002")])!;
        Assert.Equal(["W001", "W002"], serializer.Deserialize<GameData>(merged)!.UnlockedContentData.WeaponIds.Order());
        Assert.StartsWith("[CloudSaveJsonMerger] Skipping unparseable payload: ", Assert.Single(log.Warnings));
        Assert.Null(CloudSaveJsonMerger.MergeJsonPayloads(["", null, "null"]));
    }
}
