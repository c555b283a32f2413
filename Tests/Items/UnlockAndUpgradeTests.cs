using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Tests.Items;

public class UnlockAndUpgradeTests : TestWorld
{
    CurrencyData Currency => Core.CurrencyData;
    AllTimeProgressionData Statistics => Core.AllTimeProgressionData;

    [Fact]
    public void An_unlock_pays_once_and_stays()
    {
        var events = new List<string>();
        void Note(string id) => events.Add(id);
        ActionManager.OnUnlockWeapon += Note;
        var weapon = GameDataCenter.WeaponConfigDatabase.GetById("W004")!;    // 500 fertilizer

        Currency.AddFertilizer(new(499));
        Assert.False(weapon.TryToUnlock());
        Currency.AddFertilizer(new(1));
        Assert.True(weapon.TryToUnlock());
        Assert.True(weapon.TryToUnlock());    // although the price is gone
        ActionManager.OnUnlockWeapon -= Note;

        Assert.Equal(0, Currency.fertilizer.Value);
        Assert.Equal(["W004"], events);
    }

    public static TheoryData<BaseUnlockCondition, Action<AllTimeProgressionData>, string> Feats => new()
    {
        { new CollectFertilizerUnlockCondition { Amount = 300 }, s => s.TotalFertilizerReceived = new(300), "Earn 300 fertilizer in total" },
        { new DifficultyUnlockCondition { PrerequisiteLevel = DifficultyLevel.Hard }, s => s.WinDifficultyIds.Add("DFC001"), "Win a run on difficulty.dfc001" },
        { new SingleRunCollectCoinUnlockCondition { Amount = 5 }, s => s.HighestCoinsReceived = 5, "Earn 5 coins in one run" },
        { new SingleRunKillEnemyUnlockCondition { Amount = 5 }, s => s.HighestEnemiesKilled = 5, "Kill 5 enemies in one run" },
        { new TotalDashUnlockCondition { Amount = 5 }, s => s.TotalDashes = 5, "Dash 5 times in total" },
        { new WinRunWithGodUnlockCondition { GodId = "G07" }, s => s.WinGodIds["DFC002"] = ["G07"], "Win a run with Njord as your god" },
        { new WinRunWithWeaponUnlockCondition { WeaponId = "W003" }, s => s.WinWeaponIds["Ranking"] = ["W003"], "Win a run with the Frost Shards" },
    };

    [Theory, MemberData(nameof(Feats))]
    public void A_feat_unlocks(BaseUnlockCondition condition, Action<AllTimeProgressionData> feat, string text)
    {
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        Assert.Equal(text, condition.GetUnlockConditionText().Replace("Hard", "difficulty.dfc001"));
        Assert.False(condition.IsCanUnlock());
        feat(Statistics);
        Assert.True(condition.IsCanUnlock());
    }

    [Theory]
    [InlineData(100, new[] { 100, 150, 220, 340, 510, 760, 1140, 1710 })]
    [InlineData(150, new[] { 150, 220, 340, 510, 760, 1140, 1710, 2560 })]
    [InlineData(250, new[] { 250, 380, 560, 840, 1270, 1900, 2850, 4270 })]
    public void Upgrade_levels_cost(float baseCost, int[] prices)
    {
        var upgrade = new PermaStatItemSO { BaseCost = baseCost };
        Assert.Equal(prices, Enumerable.Range(0, prices.Length).Select(level => (int)upgrade.GetUpgradeCost(level, upgrade.IsStableUpdateCost)));
    }

    static PermaStatItemSO Upgrade(string id) => GameDataCenter.PermaStatItemDatabase.GetById(id)!;

    [Fact]
    public void Bought_upgrades_act_in_the_next_run_and_end_with_it()
    {
        Core.PermaStatData.StatList.AddRange([new("PMS002", 3), new("PMS005", 2), new("PMS008", 1),
            new("PMS009", 2), new("PMS013", 2), new("PMS404", 1), new("PMS001", 99)]);
        PlayerData.Initialize(Character);
        Assert.Equal((Upgrade("PMS002").EffectLevelInfos[2].StatValue, Upgrade("PMS005").EffectLevelInfos[1].StatValue),
            (Stat(CharacterStatType.PHYSICAL_DAMAGE), PlayerData.CurrentNorseCoin));
        Assert.Equal(
            (true, true, 3, 3),
            (PlayerData.AbleToUseReviveOffer, PlayerData.AbleToBoostStat, PlayerData.BoostStatItemCount, PlayerData.MaxSpeedMultiplier));

        Core.CurrentGameMode = GameMode.Rank;
        PlayerData.Initialize(Character);
        Assert.Equal((0, false, 3), (Stat(CharacterStatType.PHYSICAL_DAMAGE), PlayerData.AbleToUseReviveOffer, PlayerData.MaxSpeedMultiplier));

        PlayerData.ClearData();
        Assert.Equal(1, PlayerData.MaxSpeedMultiplier);
    }

    [Fact]
    public void An_old_save_gets_its_income_from_what_it_holds_and_has_bought()
    {
        var currency = new CurrencyData("") { fertilizer = new(40) };
        var upgrades = new UpgradedPermaStatData("") { StatList = [new("PMS001", 2), new("PMS008", 1), new("PMS404", 3)] };    // the last is unknown
        var unlocked = new UnlockedContentData("") { WeaponIds = ["W004", "W001"] };    // 500, free
        FertilizerReconciler.EnsureIncomeSeeded(currency, upgrades, unlocked);
        FertilizerReconciler.EnsureIncomeSeeded(currency, upgrades, unlocked);
        float bought = Upgrade("PMS001").GetUpgradeCost(0, isStable: false) + Upgrade("PMS001").GetUpgradeCost(1, isStable: false) + Upgrade("PMS008").StableUpgradeCost;
        Assert.Equal(40 + bought + 500, currency.TotalReceivedInGame);
        Assert.False(FertilizerSpend.TryGetPermaSpent(upgrades, out _));
    }

    [Fact]
    public void Statistics_follow_chambers_and_runs()
    {
        var loadout = new SelectCharacterDataLog("PC001", "W001", "G01");
        AllTimeProgressionData.EndChamberData Chamber(int kills, int total, float armor) =>
            new(loadout, kills, 100, 5, 1, 0, 0, total, 3, 50, ["MUSP_BOSS_001", ""],
                new Dictionary<CharacterStatType, float> { [CharacterStatType.ARMOR] = armor });
        Statistics.UpdateDataOnEndChamber(Chamber(10, 10, 4));
        Statistics.UpdateDataOnEndChamber(Chamber(5, 15, -2));
        Assert.Equal(
            (15, 15, 15, 1),
            (Statistics.TotalEnemiesKilled, Statistics.HighestEnemiesKilled, Statistics.EnemiesKilledByWeapons["W001"], Statistics.KilledBossIds.Count));
        Assert.Equal((4, -2), (Statistics.HighestStats[CharacterStatType.ARMOR], Statistics.LowestStats[CharacterStatType.ARMOR]));

        Core.RunProgressionData!.IsEndless = true;
        Statistics.UpdateDataOnEndRun(new("DFC000", loadout, isWin: false, 70, 33, 9));
        Assert.Equal((0, 1, 33), (Statistics.TotalWins, Statistics.TotalLosses, Statistics.EndlessHighestSurvivalTime));
        Statistics.UpdateDataOnEndRun(new("DFC001", loadout, isWin: true, 70, 0, 0));
        Assert.Equal((1, 70), (Statistics.TotalWins, Statistics.LowestDamageTaken));
        Assert.Contains("G01", Statistics.WinGodIds["DFC001"]);
    }
}
