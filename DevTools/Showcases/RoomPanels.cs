using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The panels of test buttons in the developer rooms. They start folded, so that they do not hide the room.</summary>
static class RoomPanels
{
    public static void AddDamageZones(Scene scene)
    {
        scene.Add(DoDamageDamageableTest.Build(new(5, 0, 1)));
        var sample = new DoDamageSample(scene.Add(new SceneObject("Mouse target")))
        {
            bound = new(2, 2, 6),
            particle = EffectTemplates.Burst("fire_burst"),
            missParticle = EffectTemplates.EnemyDeath,
            Enabled = false,    // W also walks
        };
        scene.Add(new SceneObject("Damage zones") { sample });

        var panel = new ShowcasePanel("Damage zones", isFolded: true);
        panel.AddNote("Q casts a box at the mouse, W an arrow, and E a sphere that follows the mouse. The barrel can be hit.");
        panel.AddToggle("Cast zones with Q, W and E").OnChanged += isOn => sample.Enabled = isOn;
        panel.AddTo(scene, TopLeft);
    }

    /// <summary>The panel stays when the run's scene is loaded.</summary>
    public static void AddHudBars(Scene scene)
    {
        var hud = new ShowcaseGameplayUI { value = 5 };
        var panel = new ShowcasePanel("HUD bars", isFolded: true);
        panel.Object.Add(hud);
        panel.AddButtons(hud.AddManaPlayer, hud.RemoveManaPlayer, hud.AddPlayerLevel, hud.RemovePlayerLevel, hud.AddPlayerExp, hud.RemovePlayerExp);
        panel.AddTo(scene, Left, y: 0);
        panel.Object.KeepAcrossScenes();
    }

    public static void AddItemsAndStats(Scene scene)
    {
        var item = new AddItemTest();
        var stat = new AddStatTest { type = CharacterStatType.MAX_HP, value = 10 };
        scene.Add(new SceneObject("Items and stats") { item, stat });
        string[] itemIds = [.. GameDataCenter.ItemConfigDatabase.GetAll().Select(static config => config.ItemID[1..])];

        var panel = new ShowcasePanel("Items and stats", isFolded: true);
        panel.AddReadout(() => $"Item: T{item.itemID}    Stat: {stat.type} +{stat.value}");
        panel.AddButtons(
            ("Next item", () => item.itemID = Next(itemIds, item.itemID)),
            ("Add item", AddItem),
            ("Next stat", () => stat.type = Next(Enum.GetValues<CharacterStatType>(), stat.type)),
            ("Add flat stat", stat.AddBaseFlatStat),
            ("Add modification", stat.AddModificationStat));
        panel.AddTo(scene, Top, x: 0, y: 96);

        void AddItem()
        {
            item.AddBaseFlatStat();
            World.Current.Find<UIInventoryPanel>()?.UpdateInventoryUI();
        }
    }

    public static void AddFatesAndGods(Scene scene)
    {
        var fates = new FateExample { id = "G01_F01" };
        var gods = new GodTrailsExample();
        scene.Add(new SceneObject("Fates and gods") { fates, gods });
        var allGods = GameDataCenter.GodsTrailsConfigDatabase.GetAll();

        var panel = new ShowcasePanel("Fates and gods", isFolded: true);
        panel.AddReadout(() => $"God: {gods.godType}    Chosen: {GodTrailsManager.GodActiveType}");
        panel.AddButtons(
            ("Init gods", gods.Init),
            ("Next god", () => gods.godType = Next([.. allGods.Select(static god => god.GodType)], gods.godType)),
            ("SelectGod", gods.SelectGod),
            ("UseGodTrail", gods.UseGodTrail));
        panel.AddReadout(() => $"Fate: {fates.id}    Taken: {FateManager.GetAllFateCount()}");
        panel.AddButtons(
            ("Init fates", fates.Init),
            ("RandomFate", fates.RandomFate),
            ("AddFate", fates.AddFate),
            ("AddAllFate", AddAllFatesOfGod),
            ("TestIncreaseShield", fates.TestIncreaseShield));
        panel.AddTo(scene, TopLeft);

        void AddAllFatesOfGod()
        {
            string fateId = fates.id;
            fates.id = allGods.First(god => god.GodType == gods.godType).Id;
            fates.AddAllFate();
            fates.id = fateId;
        }
    }

    static T Next<T>(T[] choices, T current) => choices[(Array.IndexOf(choices, current) + 1) % choices.Length];
}
