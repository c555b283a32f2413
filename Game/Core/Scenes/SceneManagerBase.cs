using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The one manager that each scene has: sets the scene up when it is allowed to, then starts it.</summary>
public abstract class SceneManagerBase : Component
{
    readonly List<UIBehaviourCanvasGroup> screens = [];
    protected bool _canStartInit;
    protected Action<float, string>? _loadingCallback;
    protected Action? _onInitialDone;

    /// <summary>The screens that are given up when the scene is left.</summary>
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

    /// <summary>Lets the scene set itself up, with word of its progress and its end.</summary>
    public void InitScene(Action<float, string>? loadingCallback, Action? onDone)
    {
        _canStartInit = true;
        _loadingCallback = loadingCallback;
        _onInitialDone = onDone;
    }

    /// <summary>For what the scene consists of: <see cref="AddScreen"/>.</summary>
    protected virtual void OnSceneCreated() { }

    /// <summary>A screen that only this scene has. It lies behind all others, starts hidden and goes with the scene.</summary>
    protected T AddScreen<T>(T screen) where T : UIBehaviourCanvasGroup
    {
        screens.Add(screen);
        UICanvasManager.Instance.AddSceneScreen(screen);
        return screen;
    }

    /// <summary>Reports progress before each step that may take long, and calls <see cref="_onInitialDone"/> once.</summary>
    protected abstract IEnumerator<Wait> SceneInitRoutine();

    /// <summary>The loading screen is gone when the base step ends.</summary>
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
