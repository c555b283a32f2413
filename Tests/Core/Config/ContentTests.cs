/*
 * Holds the shipped content against the enums and rules that depend on it, so that a missing entry
 * fails here and not in the middle of a run. The tests read the configs through GameDataCenter and
 * play nothing. The chamber test walks through the floors of every realm and hands each chamber
 * kind that can be dealt to CheckRecipes, which looks for recipes, presets and contest waves.
 * Other tests compare whole sets of ids or enum values, or look for texts and model files in the
 * content folder.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>Checks assumptions about the content that the rules rely on without checking them.</summary>
public class ContentTests
{
    static GameConfigSO Game => GameDataCenter.GameConfig;

    [Fact]
    public void Every_stat_has_bounds_and_every_character_has_every_stat()
    {
        var kinds = Enum.GetValues<CharacterStatType>();
        // Comparing sorted lists catches a stat that is configured twice as well as one that is
        // missing.
        Assert.Equal(kinds.Order(), Game.CharacterStatConfigs.Select(c => c.StatType).Order());
        Assert.All(Game.CharacterStatConfigs, c => Assert.InRange(c.BaseValue, c.MinValue, c.MaxValue));
        Assert.All(GameDataCenter.CharacterConfigDatabase.GetAll(), c => Assert.Equal(kinds.Order(), c.CharacterStats.Select(s => s.statType).Order()));
        // The database has to hold the same characters as the assets: one that is left out of it,
        // or listed twice, fails here.
        Assert.Equal(
            GameDataCenter.Assets.All<PlayerCharacterConfigSO>().Select(c => c.Id).Order(),
            GameDataCenter.CharacterConfigDatabase.GetAll().Select(c => c.Id).Order());
    }

    [Fact]
    public void Every_difficulty_chamber_kind_and_tier_is_configured()
    {
        Assert.Equal(Enum.GetValues<DifficultyLevel>(), Game.DifficultyConfigs.Select(c => c.Level).Order());
        Assert.All(Game.DifficultyConfigs, c => Assert.NotNull(c.GameplayData));
        Assert.Equal(Enum.GetValues<MapType>(), Game.ChamberConfigs.Select(c => c.Type).Order());
        // Skip(1) leaves out the lowest enum value, which has no rarity entry. Unlike the lists
        // above, this one is compared unsorted, because its order matters.
        Assert.Equal(Enum.GetValues<ItemTier>().Skip(1), Game.ItemConfigRarities.Select(r => r.ItemTier));    // the draw relies on this order
    }

    [Fact]
    public void Every_chamber_that_the_map_can_deal_has_a_scene_a_recipe_and_waves()
    {
        foreach (var realm in GameDataCenter.Assets.All<GameplayDataConfigSO>())
        {
            Assert.InRange(realm.PathData.Value.MaxFloor, 11, 99);    // the review prompt waits for floor 11
            Assert.All(
                realm.NormalScenes.Append(realm.BossScene).Append(realm.MiniBossScene).Append(realm.EndlessScene)
                    .Append(realm.ProphetScene).Append(realm.BlacksmithScene),
                Assert.NotEmpty);
            for (int floor = 1; floor <= realm.PathData.Value.MaxFloor; floor++)
            {
                // Floors count from 1 and the list from 0, so floor 1 is entry 0. A list shorter
                // than MaxFloor throws here.
                var data = realm.PathData.Value.FloorData[floor - 1];
                Assert.InRange(data.MinNode, 1, data.MaxNode);
                // A Random node stands for a normal, contest or horde chamber, so all three need
                // recipes on a floor that deals it.
                var dealt = data.Chambers.Keys.SelectMany(kind => kind == MapType.Random ? [MapType.Normal, MapType.Contest, MapType.Horde] : new[] { kind });
                // Prophet and blacksmith chambers are not asked for recipes; their scenes are
                // checked above.
                foreach (var kind in dealt.Except([MapType.Prophet, MapType.Blacksmith])) CheckRecipes(realm, kind, floor);
            }

            // Endless play begins on the floor after the last one of the map, so with a MaxFloor
            // of 20 the recipes for floor 21 are needed.
            CheckRecipes(realm, MapType.Endless, realm.PathData.Value.MaxFloor + 1);
        }
    }

    [Fact]
    public void Each_floor_brings_stronger_enemies_and_more_experience()
    {
        foreach (var realm in GameDataCenter.Assets.All<GameplayDataConfigSO>())
        {
            var power = DesignCurve.CheckGraph(realm, DesignCurve.GraphType.CpPerFloor);
            Assert.Equal(realm.PathData.Value.MaxFloor, power.Count);
            // The sort is stable, so two floors of equal power pass and only a drop from one floor
            // to the next fails.
            Assert.Equal(power.OrderBy(point => point.Value), power);

            var exp = DesignCurve.CheckGraph(realm, DesignCurve.GraphType.ExpPerFloor);
            // Only the two ends are compared; experience may dip on floors between them.
            Assert.True(exp[^1].Value > exp[0].Value);    // later levels need more experience
        }
    }

    [Fact]
    public void Every_name_and_description_has_an_English_text()
    {
        // The texts have to be loaded before any lookup below.
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        string[] ids =
        [
            .. Game.CharacterStatConfigs.SelectMany(c => new[]
            {
                c.DisplayText,
                c.DescriptionExtra,
                c.DescriptionNeutral,
                c.DescriptionPositive,
                c.DescriptionNegative,
            }),
            .. Game.ItemConfigRarities.SelectMany(r => new[] { r.ItemTierNameUI, r.WeaponTierNameUI }),
            .. Game.DifficultyConfigs.SelectMany(c => new[] { c.Description, c.Description.Replace("_desc", "") }),
            .. GameDataCenter.Assets.All<GameplayDataConfigSO>().Select(r => r.MapNameId),
            .. GameDataCenter.Assets.All<EnemyCharacterConfigSO>().Select(e => $"enemy.{e.Id}"),
            .. GameDataCenter.CharacterConfigDatabase.GetAll().SelectMany(c => new[]
            {
                $"character.{c.Id}_name",
                $"character.{c.Id}_desc",
                $"character.{c.Id}_passive",
            }),
        ];
        // A lookup without a text gives back the id itself, so a result equal to its id means that
        // the text is missing. The name of a difficulty has the id of its description without
        // "_desc".
        Assert.All(ids, id => Assert.NotEqual(id, LocalizeManager.Get(id)));
        // These methods build their ids themselves, so a missing text shows as the "chamber."
        // prefix left in the result.
        Assert.All(Game.ChamberConfigs, c => Assert.DoesNotContain("chamber.", c.GetLocalizeName() + c.GetLocalizeDescription()));
    }

    /// <summary>Adding and removing a percentage lowers a stat, so a percentage buff on every dash would drain it.</summary>
    [Fact]
    public void Every_buff_is_written_and_flat()
    {
        var buffs = GameDataCenter.Assets.Get<BuffEffectSO>("player").BuffData;
        // Each type except None needs exactly one entry; a second one for the same type would make
        // the lists differ.
        Assert.Equal(Enum.GetValues<BuffType>().Except([BuffType.None]), buffs.Select(b => b.Type).Order());
        Assert.All(buffs.SelectMany(b => b.StatModifiers), m => Assert.Equal(StatModifierType.FLAT, m.statModifierType));
    }

    [Fact]
    public void Every_character_and_enemy_has_a_model()
    {
        var models = GameDataCenter.CharacterConfigDatabase.GetAll().Select(c => c.Model)
            .Concat(GameDataCenter.Assets.All<EnemyCharacterConfigSO>().Select(e => e.Model));
        // The model's name is passed as the message, so that a failure tells which file is
        // missing.
        Assert.All(models, model => Assert.True(File.Exists(Path.Combine(ContentFolder.Path, "models", model + ".mdl")), model));
    }

    static void CheckRecipes(GameplayDataConfigSO realm, MapType kind, int floor)
    {
        // A recipe may hold several presets, and a contest recipe also needs waves of both the
        // normal and the elite kind.
        var recipes = realm.GetFloorConfigs(kind, floor);
        Assert.True(recipes.Count > 0, $"{realm.Id}: no recipe for {kind} on floor {floor}");
        Assert.All(recipes, recipe => Assert.NotEmpty(recipe.GetAllPreset()));
        foreach (var contest in recipes.OfType<ContestFloorConfig>())
        {
            foreach (var waves in new[] { contest.NormalContestPresetData, contest.EliteContestPresetData })
            {
                // Both ends of the range count: waves for floors 3 to 5 fit floors 3, 4 and 5. At
                // least one set has to fit, and each fitting set needs enemies.
                var fitting = waves.Where(w => w.FirstFloor <= floor && floor <= w.LastFloor).ToList();
                Assert.True(fitting.Count > 0 && fitting.All(w => w.PresetEnemies.Count > 0), $"{realm.Id}: no contest waves on floor {floor}");
            }
        }
    }
}
