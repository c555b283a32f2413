using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>A room for testing the player: walk, dash over lava, get hit by every kind of damage zone,
/// step on plates that apply status effects, die and revive.</summary>
public static class CombatRoomScene
{
    static readonly ChamberPlan room = new ChamberPlan("Proving Ground", seed: 3, Footprint.Box(0, 0, 44, 34, corner: 8))
        .Pool(Footprint.Box(-11, 1, 3.6f, 9, corner: 1.2f))
        .Pool(Footprint.Circle(13, 4, 4.5f))
        .Pave(0, 0, 6)
        .Ring("brazier", 4, 14, angle: 45)
        .Put("pillar", 8, -6)
        .Put("rune_stone", -15, 11);

    public static void Build(Scene scene)
    {
        EnsureCore(scene);
        var core = CoreGameManager.Instance;
        core.CurrentGameMode = GameMode.Casual;
        core.CurrentFloor = core.MaxFloor = 1;

        scene.Add(ChamberView.Build(room));
        scene.Add(IsometricCameraController.Build());
        if (!CameraManager.hasInstance) scene.Add(new SceneObject("Cameras") { new CameraManager() });
        scene.Add(new SceneObject("Shakes") { new ShakeController() });
        scene.Add(DoDamageSingleton.Build());
        scene.Add(TextPopUpManager.Build());

        var player = AddPlayer(scene);
        var manager = new SceneObject("Run");
        var run = manager.Add(new SceneManagerGameplay { Player = player, GameplayStage = GameplayStage.START_GAME });
        var fireStrip = new SceneObject("FireStrip") { LocalPosition = new(-5, 0, -4), LocalRotation = Maths.Turn(90) };
        run.CurrentController = manager.Add(new CombatRoomController(player, manager, fireStrip.Add(new DamageObjectManager())));
        scene.Add(fireStrip);
        core.CurrentSceneManager = run;
        scene.Add(manager);

        for (int i = 0; i < CombatRoomPlate.Kinds.Length; i++) scene.Add(CombatRoomPlate.Build(i));
        for (int i = 0; i < 4; i++) scene.Add(TrainingDummy.Build(new(-4.5f + i * 3, 0, 10.5f), i));

        var canvas = new UiCanvas(1920, 1080);
        canvas.Add(new CombatRoomHud(player));
        scene.Add(canvas.Object);
        RoomPanels.AddDamageZones(scene);
    }

    /// <summary>Adds the player and enables the weapon sounds, which otherwise wait for a chamber to load.</summary>
    internal static PlayerCharacter AddPlayer(Scene scene)
    {
        var player = scene.Add(PlayerTemplate.Build());
        player.Require<PlayerWeaponSoundEventListener>().OnMapLoaded(MapType.Normal);
        return player.Require<PlayerCharacter>();
    }

    /// <summary>Adds the core and sound managers that the boot scene normally creates.</summary>
    internal static void EnsureCore(Scene scene)
    {
        if (CoreGameManager.hasInstance) return;
        World.Current.Preferences.Set(PreferenceKeys.DamageNumbers, 1);
        scene.Add(CoreGameManager.Build(GameDataCenter.GameConfig, Path.Combine(World.Current.Machine.UserFolder, "saves")).Object);
        scene.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager(), new GameplaySoundEventListener() });
        SoundManager.SetMasterVolume(SoundManager.UserMasterVolume = 0.5f);
        SoundManager.SetMusicVolume(SoundManager.UserMusicVolume = 0.7f);
        SoundManager.SetSfxVolume(SoundManager.UserSfxVolume = 0.4f);
        SoundManager.SetUIVolume(SoundManager.UserUIVolume = 0.4f);
    }
}
