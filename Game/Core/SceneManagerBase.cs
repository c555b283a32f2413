namespace Kelvara.Core;

/// <summary>The one manager that each scene has.</summary>
public abstract class SceneManagerBase : Component
{
    protected bool _canStartInit;
    protected Action<float, string>? _loadingCallback;
    protected Action? _onInitialDone;

    protected override void OnStart() => Run(StartRoutine());

    /// <summary>Lets the scene set itself up, with word of its progress and its end.</summary>
    public void InitScene(Action<float, string>? loadingCallback, Action? onDone) =>
        (_canStartInit, _loadingCallback, _onInitialDone) = (true, loadingCallback, onDone);

    protected abstract IEnumerator<Wait> SceneInitRoutine();

    protected virtual IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.Until(() => !SceneLoader.Instance.IsLoading);
    }

    IEnumerator<Wait> StartRoutine()
    {
        CoreGameManager.Instance.CurrentSceneManager = this;
        yield return Wait.Frame;
        yield return Wait.Until(() => _canStartInit);
        yield return Wait.For(SceneInitRoutine());
        yield return Wait.For(OnSceneStart());
    }
}
