/*
 * Checks the calculations and lookups of GameConfigSO on a small config built by hand: reroll
 * prices, time texts, difficulties, drop chances and keyword colours. The tests share that config
 * but not its state, as a new instance of the class is made for each case. Only the drop test
 * needs a World, whose seed makes its random draws repeatable.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

public class GameConfigTests
{
    readonly GameConfigSO config = new()
    {
        PriceMultiplierConfig = new() { MultiplyValue = 1.5f, FloorPriceRerollConfigs = [new(1, 10), new(2, 15), new(1, 10)] },
        CoinsDropChanceConfig = new(BaseChance: 100, DecreaseRate: 10, MinChance: 30),
        DescriptionColorConfigs = [new("POSITIVE", new(1, 0.5f, 0))],
    };

    [Fact]
    public void Each_reroll_costs_more()
    {
        // The price is rounded down after each step and the next step starts from the rounded one:
        // 22.5 becomes 22, then 33, then 49.5 becomes 49. Rounding only at the end would give 50.
        Assert.Equal([10, 15, 22, 33, 49], Enumerable.Range(0, 5).Select(times => config.GetPriceReroll(times, floor: 1)));
        // A floor beyond the table takes the price of the highest floor listed, 15 for floor 2,
        // although the last entry is for floor 1.
        Assert.Equal(15, config.GetPriceReroll(0, floor: 99));
    }

    /// <summary>
    /// Hundredths are cut off, not rounded, so 59.999 never reads as a full minute. Hours appear
    /// only when there are some.
    /// </summary>
    [Theory]
    [InlineData(75.5, "01:15.<size=80%>50</size>")]
    [InlineData(59.999, "00:59.<size=80%>99</size>")]
    [InlineData(3725.25, "1:02:05.<size=80%>25</size>")]
    public void A_time_reads(double seconds, string text) => Assert.Equal(text, GameConfigSO.GetTimeFormat(seconds));

    [Theory]
    [InlineData("DFC002", DifficultyLevel.Hell)]
    [InlineData("Ranking", DifficultyLevel.Ranking)]
    [InlineData("DFCxyz", DifficultyLevel.Normal)]
    [InlineData("2", DifficultyLevel.Normal)]
    public void An_id_names_a_difficulty(string id, DifficultyLevel level) => Assert.Equal(level, DifficultyConfig.ParseIdToLevel(id));

    [Fact]
    public void A_difficulty_without_an_entry_cannot_be_played()
    {
        using var log = Log.Record();
        // The answer is an empty config and not null, so callers can use it without a check.
        var missing = config.GetDifficultyConfig(DifficultyLevel.Hell);
        Assert.Null(missing.GameplayData);
        Assert.False(missing.TryToUnlock());
        Assert.Equal(["Cannot find difficulty config for Hell difficulty."], log.Errors);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 0.8)]
    [InlineData(20, 0.3)]
    public void Enemies_drop_less_on_later_floors(int floor, double share)
    {
        // The chance falls by 10 points a floor from 100: floor 3 has 80, and floor 20 would be
        // below zero but stops at 30.
        _ = new World(seed: 7);
        double drops = Enumerable.Range(0, 4000).Count(_ => config.ShouldDropMaterial(floor, luck: 0)) / 4000.0;
        Assert.Equal(share, drops, tolerance: 0.03);
    }

    [Fact]
    public void Colours_of_keywords_are_written_in_hex()
    {
        // Half of 255 is 127.5, which is rounded up to 128, or 80 in hex. An unknown keyword gives
        // white.
        Assert.Equal("#FF8000", config.GetHexStringOfDescriptionColor("POSITIVE"));
        Assert.Equal("#FFFFFF", config.GetHexStringOfDescriptionColor("OTHER"));
    }
}
