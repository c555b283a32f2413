using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Builds the loadout scene: a showroom with one stand each for the character, the weapon and the god.</summary>
static class LoadoutScene
{
    public const string Name = "CharacterSelection";
    const float Apart = 16;    // Far enough apart that each view shows only one stand.
    const float View = 34;

    static readonly ChamberPlan hall = Furnish(new ChamberPlan("Showroom", seed: 23, Footprint.Box(0, 4, 62, 26, corner: 5))
        .Crack(0.9f, (-34, 11), (-18, 9.5f), (-6, 11), (7, 9.8f), (20, 11.2f), (34, 10)));

    public static void Build(Scene scene)
    {
        scene.Add(ChamberView.Build(hall));
        scene.Add(new SceneObject("Embers") { new ParticleEffect("embers") });
        var camera = new SceneObject("Camera")
        {
            new GameCamera { FieldOfView = View },
            new CameraAspectFit { ReferenceFieldOfView = View, fieldOfViewRange = (20, 100) },
        };
        scene.Add(camera);
        scene.Add(new SceneObject("Loadout")
        {
            new SceneManagerCharSelection
            {
                _cleanupConfig = ScreenTable.LeavingLoadout,
                Camera = camera,
                _defaultCameraPos = Spot(scene, new(0, 3.4f, -13), pitch: 6),
                _characterCameraPos = Spot(scene, new(0, 2.1f, -7.4f), pitch: 5),
                _weaponCameraPos = Spot(scene, new(-Apart, 2.1f, -7.4f), pitch: 5),
                _godCameraPos = Spot(scene, new(Apart, 2.1f, -7.4f), pitch: 5),
                _playerSpawnPosition = Stand(scene, 0, "stand_character", new() { Height = 0.42f, Fit = 2.7f }),
                _weaponSpawnPosition = Stand(scene, -Apart, "stand_weapon", new() { Height = 1.2f, Fit = 1.85f, Floats = true }),
                _godSpawnPosition = Stand(scene, Apart, "stand_god", new() { Height = 0.6f, Fit = 2.5f }),
            },
        });
    }

    static SceneObject Spot(Scene scene, Vector3 at, float pitch) =>
        scene.Add(new SceneObject("View") { LocalPosition = at, LocalRotation = Maths.Euler(pitch, 0, 0) });

    static ShowroomStand Stand(Scene scene, float x, string model, ShowroomStand stand)
    {
        scene.Add(new SceneObject(model) { LocalPosition = new(x, 0, 0), LocalRotation = Maths.Turn(180) }).Add(new ModelView(model));
        scene.Add(new SceneObject("Light") { LocalPosition = new(x + 2.2f, 3.4f, -3), })
            .Add(new PointLight { Color = new(1, 0.85f, 0.65f), Radius = 9, Intensity = 2.2f });
        // The model rotates with its stand, which initially faces the camera.
        stand.ChangeEffect = scene.Add(new SceneObject("Change") { LocalPosition = new(x, 0.5f, 0) })
            .Add(new ParticleEffect("level_up") { PlaysOnEnable = false });
        return scene.Add(new SceneObject("Stand") { LocalPosition = new(x, 0, 0), LocalRotation = Maths.Turn(180) }).Add(stand);
    }

    static ChamberPlan Furnish(ChamberPlan plan)
    {
        foreach (float x in (ReadOnlySpan<float>)[-Apart, 0, Apart])
            plan.Pave(x, 0, 5).Put("brazier", x - 3.4f, 2.4f).Put("brazier", x + 3.4f, 2.4f).Put("pillar", x - 5.2f, 6).Put("pillar", x + 5.2f, 6);
        return plan;
    }
}
