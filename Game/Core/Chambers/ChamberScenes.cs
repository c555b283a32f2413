using Kelvara.Engine.Drawing;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>The scenes that the run scene adds to itself, one for each chamber: a place and its controller.</summary>
static class ChamberScenes
{
    static readonly Vector3[] aroundTheMiddle = [new(0, 0, 12), new(-9, 0, 9), new(9, 0, 9), new(0, 0, 18)];

    public static void Register(World world)
    {
        world.Scenes.Register("Muspelheim_01", scene => BuildFight(scene, MuspelheimChambers.EmberCourt));
        world.Scenes.Register("Muspelheim_02", scene => BuildFight(scene, MuspelheimChambers.StrandedFleet));
        world.Scenes.Register("Muspelheim_03", scene => BuildFight(scene, MuspelheimChambers.GlowingGrove));
        world.Scenes.Register("Muspelheim_04", scene => BuildFight(scene, MuspelheimChambers.FallenHall));
        world.Scenes.Register("Muspelheim_MiniBoss", scene => BuildFight(scene, MuspelheimChambers.GuardiansPit));
        world.Scenes.Register("Muspelheim_Boss", scene => BuildFight<SurtrGameController>(scene, MuspelheimChambers.ThroneOfFire));
        world.Scenes.Register("Muspelheim_Endless", scene => BuildFight(scene, MuspelheimChambers.Maelstrom));
        world.Scenes.Register("Muspelheim_Prophet", scene => BuildVisit(scene, MuspelheimChambers.ProphetsSeat, spawn => new ProphetController { _playerSpawnPoint = spawn }));
        world.Scenes.Register("Muspelheim_Blacksmith", scene => BuildVisit(scene, MuspelheimChambers.Smithy, spawn => new BlacksmithController { _playerSpawnPoint = spawn }));
    }

    static void BuildFight(Scene scene, ChamberPlan plan) => BuildFight<GameController>(scene, plan);

    static void BuildFight<T>(Scene scene, ChamberPlan plan) where T : GameController, new()
    {
        var spawn = BuildPlace(scene, plan);
        var chamber = new SceneObject("Chamber");
        chamber.Add(new T
        {
            playerSpawnPoint = spawn,
            EnemySpawner = chamber.Add(new EnemySpawner { bossSpawnPoints = [.. aroundTheMiddle.Select(at => scene.Add(new SceneObject("BossSpawnPoint") { Position = at }))] }),
            ItemSpawner = chamber.Add(new ItemSpawner()),
            trapController = chamber.Add(new TrapController()),
            navigationBaker = chamber.Add(new NavigationBaker()),
        });
        scene.Add(chamber);
    }

    static void BuildVisit(Scene scene, ChamberPlan plan, Func<SceneObject, Component> controller)
    {
        var chamber = new SceneObject("Chamber");
        chamber.Add(controller(BuildPlace(scene, plan, arrival: new(0, 0, 2))));
        chamber.Add(new NavigationBaker());
        scene.Add(chamber);
    }

    /// <summary>Answers where the player arrives.</summary>
    static SceneObject BuildPlace(Scene scene, ChamberPlan plan, Vector3 arrival = default)
    {
        scene.Add(ChamberView.Build(plan));
        scene.Add(new SceneObject("Embers") { new ParticleEffect("embers") });
        return scene.Add(new SceneObject("PlayerSpawnPoint") { Position = arrival });
    }
}
