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
        new("CombatRoom", "damage zones, also cast by hand, and status effects on training dummies", CombatRoomScene.Build),
        new("FightRoom", "every weapon, enemy and god skill, with buttons for fates and gods", FightRoomScene.Build),
        new("TrapRoom", "traps and breakable objects", TrapRoomScene.Build),
        new("GrowthRoom", "slots, inventory and stats, with buttons that add items and stats", GrowthRoomScene.Build),
        new("ScreenRoom", "any in-run screen, chosen from a list", ScreenRoomScene.Build),
        new("ScreenTour", "all in-run screens, one after another", ScreenRoomScene.BuildTour),
        new("MapRoom", "the run map, generated anew by a button", MapRoomScene.Build),
        new("PoolRoom", "object pools that are filled, cleared and wiped", PoolRoomScene.Build),
        new("LoadingRoom", "adding a scene to the open one and unloading it", LoadingRoomScene.Build),
        new("Tour", "warping the player between five places", TourScene.Build),
        new("SampleSoundRoom", "sample sounds, buses and emitters", SoundRoomScenes.BuildSample),
        new("MainSoundRoom", "the game's music, piece by piece", SoundRoomScenes.BuildMain),
        new("QuickRun", "a new run, past menu and loadout", QuickRun.Build, NeedsBoot: true),
        new("HudRoom", "the HUD with all its bars filled, with buttons that move them", HudRoomScene.Build, NeedsBoot: true),
        new("LoadoutPage", "the pages of the loadout", LoadoutPageScene.Build, NeedsBoot: true),
        new("SpiderRoom", "the fight against the Spicy Spider", BossRoomScene.BuildSpider, NeedsBoot: true),
        new("SpiritRoom", "the fight against the Chili Spirit", BossRoomScene.BuildSpirit, NeedsBoot: true),
        new("SurtrRoom", "the fight against Surtr", BossRoomScene.BuildSurtr, NeedsBoot: true),
    ];

    /// <summary>Every name that <c>--scene</c> accepts: the developer scenes and the game's own.</summary>
    public static IEnumerable<string> Names => All.Select(scene => scene.Name).Concat(GameScenes.Names);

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
