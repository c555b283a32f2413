using Kelvara.Presentation;

namespace Kelvara.Core;

/// <summary>Builds the leaderboard's backdrop: a podium for the top three, placed on the left to leave room for the list.</summary>
static class RankingScene
{
    public const string Name = "Ranking";
    const float View = 34, PodiumX = -3.5f, StandHeight = 0.4f;

    // The stands for first, second and third place. Top3Ranking puts the name plates under them.
    static readonly (float X, float Height)[] stands = [(PodiumX, 1.15f), (PodiumX - 2.1f, 0.75f), (PodiumX + 2.1f, 0.45f)];

    static readonly ChamberPlan hall = new ChamberPlan("Podium", seed: 11, Footprint.Circle(0, 0, 17))
        .Pave(PodiumX, 0, 5.5f)
        .Crack(0.9f, (-20, 10), (-9, 7.5f), (-3, 8.6f), (4, 7.2f), (10, 8.5f), (20, 7))
        .Put("banner", -6.1f, 3.4f, scale: 1.25f)
        .Put("banner", -2.7f, 3.4f, scale: 1.25f)
        .Put("brazier", -8.6f, 3.6f)
        .Put("brazier", -0.3f, 3.6f)
        .Put("pillar", -11.5f, 6)
        .Put("pillar", 11, 5);

    public static void Build(Scene scene)
    {
        var (stage, places) = BuildStage();
        scene.Add(stage);
        scene.Add(new SceneObject("Ranking") { new SceneManagerRanking { PodiumPlaces = places, _rankingFieldOfView = View } });
    }

    /// <summary>Builds the scenery and camera, and returns them with the three positions on the podium.</summary>
    public static (SceneObject Stage, SceneObject[] Places) BuildStage()
    {
        var stage = new SceneObject("Stage") { ChamberView.Build(hall), new SceneObject("Embers") { new ParticleEffect("embers") } };
        var light = stage.Add(new SceneObject("Light") { LocalPosition = new(PodiumX + 1.5f, 4, -3.5f) });
        light.Add(new PointLight { Color = new(1, 0.85f, 0.65f), Radius = 11, Intensity = 1.2f });

        var camera = stage.Add(new SceneObject("Camera") { LocalPosition = new(0, 2.4f, -13), LocalRotation = Maths.Euler(3.5f, 0, 0) });
        camera.Add(new GameCamera { FieldOfView = View });
        camera.Add(new CameraAspectFit { ReferenceFieldOfView = View, fieldOfViewRange = (20, 100), activeSceneNames = [] });
        return (stage, [.. stands.Select(stand => AddStand(stage, stand.X, stand.Height))]);
    }

    static SceneObject AddStand(SceneObject stage, float x, float height)
    {
        var stand = stage.Add(new SceneObject("Stand") { LocalPosition = new(x, 0, 0), LocalScale = new(0.86f, height / StandHeight, 0.86f) });
        stand.Add(new ModelView("stand_character"));
        // Rotated to face the camera, which is off to one side.
        return stage.Add(new SceneObject("Place") { LocalPosition = new(x, height, 0), LocalRotation = Maths.Turn(170) });
    }
}
