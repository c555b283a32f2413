using Kelvara.DebugTools;

namespace Kelvara.Core;

/// <summary>All scenes by name: one line for each.</summary>
public static class GameScenes
{
    /// <summary>Where a player arrives.</summary>
    public const string First = "MainMenu";

    // They bring along what they need.
    static readonly Dictionary<string, Action<Scene>> workshops = new()
    {
        ["Gallery"] = GalleryScene.Build,
        ["CombatRoom"] = CombatRoomScene.Build,
        ["FightRoom"] = FightRoomScene.Build,
        ["TrapRoom"] = TrapRoomScene.Build,
        ["GrowthRoom"] = GrowthRoomScene.Build,
        ["ScreenRoom"] = ScreenRoomScene.Build,
        ["ScreenTour"] = ScreenRoomScene.BuildTour,
    };

    // They need what the boot scene brings.
    static readonly Dictionary<string, Action<Scene>> scenes = new()
    {
        ["MainMenu"] = MenuScenes.BuildMainMenu,
        ["Ranking"] = MenuScenes.BuildRanking,
        [LoadoutScene.Name] = LoadoutScene.Build,
        ["BlackRoom"] = MenuScenes.BuildBlackRoom,
        [RunScene.Name] = RunScene.Build,
        ["QuickRun"] = QuickRun.Build,
        ["HudRoom"] = HudRoomScene.Build,
        ["LoadoutPage"] = LoadoutPageScene.Build,
        ["SpiderRoom"] = BossRoomScene.BuildSpider,
        ["SpiritRoom"] = BossRoomScene.BuildSpirit,
        ["SurtrRoom"] = BossRoomScene.BuildSurtr,
    };

    public static void Register(World world, string afterBoot = First)
    {
        foreach (var (name, build) in workshops.Concat(scenes)) world.Scenes.Register(name, build);
        ChamberScenes.Register(world);
        world.Scenes.Register("Boot", scene => BootScene.Build(scene, afterBoot));
    }

    /// <summary>Starts the game: in its main menu, or in a scene that is asked for by name.</summary>
    public static void Start(World world, string? name = null)
    {
        Register(world, name ?? First);
        world.Scenes.Load(name != null && !scenes.ContainsKey(name) ? name : "Boot");
    }
}
