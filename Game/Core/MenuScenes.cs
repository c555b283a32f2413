using Kelvara.Engine.Drawing;

namespace Kelvara.Core;

/// <summary>The places that the menu screens stand in.</summary>
public static class MenuScenes
{
    static readonly ChamberPlan overlook = new ChamberPlan("Overlook", seed: 11, Footprint.Circle(0, 0, 17))
        .Pool(Footprint.Circle(13, 17, 7))
        .Pave(0, 0, 7)
        .Crack(0.8f, (-20, 9), (-8, 8), (0, 9.5f), (9, 8), (20, 11))
        .Put("brazier", -6.5f, 5)
        .Put("brazier", 7.5f, 3)
        .Put("pillar", -5, 11)
        .Put("pillar", 6, 12)
        .Put("rune_stone", 11, 7, scale: 1.2f);

    public static void BuildMainMenu(Scene scene)
    {
        scene.Add(ChamberView.Build(overlook));
        scene.Add(new SceneObject("Embers") { new ParticleEffect("embers") });
        var hero = new SceneObject("Hero") { LocalPosition = new(0.6f, 0, 0), LocalRotation = Maths.Turn(190) };
        var body = hero.Add(new ModelView("pc001") { Rim = 1.1f });
        hero.Add(new SceneObject("Hammer") { new ModelView("w001"), new JointFollower(body, "prop.R") });
        scene.Add(hero);
        AddEnemy(scene, "spicy_dog", 4.2f, 4, 205);
        AddEnemy(scene, "flame_fiend", -2.2f, 5.5f, 170);
        AddEnemy(scene, "enigma", 2.4f, 7, 190);
        scene.Add(new SceneObject("Camera") { new GameCamera { FieldOfView = 38 }, new SwayingCamera(new(-0.6f, 2, -8.4f), pitch: 3, yaw: 2) });
        scene.Add(new SceneObject("MainMenu") { new SceneManagerMainMenu() });
    }

    public static void BuildRanking(Scene scene)
    {
        scene.Add(ChamberView.Build(overlook));
        scene.Add(new SceneObject("Embers") { new ParticleEffect("embers") });
        scene.Add(new SceneObject("Camera") { new GameCamera(), new SwayingCamera(new(0, 3, -11), pitch: 4, yaw: 0) });
        scene.Add(new SceneObject("Ranking") { new SceneManagerRanking() });
    }

    public static void BuildBlackRoom(Scene scene) => scene.Add(new SceneObject("BlackRoom") { new SceneManagerBlackRoom() });

    static void AddEnemy(Scene scene, string model, float x, float z, float turn) =>
        scene.Add(new SceneObject(model) { LocalPosition = new(x, 0, z), LocalRotation = Maths.Turn(turn) }).Add(new ModelView(model) { Rim = 0.6f });
}

/// <summary>A camera that breathes, so that a still scene lives.</summary>
sealed class SwayingCamera(Vector3 at, float pitch, float yaw) : Component
{
    protected override void OnEnable() => OnLateFrame();

    protected override void OnLateFrame()
    {
        float t = (float)Time.RealNow;
        Object.Position = at + new Vector3(MathF.Sin(t * 0.21f) * 0.35f, MathF.Sin(t * 0.33f) * 0.08f, MathF.Sin(t * 0.17f) * 0.2f);
        Object.Rotation = Maths.Euler(pitch + MathF.Sin(t * 0.27f) * 0.3f, yaw - MathF.Sin(t * 0.21f) * 1.4f, 0);
    }
}
