using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Tests.Gods;

public sealed class ProphetTests : GodArena
{
    static ProphetConfigSO Prophet(params BaseProphetReward[] rewards) => new() { IsAvailable = true, prophetRewards = rewards };

    [Fact]
    public void A_visit_deals_each_reward_once()
    {
        var prophet = Prophet([.. Enumerable.Range(1, 4).Select(n => new CoinProphetReward { amount = n, IsAvailable = true, NoDuplicated = true }),
            new XpProphetReward()]);
        var dealt = new List<BaseProphetReward>();
        var counts = new List<int>();
        for (int i = 0; i < 3; i++)
        {
            var set = prophet.GetNewRandomProphetRewards(3, dealt);
            counts.Add(set.Count);
            dealt.AddRange(set);
        }

        Assert.Equal([3, 1, 0], counts);
        Assert.Equal(4, dealt.Distinct().Count());
    }

    [Fact]
    public void Ranked_runs_are_offered_no_fertilizer()
    {
        var prophet = Prophet(new FertilizerProphetReward { IsAvailable = true });
        Assert.Single(prophet.GetNewRandomProphetRewards(3, []));
        Core.CurrentGameMode = GameMode.Rank;
        Assert.Empty(prophet.GetNewRandomProphetRewards(3, []));
    }

    [Theory]
    [InlineData(1, 100, 25)]
    [InlineData(5, 300, 45)]
    [InlineData(10, 550, 70)]
    public void Rewards_grow_with_the_floor(int floor, int coins, int fertilizer)
    {
        Core.CurrentFloor = floor;
        Assert.Equal(coins, new CoinProphetReward { amount = 100 }.GetAmount());
        Assert.Equal(fertilizer, new FertilizerProphetReward().GetAmount());
    }

    [Fact]
    public void A_stat_is_remembered_for_a_resumed_run()
    {
        PlayerData.AddModificationStat(new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.FLAT, 10));
        new PhysicalProphetReward { amount = 10 }.GiveReward();
        Assert.Equal(11, Stat(CharacterStatType.PHYSICAL_DAMAGE));
        Assert.Equal(11, Core.RunProgressionData!.ItemSaveStats[CharacterStatType.PHYSICAL_DAMAGE]);
    }

    [Fact]
    public void Items_and_fates_are_drawn_when_they_are_chosen()
    {
        Core.ItemCollector.InitializePools();
        var item = (RandomItemByTierProphetReward)new RandomItemByTierProphetReward { itemTier = ItemTier.TIER_THREE }.Clone();
        item.ChooseReward();
        Assert.Equal(ItemTier.TIER_THREE, item.Tier);
        Assert.Empty(PlayerData.GetInventoryItemSlots());
        item.GiveReward();
        Assert.Equal(item.data!.ItemID, Assert.Single(PlayerData.GetInventoryItemSlots()).ItemData.ItemID);

        string last = AllFates.Last();
        foreach (string id in AllFates.SkipLast(1))
        {
            Core.RunProgressionData!.LockedFateItems[Core.RunProgressionData.LockedFateItems.Count] = new() { FateDetail = FateTools.GetFateDetailById(id)! };
        }
        var fate = new RandomFateFlavorProphetReward();
        Assert.True(fate.Condition());
        fate.ChooseReward();
        Assert.Equal(last, Assert.Single(FateManager.GetFateActive.Values.SelectMany(f => f)).Id);
        Assert.Equal("RandomFateFlavor", fate.GetRewardId());
    }

    [Fact]
    public void A_gift_of_fates_does_not_take_the_one_on_a_locked_card()
    {
        string locked = AllFates.First();
        Core.RunProgressionData!.LockedFateItems[0] = new() { FateDetail = FateTools.GetFateDetailById(locked)! };
        new GiveMeAFateProphetReward { amount = 300 }.GiveReward();
        var taken = FateManager.GetFateActive.Values.SelectMany(fates => fates).Select(fate => fate.Id).Distinct().ToList();
        Assert.Equal(AllFates.Except([locked]).Order(), taken.Order());
    }

    [Fact]
    public void A_reward_without_anything_to_give_says_so()
    {
        using var log = Log.Record();
        Core.ItemCollector.InitializePools();
        new ObtainRunesOfTheRoyalProphetReward().GiveReward();
        Assert.Contains("No reward data to get", log.Errors);
        Assert.Equal("T2005", Assert.Single(PlayerData.GetInventoryItemSlots()).ItemData.ItemID);
    }
}
