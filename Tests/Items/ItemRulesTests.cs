using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Tests.Items;

public class ItemRulesTests : TestWorld
{
    protected override GameConfigSO GameConfig => base.GameConfig with
    {
        ItemConfigRarities =
        [
            Row(ItemTier.TIER_ONE, available: 0, min: 0, chance: 100, perFloor: 0, max: 100),
            Row(ItemTier.TIER_TWO, available: 1, min: 1, chance: 20, perFloor: 1, max: 40),
            Row(ItemTier.TIER_THREE, available: 3, min: 3, chance: 5, perFloor: 0.5f, max: 20),
            Row(ItemTier.TIER_FOUR, available: 5, min: 5, chance: 1, perFloor: 0.25f, max: 10),
            Row(ItemTier.TIER_CURSE, available: 2, min: 0, chance: 2, perFloor: 0, max: 2),
        ],
        DescriptionColorConfigs = [new("POSITIVE", new(0, 1, 0)), new("NEGATIVE", new(1, 0, 0))],
    };

    ItemCollector Pools => Core.ItemCollector;

    // ---- prices and texts ----

    [Theory]
    [InlineData(20, 3, 0, 32)]
    [InlineData(20, 3, 10, 28)]
    [InlineData(20, 0, 0, 20)]
    [InlineData(20, 3, -50, 32)]
    [InlineData(20, 3, 250, 0)]    // the price is never negative
    public void An_item_costs(int baseCoin, int floor, float discount, int price)
    {
        PlayerData.AddStatModifier(new(CharacterStatType.DISCOUNT_ITEM_SHOP, StatModifierType.FLAT, discount), calWithMod: false);
        Assert.Equal(price, new ItemConfigSO { BaseCoin = baseCoin }.GetFinalPrice(floor, isCalculateWithDiscount: true));
    }

    [Fact]
    public void An_augment_costs_more_with_each_floor() =>
        Assert.Equal(105, new WeaponAugmentSO { BaseCoin = 50 }.GetFinalPrice(5, isCalculateWithDiscount: true));

    [Theory]
    [InlineData(CharacterStatType.ARMOR, 2, StatModifierType.FLAT, "<color=#00FF00>+2 ARMOR</color>\n")]
    [InlineData(CharacterStatType.ARMOR, -1.5f, StatModifierType.FLAT, "<color=#FF0000>-1.5 ARMOR</color>\n")]
    [InlineData(CharacterStatType.ENEMY_HEALTH, -5, StatModifierType.PERCENT, "<color=#00FF00>-5% ENEMY_HEALTH</color>\n")]
    [InlineData(CharacterStatType.ENEMY_AMOUNT, 5, StatModifierType.FLAT, "<color=#FFFFFF>+5 ENEMY_AMOUNT</color>\n")]
    [InlineData(CharacterStatType.LUCK, 0, StatModifierType.FLAT, "<color=#FFFFFF>+0 LUCK</color>\n")]
    public void A_stat_line_reads(CharacterStatType stat, float value, StatModifierType type, string line)
    {
        string text = new ItemConfigSO { StatModifiers = [new(stat, type, value)] }.ItemStatAndSpecialEffectText;
        Assert.Equal(line, SpriteTag().Replace(text, ""));
    }

    // ---- pools ----

    [Theory]
    [InlineData("T4008", "T4008, none")]    // limit 1
    [InlineData("T1002", "T1002, T1002")]    // no limit
    [InlineData("W003", "W003, W003")]    // handed out again, stays taken
    [InlineData("W003A4", "W003A4, W003A4")]
    [InlineData("W001A", "none, none")]
    [InlineData("W001AB7", "none, none")]
    [InlineData("X100", "none, none")]
    public void Two_requests_give(string id, string given)
    {
        Pools.InitializePools();
        string Ask() => Pools.RequestPoolsByItemId(id)?.ItemID ?? "none";
        Assert.Equal(given, $"{Ask()}, {Ask()}");
        Pools.ReturnPoolsByItemId(id);
        if (given.StartsWith(id)) Assert.Equal(id, Ask());
    }

    [Fact]
    public void Copies_of_an_item_are_equal_and_those_of_a_weapon_are_not()
    {
        var item = new ItemConfigSO();
        Assert.Equal(item, item.Clone());
        Assert.Equal(item.GetHashCode(), item.Clone().GetHashCode());
        var weapon = new WeaponConfigSO();
        Assert.NotEqual(weapon, weapon.Clone());
    }

    // ---- draws ----

    [Theory]
    [InlineData(6, 0, GameMode.Casual, "TIER_CURSE 2, TIER_FOUR 1.25, TIER_THREE 6.42, TIER_TWO 23.08, TIER_ONE 69.25")]
    [InlineData(6, 0, GameMode.Rank, "TIER_CURSE 0, TIER_FOUR 1.25, TIER_THREE 6.42, TIER_TWO 23.08, TIER_ONE 69.25")]
    [InlineData(0, 0, GameMode.Casual, "TIER_CURSE 0, TIER_FOUR 0, TIER_THREE 0, TIER_TWO 0, TIER_ONE 100")]
    [InlineData(6, 5000, GameMode.Casual, "TIER_CURSE 2, TIER_FOUR 10, TIER_THREE 18, TIER_TWO 28.8, TIER_ONE 43.2")]    // luck is clamped
    public void Item_tiers_have_the_chances(int floor, float luck, GameMode mode, string chances)
    {
        Core.CurrentGameMode = mode;
        Assert.Equal(chances, string.Join(", ", ItemCollector.GetItemRarityChance(floor, luck).Select(c => $"{c.Key} {MathF.Round(c.Value, 2)}")));
    }

    [Fact]
    public void A_tier_is_capped_only_when_its_share_of_the_rest_exceeds_the_maximum() =>
        Assert.Equal(38.23f, ItemCollector.GetItemRarityChance(floor: 12, luck: 50)[ItemTier.TIER_TWO], 0.01f);

    [Fact]
    public void Augment_tiers_have_the_chances()
    {
        var chances = ItemCollector.GetAugmentRarityChance(5, 10);
        Assert.Equal([0.063f, 0.3123f, 0.3123f, 0.3123f], chances.Values.Select(c => MathF.Round(c, 4)));
    }

    [Theory]
    [InlineData(0, 89.4f, ItemTier.TIER_ONE)]
    [InlineData(0, 89.5f, ItemTier.TIER_TWO)]
    [InlineData(-3, 100, ItemTier.TIER_FOUR)]
    [InlineData(18, 99.9f, ItemTier.TIER_FOUR)]    // the row adds up to 99.4 only
    [InlineData(25, 0, ItemTier.TIER_THREE)]
    [InlineData(25, 54.6f, ItemTier.TIER_FOUR)]
    public void A_stat_booster_is_of_tier(int rerolls, float roll, ItemTier tier) =>
        Assert.Equal(tier, ItemCollector.GetStatBoosterTier(rerolls, roll));

    /// <summary>Over thousands of draws, limited items run out, items of other pools never appear, and no draw is empty.</summary>
    [Fact]
    public void Draws_keep_to_what_their_pool_offers()
    {
        Core.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById("W008")!);
        Pools.InitializePools();
        var taken = new Dictionary<string, int>();
        for (int i = 0; i < 2000; i++)
        {
            var item = Pools.GetRandomItem(floor: 12, luck: 100)!;
            Assert.True(item is { ItemType: ItemType.NONE_CONSUMABLE, IsStatBooster: false });
            taken[item.ItemID] = taken.GetValueOrDefault(item.ItemID) + 1;
        }

        foreach (var item in GameDataCenter.ItemConfigDatabase.GetAll())
        {
            if (item.Limit >= 0) Assert.InRange(taken.GetValueOrDefault(item.ItemID), 0, item.Limit);
        }

        Pools.InitializePools();
        for (int i = 0; i < 11; i++) Assert.StartsWith("W008A", Pools.GetRandomAugmentFromPools(3, 0, includeZeroChanceItem: false)!.ItemID);
        Assert.False(Pools.IsHaveAugmentLeftInPool());
        Assert.Null(Pools.GetRandomAugmentFromPools(3, 0, includeZeroChanceItem: true));

        Assert.Equal(ItemTier.TIER_FOUR, Pools.GetRandomItemByTier(floor: 1, luck: 0, ItemTier.TIER_FOUR)!.ItemTier);    // though its chance is 0
        for (int i = 0; i < 50; i++) Assert.True(Pools.GetRandomItemShopFromPools(6, 0) is { IsShowInShop: true, ItemTier: not ItemTier.TIER_CURSE });
        for (int i = 0; i < 8; i++) Assert.True(Pools.GetRandomStatBoosterItem(i)!.IsStatBooster);
    }

    static ItemConfigRarity Row(ItemTier tier, float available, float min, float chance, float perFloor, float max) =>
        new() { ItemTier = tier, AvailableFloor = available, MinFloor = min, BaseChance = chance, ChancePerFloor = perFloor, MaxChance = max };

    static System.Text.RegularExpressions.Regex SpriteTag() => new("<sprite name=[^>]*>");
}
