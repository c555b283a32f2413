using Kelvara.Audio;
using Kelvara.DebugTools;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The first scene: brings along everything that survives all the others.</summary>
public static class BootScene
{
    const string Fallback = "BlackRoom";

    /// <summary>Goes on to the given scene when the start is done.</summary>
    public static void Build(Scene scene, string next)
    {
        SoftParticleGuard.Init();
        scene.Add(CoreGameManager.Build(GameDataCenter.GameConfig, Path.Combine(World.Current.Machine.UserFolder, "saves")).Object);
        scene.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager() });
        scene.Add(UICanvasManager.Build(ScreenTable.Registry).Object);
        var loader = new SceneLoader { handleTimeoutSceneName = Fallback };
        scene.Add(new SceneObject("SceneLoader") { loader, new GCController(loader), new SaveProblemNotices() });
        scene.Add(new SceneObject("Services") { new DailyRewardManager() });
        scene.Add(WebServices.Build());
        scene.Add(PlatformServices.Build(keepsAchievements: next == GameScenes.MainMenu));    // developer scenes earn none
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
