using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Items;

/// <summary>Checks assumptions about items, weapons, gods and upgrades that the rules rely on without checking them.</summary>
public class ContentTests
{
    static readonly Assets assets = GameDataCenter.Assets;

    [Fact]
    public void Items_keep_to_their_pools()
    {
        Assert.NotEmpty(assets.All<ItemConfigSO>());
        Assert.All(assets.All<ItemConfigSO>(), item => Assert.Matches("^T[0-9]{4}$", item.ItemID));
        Assert.Equal(-1, assets.Get<ItemConfigSO>("T1001").Limit);    // herbs heal only through it

        var boosters = assets.All<ItemConfigSO>().Where(item => item.IsStatBooster).ToLookup(item => item.ItemTier);
        Assert.All(boosters, tier => Assert.True(tier.Count() >= 4, $"{tier.Key} has fewer boosters than the screen deals cards."));
        Assert.DoesNotContain(boosters.SelectMany(tier => tier), item => item.IsShowInShop);
    }

    [Fact]
    public void Every_weapon_lists_what_its_augments_change_and_has_a_class_for_each()
    {
        Assert.All(assets.All<WeaponAugmentSO>(), augment => Assert.Single(assets.All<WeaponConfigSO>(), weapon => augment.BelongsTo(weapon.ItemID)));
        foreach (var weapon in assets.All<WeaponConfigSO>())
        {
            var augments = assets.All<WeaponAugmentSO>().Where(augment => augment.BelongsTo(weapon.ItemID)).ToList();
            Assert.Equal(Enumerable.Range(1, WeaponTemplates.Find(weapon.Id)!.Augments.Count), augments.Select(augment => augment.Number).Order());
            Assert.All(augments, augment => Assert.Equal(6, augment.ItemID.Length));
            var listed = weapon.StatModifiers.Select(m => m.statType).ToHashSet();
            Assert.Empty(augments.SelectMany(a => a.StatModifiers).Select(m => m.statType).Except(listed));
            Assert.True(weapon.StatModifiers.First(m => m.statType == CharacterStatType.BASE_ATTACK_SPEED).value > 0);
        }
    }

    [Fact]
    public void Every_fate_has_a_class_and_two_lines_and_every_class_a_fate()
    {
        var fates = assets.All<GodsTrailsSO>().SelectMany(god => god.FateDetails).ToList();
        var idsOfClasses = typeof(FateAbility).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(FateAbility)) && char.IsDigit(type.Name[^1]) && !type.IsGenericType)
            .Select(type => $"G{(int)Enum.Parse<GodType>(type.Name[..^2]):D2}_F{type.Name[^2..]}");
        Assert.Equal(idsOfClasses.Order(), fates.Select(fate => fate.Id).Order());
        Assert.All(fates, fate => Assert.Equal(2, fate.Description.Count));
        Assert.Equal(Enum.GetValues<GodType>()[1..9], assets.All<GodsTrailsSO>().OrderBy(god => god.Id).Select(god => god.GodType));
    }

    [Fact]
    public void Every_upgrade_has_an_effect_for_each_level()
    {
        Assert.NotEmpty(assets.All<PermaStatItemSO>());
        Assert.All(assets.All<PermaStatItemSO>(), upgrade => Assert.Equal(upgrade.MaxLevel, upgrade.EffectLevelInfos.Count));
    }

    [Fact]
    public void Every_item_upgrade_and_prophet_has_its_picture()
    {
        var pictures = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "pictures"), "*", SearchOption.AllDirectories)
            .Select(file => Path.GetFileNameWithoutExtension(file)).ToHashSet();
        Assert.Empty(assets.All<ItemConfigSO>().SelectMany<ItemConfigSO, string?>(item => [item.SlotDisplayImage, item.SlotBackground]).Except(pictures));
        Assert.Empty(assets.All<PermaStatItemSO>().Select(upgrade => "Icon_" + upgrade.Id).Except(pictures));
        Assert.Empty(assets.All<ProphetConfigSO>().Select(prophet => prophet.Picture).Except(pictures));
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
            .. assets.All<PermaStatItemSO>()
                .SelectMany<PermaStatItemSO, string>(u => [u.Name, u.Description, u.GetDetailEffectInfo(0), u.GetDetailEffectInfo(1)]),
        ];
        Assert.DoesNotContain(texts, text => text.Contains('_') && !text.Contains(' ') || text.Contains("<value>"));    // what is missing shows its id
    }
}
