using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Loads scenes and chambers behind the loading screen. If a scene reports no
/// progress for too long during its setup, the fallback scene is loaded instead.</summary>
public sealed class SceneLoader : MonoSingleton<SceneLoader>
{
    const float LoadShare = 0.3f, InitShare = 0.7f;    // Shares of the progress bar.
    const float loadingTimeout = 10;    // Seconds allowed without a progress report.

    static readonly Wait delayEndLoad = Wait.RealSeconds(0.5f);

    Request? current;    // The latest top-level request; older ones no longer affect the screen.
    Routine? loading, chamberRoutine;
    string currentAdditiveSceneName = "";
    double timeStart;    // When the timeout was last restarted.
    double pauseStartTime;
    bool isPaused;

    /// <summary>The fallback scene that is loaded after a timeout.</summary>
    public required string handleTimeoutSceneName { get; init; }

    /// <summary>Raised when a chamber starts loading.</summary>
    public event Action<MapType>? OnMapLoading;
    /// <summary>Raised when a chamber has been set up.</summary>
    public event Action<MapType>? OnMapLoaded;

    /// <summary>True from a load request until the loading screen is hidden, or is left showing for the next load.</summary>
    public bool IsLoading
    {
        get;
        set
        {
            field = value;
            UIBehaviourInputAction.UpdateInputListener();
        }
    }

    public string PreviousSceneName { get; private set; } = "";

    static UISceneLoading? Screen => UICanvasManager.hasInstance ? UICanvasManager.Instance.GetUI<UISceneLoading>(UIKey.SceneLoading) : null;

    /// <summary>Replaces all scenes with this one. It cancels a running load,
    /// unless that is a load of the same scene, as after a double click.</summary>
    public void LoadScene(string name, bool isShowLoadingScreen = true, bool hideLoadingScreen = true, float startProgress = 0, float endProgress = 1,
        UISceneLoading.LoadingType? loadingType = null)
    {
        if (current is { HasReplacedScene: false } running && running.Name == name && loading is { IsRunning: true }) return;
        if (!World.Scenes.IsKnown(name))
        {
            Log.Error($"[SceneLoader] There is no scene '{name}'.");
            return;
        }

        CrashReporter.SetKey("scene", name);
        CrashReporter.Log($"LoadScene -> {name}");
        currentAdditiveSceneName = "";
        Begin(new(name, isShowLoadingScreen ? Screen : null, hideLoadingScreen, startProgress, endProgress), request => Switch(request, loadingType));
    }

    /// <summary>Loads the fallback scene, for when a scene cannot be set up.</summary>
    public void LoadFallbackScene() => LoadScene(handleTimeoutSceneName);

    /// <summary>Replaces the chamber in the run scene by another, and sets it up. Nothing happens in other scenes.</summary>
    public void LoadGameplayAdditiveScene(string name, MapType type, bool isShowLoadingScreen, bool hideLoadingScreen, float startProgress, float endProgress)
    {
        if (GameCore.GameplaySceneManager == null) return;
        CrashReporter.SetKey("gameplay_scene", name);
        CrashReporter.SetKey("map_type", type.ToString());
        CrashReporter.Log($"LoadGameplayAdditiveScene -> {name} ({type})");
        Begin(new(name, isShowLoadingScreen ? Screen : null, hideLoadingScreen, startProgress, endProgress), request => Add(request, type));
    }

    /// <summary>Loads a chamber as part of a load that is already running. That outer load keeps control of the loading screen.</summary>
    public IEnumerator<Wait> LoadAdditiveScene(string name, MapType type)
    {
        var outer = current;
        var request = new Request(name, null, false, 0, 1);
        OnMapLoading?.Invoke(type);
        yield return Wait.For(ReplaceChamber(request, type));
        yield return Wait.Until(() => request.IsDone || current != outer);
        if (current == outer) OnMapLoaded?.Invoke(type);
    }

    protected override void OnApplicationPause(bool paused)
    {
        if (!IsLoading) return;
        if (paused) pauseStartTime = Time.RealNow;
        else if (isPaused) timeStart += Time.RealNow - pauseStartTime;
        isPaused = paused;
    }

    void Begin(Request request, Func<Request, IEnumerator<Wait>> load)
    {
        loading?.Stop();
        chamberRoutine?.Stop();
        current = request;
        IsLoading = true;
        isPaused = false;
        PreviousSceneName = World.Scenes.Active.Name;
        loading = Run(load(request));
    }

    // ---- a whole scene ----

    IEnumerator<Wait> Switch(Request request, UISceneLoading.LoadingType? look)
    {
        if (request.Screen is { } screen)
        {
            screen.SetupProgression(request.StartProgress, request.EndProgress);
            if (!screen.IsShowing) screen.SetLoadingType(look ?? UISceneLoading.LoadingType.Main);
            yield return Wait.For(Show(screen));
        }

        if (UICanvasManager.hasInstance) yield return Wait.For(UICanvasManager.Instance.HideAllRoutine());
        if (GameCore.CurrentSceneManager.Alive() is { } leaving) yield return Wait.For(leaving.ChangeSceneRoutine());

        var load = World.Scenes.Load(request.Name);
        yield return Wait.For(Follow(request, load, "Load Scene."));
        request.HasReplacedScene = true;
        GameCore.PauseManager.Resume();
        timeStart = Time.RealNow;
        if (GameCore.CurrentSceneManager.Alive() is { } entered) entered.InitScene((share, task) => Report(request, share, task), () => Finish(request));
        else Finish(request);    // A scene without a manager needs no setup.

        yield return Wait.For(AwaitDone(request));
        if (request.Screen is not { loadingType: UISceneLoading.LoadingType.Init }) yield return delayEndLoad;
        yield return Wait.For(End(request));
    }

    // ---- a chamber ----

    IEnumerator<Wait> Add(Request request, MapType type)
    {
        GameCore.PauseManager.Resume();    // A chamber must never load into a paused game.
        OnMapLoading?.Invoke(type);
        if (request.Screen is { } screen)
        {
            screen.SetupProgression(request.StartProgress, request.EndProgress);
            yield return Wait.For(Show(screen));
        }

        if (UICanvasManager.hasInstance) yield return Wait.For(UICanvasManager.Instance.HideAllRoutine());
        yield return Wait.RealSeconds(1);
        yield return Wait.For(ReplaceChamber(request, type));
        yield return Wait.For(AwaitDone(request));
        OnMapLoaded?.Invoke(type);
        yield return Wait.Frame;
        yield return Wait.For(End(request));
    }

    IEnumerator<Wait> ReplaceChamber(Request request, MapType type)
    {
        if (currentAdditiveSceneName.Length > 0) World.Scenes.Unload(currentAdditiveSceneName);
        yield return Wait.For(Follow(request, World.Scenes.Add(request.Name), "Load Additive Scene."));
        currentAdditiveSceneName = request.Name;
        timeStart = Time.RealNow;
        // The run's manager owns this coroutine, so it stops with the run scene and cannot start a phase in an unloaded chamber.
        if (GameCore.GameplaySceneManager is { } run)
            chamberRoutine = run.Run(run.LoadGameplayElementRoutine(type, (share, task) => Report(request, share, task), () => Finish(request)));
    }

    // ---- shared by both kinds of load ----

    static IEnumerator<Wait> Show(UISceneLoading screen)
    {
        bool isShown = false;
        screen.Show(() => isShown = true);
        yield return Wait.Until(() => isShown);
    }

    IEnumerator<Wait> Follow(Request request, SceneOperation load, string task)
    {
        while (load.IsRunning)
        {
            request.LoadProgress = load.Progress * LoadShare;
            request.Screen?.UpdateProgression(request.LoadProgress, task);
            yield return Wait.Frame;
        }

        request.LoadProgress = LoadShare;
    }

    IEnumerator<Wait> AwaitDone(Request request)
    {
        while (!request.IsDone)
        {
            if (!isPaused && Time.RealNow - timeStart > loadingTimeout)
            {
                FallBack(request);
                yield break;
            }

            yield return Wait.Frame;
        }
    }

    void FallBack(Request request)
    {
        Log.Warning($"[SceneLoader] '{request.Name}' was not ready within {loadingTimeout} s: on to '{handleTimeoutSceneName}'.");
        request.Screen?.Hide();
        LoadFallbackScene();
    }

    IEnumerator<Wait> End(Request request)
    {
        if (request is { Screen: { } screen, HidesScreen: true })
        {
            bool isHidden = false;
            screen.Hide(() => isHidden = true);
            yield return Wait.Until(() => isHidden);
        }

        IsLoading = false;
    }

    /// <summary>Handles a progress report and restarts the timeout, also for a load nested in another one.</summary>
    void Report(Request request, float share, string task)
    {
        Log.Info($"SceneLoader: loading.. {task}");
        timeStart = Time.RealNow;
        if (request == current) request.Screen?.UpdateProgression(share * InitShare + request.LoadProgress, task);
    }

    void Finish(Request request)
    {
        if (request == current) request.Screen?.FinishLoading();
        request.IsDone = true;
    }

    /// <summary>The state of one load. If another load has replaced it, its late reports no longer update the loading screen.</summary>
    sealed class Request(string name, UISceneLoading? screen, bool hidesScreen, float startProgress, float endProgress)
    {
        public string Name => name;
        public UISceneLoading? Screen => screen;
        public bool HidesScreen => hidesScreen;
        public float StartProgress => startProgress;
        public float EndProgress => endProgress;
        public float LoadProgress { get; set; }
        public bool HasReplacedScene { get; set; }
        public bool IsDone { get; set; }
    }
}
