using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>A room with five places, and a toggle for each that puts the player there.</summary>
static class TourScene
{
    static readonly (string Name, Vector3 Position)[] places =
    [
        ("Centre", Vector3.Zero),
        ("North: statue", new(0, 0, 18)),
        ("East: lava", new(17, 0, 0)),
        ("South: rune stone", new(0, 0, -18)),
        ("West: dead tree", new(-18, 0, 0)),
    ];

    static readonly ChamberPlan room = new ChamberPlan("Tour", seed: 7, Footprint.Circle(0, 0, 30))
        .Pave(0, 0, 7)
        .Pool(Footprint.Circle(24, 0, 4))
        .Ring("brazier", 4, 9, angle: 45)
        .Put("statue", 0, 23)
        .Put("rune_stone", 3, -16)
        .Put("dead_tree", -22, 3);

    public static void Build(Scene scene)
    {
        GrowthRoomScene.BuildRoom(scene, room);
        var panel = new ShowcasePanel("Tour");
        var toggles = places.Select(static place => place.Name).Select(panel.AddToggle).ToArray();
        foreach (var toggle in toggles)
        {
            toggle.OnChanged += _ => Array.ForEach(toggles, other => other.Set(other == toggle));
        }

        toggles[0].Set(true);
        panel.AddTo(scene, TopLeft);
        var player = new ObjectTemplate("Tourist", BuildPlayer);
        scene.Add(new SceneObject("Tour") { new Tour(player, [.. places.Select(static place => place.Position)], toggles) });
    }

    static SceneObject BuildPlayer()
    {
        var player = PlayerTemplate.Build();
        player.Add(new TourPlayerSetup());
        return player;
    }

    /// <summary>Sets up the player on its object, as a run does when a chamber begins.</summary>
    sealed class TourPlayerSetup : Component
    {
        protected override void OnStart()
        {
            var core = CoreGameManager.Instance;
            if (core.AbilityManager.CurrentWeaponData == null)
            {
                core.ItemCollector.InitializePools();
                core.PlayerData.Initialize(GameDataCenter.CharacterConfigDatabase.GetAll()[0]);
                core.AbilityManager.AddWeapon(GameDataCenter.Assets.Get<WeaponConfigSO>("W001"));
            }

            var player = Object.Require<PlayerCharacter>();
            core.GameplaySceneManager!.Player = player;
            Run(player.Initialize(core.PlayerData));
            CameraManager.Instance.MainCameraController?.StartZoomOut(0);
        }
    }
}
