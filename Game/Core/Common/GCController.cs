namespace Kelvara.Core;

/// <summary>Runs the garbage collector after a chamber has loaded, while the loading screen still hides the pause.</summary>
public sealed class GCController(SceneLoader sceneLoader) : Component
{
    protected override void OnCreate() => sceneLoader.OnMapLoaded += Collect;
    protected override void OnDestroy() => sceneLoader.OnMapLoaded -= Collect;

    static void Collect(MapType type) => GC.Collect();
}
