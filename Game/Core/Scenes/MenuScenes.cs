using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Builds the main menu scene with its 3D backdrop, and the black room scene.</summary>
public static class MenuScenes
{
    static readonly ChamberPlan overlook = new ChamberPlan("Overlook", seed: 11, Footprint.Circle(0, 0, 17))
        .Pool(Footprint.Circle(9, 18, 9))
        .Pave(0, 0, 6)
        .Crack(0.9f, (-20, 10), (-9, 7.5f), (-3, 8.6f), (4, 7.2f), (10, 8.5f), (20, 7))
        .Crack(0.7f, (-9, 7.5f), (-7.5f, 1), (-8.5f, -5), (-6, -12))
        .Put("brazier", -3.9f, 4.6f)
        .Put("brazier", 3.6f, 4.2f)
        .Put("pillar", -5.2f, 10)
        .Put("pillar_broken", 3.2f, 11)
        .Put("rune_stone", 6.4f, 6, scale: 1.2f);

    public static void BuildMainMenu(Scene scene)
    {
        scene.Add(ChamberView.Build(overlook));
        scene.Add(new SceneObject("Embers") { new ParticleEffect("embers") });
        var hero = new SceneObject("Hero") { LocalPosition = new(-0.35f, 0, 0), LocalRotation = Maths.Turn(188) };
        var body = hero.Add(new ModelView("pc001") { Rim = 1.1f });
        hero.Add(new JiggleRig(GameDataCenter.GameConfig.PlayerCharacterJiggleSettings));
        hero.Add(new SceneObject("Hammer") { new ModelView("w001"), new JointFollower(body, "prop.R") });
        scene.Add(hero);
        AddEnemy(scene, "flame_fiend", -2.2f, -0.9f, 130, scale: 0.66f);
        AddEnemy(scene, "enigma", 1.5f, 5.2f, 195);
        AddEnemy(scene, "spicy_dog", 2.9f, 6, 200);
        AddEnemy(scene, "surtr", 12, 46, 198, scale: 3f);
        var camera = new GameCamera { FieldOfView = 38 };
        scene.Add(new SceneObject("Camera")
        {
            camera, new CameraAspectFit { ReferenceFieldOfView = camera.FieldOfView, activeSceneNames = [] }, new SwayingCamera(new(-0.3f, 1.75f, -7.8f),
                pitch: 1.5f, yaw: 2),
        });
        scene.Add(new SceneObject("MainMenu") { new SceneManagerMainMenu { _cleanupConfig = ScreenTable.LeavingMainMenu } });
    }

    public static void BuildBlackRoom(Scene scene) => scene.Add(new SceneObject("BlackRoom") { new SceneManagerBlackRoom() });

    static void AddEnemy(Scene scene, string model, float x, float z, float turn, float scale = 1) =>
        scene.Add(new SceneObject(model) { LocalPosition = new(x, 0, z), LocalRotation = Maths.Turn(turn), LocalScale = new(scale) })
            .Add(new ModelView(model) { Rim = 0.6f });
}

/// <summary>Sways the camera gently so that a static scene looks alive.</summary>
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
