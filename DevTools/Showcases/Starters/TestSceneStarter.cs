using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Lets the scene manager on its object start up when the scene was opened directly, without the scene loader.</summary>
sealed class TestSceneStarter : Component
{
    public SceneManagerBase? sceneManager { get; private set; }

    protected override void OnStart()
    {
        if (SceneLoader.hasInstance && SceneLoader.Instance.IsLoading) return;
        sceneManager = Object.Require<SceneManagerBase>();
        sceneManager.InitScene(loadingCallback: null, onDone: null);
    }
}
