using Kelvara.Gods;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Runs the startup behind the first loading screen: loads the save, starts the services and then loads the first scene.</summary>
public sealed class SceneManagerInit : SceneManagerBase
{
    const float _initGameServiceTimeout = 5, remoteConfigTimeout = 3;

    /// <summary>The scene to load after startup.</summary>
    public required string _sceneName { get; init; }

    static SaveLoadSystem Saves => GameCore.SaveLoadSystem;
    static GameServiceManager Service => GameServiceManager.Instance;

    protected override void OnStart()
    {
        _canStartInit = true;    // The scene loader did not load this scene, so it will not give the signal.
        base.OnStart();
    }

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        yield return Wait.Until(() => CoreGameManager.hasInstance && UICanvasManager.hasInstance);
        yield return Wait.For(UICanvasManager.Instance.PreloadRequiredUIs(UIPreloadGroup.Global));
        UICanvasManager.Instance.Activate();
        UICanvasManager.Instance.EnsureUI<UISceneLoading>(UIKey.SceneLoading, screen =>
        {
            screen?.SetLoadingType(UISceneLoading.LoadingType.Init);
            screen?.Show();
        });

        LoadSave();
        World.Find<PushNotificationManager>()?.Register();
        yield return Wait.Until(() => LeaderboardFetcher.hasInstance);
        PlayerNameUpdater.Instance.ReSendingName();
        LeaderboardFetcher.Instance.FetchLeaderboard();
        yield return Wait.For(CheckForUpdate());
        yield return Wait.For(StartGameService());
        FateManager.Initialize();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        SceneLoader.Instance.LoadScene(_sceneName, loadingType: UISceneLoading.LoadingType.Init);
        yield return Wait.Frame;
    }

    /// <summary>Loads or creates the save, unless the cloud was faster: its copy may exist only in memory, so the file is not read again.</summary>
    static void LoadSave()
    {
        FertilizerReconciler.UpdateTotalReceived(Saves.GetCurrentGameData());
        Saves.SaveGame(false);
    }

    IEnumerator<Wait> CheckForUpdate()
    {
        GameCore.GeneralData.IsUpdateRequired = false;
        if (!World.Machine.HasNetwork) yield break;
        double until = Time.RealNow + remoteConfigTimeout;
        yield return Wait.Until(() => RemoteConfigService.IsReady || RemoteConfigService.HasFailed || Time.RealNow >= until);
        if (RemoteConfigService.IsReady) GameCore.GeneralData.IsUpdateRequired = RemoteConfigService.IsUpdateRequired();
    }

    IEnumerator<Wait> StartGameService()
    {
        Service.InitializeGameService();
        double until = Time.Now + _initGameServiceTimeout;
        yield return Wait.Until(() => Service.IsGameServerValid() || Time.Now >= until);
        if (!Service.IsGameServerValid()) Log.Error($"Cannot sync difficulty achievement because Game Service: {Service.GameServiceType} is not initialized.");
        Service.Run(EarnedAchievements.Synchronise());    // Runs on the service, which outlives this scene.
    }
}
