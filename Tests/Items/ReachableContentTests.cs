using System.Text.RegularExpressions;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Tests.Gods;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Tests.Items;

/// <summary>Checks that every mechanic has content that brings it into a run, so that no offer is useless.</summary>
public sealed class ReachableContentTests : GodArena
{
    const int MostCopies = 5;    // of one item, in an ordinary run

    static Assets Assets => GameDataCenter.Assets;

    /// <summary>How far shop items below the legendary tier can raise a stat, or lower it when the direction is -1.</summary>
    static float ShopReach(CharacterStatType stat, int direction = 1) => Assets.All<ItemConfigSO>()
        .Where(item => item is { IsShowInShop: true, ItemTier: ItemTier.TIER_ONE or ItemTier.TIER_TWO or ItemTier.TIER_THREE })
        .Sum(item => item.StatModifiers.Where(m => m.statType == stat).Sum(m => Math.Max(0, m.value * direction)) * Copies(item));

    static int Copies(ItemConfigSO item) => item.Limit < 0 ? MostCopies : Math.Min(item.Limit, MostCopies);

    static IEnumerable<Type> KindsOf<T>() => typeof(T).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(T)));

    [Fact]
    public void Shop_items_reach_the_first_step_of_every_fate_that_counts_a_stat()
    {
        // Everybody has a dash, revivals come from upgrades and prophets, and Njord08 counts coins spent.
        var steps = AllFates.Select(FateTools.GetFateAbility).OfType<StatEnhancerByOtherTypeAbility>()
            .Where(fate => fate is not Njord08 && fate.FirstStep.Stat is not (DASH_CHARGE or REVIVALS)).ToList();
        Assert.NotEmpty(steps);
        Assert.All(steps, fate => Assert.True(ShopReach(fate.FirstStep.Stat) >= fate.FirstStep.Amount, $"No item feeds {fate.GetType().Name}."));
    }

    [Theory]
    [InlineData("Vidar11", DASH_COOLDOWN, 1, DASH_CHARGE)]
    [InlineData("Vidar14", ARMOR, -1, DAMAGE_NULLIFIER)]
    public void Shop_items_reach_the_threshold_of_a_fate(string fate, CharacterStatType needed, int direction, CharacterStatType gained)
    {
        Give(needed, direction * ShopReach(needed, direction));
        Choose(fate);
        StartFight();
        Assert.True(FightStat(gained) >= 1);
    }

    [Fact]
    public void Every_kind_of_challenge_is_dealt_with_a_text_and_an_icon()
    {
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        var challenges = Assets.All<ObjectiveConfigSO>().SelectMany(set => set.Objectives).Select(challenge => challenge.Clone()).ToList();
        Assert.Empty(KindsOf<BaseObjective>().Except(challenges.Select(challenge => challenge.GetType())));
        Assert.All(challenges, challenge =>
        {
            Assert.DoesNotMatch(@"<value>|objective\.", challenge.GetLocalizedDetails());
            Assert.NotEmpty(Directory.GetFiles(Path.Combine(ContentFolder.Path, "pictures"), $"Icon_{challenge.Id}.png", SearchOption.AllDirectories));
        });
    }

    [Fact]
    public void Prophets_deal_every_reward_that_gives_something_and_no_other()
    {
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        string[] empty =
        [
            "GiveMeWeapon", "GainHoorBuff", "GainEirBuff", "HoorAndEirWillAngry", "DieOnceGainFateFlavor",
            "EnteringContestChamber", "LeaveWithNothing", "GiveMeAChallenge", "GiveMeAGodChallenge",
        ];
        var all = KindsOf<BaseProphetReward>().Select(kind => ((BaseProphetReward)Activator.CreateInstance(kind)!).GetRewardId());
        var dealt = Assets.All<ProphetConfigSO>().SelectMany(prophet => prophet.prophetRewards).Where(reward => reward.IsAvailable).ToList();
        Assert.Equal(all.Except(empty).Order(), dealt.Select(reward => reward.GetRewardId()).Distinct().Order());
        Assert.All(dealt, reward => Assert.DoesNotMatch(@"%\w+%|prophet\.\w", reward.GetPartialDescription()));
    }

    [Fact]
    public void Item_texts_have_all_their_values()
    {
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        Assert.All(Assets.All<ItemConfigSO>(), item => Assert.DoesNotMatch(@"%\w+%", item.SpecialEffectDescription));
    }

    [Fact]
    public void Every_status_effect_has_something_that_applies_it()
    {
        // Items and auras name their effects in the content, weapons and enemies in their templates; fates go by the status name.
        string[] folders =
        [
            Path.Combine(ContentFolder.Path, "items"),
            Path.Combine(ContentFolder.Path, "auras"),
            Path.Combine(ContentFolder.Path, "..", "Game"),
        ];
        var named = folders.SelectMany(folder => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            .Where(file => Path.GetExtension(file) is ".cs" or ".json").SelectMany(File.ReadLines)
            .Where(line => !line.Contains("ParticleEffect"))
            .SelectMany(line => Regex.Matches(line, "\"([a-z_]+)\"")).Select(match => match.Groups[1].Value).ToHashSet();
        var effects = Assets.All<BaseStatusEffectSO>().ToList();
        Assert.Empty(effects.Where(effect => !named.Contains(effect.Id) && !Enum.TryParse<FateEffectType>(effect.StatusName, out _))
            .Select(effect => effect.Id).ToList());

        var madeByFates = typeof(ManaStealEffectSO);
        Assert.Empty(KindsOf<BaseStatusEffectSO>().Except(effects.Select(effect => effect.GetType()).Append(madeByFates)));
    }
}
