using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Shows a scene that starts without the scene loader, and loads and unloads a second scene inside it.</summary>
static class LoadingRoomScene
{
    public const string AddedScene = "LoadingRoomStatues";

    public static void Build(Scene scene)
    {
        ShowcaseStage.Build(scene);
        var scenes = World.Current.Scenes;
        scenes.Register(AddedScene, BuildStatues);
        var manager = new LoadingRoomManager();
        var loader = new TestLoadScene(AddedScene);
        scene.Add(new SceneObject("Manager") { manager, new TestSceneStarter(), loader });

        var panel = new ShowcasePanel("Loading a scene");
        panel.AddButtons(loader.Load, loader.DeLoad);
        panel.AddReadout(() => manager.IsSetUp ? "The scene manager has started." : "The scene manager is waiting.");
        panel.AddReadout(() => $"Open scenes: {string.Join(", ", scenes.Loaded.Select(static open => open.Name))}");
        panel.AddTo(scene, TopLeft);
    }

    static void BuildStatues(Scene scene)
    {
        for (int angle = 0; angle < 360; angle += 45)
        {
            var statue = new SceneObject("Statue") { LocalPosition = 10 * Maths.Forward(angle), LocalRotation = Maths.Turn(180) };
            statue.Add(new ModelView("statue"));
            scene.Add(statue);
        }
    }
}

/// <summary>A scene manager that only records that it was allowed to start.</summary>
sealed class LoadingRoomManager : SceneManagerBase
{
    public bool IsSetUp { get; private set; }

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        IsSetUp = true;
        _onInitialDone?.Invoke();
        yield break;
    }
}
