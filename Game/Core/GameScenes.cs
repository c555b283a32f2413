using Kelvara.DebugTools;

namespace Kelvara.Core;

/// <summary>All scenes by name: one line for each.</summary>
public static class GameScenes
{
    /// <summary>The scene that the program starts with.</summary>
    public const string First = "Development";

    public static void Register(World world)
    {
        world.Scenes.Register("Development", DevelopmentScene.Build);
        world.Scenes.Register("Gallery", GalleryScene.Build);
        world.Scenes.Register("CombatRoom", CombatRoomScene.Build);
        world.Scenes.Register("FightRoom", FightRoomScene.Build);
    }
}
