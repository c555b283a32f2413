using Kelvara.Core;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Online;

/// <summary>Builds the achievements, analytics, cloud saves and app services. The boot scene adds them, and they survive every scene.</summary>
public static class PlatformServices
{
    /// <param name="keepsAchievements">If false, nobody is signed in: nothing is unlocked, and the start does not wait for the login.</param>
    public static SceneObject Build(bool keepsAchievements)
    {
        BaseGameServiceObject service = keepsAchievements ? CreateStoreService() : new DefaultServiceObject();
        return new("PlatformServices")
        {
            new SceneObject("GameService") { service },
            new GameServiceManager { serviceObjects = [service] },
            new GameServiceAchievementUnlockHandler(),
            new AppServicesManager(),
            new AnalyticsInitializer(),
            new AnalyticsWrapper
            {
                initAnalyticHandlers = [new GameMetricsHandler(), new AppAnalyticHandler()],
                initAnalyticProxies = [new ConsentAnalyticsProxy()],
            },
            new AnalyticsEventListener(),
            CloudSaveManager.ForCloudFolder(World.Current, ServiceSettings.Current),
            new NotificationManager(),
            new PushNotificationManager(),
        };
    }

    static PcStoreServiceObject CreateStoreService()
    {
        var profile = new LocalProfile(World.Current, ServiceSettings.Current.Account);
        profile.OnFirstUnlock += static id =>
        {
            // Nothing can be earned before the loadout. What the save brings was earned earlier, perhaps on another computer.
            if (GameCore.CurrentSceneManager.Alive() is SceneManagerInit or SceneManagerMainMenu) return;
            UICanvasManager.Instance.Notices.Show("g_crown", Locales.Get("achievement.unlocked"), Locales.Get($"achievement.{id}"));
        };
        return new(profile, new PcStoreServiceConfigSO(), Environment.GetCommandLineArgs());
    }
}
