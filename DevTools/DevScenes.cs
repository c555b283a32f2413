using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>A scene for developers. One that needs the boot scene is opened after it; the others build their own managers.</summary>
sealed record DevScene(string Name, string Description, Action<Scene> Build, bool NeedsBoot = false);

/// <summary>All developer scenes, which <c>./play --scene NAME</c> opens.</summary>
static class DevScenes
{
    public static IReadOnlyList<DevScene> All { get; } =
    [
        new("Gallery", "every widget of the interface", GalleryScene.Build),
        new("CombatRoom", "damage zones and status effects on training dummies", CombatRoomScene.Build),
        new("FightRoom", "every weapon, enemy and god skill", FightRoomScene.Build),
        new("TrapRoom", "traps and breakable objects", TrapRoomScene.Build),
        new("GrowthRoom", "the reward screens of a run in progress", GrowthRoomScene.Build),
        new("ScreenRoom", "any in-run screen, chosen from a list", ScreenRoomScene.Build),
        new("ScreenTour", "all in-run screens, one after another", ScreenRoomScene.BuildTour),
        new("QuickRun", "a new run, past menu and loadout", QuickRun.Build, NeedsBoot: true),
        new("HudRoom", "the HUD with all its bars filled", HudRoomScene.Build, NeedsBoot: true),
        new("LoadoutPage", "the pages of the loadout", LoadoutPageScene.Build, NeedsBoot: true),
        new("SpiderRoom", "the fight against the Spicy Spider", BossRoomScene.BuildSpider, NeedsBoot: true),
        new("SpiritRoom", "the fight against the Chili Spirit", BossRoomScene.BuildSpirit, NeedsBoot: true),
        new("SurtrRoom", "the fight against Surtr", BossRoomScene.BuildSurtr, NeedsBoot: true),
    ];

    /// <summary>Starts the game in the named scene, a developer's or the game's own. Without a name it starts in the main menu.</summary>
    public static void Start(World world, string? name)
    {
        foreach (var scene in All) world.Scenes.Register(scene.Name, scene.Build);
        if (name == null || GameScenes.NeedsBoot(name) || All.Any(scene => scene.Name == name && scene.NeedsBoot))
        {
            GameScenes.Start(world, name ?? GameScenes.MainMenu);
            return;
        }

        GameScenes.Register(world);
        world.Scenes.Load(name);
    }
}
