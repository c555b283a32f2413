/*
 * Covers what the player owns and gathers in a run: levels, coins, stats, items, results and saved
 * state. The tests work on the PlayerData of TestWorld, with the bounds of three stats replaced by
 * known ones. Stats go in through AddStatModifier, mostly by way of Add, and are read back raw,
 * clamped or with their temporary part. The last tests raise the game's events or go through
 * ToDTO, Initialize, FromDTO and FinishReplay, in that order, as a resumed run does.
 */
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Persistence;
using static Kelvara.Core.CharacterStatType;
using static Kelvara.Core.StatModifierType;

namespace Kelvara.Tests.Core;

public class PlayerDataTests : TestWorld
{
    protected override GameConfigSO GameConfig =>
        base.GameConfig with { CharacterStatConfigs = [new(LUCK, 0, 100), new(ARMOR, -50, 50), new(DASH_RANGE, 1, 20)] };

    // ---- levels and coins ----

    [Theory]
    [InlineData(24.9f, 1, 0, 24.9f)]
    [InlineData(25, 2, 1, 0)]
    [InlineData(110, 4, 3, 0)]
    [InlineData(float.PositiveInfinity, 1, 0, 0)]
    [InlineData(float.NaN, 1, 0, 0)]
    public void Experience_becomes_levels(float gain, int level, int pending, float rest)
    {
        PlayerData.IncreaseExp(gain);
        Assert.Equal((level, pending), (PlayerData.CurrentLevel, PlayerData.CurrentLevelUp));
        Assert.Equal(rest, PlayerData.CurrentExp, tolerance: 1e-3);
        // Each level gained leaves one entry under key 1. With no level gained there is no entry
        // at all, which counts as 0.
        Assert.Equal(level - 1, Core.RunProgressionData!.InGameActions.GetValueOrDefault(1)?.Count ?? 0);
    }

    [Fact]
    public void Each_level_takes_more_experience()
    {
        // The numbers follow (level + 4)² up to level 20, and above it 0.04 × (level − 20)³ is
        // added: level 30 needs 34² + 40 = 1196.
        var needed = new Dictionary<int, float> { [1] = 25, [2] = 36, [10] = 196, [20] = 576, [21] = 625.04f, [30] = 1196, [50] = 3996 };
        // The loop raises the level by the event alone, without paying any experience for it.
        for (int level = 1; level <= 50; level++, PlayerData.TriggerLevelUpEvent())
        {
            if (needed.TryGetValue(level, out float exp)) Assert.Equal(exp, PlayerData.GetMaxExp(), tolerance: 1e-2);
        }
    }

    [Fact]
    public void The_bank_is_never_in_debt_but_the_purse_may_be()
    {
        PlayerData.IncreaseStoreCoinFloor(2.9f);
        Assert.Equal(2, PlayerData.CurrentStoreCoin);
        // Only 2 coins are there, as 2.9 was rounded down, so taking 10 stops at 0.
        PlayerData.DecreaseStoreCoinFloor(10);
        Assert.Equal(0, PlayerData.CurrentStoreCoin);
        PlayerData.DecreaseCoin(5);
        // An infinite gain is ignored, so the purse stays at -5.
        PlayerData.IncreaseCoin(float.PositiveInfinity);
        Assert.Equal((-5, 5), (PlayerData.CurrentNorseCoin, PlayerData.ResultGameData.UsedNorseCoin));
    }

    // ---- stats ----

    [Fact]
    public void Stats_are_clamped_part_by_part()
    {
        Add(LUCK, 130);
        Assert.Equal(100, PlayerData.GetStatByType(LUCK, isClamped: true));
        // The bound applies when a stat is read and not when it is stored: 130 - 40 leaves 90, not
        // 60. The temporary 30 is clamped on its own, so the sum of 120 may pass the limit of 100.
        Add(LUCK, -40);
        PlayerData.AddUnstableStat(LUCK, 30, calWithMod: false);
        Assert.Equal(120, PlayerData.GetFinalStatByType(LUCK, isClamped: true));
        Add(DASH_RANGE, 6);
        Assert.Equal(6, PlayerData.GetFinalStatByType(DASH_RANGE, isClamped: true));    // the lower bound is not added for a missing temporary part
    }

    [Fact]
    public void What_the_player_gains_is_scaled_by_percentages()
    {
        PlayerData.AddModificationStat(new(PHYSICAL_DAMAGE, FLAT, 25));
        PlayerData.AddModificationStat(new(PHYSICAL_DAMAGE, FLAT, 25));
        // The two modifications add up to 50 percent, so 10 becomes 15. The modifier given back
        // holds the scaled value, and that one has to be used for the removal.
        var applied = PlayerData.AddStatModifier(new(PHYSICAL_DAMAGE, FLAT, 10), calWithMod: true);
        Assert.Equal(15, applied.value);
        // Add skips the percentages, so this 10 stays 10.
        Add(PHYSICAL_DAMAGE, 10);
        Assert.Equal(25, Stat(PHYSICAL_DAMAGE));
        Assert.True(PlayerData.RemoveStatModifier(applied));
        Assert.Equal(10, Stat(PHYSICAL_DAMAGE));
    }

    /// <summary>
    /// A percentage works on the size of the value and is then added: 50 percent of -10 is 5, which
    /// gives -5 and not -15. A flat stat is just added.
    /// </summary>
    [Theory]
    [InlineData(PERCENT, 50, 10, 15)]
    [InlineData(PERCENT, 50, -10, -5)]
    [InlineData(PERCENT, -20, 10, 8)]
    [InlineData(FLAT, 3, 10, 13)]
    public void A_stat_changes_other_values_in_its_own_way(StatModifierType type, float stat, float value, float expected)
    {
        PlayerData.SetPlayerDataStats([new(EXP_GAIN_RATE, type, stat)]);
        Assert.Equal(expected, PlayerData.CalculateResultValueFromCurrentStat(EXP_GAIN_RATE, value, calWithClampedStat: true));
        // Luck has no entry here, so the value passes unchanged.
        Assert.Equal(value, PlayerData.CalculateResultValueFromCurrentStat(LUCK, value, calWithClampedStat: true));
    }

    [Fact]
    public void A_characters_own_bounds_win_and_doubled_ones_are_reported()
    {
        using var log = Log.Record();
        // The first of two bounds for a stat is kept and the second is reported. Armor is not in
        // the list and falls back to the bounds of the config.
        PlayerData.SetStatBounds([new(LUCK, 0, 10), new(LUCK, 0, 20)]);
        Assert.Single(log.Errors);
        Assert.True(PlayerData.TryGetStatBoundByType(LUCK, out var luck) && PlayerData.TryGetStatBoundByType(ARMOR, out _));
        Assert.Equal(10, luck.Max);
    }

    // ---- items ----

    [Fact]
    public void Items_stack_and_lie_by_tier()
    {
        foreach (string name in new[] { "a1", "b5", "c3", "d1", "a1" })
        {
            // The digit in the name is the tier, so b5 has tier 5 and comes first in the slots.
            PlayerData.AddItem(new() { Id = name, ItemTier = (ItemTier)(name[1] - '0'), StatModifiers = [new(ARMOR, FLAT, 2)] });
        }

        PlayerData.AddItem(new() { Id = "booster", IsStatBooster = true, StatModifiers = [new(ARMOR, FLAT, 10)] });
        // The booster takes no slot, but its stats count: five items with 2 armor each and its 10
        // make 20.
        Assert.Equal(["b5 1", "c3 1", "a1 2", "d1 1"], PlayerData.GetInventoryItemSlots().Select(s => $"{s.ItemData.ItemID} {s.Amount}"));
        Assert.Equal("booster", PlayerData.StatBoosterItem!.ItemID);
        Assert.Equal(20, Stat(ARMOR));
    }

    // ---- a run ----

    [Fact]
    public void Confirming_a_loadout_twice_counts_everything_once()
    {
        PlayerData.Initialize(Character);
        // Initializing again must not leave two listeners on the events, or each kill, hit and
        // purchase below would count twice.
        PlayerData.Initialize(Character);
        Kill(3, "MUSP_BOSS_001");
        ActionManager.OnEnemyAfterTakeDamage?.Invoke(new(damage: 40) { isWeapon = true }, Spawn());
        ActionManager.OnEnemyAfterTakeDamage?.Invoke(new(damage: 40), Spawn());
        // Only the augment counts towards the cost of augments, while both purchases go into the
        // same shop record.
        ActionManager.OnBuyItem?.Invoke(new WeaponAugmentSO(), 120);
        ActionManager.OnBuyItem?.Invoke(new ItemConfigSO(), 150);

        var result = PlayerData.ResultGameData;
        Assert.Equal(3, result.EnemyKilledData.GetKilledDataByFloor(1));
        Assert.Equal(["MUSP_BOSS_001"], result.EnemyKilledData.GetKilledBossIdsByFloor(1));
        Assert.Equal((80, 40, 120), (result.PlayerDoesDamage, result.WeaponDamageDealt, result.AugmentsCost));
        Assert.Equal(["120", "150"], Assert.Single(result.BuyItemShopDatas).itemShopData.Select(i => i.price));
    }

    [Fact]
    public void A_resumed_run_continues_with_what_was_saved()
    {
        PlayerData.IncreaseCoin(30);
        PlayerData.IncreaseStoreCoinFloor(12.7f);
        PlayerData.IncreaseReroll(4);
        PlayerData.IncreaseExp(30);
        Kill(2);
        // Experience of 30 gives one level for 25 and leaves 5; 12.7 coins are stored as 12.
        var saved = PlayerData.ToDTO();
        Kill();    // after the snapshot

        // The replay runs between FromDTO and FinishReplay, which sets the purse, the rerolls and
        // the received coins back to the saved numbers.
        PlayerData.Initialize(Character);
        PlayerData.FromDTO(saved);
        PlayerData.IncreaseCoin(99);    // the replay pays out again
        PlayerData.IncreaseReroll(4);
        PlayerData.FinishReplay(saved);

        Assert.Equal(
            (30, 12, 4, 1, 5),
            (PlayerData.CurrentNorseCoin, PlayerData.CurrentStoreCoin, PlayerData.CurrentReroll, PlayerData.CurrentLevelUp, PlayerData.CurrentExp));
        Assert.Equal((2, 30), (PlayerData.ResultGameData.EnemyKilledData.GetTotalKilledData(), PlayerData.ResultGameData.ReceivedNorseCoin));
        // A kill after the resumption must not change the saved data, so the two may not share
        // their counts.
        Kill();
        Assert.Equal(2, saved.NewEnemyKilledData!.GetTotalKilledData());
    }

    [Fact]
    public void Kills_of_older_saves_are_taken_over()
    {
        // Two old entries for the same floor and enemy are added together, 3 + 2, and the old list
        // is left empty.
        PlayerData.FromDTO(new PlayerDataDTO { EnemyKilledData = [new(1, "dog", 3), new(1, "dog", 2)] });
        Assert.Equal(5, PlayerData.ResultGameData.EnemyKilledData.EnemyKilled[1]["dog"]);
        Assert.Empty(PlayerData.ResultGameData.EnemyKilledDatas);
    }

    /// <summary>
    /// Adds a flat value as it is, without the percentages on what the player gains.
    /// </summary>
    void Add(CharacterStatType type, float value) => PlayerData.AddStatModifier(new(type, FLAT, value), calWithMod: false);
}
