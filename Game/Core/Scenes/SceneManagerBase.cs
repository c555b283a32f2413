using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The base of each scene's manager. It waits for the scene loader's signal, sets the scene up and then starts it.</summary>
public abstract class SceneManagerBase : Component
{
    readonly List<UIBehaviourCanvasGroup> screens = [];
    protected bool _canStartInit;
    protected Action<float, string>? _loadingCallback;
    protected Action? _onInitialDone;

    /// <summary>The screens that are released when the scene is left.</summary>
    public UICleanupConfigSO? _cleanupConfig { get; init; }

    protected override void OnCreate() => OnSceneCreated();

    protected override void OnDestroy()
    {
        foreach (var screen in screens)
        {
            if (!screen.IsAlive()) continue;
            if (UICanvasManager.hasInstance) UICanvasManager.Instance.PoolingManager.TakeBackFrom(screen);
            screen.Object.Destroy();
        }
    }

    protected override void OnStart() => Run(StartRoutine());

    /// <summary>Allows the scene's setup to begin, with callbacks for its progress and completion.</summary>
    public void InitScene(Action<float, string>? loadingCallback, Action? onDone)
    {
        _canStartInit = true;
        _loadingCallback = loadingCallback;
        _onInitialDone = onDone;
    }

    /// <summary>Override this to create the scene's own screens with <see cref="AddScreen"/>.</summary>
    protected virtual void OnSceneCreated() { }

    /// <summary>Adds a screen that belongs only to this scene. It lies behind all others, starts hidden and is destroyed with the scene.</summary>
    protected T AddScreen<T>(T screen) where T : UIBehaviourCanvasGroup
    {
        screens.Add(screen);
        UICanvasManager.Instance.AddSceneScreen(screen);
        return screen;
    }

    /// <summary>Sets the scene up. It must report progress before each slow step and call <see cref="_onInitialDone"/> once.</summary>
    protected abstract IEnumerator<Wait> SceneInitRoutine();

    /// <summary>Starts the scene after its setup. The base implementation waits until the loading screen is gone.</summary>
    protected virtual IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.Until(() => !SceneLoader.hasInstance || !SceneLoader.Instance.IsLoading);
    }

    /// <summary>Runs before the next scene is loaded.</summary>
    public virtual IEnumerator<Wait> ChangeSceneRoutine()
    {
        if (_cleanupConfig != null && UICanvasManager.hasInstance) UICanvasManager.Instance.ReleaseUIs(_cleanupConfig.KeysToRelease);
        yield return Wait.Frame;
    }

    IEnumerator<Wait> StartRoutine()
    {
        GameCore.CurrentSceneManager = this;
        yield return Wait.Frame;
        yield return Wait.Until(() => _canStartInit);
        yield return Wait.For(SceneInitRoutine());
        yield return Wait.For(OnSceneStart());
    }
}
