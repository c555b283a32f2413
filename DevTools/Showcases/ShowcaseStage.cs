using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>An empty floor under a fixed camera, for showcases that need no player.</summary>
static class ShowcaseStage
{
    static readonly ChamberPlan floor = new ChamberPlan("Showcase Stage", seed: 3, Footprint.Circle(0, 0, 24))
        .Pave(0, 0, 8)
        .Ring("brazier", 6, 22, angle: 30);

    public static void Build(Scene scene)
    {
        CombatRoomScene.EnsureCore(scene);
        scene.Add(ChamberView.Build(floor));
        var camera = new SceneObject("Camera") { LocalPosition = new(-10, 38, -30), LocalAngles = new(54, 0, 0) };
        camera.Add(new GameCamera { FieldOfView = 52 });
        scene.Add(camera);
    }
}
