using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>One-minute rounds of enemy waves, for checking crowds, weapons, deaths and pickups.</summary>
public static class FightRoomScene
{
    internal static readonly ChamberPlan Room = new ChamberPlan("Fighting Pit", seed: 5, Footprint.Circle(0, 0, 30))
        .Pave(0, 0, 9)
        .Crack(1.2f, (-26, 9), (-12, 13), (3, 11), (15, 16), (27, 12))
        .Ring("brazier", 6, 19, angle: 30)
        .Ring("pillar", 4, 24, angle: 10);

    public static void Build(Scene scene)
    {
        CombatRoomScene.EnsureCore(scene);
        var core = CoreGameManager.Instance;
        core.CurrentGameMode = GameMode.Casual;
        core.CurrentFloor = 1;
        core.MaxFloor = 12;

        scene.Add(ChamberView.Build(Room));
        var rig = scene.Add(IsometricCameraController.Build());
        scene.Add(new SceneObject("Cameras") { new CameraManager { MainCameraController = rig.Get<IsometricCameraController>() } });
        scene.Add(new SceneObject("Shakes") { new ShakeController() });
        scene.Add(DoDamageSingleton.Build());
        scene.Add(TextPopUpManager.Build());
        scene.Add(new SceneObject("Hits") { new HitVFX() });

        if (FateTools.Manager == null) scene.Add(new SceneObject("Fates") { new FateManager(), new GodTrailsManager() });

        var player = CombatRoomScene.AddPlayer(scene);
        var place = new SceneObject("Run");
        var run = place.Add(new SceneManagerGameplay { Player = player, GameplayStage = GameplayStage.START_GAME });
        run.EnemyPoolingContainer = scene.Add(new SceneObject("Enemies"));
        run.EnemyEffectPoolingContainer = scene.Add(new SceneObject("Enemy effects"));
        var fight = new FightRoomController(player, place)
        {
            EnemySpawner = place.Add(new EnemySpawner { minDistance = 11, maxDistance = 20, groupArea = 5, fullArea = 25 }),
            ItemSpawner = scene.Add(new SceneObject("Items")).Add(new ItemSpawner()),
        };
        run.CurrentController = place.Add(fight);
        place.Add(new FightRoomArms(fight));
        place.Add(new FightRoomEnemies(fight));
        place.Add(new FightRoomGods());
        core.CurrentSceneManager = run;
        scene.Add(place);

        for (int i = 0; i < 6; i++)
        {
            var egg = EnemyTemplates.Build(GameDataCenter.Assets.Get<EnemyCharacterConfigSO>("MUSP_ENEMY_015"));
            egg.LocalPosition = 11 * Maths.Forward(20 + i * 60);
            scene.Add(egg);
        }

        var canvas = new UiCanvas(1920, 1080);
        canvas.Add(new FightRoomHud(player, fight));
        scene.Add(canvas.Object);
        RoomPanels.AddFatesAndGods(scene);
    }
}
