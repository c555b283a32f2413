using Kelvara.Core;
using static Kelvara.Core.CharacterStatType;
using static Kelvara.Core.StatModifierType;

namespace Kelvara.Tests.Core;

public class StatTests
{
    [Theory]
    [InlineData(100, 0, 0, 0, 100)]
    [InlineData(100, 20, 10, -30, 96)]
    [InlineData(100, 0, 10, 10, 120)]    // percentages add up first
    [InlineData(-10, 0, 50, 0, -5)]    // a percentage also raises a negative value
    public void A_stat_sums_up(float baseValue, float flat, float percent, float morePercent, float expected)
    {
        var stat = new CharacterStat(ARMOR, FLAT, baseValue);
        foreach (var (type, value) in new[] { (FLAT, flat), (PERCENT, percent), (PERCENT, morePercent) }) stat.AddModifierStat(new(ARMOR, type, value));
        Assert.Equal(expected, stat.CalculateFinalValue(), tolerance: 1e-4);
    }

    [Fact]
    public void A_modifier_is_removed_by_its_identity_and_one_from_content_never()
    {
        var stat = new CharacterStat(ARMOR, FLAT, 0);
        var worn = new StatModifier(ARMOR, FLAT, 5);
        StatModifier written = default;
        written.statType = ARMOR;
        written.value = 2;
        stat.AddModifierStat(worn);
        stat.AddModifierStat(worn);
        stat.AddModifierStat(written);

        stat.RemoveModifierStat(written);
        Assert.Equal(12, stat.CalculateFinalValue());
        stat.RemoveModifierStat(worn);
        Assert.Equal(2, stat.CalculateFinalValue());

        using var log = Log.Record();
        stat.AddModifierStat(new(LUCK, FLAT, 1));
        Assert.Equal(["Can't Add LUCK because not found in ARMOR"], log.Errors);
    }

    [Theory]
    [InlineData(FLAT, 5, 15)]
    [InlineData(PERCENT, -50, 5)]
    [InlineData(PERCENT, 0, 10)]
    public void A_modifier_takes_another_in(StatModifierType type, float value, float expected)
    {
        var modifier = new StatModifier(ARMOR, FLAT, 10);
        modifier.AddStat(new(LUCK, type, value));
        Assert.Equal(expected, modifier.value);
    }

    [Fact]
    public void A_bound_puts_its_ends_in_order()
    {
        var bound = new StatBound(ARMOR, 50, -10);
        Assert.Equal([-10, 3, 50], new float[] { -99, 3, 99 }.Select(bound.Clamp));
    }

    [Fact]
    public void An_ordinary_hit_can_be_evaded_and_a_copy_forgets_its_cause()
    {
        var hit = new DamageInfo(damage: 5, damageCauseType: DamageCauseType.TRAP);
        Assert.True(hit is { isEvadable: true, isBlockable: true, isGiveInvulnerability: true, lifeStealChance: -1 });
        Assert.Equal((5f, DamageCauseType.DEFAULT), (new DamageInfo(hit).damage, new DamageInfo(hit).damageCauseType));
        Assert.True(new DamageInfo().isEvadable);
    }
}
