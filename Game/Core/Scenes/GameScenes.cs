namespace Kelvara.Core;

/// <summary>Registers all scenes of the game by name.</summary>
public static class GameScenes
{
    public const string Boot = "Boot", MainMenu = "MainMenu";

    // These scenes need the managers that the boot scene creates.
    static readonly Dictionary<string, Action<Scene>> scenes = new()
    {
        [MainMenu] = MenuScenes.BuildMainMenu,
        [RankingScene.Name] = RankingScene.Build,
        [LoadoutScene.Name] = LoadoutScene.Build,
        ["BlackRoom"] = MenuScenes.BuildBlackRoom,
        [RunScene.Name] = RunScene.Build,
    };

    /// <summary>The scenes in which the game can start after the boot scene.</summary>
    public static IEnumerable<string> Names => scenes.Keys;

    public static bool NeedsBoot(string name) => scenes.ContainsKey(name);

    public static void Register(World world, string afterBoot = MainMenu)
    {
        foreach (var (name, build) in scenes) world.Scenes.Register(name, build);
        ChamberScenes.Register(world);
        world.Scenes.Register(Boot, scene => BootScene.Build(scene, afterBoot));
    }

    /// <summary>Starts the game with its boot scene, which then loads the given scene.</summary>
    public static void Start(World world, string afterBoot = MainMenu)
    {
        Register(world, afterBoot);
        world.Scenes.Load(Boot);
    }
}
