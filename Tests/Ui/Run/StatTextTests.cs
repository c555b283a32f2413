using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Core.CharacterStatType;
using static Kelvara.Core.StatModifierType;

namespace Kelvara.Tests.Ui;

public class StatTextTests
{
    [Theory]
    [InlineData(LUCK, 12.5f, PERCENT, true, true, "<sprite name=GameInfo_Luck>Luck", "+12.50%")]
    [InlineData(LUCK, 12.5f, PERCENT, false, true, "<sprite name=GameInfo_Luck>Luck", "+12%")]
    [InlineData(LUCK, -3, FLAT, true, false, "<sprite name=GameInfo_Luck>Luck", "-3")]
    [InlineData(LUCK, -0.4f, FLAT, false, false, "<sprite name=GameInfo_Luck>Luck", "0")]
    [InlineData(EVASION, 150, PERCENT, false, false, "<sprite name=GameInfo_Evasion>Evasion", "150% | 60%")]
    [InlineData(LUCK, float.NaN, FLAT, false, false, "<sprite name=GameInfo_Luck>Luck", "")]
    public void A_row_writes_its_value(CharacterStatType type, float value, StatModifierType modifier,
        bool withDecimals, bool valueFirst, string name, string number)
    {
        using var ui = new TestUi(config: GameDataCenter.GameConfig);
        CoreGameManager.Instance.PlayerData.SetStatBounds([new(EVASION, -100, 60)]);
        var row = ui.Show(new UIItemStat { UseSingleTextFormat = valueFirst });
        row.SetData(type, value, modifier, showClampedValue: true, withDecimals, UIItemStat.DisplayType.Auto);
        var texts = row.Object.GetInChildren<Text>().Where(t => t.Visible).ToList();
        Assert.Equal(valueFirst ? (number, name) : (name, number), (texts[0].Value, texts[^1].Value));
    }

    /// <summary>The first number is the one in the stat panel, and the sum is right.</summary>
    [Theory]
    [InlineData(LUCK, 0.5f, 4, 0, "0 > 4", "+4")]
    [InlineData(LUCK, -0.5f, 3, 0, "0 > 3", "+3")]
    [InlineData(EVASION, -10.4f, 3, 25, "-10 > -6.25", "+3.75%")]
    public void An_offer_shows_a_sum_that_is_right(CharacterStatType type, float now, float offered, float morePercent, string sum, string gain)
    {
        using var ui = new TestUi(config: GameDataCenter.GameConfig);
        ui.World.Add(GrowthRoomScene.BuildRun());
        var player = CoreGameManager.Instance.PlayerData;
        player.Initialize(GameDataCenter.CharacterConfigDatabase.GetAll()[0]);
        player.AddStatModifier(new(type, FLAT, now - player.GetStatByType(type, isClamped: false)), calWithMod: false);
        player.AddModificationStat(new(type, FLAT, morePercent));
        var row = ui.Show(new UIItemStat());
        row.SetOffer(new(type, FLAT, offered));
        string[] texts = [.. row.Object.GetInChildren<Text>().Where(t => t.Visible).Select(t => t.Value.Replace("<sprite name=g_arrow_right>", ">"))];
        Assert.Equal([sum, gain], texts[1..]);
    }

    [Theory]
    [InlineData(ARMOR, 15, 15, "<b>You take 50% less damage.</b>")]
    [InlineData(ARMOR, -15, -15, "<b>You take 50% more damage.</b>")]
    [InlineData(ARMOR, 0, 0, "<b>You take normal damage.</b>")]
    [InlineData(HP_REGENERATION, 1, 1, "<b>Restores 1 HP every 5.000 seconds.</b>")]
    [InlineData(HP_REGENERATION, 100, 100, "<b>Restores 2 HP every 0.111 seconds.</b>")]
    [InlineData(HP_REGENERATION, 100000, 100000, "<b>Restores 1001 HP every 0.010 seconds.</b>")]
    [InlineData(HP_REGENERATION, -1.25f, -1.25f, "<b>You do not regenerate HP.</b>")]
    [InlineData(LIFE_STEAL, 100, 101, "<b>100% chance to restore 1 HP when you hit.</b>\n<b>A killing blow may heal you completely.</b>")]
    public void A_stat_is_explained_by_what_it_does(CharacterStatType type, float clamped, float final, string sentence) =>
        Assert.Equal(sentence, UIStatInfoPanel.Describe(GameDataCenter.GameConfig.StatConfigs[type], clamped, final));

    [Theory]
    [InlineData("en", "Storm Hammer<b><size=65%> <color=#A59DB5>(MELEE)</color></size></b>", "Damage: 38", "4% a, 5% b")]
    [InlineData("fr-FR", "Marteau d’orage<b><size=65%> <color=#A59DB5>(MÊLÉE)</color></size></b>", "Dégâts\u00A0: 38", "4\u00A0% a, 5\u00A0% b")]
    [InlineData("zh", "风暴之锤<b><size=65%><color=#A59DB5>（近战）</color></size></b>", "伤害：38", "4% a、5% b")]
    public void Texts_are_joined_with_the_punctuation_of_the_language(string code, string name, string labelled, string list)
    {
        using var ui = new TestUi(config: GameDataCenter.GameConfig);
        LocalizeManager.ChangeLanguage(code);
        string percent = StatUnits.Of(EVASION, FLAT);
        const string lineEnd = "\u200B";
        var joined = (
            UserInterfaceInfoCreator.CreateItemOrWeaponName(GameDataCenter.WeaponConfigDatabase.GetById("W001")!),
            LocalizeManager.GetLabelled("general.weaponDamage", "38").Replace(lineEnd, ""),
            LocalizeManager.MakeList([$"4{percent} a", $"5{percent} b"]).Replace(lineEnd, ""));
        LocalizeManager.ChangeLanguage("en");
        Assert.Equal((name, labelled, list), joined);
    }

    [Theory]
    [InlineData(ARMOR, 25, "statsdesc.armor_extra_positive20")]
    [InlineData(ARMOR, 30, "statsdesc.armor_extra_positive30")]
    [InlineData(DAMAGE_NULLIFIER, 2.5f, "none")]
    [InlineData(DAMAGE_NULLIFIER, 2, "statsdesc.damageNull_extra_positive2")]
    [InlineData(PICKUP_RANGE, 2, "statsdesc.pickupRange_extra_lessthan2")]
    [InlineData(MAX_HP, 9999, "none")]
    public void An_extreme_value_gets_a_remark(CharacterStatType type, float value, string id) =>
        Assert.Equal(id, UIStatInfoPanel.GetExtraDescription(type, value, "none"));
}
