using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>The run map of the normal difficulty, with a button that generates another one.</summary>
static class MapRoomScene
{
    public static void Build(Scene scene) => ScreenRoomScene.Build(scene, () =>
    {
        var core = CoreGameManager.Instance;
        core.CurrentFloor = 0;
        core.CurrentGameplayData = core.GameConfig.GetDifficultyConfig(DifficultyLevel.Normal).GameplayData!.Value;
        var map = new TestUIChamberSelection(core.CurrentGameplayData.PathData.Value);
        scene.Add(new SceneObject("Map") { map });

        var panel = new ShowcasePanel("Run map");
        panel.AddButtons(map.GenerateMap);
        panel.AddTo(scene, BottomLeft);
    });
}
