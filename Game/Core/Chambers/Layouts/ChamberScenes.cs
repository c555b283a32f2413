using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Core;

/// <summary>Builds the additive chamber scenes of a run. Each consists of a layout and its controller.</summary>
static class ChamberScenes
{
    static readonly Vector3[] aroundTheMiddle = [new(0, 0, 12), new(-9, 0, 9), new(9, 0, 9), new(0, 0, 18)];

    /// <summary>The objects to create for each kind of reserved position in a plan, with their offsets within the group.</summary>
    static readonly Dictionary<string, Func<SceneObject[]>> reservedObjects = new()
    {
        ["spikes"] = static () => [GroundTrap.Build()],
        ["jars"] = static () => [At(Breakables.Jar(), 0.6f, 0), At(Breakables.Jar("jar_tall"), -0.6f, 0.3f)],
        ["egg"] = static () => [EnemyTemplates.Build(GameDataCenter.Assets.Get<EnemyCharacterConfigSO>("MUSP_ENEMY_015"))],
        ["crates"] = static () => [At(Breakables.Crate(), 0.75f, 0), At(Breakables.Barrel(), -0.7f, 0.4f)],
    };

    public static void Register(World world)
    {
        world.Physics.Meets(Layers.Lamp, Layers.Mask(Layers.Player, Layers.Enemy));
        world.Scenes.Register("Muspelheim_01", scene => BuildFight(scene, MuspelheimChambers.EmberCourt));
        world.Scenes.Register("Muspelheim_02", scene => BuildFight(scene, MuspelheimChambers.StrandedFleet));
        world.Scenes.Register("Muspelheim_03", scene => BuildFight(scene, MuspelheimChambers.GlowingGrove));
        world.Scenes.Register("Muspelheim_04", scene => BuildFight(scene, MuspelheimChambers.FallenHall));
        world.Scenes.Register("Muspelheim_MiniBoss", scene => BuildFight(scene, MuspelheimChambers.GuardiansPit));
        world.Scenes.Register("Muspelheim_Boss", scene => BuildFight<SurtrGameController>(scene, MuspelheimChambers.ThroneOfFire));
        world.Scenes.Register("Muspelheim_Endless", scene => BuildFight(scene, MuspelheimChambers.Maelstrom));
        world.Scenes.Register(
            "Muspelheim_Prophet",
            scene => BuildVisit(scene, MuspelheimChambers.ProphetsSeat, spawn => new ProphetController { _playerSpawnPoint = spawn }));
        world.Scenes.Register(
            "Muspelheim_Blacksmith",
            scene => BuildVisit(scene, MuspelheimChambers.Smithy, spawn => new BlacksmithController { _playerSpawnPoint = spawn }));
    }

    static void BuildFight(Scene scene, ChamberPlan plan) => BuildFight<GameController>(scene, plan);

    static void BuildFight<T>(Scene scene, ChamberPlan plan) where T : GameController, new()
    {
        var spawn = BuildPlace(scene, plan);
        var things = BuildGameplayObjects(scene, plan);
        var chamber = new SceneObject("Chamber");
        chamber.Add(new T
        {
            playerSpawnPoint = spawn,
            EnemySpawner = chamber.Add(new EnemySpawner
            {
                maxDistance = 28,    // Just off screen; enemies spawned farther away never catch a running player.
                bossSpawnPoints = [.. aroundTheMiddle.Select(at => scene.Add(new SceneObject("BossSpawnPoint") { Position = at }))],
            }),
            ItemSpawner = chamber.Add(new ItemSpawner()),
            trapController = chamber.Add(new TrapController { groundTraps = [.. things.Select(o => o.Get<GroundTrap>()).OfType<GroundTrap>()] }),
            navigationBaker = chamber.Add(new NavigationBaker()),
            eggCharacters = [.. things.Where(o => o.Get<EggCharacter>() != null)],
        });
        scene.Add(chamber);
    }

    /// <summary>Creates the chamber's lava trap, spike traps, breakables and eggs.</summary>
    static List<SceneObject> BuildGameplayObjects(Scene scene, ChamberPlan plan)
    {
        scene.Add(new SceneObject("Lava") { new LavaTrap(plan.Lava) });
        var things = new List<SceneObject>();
        foreach (var (use, at, turn, _) in plan.Reserved)
        {
            foreach (var o in reservedObjects[use]())
            {
                o.LocalPosition = at + Vector3.Transform(o.LocalPosition, Maths.Turn(turn));
                o.LocalRotation = Maths.Turn(turn);
                scene.Add(o);
                things.Add(o);
            }
        }

        return things;
    }

    static void BuildVisit(Scene scene, ChamberPlan plan, Func<SceneObject, Component> controller)
    {
        var chamber = new SceneObject("Chamber");
        chamber.Add(controller(BuildPlace(scene, plan, arrival: new(0, 0, 2))));
        chamber.Add(new NavigationBaker());
        scene.Add(chamber);
    }

    static SceneObject At(SceneObject o, float x, float z)
    {
        o.LocalPosition = new(x, 0, z);
        return o;
    }

    static void LightCharacters(PointLight light)
    {
        light.Object.Layer = Layers.Lamp;
        light.Object.Add(new Collider(Shape.Sphere(light.Radius)) { IsTrigger = true });
        light.Object.Add(new CharacterLight());
    }

    /// <summary>Builds the cool overhead light that affects only characters, to make them stand out from the floor.</summary>
    static SceneObject BuildMainLamp() => new("MainLamp", Layers.Lamp)
    {
        new PointLight { Color = Color.Hex(0xcfe2ff), Intensity = 0 },
        new Collider(Shape.Sphere(70)) { IsTrigger = true },
        new CharacterLight { importance = true },
    };

    /// <summary>Builds the chamber's scenery and lights, and returns the player's spawn point.</summary>
    static SceneObject BuildPlace(Scene scene, ChamberPlan plan, Vector3 arrival = default)
    {
        var place = ChamberView.Build(plan);
        foreach (var light in place.GetInChildren<PointLight>().ToArray()) LightCharacters(light);
        scene.Add(place);
        scene.Add(BuildMainLamp()).Position = new(0, 8, 0);
        scene.Add(new SceneObject("Embers") { new ParticleEffect("embers") });
        return scene.Add(new SceneObject("PlayerSpawnPoint") { Position = arrival });
    }
}
