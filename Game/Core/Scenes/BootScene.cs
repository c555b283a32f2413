/*
 * Fills the boot scene with the objects that carry the managers and, last, with the
 * SceneManagerInit that receives the name of the next scene. GameScenes registers Build under
 * "Boot", so it runs when that scene is loaded, with the name given to GameScenes.Start or else
 * "MainMenu". Build loads no scene itself; it only hands the name on.
 */
using Kelvara.Audio;
using Kelvara.DebugTools;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Builds the first scene, which creates all managers that survive scene loads.</summary>
public static class BootScene
{
    /// <summary>
    /// Has to match the key "BlackRoom" in GameScenes, since scenes are found by name; change both
    /// together.
    /// </summary>
    const string Fallback = "BlackRoom";

    /// <summary>Creates the managers. The scene <paramref name="next"/> is loaded when startup has finished.</summary>
    public static void Build(Scene scene, string next)
    {
        SoftParticleGuard.Init();
        scene.Add(CoreGameManager.Build(GameDataCenter.GameConfig, Path.Combine(World.Current.Machine.UserFolder, "saves")).Object);
        scene.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager() });
        scene.Add(UICanvasManager.Build(ScreenTable.Registry).Object);
        // Kept in a local because GCController below must get the same instance that joins the
        // scene.
        var loader = new SceneLoader { handleTimeoutSceneName = Fallback };
        scene.Add(new SceneObject("SceneLoader") { loader, new GCController(loader), new SaveProblemNotices() });
        scene.Add(new SceneObject("Services") { new DailyRewardManager() });
        scene.Add(WebServices.Build());
        scene.Add(PlatformServices.Build(keepsAchievements: next == GameScenes.MainMenu));    // Developer scenes earn no achievements.
        scene.Add(new SceneObject("Cameras")
        {
            new CameraManager(),
            new ShakeController(),
            new PostVolume { Weight = 1 },
            new BloomToggler(),
            new ShaderGlobalTime(),
        });
        scene.Add(new SceneObject("Fates") { new FateManager(), new GodTrailsManager() });
        scene.Add(new SceneObject("Debug") { new DebugController() });
        scene.Add(new SceneObject("Debug panel") { new QuickDebugController() });
        scene.Add(new SceneObject("Boot") { new SceneManagerInit { _sceneName = next } });
    }
}
