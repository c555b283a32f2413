using Kelvara.Engine.Drawing;

namespace Kelvara.DebugTools;

/// <summary>Shows everything at once: an arena, a player under control, forty enemies, effects, texts, buttons, sound.</summary>
public static class DevelopmentScene
{
    public static void Build(Scene scene)
    {
        var floor = new SceneObject("Floor") { LocalPosition = new(0, -0.5f, 0), LocalScale = new(40, 1, 40) };
        floor.Add(new ModelView("cube") { Outline = 0, Tint = new(0.2f, 0.2f, 0.3f) });
        scene.Add(floor);
        var player = new SceneObject("Player");
        var body = player.Add(new ModelView("hero_viking"));
        scene.Add(player);
        var hammer = new SceneObject("Hammer");
        hammer.Add(new ModelView("hammer"));
        hammer.Add(new JointFollower(body, "prop.R"));
        scene.Add(hammer);
        var rig = new SceneObject("Camera") { LocalPosition = new(0, 10, -7), LocalRotation = Quaternion.CreateFromYawPitchRoll(0, 0.95f, 0) };
        rig.Add(new GameCamera());
        scene.Add(rig);
    }
}
