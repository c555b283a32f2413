using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Tests.Items;

/// <summary>What the rules silently rely on in items, weapons, gods and upgrades.</summary>
public class ContentTests
{
    static readonly Assets assets = GameDataCenter.Assets;

    [Fact]
    public void Items_keep_to_their_pools()
    {
        Assert.Equal(79, assets.All<ItemConfigSO>().Count());
        Assert.All(assets.All<ItemConfigSO>(), item => Assert.Matches("^T[0-9]{4}$", item.ItemID));
        Assert.Equal(-1, assets.Get<ItemConfigSO>("T1001").Limit);    // herbs heal only through it

        var boosters = assets.All<ItemConfigSO>().Where(item => item.IsStatBooster).ToLookup(item => item.ItemTier);
        Assert.All(boosters, tier => Assert.True(tier.Count() >= 4, $"{tier.Key} has fewer boosters than the screen deals cards."));
        Assert.DoesNotContain(boosters.SelectMany(tier => tier), item => item.IsShowInShop);
    }

    [Fact]
    public void Every_weapon_lists_what_its_augments_change_and_has_eleven_of_them()
    {
        Assert.Equal(7, assets.All<WeaponConfigSO>().Count());
        foreach (var weapon in assets.All<WeaponConfigSO>())
        {
            var augments = assets.All<WeaponAugmentSO>().Where(augment => augment.BelongsTo(weapon.ItemID)).ToList();
            Assert.Equal(11, augments.Count);
            Assert.All(augments, augment => Assert.Equal(6, augment.ItemID.Length));
            var listed = weapon.StatModifiers.Select(m => m.statType).ToHashSet();
            Assert.Empty(augments.SelectMany(a => a.StatModifiers).Select(m => m.statType).Except(listed));
            Assert.True(weapon.StatModifiers.First(m => m.statType == CharacterStatType.BASE_ATTACK_SPEED).value > 0);
        }
    }

    [Fact]
    public void Each_god_has_fourteen_fates_with_two_lines()
    {
        var fates = assets.All<GodsTrailsSO>().SelectMany(god => god.FateDetails).ToList();
        Assert.Equal((8, 112), (assets.All<GodsTrailsSO>().Count(), fates.DistinctBy(fate => fate.Id).Count()));
        Assert.All(fates, fate => Assert.Equal(2, fate.Description.Count));
        Assert.Equal(Enum.GetValues<GodType>()[1..9], assets.All<GodsTrailsSO>().OrderBy(god => god.Id).Select(god => god.GodType));
    }

    [Fact]
    public void Every_upgrade_has_an_effect_for_each_level()
    {
        Assert.Equal(13, assets.All<PermaStatItemSO>().Count());
        Assert.All(assets.All<PermaStatItemSO>(), upgrade => Assert.Equal(upgrade.MaxLevel, upgrade.EffectLevelInfos.Count));
    }

    [Fact]
    public void Every_item_and_upgrade_has_its_icon()
    {
        var pictures = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "pictures"), "*", SearchOption.AllDirectories)
            .Select(file => Path.GetFileNameWithoutExtension(file)).ToHashSet();
        Assert.Empty(assets.All<ItemConfigSO>().SelectMany<ItemConfigSO, string?>(item => [item.SlotDisplayImage, item.SlotBackground]).Except(pictures));
        Assert.Empty(assets.All<PermaStatItemSO>().Select(upgrade => "Icon_" + upgrade.Id).Except(pictures));
    }

    [Fact]
    public void Every_text_exists()
    {
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        List<string> texts =
        [
            .. assets.All<ItemConfigSO>().SelectMany<ItemConfigSO, string>(i => [i.ItemName, i.ItemDescription, i.SpecialEffectDescription]),
            .. assets.All<WeaponConfigSO>().SelectMany<WeaponConfigSO, string>(w => [w.ItemName, w.ItemDescription]),
            .. assets.All<WeaponAugmentSO>().SelectMany<WeaponAugmentSO, string>(a => [a.ItemName, a.SpecialEffectDescription]),
            .. assets.All<GodsTrailsSO>().SelectMany<GodsTrailsSO, string>(g => [g.GodName, g.LoadoutDescriptionText, .. g.ResonanceDescription]),
            .. assets.All<GodsTrailsSO>().SelectMany(g => g.FateDetails).SelectMany<FateDetails, string>(f => [f.LocalizedName, .. f.LocalizedDescription]),
            .. assets.All<PermaStatItemSO>().SelectMany<PermaStatItemSO, string>(u => [u.Name, u.Description, u.GetDetailEffectInfo(0), u.GetDetailEffectInfo(1)]),
        ];
        Assert.DoesNotContain(texts, text => text.Contains('_') && !text.Contains(' ') || text.Contains("<value>"));    // what is missing shows its id
    }
}
